/*
 * Defines the store actions for recipients and bank lists, each wrapping its single argument in an
 * object under the key that the recipients reducer reads.
 */
import { createAction } from '@ngrx/store';
import { EConfigActions } from '@app/core/state/config.action';
import type { Recipient, FlutterwaveBanks } from './recipient';

export const SetRecipients = createAction(EConfigActions.SetRecipients, (recipients: Recipient[]) => ({ recipients }));
export const AddRecipient = createAction(EConfigActions.AddRecipient, (recipient: Recipient) => ({ recipient }));
export const UpdateRecipient = createAction(EConfigActions.UpdateRecipient, (recipient: Recipient) => ({ recipient }));
export const DeleteRecipient = createAction(EConfigActions.DeleteRecipient, (id: Recipient['id']) => ({ id }));
/**
 * Carries the banks of one country, which the reducer adds to those it already has.
 */
export const SetFlutterWaveBankList = createAction(
  EConfigActions.SetFlutterwaveBankList,
  (banks: FlutterwaveBanks) => ({ banks }),
);
