/*
 * Defines the actions that change the questionnaire's state. Each carries the new value of one
 * field as its payload, and the reducer puts it in place of the old one.
 */
import { createAction } from '@ngrx/store';

import type { Question } from './questionnaire.state';

/**
 * NgRx matches actions by these texts, so each has to stay unique in the store.
 */
export enum EQuestionnaireActions {
  QUESTIONNAIRE_SHOWN_AFTER_LOGIN = '[Questionnaire] Questionnaire screen shown after login',
  SET_QUESTIONS = '[Questionnaire] Set questions',
  SET_CURRENT_INDEX = '[Questionnaire] Set Current Index',
  COMPLETED = '[Questionnaire] Completed',
}

export const QuestionnaireScreenShownAfterLogin = createAction(
  EQuestionnaireActions.QUESTIONNAIRE_SHOWN_AFTER_LOGIN,
  (payload: boolean) => ({ payload }),
);
export const SetQuestionnaires = createAction(EQuestionnaireActions.SET_QUESTIONS, (payload: Question[]) => ({
  payload,
}));
/**
 * Sets the position instead of advancing it, so callers work out the next index themselves.
 */
export const SetCurrrentQuestionIndex = createAction(EQuestionnaireActions.SET_CURRENT_INDEX, (payload: number) => ({
  payload,
}));
export const QuestionnaireCompleted = createAction(EQuestionnaireActions.COMPLETED, (payload: boolean) => ({
  payload,
}));
