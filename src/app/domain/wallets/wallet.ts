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

/** Whether a bank account takes payments from its own country or from any. */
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

/** The account holder, whose name is used for accounts without a `provider`. */
type Holder = Pick<
  Recipient,
  | 'beneficiaryEntityType'
  | 'beneficiaryCompanyName'
  | 'beneficiaryFirstName'
  | 'beneficiaryLastName'
  | 'representativeName'
>;

/** A virtual account in the list of a client's bank accounts. */
export interface BankAccount extends VirtualAccount, Holder {
  /** The bank's reference for the account. */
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

/** An amount that is locked in a wallet. */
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

/** Maximum length of the name that a client can give a wallet. */
export const WALLET_NAME_LENGTH = 50;

export interface Wallet {
  id: number;
  reference?: string;
  companyId?: number;
  userRecordId?: number;
  balance: number | string;
  ledgerBalance?: number | string;
  /** The part that can't be spent, such as for open trades and bids. */
  lockedBalance?: number | string;
  currency: Currency;
  currencyId: number;
  /** The client's name for the wallet. */
  customReferenceLabel?: string | null;
  type?: WalletType;
  isDefault?: boolean;
  isArchived?: boolean;
  walletAccounts?: WalletAccount[];
  /** Part of the reference for payments to the platform's own accounts. */
  smartWalletRef?: string;
}

export interface WalletBalance {
  availableBalance: string;
  totalBalance: string;
}

/** If another team member has to approve an action, the response contains the request instead of the changed record. */
export interface MayNeedApproval {
  clientRequest?: Partial<ClientRequest>;
}

/** The transactions included in a subscription plan. */
export interface PlanAllowances {
  lumralocalAllowance?: number | null;
  lumrainternationalAllowance?: number | null;
}

/** How many of these transactions have been used. Usages added by the system reduce the allowance. */
export interface PlanUsages {
  lumralocalUsages?: number | null;
  lumrainternationalUsages?: number | null;
  lumralocalSystemAddedUsages?: number | null;
  lumrainternationalSystemAddedUsages?: number | null;
}

/** Plan usage that is reserved for a payment. */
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
