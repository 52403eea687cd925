import { createFeatureSelector } from '@ngrx/store';

import type { UserRecord } from '@app/core/session/user.record';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import type { Wallet } from '@app/domain/wallets/wallet';

/** A wallet, account, message, offer, order, note or log that an operator works with. */
export interface AdminRecord {
  id: number | string;
  [field: string]: any;
}

export interface ListMetadata {
  total: number;
  [field: string]: any;
}

export interface AdminState {
  users: UserRecord[];
  wallets: Wallet[];
  accounts: AdminRecord[];
  requests: AdminRecord[];
  orders: AdminRecord[];
  messages: AdminRecord[];
  offers: AdminRecord[];
  selectedOffers: AdminRecord[];
  internalOrderForOffer: AdminRecord | null;
  bidderOrder: AdminRecord | null;
  ownerOrder: AdminRecord | null;
  userRoles: AdminRecord[];
  userMetadata: ListMetadata | null;
  notes: AdminRecord[];
  auditLogs: AdminRecord[];
  /** The operators that notes can mention. */
  adminUsers: AdminRecord[];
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
