/*
 * Defines the events through which the verification reducer records the status of a business's
 * identity, its address and its owners. Adding and updating a business status carry the same
 * payload and have the same effect there, whereas for owners they differ.
 */
import { createAction, props } from '@ngrx/store';

import type { UboVerification } from './verification.state';

const statusProps = props<{ status: string }>();

export const addBusinessIdentityStatus = createAction(
  '[Business Identity Status] Add Business Identity Status',
  statusProps,
);
export const updateBusinessIdentityStatus = createAction(
  '[Business Identity Status] Update Business Identity Status',
  statusProps,
);
export const addBusinessAddressStatus = createAction(
  '[Business Address Status] Add Business Address Status',
  statusProps,
);
export const updateBusinessAddressStatus = createAction(
  '[Business Address Status] Update Business Address Status',
  statusProps,
);
export const addUboStatus = createAction('[UBO Status] Add UBO Status', props<{ ubo: UboVerification }>());
/**
 * Safe to repeat for one owner: an entry with the same `shareholderId` is left untouched, where
 * `addUboStatus` would append a second.
 */
export const addUboStatusIfNotExists = createAction(
  '[UBO Status] Add If Not Exists',
  props<{ ubo: UboVerification }>(),
);
/**
 * The fields sit directly on the action, not under `ubo`.
 */
export const updateUboStatus = createAction('[UBO Status] Update UBO Status', props<UboVerification>());
export const getVerificationStatus = createAction('[VERIFICATION Status] Get Verification Status');
export const clearStore = createAction('[VERIFICATION Status] Clear State');
