/*
 * Applies the questionnaire actions to the state, where each one replaces a single field and
 * leaves the others as they were.
 */
import { createReducer, on } from '@ngrx/store';

import * as actions from './questionnaire.action';
import { QuestionnaireState, initialQuestionnaireState } from './questionnaire.state';

/**
 * New questions don't reset the index or the completed flag; starting over takes those actions as
 * well.
 */
export const questionnaireReducers = createReducer(
  initialQuestionnaireState,
  on(actions.QuestionnaireScreenShownAfterLogin, (state, { payload }): QuestionnaireState => ({
    ...state,
    showAfterLogin: payload,
  })),
  on(actions.SetQuestionnaires, (state, { payload }): QuestionnaireState => ({ ...state, questions: payload })),
  on(actions.SetCurrrentQuestionIndex, (state, { payload }): QuestionnaireState => ({
    ...state,
    currentIndex: payload,
  })),
  on(actions.QuestionnaireCompleted, (state, { payload }): QuestionnaireState => ({ ...state, completed: payload })),
);
