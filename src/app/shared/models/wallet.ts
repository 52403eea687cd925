import type { Currency } from './currency';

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

/** A bank account linked to a wallet. */
export interface WalletAccount {
  id: number;
  iban?: string;
  accountNumber?: string;
  sortCode?: string;
  bicSwift?: string;
  bankName?: string;
  accountHolderName?: string;
  provider?: string;
  /** Whether it takes payments of its own country or of any. */
  scope?: 'LOCAL' | 'GLOBAL';
  [field: string]: any;
}

export interface Wallet {
  id: number;
  reference?: string;
  /** A decimal number as text. */
  balance: string;
  ledgerBalance?: string;
  currency: Currency;
  currencyId: number;
  /** The name that the client gave it. */
  customReferenceLabel?: string | null;
  type?: WalletType;
  isDefault?: boolean;
  isArchived?: boolean;
  walletAccounts?: WalletAccount[];
  [field: string]: any;
}

export interface WalletBalance {
  availableBalance: string;
  totalBalance: string;
}

/** An action that a second team member must approve answers with the request in place of the changed record. */
export interface ApprovalAnswer {
  clientRequest?: { id?: number | string; requestPayload?: unknown; [field: string]: any };
}

/** Usage of the company's plan that is reserved for a payment. */
export interface UsageClaim {
  usage?: { insertedUsage?: { id: string }; plan?: unknown; allowances?: unknown };
  lfx_token?: string;
  overageFee?: number;
  overageFeeType?: string;
  expiry?: string;
  activeSubscription?: { id: string };
  planType?: string;
}
