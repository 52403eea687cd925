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
