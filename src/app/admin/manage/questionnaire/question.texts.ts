/*
 * Turns a question's type, choices and risk type into the short labels shown to administrators.
 * Both label maps are typed as complete records, so a type or risk level added to the domain fails
 * to compile here until it has a label.
 */
import { EQuestionType } from '@app/domain/onboarding/onboarding.question';
import type { Question } from '@app/domain/onboarding/questionnaire.state';
import { parseChoices } from '@app/domain/onboarding/questionnaire/question-input.component';

const { TEXT, DROPDOWN, MULTIPLE_CHOICE, MULTISELECT, YES_NO } = EQuestionType;

/** How clients answer each type of question. */
export const answerTypeLabels: Record<EQuestionType, string> = {
  [TEXT]: 'In their own words',
  [DROPDOWN]: 'One choice',
  [MULTIPLE_CHOICE]: 'Several choices',
  [MULTISELECT]: 'Several choices',
  [YES_NO]: 'Yes or no',
};

export const riskTypeLabels: Record<NonNullable<Question['risk_type']>, string> = {
  'LOW RISK AND ABOVE': 'All clients',
  'MEDIUM RISK AND ABOVE': 'Medium risk and above',
  'HIGH RISK': 'High risk',
};

export function hasChoices(type: EQuestionType): boolean {
  return type === DROPDOWN || type === MULTIPLE_CHOICE || type === MULTISELECT;
}

/** How a question is answered: "One of 3". */
export function answerText({ type, config }: Question): string {
  // Equal choices count once: if the parsed choices are Goods, Goods and Services, the size is 2
  // and a dropdown reads "One of 2". Types without choices ignore the size.
  const { size } = new Set(parseChoices(config));
  return hasChoices(type) ? `${type === DROPDOWN ? 'One' : 'Several'} of ${size}` : answerTypeLabels[type];
}
