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

/** Fees of the plan and entries without a reference have no details. */
export function hasDetails({ groupTransaction: group }: StatementEntry): boolean {
  return !!group && !group.includes('FX-PLAN') && !group.startsWith('TC');
}
