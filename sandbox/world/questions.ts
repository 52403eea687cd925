/*
 * Supplies the questions for onboarding and for surveys, and picks the ones that a company is
 * asked. createQuestions builds the list, with the choices of each question stored as JSON text in
 * `config`. questionsFor narrows such a list by section and risk and leaves out archived
 * questions; onboardingQuestions runs it for one section and turns `config` back into options.
 * surveySections names the sections to pass for a survey.
 */
import type { ERiskType } from '../../src/app/core/session/company';
import { EQuestionType } from '../../src/app/domain/onboarding/onboarding.question';
import type { OnboardingQuestion } from '../../src/app/domain/onboarding/onboarding.record';
import { EQuestionSection } from '../../src/app/domain/onboarding/question.sections';
import type { Question } from '../../src/app/domain/onboarding/questionnaire.state';

const { TEXT, DROPDOWN, MULTIPLE_CHOICE, YES_NO } = EQuestionType;
const { ONBOARDING, DUE_DILIGENCE, VOLUNTARY } = EQuestionSection;
const volumes = ['$0 to $49.9k', '$50K to $499.9K', 'More than $500K'];
const countries = [
  ...['France', 'Germany', 'Ghana', 'India', 'Ireland', 'Kenya', 'Netherlands', 'Nigeria', 'North Korea'],
  ...['Poland', 'South Africa', 'Spain', 'United Arab Emirates', 'United Kingdom', 'United States'],
];

export const SEND_VOLUME = 1;

/**
 * Text and yes/no questions list no choices, so their `config` becomes '[]'. Ids have to stay
 * unique across the sections.
 */
export const createQuestions = (): Question[] =>
  (
    [
      [SEND_VOLUME, ONBOARDING, 'How much do you expect to send each month?', DROPDOWN, volumes],
      [2, ONBOARDING, 'How much do you expect to receive each month?', DROPDOWN, volumes],
      [3, ONBOARDING, 'Where will you receive money from?', MULTIPLE_CHOICE, countries],
      [4, ONBOARDING, 'Where will you send money to?', MULTIPLE_CHOICE, countries],
      [5, ONBOARDING, 'Do you hold money that belongs to your customers?', YES_NO],
      [6, ONBOARDING, 'What do your customers pay you for?', TEXT],
      [501, DUE_DILIGENCE, 'Which countries do you send most money to?', TEXT],
      [502, DUE_DILIGENCE, 'How often do you pay abroad?', DROPDOWN, ['Weekly', 'Monthly', 'Less often']],
      [503, DUE_DILIGENCE, 'What do you pay for?', MULTIPLE_CHOICE, ['Goods', 'Services', 'Salaries']],
      [
        504,
        VOLUNTARY,
        'How did you hear about us?',
        MULTIPLE_CHOICE,
        ['A colleague', 'Our bank', 'A search', 'An event'],
      ],
      [505, VOLUNTARY, 'What would you like next?', MULTIPLE_CHOICE, ['More currencies', 'Cheaper cards', 'Payroll']],
    ] as const
  ).map(([id, section, title, type, choices = []]) => ({
    id,
    title,
    type,
    config: JSON.stringify(choices),
    risk_type: 'LOW RISK AND ABOVE',
    section,
    archive: false,
  }));

/**
 * The lowest company level at which a question is asked: 'MEDIUM RISK AND ABOVE' needs 1, so a LOW
 * company (0) doesn't get it and a MEDIUM one (1) does.
 */
const requiredRiskLevels = { 'LOW RISK AND ABOVE': 0, 'MEDIUM RISK AND ABOVE': 1, 'HIGH RISK': 2 };
/**
 * A risk that isn't listed counts as 2 in questionsFor, so it brings up questions of every level.
 */
const companyRiskLevels: Partial<Record<ERiskType | '', number>> = { '': 0, LOW: 0, MEDIUM: 1 };

/** The questions of these sections for companies of this risk. */
export function questionsFor(
  questions: Question[],
  sections: EQuestionSection[],
  risk: ERiskType | '' = '',
): Question[] {
  // A question without a `risk_type` applies to companies of any risk.
  const appliesToRisk = ({ risk_type }: Question) =>
    requiredRiskLevels[risk_type ?? 'LOW RISK AND ABOVE'] <= (companyRiskLevels[risk] ?? 2);
  return questions.filter(
    (question) =>
      !question.archive && sections.some((section) => section === question.section) && appliesToRisk(question),
  );
}

/** Only questions for every level of risk, as new companies haven't been rated yet. */
export const onboardingQuestions = (questions: Question[]): OnboardingQuestion[] =>
  questionsFor(questions, [ONBOARDING]).map(({ id, title, type, config }) => ({
    id,
    title,
    type,
    options: JSON.parse(config ?? '[]'),
  }));

/**
 * Due diligence is included either way.
 */
export const surveySections = (asksVoluntary: boolean) => [DUE_DILIGENCE, ...(asksVoluntary ? [VOLUNTARY] : [])];
