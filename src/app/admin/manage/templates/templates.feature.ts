/*
 * Keeps one page of notification templates in the store, together with its loading state and the
 * query it was loaded for. Loading and refreshing only mark the list as loading; the rows arrive
 * later with `setTemplates`, or an error with `templatesLoadFailure`. The reducer leaves the
 * paging logic to the shared `listChanges` functions.
 */
import { createAction, createFeature, createFeatureSelector, createReducer, on, props } from '@ngrx/store';

import { type PagedResponse, type PagedList, emptyList, listChanges as list } from '@app/core/lists/paged.list';
import type { NotificationTemplate } from '@app/domain/messages/notification.template';

/**
 * Both the feature and `getTemplates` use this key. If they differed, the selector would find no
 * state.
 */
export const EMAIL_TEMPLATES = 'email-templates';

export interface TemplateQuery {
  customPageSize: number;
  page: number;
  listAll: boolean;
  searchQuery: string;
}

type TemplateState = PagedList<NotificationTemplate, TemplateQuery>;
export const initialTemplateState: TemplateState = emptyList();

export const loadTemplates = createAction('[Platform Templates] Load Templates', props<TemplateQuery>());
export const refreshTemplates = createAction('[Platform Templates] Refresh Templates', props<TemplateQuery>());
export const templatesLoadFailure = createAction(
  '[Platform Templates] Load Template Failure',
  props<{ message: string }>(),
);
/**
 * Carries the query along with the rows, so that the state can tell which page they belong to.
 */
export const setTemplates = createAction(
  '[Platform Templates] Set Templates',
  props<{ payload: PagedResponse<NotificationTemplate>; query: TemplateQuery }>(),
);
export const loadTemplatesFromStore = createAction('[Platform Templates] Load Templates from Store');
export const setPageSize = createAction('[Platform Templates] Set Page Size', props<{ size: number }>());
/**
 * Changes only the state; the caller must dispatch a refresh to get the rows of that page.
 */
export const setPageNumber = createAction('[Platform Templates] Set Page Number', props<{ pageNumber: number }>());
/** Clears the list and returns to page 1. */
export const emptyTemplates = createAction('[Platform Templates] Empty Templates');

/**
 * `type` is taken out of the load actions so that only the query itself is passed on. Refreshing
 * differs from loading just by the `true` argument. Emptying keeps the chosen page size.
 */
export const templateReducer = createReducer(
  initialTemplateState,
  on(loadTemplates, (state, { type: _, ...query }) => list.startLoading(state, query)),
  on(refreshTemplates, (state, { type: _, ...query }) => list.startLoading(state, query, true)),
  on(setTemplates, (state, { payload, query }) => list.set(state, payload, query)),
  on(templatesLoadFailure, (state, { message }) => list.fail(state, message)),
  on(setPageSize, (state, { size }) => list.setPageSize(state, size)),
  on(setPageNumber, (state, { pageNumber }) => list.setPage(state, pageNumber)),
  on(emptyTemplates, ({ pageSize }): TemplateState => emptyList(pageSize)),
);

/** One page of the platform's notification templates. */
export const templatesFeature = createFeature({ name: EMAIL_TEMPLATES, reducer: templateReducer });

export const getTemplates = createFeatureSelector<TemplateState>(EMAIL_TEMPLATES);
