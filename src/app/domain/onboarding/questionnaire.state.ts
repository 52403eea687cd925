import type { EQuestionType } from './onboarding.question';

export interface Question {
  id: number | string;
  title: string;
  type: EQuestionType;
  /** The choices as JSON. */
  config?: string | null;
  /** Who is asked. */
  risk_type?: 'LOW RISK AND ABOVE' | 'MEDIUM RISK AND ABOVE' | 'HIGH RISK';
  section?: string;
  archive?: boolean;
  /** What the client has answered before. */
  answers?: { answer: string }[];
  /** Several choices travel as JSON. */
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
