/** An entry in a wallet's statement. */
export interface StatementEntry {
  id?: number;
  /** Reference of the payment that the entry belongs to. */
  groupTransaction?: string;
  misc?: string;
  amount?: number;
  /** 1 is money in, everything else money out. */
  type?: number;
  /** The currency's code. */
  currency?: string;
  createdAt?: string;
}

/** The content of an entry's field. The back end may write "NA" into an empty one. */
export function textOf(field?: string): string {
  return field && field !== 'NA' ? field : '';
}

/** Plan fees, deals ("TC…") and entries without a reference have no details. */
export function hasDetails({ groupTransaction }: StatementEntry): boolean {
  const reference = textOf(groupTransaction);
  return !!reference && !reference.includes('FX-PLAN') && !reference.startsWith('TC');
}
