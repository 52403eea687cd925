import type { EQuestionType } from '@app/domain/onboarding/onboarding.question';

export interface AnsweredItem {
  title: string;
  type?: EQuestionType | string;
  answer?: unknown;
}

const productsQuestion: AnsweredItem = {
  title: 'For what reason will you be using your account?',
  type: 'MULTISELECT',
};

/** "No" and 0 count as answers, but empty texts and lists don't. */
const isAnswered = (answer: unknown) =>
  answer !== null && answer !== undefined && answer !== '' && !(Array.isArray(answer) && !answer.length);

/** Splits the questionnaire by whether questions are answered. What the company will use its account for comes first. */
export function splitQuestions(
  questions: readonly AnsweredItem[],
  products: readonly string[] | undefined,
): Record<'answered' | 'unanswered', AnsweredItem[]> {
  const items = [{ ...productsQuestion, answer: products }, ...questions];
  return {
    answered: items.filter(({ answer }) => isAnswered(answer)),
    unanswered: items.filter(({ answer }) => !isAnswered(answer)),
  };
}

export function answerText(answer: unknown): string {
  if (Array.isArray(answer)) return answer.join(', ');
  if (typeof answer === 'boolean') return answer ? 'Yes' : 'No';
  return `${answer ?? ''}`;
}
