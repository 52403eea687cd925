/*
 * Checks that both `getAnswer` functions read several choices alike, whether stored as one JSON
 * list or as separate answers; only their separators differ.
 */
import { EQuestionType } from '@app/domain/onboarding/onboarding.question';
import { getAnswer as olderAnswer } from '../../../users/user-questions.component';
import { getAnswer } from './answer.text';

describe('an answer with several choices', () => {
  it.each([[['["Goods","Services"]']], [['Goods', 'Services']]])('is read in full from %o', (texts) => {
    const question = { type: EQuestionType.MULTIPLE_CHOICE, answers: texts.map((answer) => ({ answer })) };
    expect([getAnswer(question), olderAnswer(question)]).toEqual(['Goods, Services', 'Goods , Services']);
  });
});
