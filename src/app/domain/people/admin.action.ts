import { createAction } from '@ngrx/store';

import type { Recipient } from '@app/domain/wallets/recipient';
import type { Wallet } from '@app/domain/wallets/wallet';
import type { UserRecord } from '@app/core/session/user.record';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import type { AuditLog } from '@app/domain/audit/audit';
import type { Notification } from '@app/domain/messages/notification';
import type { AdminNote } from '@app/domain/notes/notes.action';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import type { AdminState, Operator } from './admin.state';

export enum EAdminActions {
  SetUsers = '[Admin] Set user',
  UpdateUser = '[Admin] Update user',
  AddUser = '[Admin] Add user',
  SetUserMetadata = '[Admin] Set user metadata',
  SetWallets = '[Admin] Set wallets',
  UpdateWallet = '[Admin] Update wallet',
  SetAccounts = '[Admin] Set accounts',
  UpdateAccount = '[Admin] Update account',
  AddAccount = '[Admin] Add account',
  SetMessages = '[Admin] Set messages',
  AddMessage = '[Admin] Add message',
  SetOffers = '[Admin] Set offers',
  UpdateOffer = '[Admin] Update offer',
  ArchiveOffer = '[Admin] Archive offer',
  ToggleSelectedOffer = '[Admin] Toggle selected offer',
  ClearSelectedOffers = '[Admin] Clear selected offers',
  SetInternalOrder = '[Admin] Set internal order',
  SetBidderOrder = '[Admin] Set bidder order',
  SetOwnerOrder = '[Admin] Set owner order',
  SetNotes = '[Admin] Set notes',
  UpdateNotes = '[Admin] Update notes',
  DeleteNotes = '[Admin] Delete notes',
  AddNotes = '[Admin] Add notes',
  SetAuditLogs = '[Admin] Set Logs',
  SetAdminUsers = '[Admin] Set Admin Users',
  SetApplicantData = '[Admin] Set Applicant Data',
  RemoveUser = '[Admin] Remove user',
  AddWallet = '[Admin] Add Wallet',
  DeleteWallet = '[Admin] Delete Wallet',
  SetTransferRequests = '[Admin] Set transfer requests',
  UpdateTransferRequest = '[Admin] Update transfer request',
  DeleteTransferRequest = '[Admin] Delete transfer request',
  SetUserRoles = '[Admin] Set user roles',
  UpdateUserRole = '[Admin] Update user role',
  RemoveUserRole = '[Admin] Remove user role',
  AddUserRole = '[Admin] Add user role',
}

export const SetUsers = createAction(EAdminActions.SetUsers, (users: UserRecord[]) => ({ users }));
export const UpdateUser = createAction(EAdminActions.UpdateUser, (user: UserRecord) => ({ user }));
export const AddUser = createAction(EAdminActions.AddUser, (user: UserRecord) => ({ user }));
export const SetUserMetadata = createAction(
  EAdminActions.SetUserMetadata,
  (userMetadata: AdminState['userMetadata']) => ({
    userMetadata,
  }),
);
export const SetWallets = createAction(EAdminActions.SetWallets, (wallets: Wallet[]) => ({ wallets }));
export const UpdateWallet = createAction(EAdminActions.UpdateWallet, (wallet: Wallet) => ({ wallet }));
export const SetAccounts = createAction(EAdminActions.SetAccounts, (accounts: Recipient[]) => ({ accounts }));
export const UpdateAccount = createAction(EAdminActions.UpdateAccount, (account: Recipient) => ({ account }));
export const AddAccount = createAction(EAdminActions.AddAccount, (account: Recipient) => ({ account }));
export const SetMessages = createAction(EAdminActions.SetMessages, (messages: Notification[]) => ({ messages }));
export const AddMessage = createAction(EAdminActions.AddMessage, (message: Notification) => ({ message }));
export const SetOffers = createAction(EAdminActions.SetOffers, (offers: MarketplaceOffer[]) => ({ offers }));
export const UpdateOffer = createAction(EAdminActions.UpdateOffer, (offer: MarketplaceOffer) => ({ offer }));
export const ArchiveOffer = createAction(EAdminActions.ArchiveOffer, (offer: MarketplaceOffer) => ({ offer }));
export const ToggleSelectedOffer = createAction(
  EAdminActions.ToggleSelectedOffer,
  (offer: MarketplaceOffer, selected: boolean) => ({ offer, selected }),
);
export const ClearSelectedOffers = createAction(EAdminActions.ClearSelectedOffers);
export const SetInternalOrder = createAction(EAdminActions.SetInternalOrder, (internalOrderForOffer: Order) => ({
  internalOrderForOffer,
}));
export const SetBidderOrder = createAction(EAdminActions.SetBidderOrder, (bidderOrder: Order | null) => ({
  bidderOrder,
}));
export const SetOwnerOrder = createAction(EAdminActions.SetOwnerOrder, (ownerOrder: Order | null) => ({
  ownerOrder,
}));
export const SetNotes = createAction(EAdminActions.SetNotes, (notes: AdminNote[]) => ({ notes }));
export const UpdateNotes = createAction(EAdminActions.UpdateNotes, (note: AdminNote) => ({ note }));
export const DeleteNotes = createAction(EAdminActions.DeleteNotes, (id: string) => ({ id }));
export const AddNotes = createAction(EAdminActions.AddNotes, (note: AdminNote) => ({ note }));
export const SetAuditLogs = createAction(EAdminActions.SetAuditLogs, (auditLogs: AuditLog[]) => ({ auditLogs }));
export const SetAdminUsers = createAction(EAdminActions.SetAdminUsers, (adminUsers: Operator[]) => ({ adminUsers }));
export const SetApplicantData = createAction(EAdminActions.SetApplicantData, (applicantV4: OnboardingRecord) => ({
  applicantV4,
}));
