/*
 * Defines the messages that connect the referral screens, the loading effect and the reducer. A
 * load or refresh carries a complete query, and the effect answers with rows, a failure message or
 * the from-store action. Changing the page number or size only alters the stored list, so a
 * refresh has to follow before matching rows arrive.
 */
import { createAction, props } from '@ngrx/store';

import type { PagedResponse } from '@app/core/lists/paged.list';
import type { Referral } from './referral.service';

export interface ReferralQuery {
  customPageSize: number;
  page: number;
  listAll: boolean;
}

export const setActiveTab = createAction('[Platform Referrals] Set active tab', props<{ tab: number }>());

/** Fetches the list when it opens. Rows from the same query stay on screen in the meantime. */
export const loadReferrals = createAction('[Platform Referrals] Load referrals', props<ReferralQuery>());
export const refreshReferrals = createAction('[Platform Referrals] Refresh referrals', props<ReferralQuery>());
export const loadReferralsFailure = createAction(
  '[Platform Referrals] Load referrals failure',
  props<{ message: string }>(),
);
export const loadReferralsFromStore = createAction('[Platform Referrals] Load referrals from store');
/**
 * The effect passes the query that produced the payload, so the reducer can hand both to the list
 * together.
 */
export const setReferrals = createAction(
  '[Platform Referrals] Set referrals',
  props<{ payload: PagedResponse<Referral>; query?: ReferralQuery }>(),
);
export const addReferrals = createAction('[Platform Referrals] Add referral', props<{ referral: Referral }>());

export const setPageNumber = createAction('[Platform Referrals] Set page number', props<{ page: number }>());
export const setPageSize = createAction('[Platform Referrals] Set page size', props<{ size: number }>());
