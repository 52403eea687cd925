import { EQuestionType } from '@app/domain/onboarding/onboarding.question';
import { getAnswer as olderAnswer } from '../../../users/user-questions.component';
import { getAnswer } from './answer.text';

describe('several choices of a client', () => {
  it.each([[['["Goods","Services"]']], [['Goods', 'Services']]])('are all read from %o', (texts) => {
    const question = { type: EQuestionType.MULTIPLE_CHOICE, answers: texts.map((answer) => ({ answer })) };
    expect([getAnswer(question), olderAnswer(question)]).toEqual(['Goods, Services', 'Goods , Services']);
  });
});
