/** The registers of the platform's ledger, in the order of the lists that offer them. */
export enum RegisterParam {
  AcR = 'ac-r',
  AcP = 'ac-p',
  OpAc = 'op-ac',
  Wlt = 'wlt',
  LiqAc = 'liq-ac',
  LumFee = 'lum-fee',
  LumSubFee = 'lum-sub-fee',
  LumTxnFee = 'lum-txn-fee',
  CredInter = 'cred-inter',
  CdP = 'cd-p',
  VAT = 'vat',
  LumCustSubFee = 'lum-cust-sub-fee',
  LumCustTxnFee = 'lum-cust-txn-fee',
  LumOtc = 'lum-otc',
  LumOtcMktPnl = 'lum-otc-mkt-pnl',
  LumOtcTradePnl = 'lum-otc-trade-pnl',
}

export const RegisterParamMapping: Record<RegisterParam, string> = {
  [RegisterParam.AcR]: 'Account Receivable',
  [RegisterParam.AcP]: 'Account Payable',
  [RegisterParam.OpAc]: 'Operating Account',
  [RegisterParam.Wlt]: 'Wallets',
  [RegisterParam.LiqAc]: 'Liquidity Accounts',
  [RegisterParam.LumFee]: 'Lumra Fee',
  [RegisterParam.LumSubFee]: 'Lumra Subscription Fee',
  [RegisterParam.LumTxnFee]: 'Lumra Transaction Fee',
  [RegisterParam.CredInter]: 'Credit Inter',
  [RegisterParam.CdP]: 'Cards Payable',
  [RegisterParam.VAT]: 'VAT',
  [RegisterParam.LumCustSubFee]: 'Custom Subscription Fee',
  [RegisterParam.LumCustTxnFee]: 'Custom Transaction Fee',
  [RegisterParam.LumOtc]: 'OTC',
  [RegisterParam.LumOtcMktPnl]: 'OTC Market Pnl',
  [RegisterParam.LumOtcTradePnl]: 'OTC Trade PNL',
};

export const registerOptions = Object.values(RegisterParam).map((value) => ({
  name: RegisterParamMapping[value],
  value,
}));

/** Returns the name of a register, or an empty string for an unknown code. */
export const nameOfRegister = (code?: string | null): string => RegisterParamMapping[code as RegisterParam] ?? '';

/** The value of a rate that isn't available. */
export const NO_RATE = '--';
export type LedgerRate = number | typeof NO_RATE;

/** The bank account of a ledger line. */
export interface LedgerAccount {
  id: number | string;
  name: string;
  bankName?: string;
  accountNumber?: string;
  /** The currency code. */
  currency?: string;
}

/** A ledger line as it's sent. */
export interface LedgerEntryRecord {
  /** Whether the amount was converted from another currency. */
  isConversionRequired: boolean | null;
  transactionType: 'CREDIT' | 'DEBIT';
  /** The currency code. */
  currency: string;
  register: string;
  amount: number;
  sequenceNum: null;
  accountCode: string | null;
  sourceAccountId: number | string | null;
  groupTxnId: string | null;
  conditions: unknown;
  /** Units of `currency` per unit of `sourceCurrency`. */
  fxRate: LedgerRate;
  marketFxRate: LedgerRate;
  usdEquivalentFxRate: LedgerRate;
  sourceCurrency: string | null;
  sourceAmount: number | null;
  otherInfo: unknown;
  account: LedgerAccount;
  operatorUserId: number;
}

/** A posted ledger line. */
export interface LedgerEntry extends Partial<LedgerEntryRecord> {
  id: number | string;
  /** The user that the entry concerns. */
  userId?: number | string;
  transactionType: 'CREDIT' | 'DEBIT';
  currency: string;
  register: string;
  amount: number;
  /** Shared by all entries that result from the same event. */
  chainCode?: string;
  createdAt?: string;
}
