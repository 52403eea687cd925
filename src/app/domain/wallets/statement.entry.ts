/** A line of a wallet's statement. */
export interface StatementEntry {
  id?: number;
  /** The reference of the payment that it belongs to. */
  groupTransaction?: string;
  misc?: string;
  amount?: number;
  /** 1 is money in, everything else money out. */
  type?: number;
  /** Its code. */
  currency?: string;
  createdAt?: string;
}

/** What a field of an entry says; the back end may write "NA" for nothing. */
export function toldIn(field?: string): string {
  return field && field !== 'NA' ? field : '';
}

/** Fees of the plan and entries without a reference have no details. */
export function hasDetails({ groupTransaction }: StatementEntry): boolean {
  const group = toldIn(groupTransaction);
  return !!group && !group.includes('FX-PLAN') && !group.startsWith('TC');
}
