import type { UserRecord } from '@app/core/session/user.record';
import type { ClientRequest } from '@app/domain/approvals/client.request';
import type { Currency } from '@app/domain/currencies/currency';
import type { BankAccountStatus } from './account.status';
import type { Recipient } from './recipient';

export enum WalletType {
  STANDARD = 'standard',
  /** Holds what a company trades in one currency; most lists leave it out. */
  FX_BALANCE = 'fx_balance',
}

export const WalletTags = {
  Global: 'Global',
  Local: 'Local',
  Default: 'Default',
  Wallet: 'Wallet',
  FxBalance: 'FX Balance',
} as const;

/** Whether a bank account takes payments of its own country or of any. */
export type AccountMode = 'LOCAL' | 'INTERNATIONAL';

/** A bank account that receives payments into a wallet. */
export interface VirtualAccount {
  id: number;
  accountMode?: AccountMode;
  /** The bank that holds it. */
  provider?: string;
  name?: string | null;
  accountNumber?: string;
  sortCode?: string;
  iban?: string;
  metadata?: { secondarySortCode?: string };
  status?: BankAccountStatus;
}

/** Whom an account belongs to that no partner has named. */
type Holder = Pick<
  Recipient,
  | 'beneficiaryEntityType'
  | 'beneficiaryCompanyName'
  | 'beneficiaryFirstName'
  | 'beneficiaryLastName'
  | 'representativeName'
>;

/** The same in the list of a client's bank accounts. */
export interface BankAccount extends VirtualAccount, Holder {
  /** By which the bank knows it. */
  accountReference: string;
  virtualAccountId?: number;
  currency: Currency;
  currencyId: number;
  userRecord?: Partial<UserRecord>;
  userRecordId?: number;
}

/** A payment into or out of a bank account, as the bank reports it. */
export interface BankTransaction {
  transactionReference: string;
  transactionTime: string;
  debitCreditCode: 'CRDT' | 'DBIT';
  counterpartAccount?: {
    identification?: { accountName?: string; accountNumber?: string; iban?: string; sortCode?: string };
  } | null;
  /** Some payments name their parties here instead. */
  ultimateRemitter?: { payerName?: string } | null;
  ultimateBeneficiary?: { payeeName?: string } | null;
  currency?: string;
  amount: { currency: string; instructedAmount: number };
  status: string;
}

/** An amount that is held back in a wallet. */
export interface LockedAmount {
  id: number;
  walletId: number;
  reference?: string;
  amount: number | string;
  currency?: Currency;
  reason?: string;
  createdAt: string;
}

export interface WalletAccount {
  virtualAccountId?: number;
  virtualAccount: VirtualAccount;
}

/** The longest name that a client can give a wallet. */
export const WALLET_NAME_LENGTH = 50;

export interface Wallet {
  id: number;
  reference?: string;
  companyId?: number;
  userRecordId?: number;
  balance: number | string;
  ledgerBalance?: number | string;
  /** What open orders hold back. */
  lockedBalance?: number | string;
  currency: Currency;
  currencyId: number;
  /** The name that the client gave it. */
  customReferenceLabel?: string | null;
  type?: WalletType;
  isDefault?: boolean;
  isArchived?: boolean;
  walletAccounts?: WalletAccount[];
  /** Goes into the reference of payments to the platform's own accounts. */
  smartWalletRef?: string;
}

export interface WalletBalance {
  availableBalance: string;
  totalBalance: string;
}

/** An action that a second team member must approve answers with the request in place of the changed record. */
export interface ApprovalAnswer {
  clientRequest?: Partial<ClientRequest>;
}

/** The transactions that a subscription plan includes. */
export interface PlanAllowances {
  lumralocalAllowance?: number | null;
  lumrainternationalAllowance?: number | null;
}

/** What has been used of them. Usages that the system added lower the total. */
export interface PlanUsages {
  lumralocalUsages?: number | null;
  lumrainternationalUsages?: number | null;
  lumralocalSystemAddedUsages?: number | null;
  lumrainternationalSystemAddedUsages?: number | null;
}

/** Usage of the company's plan that is reserved for a payment. */
export interface UsageClaim {
  usage?: { insertedUsage?: { id: string }; allowances?: PlanUsages | null } | null;
  plan?: PlanAllowances | null;
  lfx_token?: string;
  overageFee?: number;
  overageFeeType?: string;
  expiry?: string;
  activeSubscription?: { id: string };
  planType?: string;
}
