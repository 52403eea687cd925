import type { EQuestionType } from './onboarding.question';

export interface Question {
  id: number | string;
  title: string;
  type: EQuestionType;
  /** The choices as JSON. */
  config?: string | null;
  /** The risk levels of the clients who are asked. */
  risk_type?: 'LOW RISK AND ABOVE' | 'MEDIUM RISK AND ABOVE' | 'HIGH RISK';
  section?: string;
  archive?: boolean;
  /** The client's previous answers. */
  answers?: { answer: string }[];
  /** Several choices are a list, sent as JSON for `MULTIPLE_CHOICE`. */
  answer?: string | string[];
}

/** The enhanced due-diligence questions that a client answers after signing in. */
export interface QuestionnaireState {
  showAfterLogin: boolean;
  questions: Question[];
  currentIndex: number;
  completed: boolean;
}

export const initialQuestionnaireState: QuestionnaireState = {
  showAfterLogin: false,
  questions: [],
  currentIndex: 0,
  completed: false,
};
