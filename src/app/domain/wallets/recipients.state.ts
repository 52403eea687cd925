/*
 * Keeps recipients and bank lists in the store and answers the recipient actions. Each handler
 * returns a new state with a new list instead of changing the old one, so that selectors notice
 * the change. Setting recipients replaces the whole list, while the other actions build on what is
 * there.
 */
import { createReducer, on } from '@ngrx/store';

import { removeById, replaceById } from '@app/core/lists/by.id';
import type { FlutterwaveBanks, Recipient } from './recipient';
import {
  AddRecipient,
  DeleteRecipient,
  SetFlutterWaveBankList,
  SetRecipients,
  UpdateRecipient,
} from './recipients.action';

/** The recipients' part of the `config` slice. */
export interface RecipientsState {
  recipients: Recipient[];
  /**
   * One entry per dispatched country. Entries are appended without a check, so dispatching a
   * country twice leaves two.
   */
  flutterwaveBankList: FlutterwaveBanks[];
  fcmbBankList: { BankName: string; Code: string }[];
}

export const initialRecipientsState: RecipientsState = { recipients: [], flutterwaveBankList: [], fcmbBankList: [] };

export const recipientsReducer = createReducer(
  initialRecipientsState,
  on(SetRecipients, (state, { recipients }): RecipientsState => ({ ...state, recipients })),
  on(AddRecipient, (state, { recipient }): RecipientsState => ({
    ...state,
    recipients: [...(state.recipients ?? []), recipient],
  })),
  on(UpdateRecipient, (state, { recipient }): RecipientsState => ({
    ...state,
    recipients: replaceById(state.recipients ?? [], recipient),
  })),
  on(DeleteRecipient, (state, { id }): RecipientsState => ({
    ...state,
    recipients: removeById(state.recipients ?? [], id),
  })),
  on(SetFlutterWaveBankList, (state, { banks }): RecipientsState => ({
    ...state,
    flutterwaveBankList: [...(state.flutterwaveBankList ?? []), banks],
  })),
);
