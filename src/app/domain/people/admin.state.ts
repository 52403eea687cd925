import { createFeatureSelector } from '@ngrx/store';

import type { Page } from '@app/core/requests/responses';
import type { UserRecord } from '@app/core/session/user.record';
import type { AuditLog } from '@app/domain/audit/audit';
import type { Notification } from '@app/domain/messages/notification';
import type { AdminNote } from '@app/domain/notes/notes.action';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { Wallet } from '@app/domain/wallets/wallet';
import type { AvailableRole } from './admin.service';

/** An operator who can be mentioned in notes. */
export interface Operator {
  id: number;
  firstName: string;
  lastName: string;
}

export interface AdminState {
  users: UserRecord[];
  wallets: Wallet[];
  /** The platform's own accounts. */
  accounts: Recipient[];
  requests: TransferRequest[];
  orders: Order[];
  messages: Notification[];
  offers: MarketplaceOffer[];
  selectedOffers: MarketplaceOffer[];
  internalOrderForOffer: Order | null;
  bidderOrder: Order | null;
  ownerOrder: Order | null;
  userRoles: AvailableRole[];
  userMetadata: Page<UserRecord>['metadata'] | null;
  notes: AdminNote[];
  auditLogs: AuditLog[];
  adminUsers: Operator[];
  /** The onboarding record of the company under review. */
  applicantV4: OnboardingRecord | null;
}

export const initialAdminState: AdminState = {
  users: [],
  wallets: [],
  accounts: [],
  requests: [],
  orders: [],
  messages: [],
  offers: [],
  selectedOffers: [],
  internalOrderForOffer: null,
  bidderOrder: null,
  ownerOrder: null,
  userRoles: [],
  userMetadata: null,
  notes: [],
  auditLogs: [],
  adminUsers: [],
  applicantV4: null,
};

export const getAdmin = createFeatureSelector<AdminState>('admin');
