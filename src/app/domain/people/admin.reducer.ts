import { createReducer, on } from '@ngrx/store';

import { isSame } from '@app/core/helpers/changes';
import { isSameId, removeById, replaceById } from '@app/core/lists/by.id';
import { type MarketplaceOffer, termsAndTurnOf } from '@app/domain/orders/offer';
import * as actions from './admin.action';
import { setActiveUserObject, updateActiveUserObject } from './clients.action';
import { AdminState, initialAdminState } from './admin.state';

/** An offer stays selected only as long as its terms are the same as when it was selected. */
const hasSameTerms = (selected: MarketplaceOffer, current: MarketplaceOffer) =>
  isSame(termsAndTurnOf(selected), termsAndTurnOf(current));

export const adminReducers = createReducer(
  initialAdminState,
  on(actions.SetUsers, (state, { users }): AdminState => ({ ...state, users })),
  on(actions.SetUserMetadata, (state, { userMetadata }): AdminState => ({ ...state, userMetadata })),
  on(actions.SetWallets, (state, { wallets }): AdminState => ({ ...state, wallets })),
  on(actions.SetAccounts, (state, { accounts }): AdminState => ({ ...state, accounts })),
  on(actions.SetMessages, (state, { messages }): AdminState => ({ ...state, messages })),
  on(actions.SetOffers, (state, { offers }): AdminState => ({
    ...state,
    offers,
    selectedOffers: state.selectedOffers.filter((selected) =>
      offers.some((current) => isSameId(selected.id, current.id) && hasSameTerms(selected, current)),
    ),
  })),
  on(actions.SetInternalOrder, (state, { internalOrderForOffer }): AdminState => ({ ...state, internalOrderForOffer })),
  on(actions.SetBidderOrder, (state, { bidderOrder }): AdminState => ({ ...state, bidderOrder })),
  on(actions.SetOwnerOrder, (state, { ownerOrder }): AdminState => ({ ...state, ownerOrder })),
  on(actions.SetNotes, (state, { notes }): AdminState => ({ ...state, notes })),
  on(actions.SetAuditLogs, (state, { auditLogs }): AdminState => ({ ...state, auditLogs })),
  on(actions.SetAdminUsers, (state, { adminUsers }): AdminState => ({ ...state, adminUsers })),
  on(actions.SetApplicantData, (state, { applicantV4 }): AdminState => ({ ...state, applicantV4 })),
  on(setActiveUserObject, updateActiveUserObject, (state, { user }): AdminState => {
    const { applicantV4 } = state;
    const status = user?.company?.status;
    if (!status || !applicantV4?.company?.status || applicantV4.companyId !== user.companyId) return state;
    return { ...state, applicantV4: { ...applicantV4, company: { ...applicantV4.company, status } } };
  }),
  on(actions.UpdateUser, (state, { user }): AdminState => ({ ...state, users: replaceById(state.users, user) })),
  on(actions.UpdateWallet, (state, { wallet }): AdminState => ({
    ...state,
    wallets: replaceById(state.wallets, wallet),
  })),
  on(actions.UpdateAccount, (state, { account }): AdminState => ({
    ...state,
    accounts: replaceById(state.accounts, account),
  })),
  on(actions.UpdateNotes, (state, { note }): AdminState => ({ ...state, notes: replaceById(state.notes, note) })),
  on(actions.AddUser, (state, { user }): AdminState => ({ ...state, users: [user, ...state.users] })),
  on(actions.AddAccount, (state, { account }): AdminState => ({ ...state, accounts: [account, ...state.accounts] })),
  on(actions.AddMessage, (state, { message }): AdminState => ({ ...state, messages: [message, ...state.messages] })),
  on(actions.AddNotes, (state, { note }): AdminState => ({ ...state, notes: [note, ...state.notes] })),
  on(actions.UpdateOffer, (state, { offer }): AdminState => ({
    ...state,
    offers: replaceById(state.offers, offer),
    selectedOffers: state.selectedOffers.filter(
      (selected) => !isSameId(selected.id, offer.id) || hasSameTerms(selected, offer),
    ),
  })),
  on(actions.ArchiveOffer, (state, { offer }): AdminState => ({
    ...state,
    offers: removeById(state.offers, offer.id),
    selectedOffers: removeById(state.selectedOffers, offer.id),
  })),
  on(actions.ToggleSelectedOffer, (state, { offer, selected }): AdminState => {
    const others = removeById(state.selectedOffers, offer.id);
    return { ...state, selectedOffers: selected ? [...others, offer] : others };
  }),
  on(actions.ClearSelectedOffers, (state): AdminState => ({ ...state, selectedOffers: [] })),
  on(actions.DeleteNotes, (state, { id }): AdminState => ({ ...state, notes: removeById(state.notes, id) })),
);
