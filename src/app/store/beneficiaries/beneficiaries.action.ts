/*
 * Defines the add and update actions for the user's own accounts and for recipients. They all
 * carry a full record as `payload`, so one reducer helper can serve both lists.
 */
import { createAction, props } from '@ngrx/store';

import type { Recipient } from '../config/config.state';

const record = props<{ payload: Recipient }>();

/** The user's own bank accounts, and those of others. */
export const addMyAccount = createAction('[Platform Beneficiary] Add My Account', record);
export const updateMyAccount = createAction('[Platform Beneficiary] Update My Account', record);
export const addMyRecipient = createAction('[Platform Beneficiary] Add My Recipient', record);
export const updateMyRecipient = createAction('[Platform Beneficiary] Update My Recipient', record);
