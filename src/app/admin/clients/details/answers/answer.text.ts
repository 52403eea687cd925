import { EQuestionType } from '@app/domain/onboarding/onboarding.question';
import type { Question } from '@app/domain/onboarding/questionnaire.state';

const { MULTIPLE_CHOICE, MULTISELECT } = EQuestionType;

/** What a client has answered, in one line. */
export function getAnswer({ type, answers = [] }: Pick<Question, 'type' | 'answers'>): string {
  if (!answers.length) return 'Not Answered';
  const isMany = type === MULTIPLE_CHOICE || type === MULTISELECT;
  return (isMany ? answers : answers.slice(0, 1)).flatMap(({ answer }) => answer).join(', ');
}
