/** The registers of the platform's books, in the order in which lists offer them. */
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

export const registers = Object.values(RegisterParam).map((value) => ({ name: RegisterParamMapping[value], value }));

/** What a register is called; nothing for a code that is not known here. */
export const nameOfRegister = (code?: string | null): string => RegisterParamMapping[code as RegisterParam] ?? '';

/** A rate that has not been obtained. */
export const NO_RATE = '--';
export type LedgerRate = number | typeof NO_RATE;

/** The bank account behind a line. */
export interface LedgerAccount {
  id: number | string;
  name: string;
  bankName?: string;
  accountNumber?: string;
  /** Its code. */
  currency?: string;
}

/** One line of a posting, as it is sent. */
export interface LedgerEntryRecord {
  /** The amount results from another currency. */
  isConversionRequired: boolean | null;
  transactionType: 'CREDIT' | 'DEBIT';
  /** Its code. */
  currency: string;
  register: string;
  amount: number;
  sequenceNum: null;
  accountCode: string | null;
  sourceAccountId: number | string | null;
  groupTxnId: string | null;
  conditions: unknown;
  /** Units of the currency for one of the source currency. */
  fxRate: LedgerRate;
  marketFxRate: LedgerRate;
  usdEquivalentFxRate: LedgerRate;
  sourceCurrency: string | null;
  sourceAmount: number | null;
  otherInfo: unknown;
  account: LedgerAccount;
  operatorUserId: number;
}

/** A line that stands in the books. */
export interface LedgerEntry extends Partial<LedgerEntryRecord> {
  id: number | string;
  /** Whom it concerns. */
  userId?: number | string;
  transactionType: 'CREDIT' | 'DEBIT';
  currency: string;
  register: string;
  amount: number;
  /** Common to all that follows from one event. */
  chainCode?: string;
  createdAt?: string;
}
