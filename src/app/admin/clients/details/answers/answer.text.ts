import { parseList } from '@app/core/helpers/parse.json';
import { EQuestionType } from '@app/domain/onboarding/onboarding.question';
import type { Question } from '@app/domain/onboarding/questionnaire.state';

const { MULTIPLE_CHOICE, MULTISELECT } = EQuestionType;

/** Returns a client's answer as text. Several choices may be stored in one answer, as a JSON list. */
export function getAnswer({ type, answers = [] }: Pick<Question, 'type' | 'answers'>): string {
  if (!answers.length) return 'Not Answered';
  const isMultiple = type === MULTIPLE_CHOICE || type === MULTISELECT;
  if (!isMultiple) return answers[0].answer;
  return answers.flatMap(({ answer }) => parseList(answer) ?? answer).join(', ');
}
