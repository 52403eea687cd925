export interface Question {
  id: number | string;
  answer?: unknown;
  [field: string]: any;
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
