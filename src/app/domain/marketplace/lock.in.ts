import { type Amount, multiply, readAmount } from '@app/core/format/amount';

/** The state of the notice beside the amount of a trade or a bid. */
export enum LockinInfoState {
  Hidden = 'hidden',
  Initial = 'initial',
  Danger = 'danger',
  Success = 'success',
}

export interface LockIn {
  /** The amount that's locked in the wallet. */
  amount: number;
  state: LockinInfoState;
  isSufficient: boolean;
}

/** How much a trade or a bid of this size locks, and whether the available balance covers it. */
export function lockIn(size: Amount, percent: number | undefined, available: number): LockIn {
  const tradedAmount = readAmount(size) || 0;
  const amount = multiply(multiply(tradedAmount, percent ?? 0), 0.01);
  const isCovered = available >= amount;
  const coverageState = isCovered ? LockinInfoState.Success : LockinInfoState.Danger;
  return {
    amount,
    state: !percent ? LockinInfoState.Hidden : tradedAmount ? coverageState : LockinInfoState.Initial,
    // An empty wallet can't trade, even if nothing would be locked.
    isSufficient: isCovered && !(tradedAmount > 0 && available <= 0),
  };
}
