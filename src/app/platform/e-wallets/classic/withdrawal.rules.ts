import { readAmount } from '@app/core/format/amount';

/** Why the withdrawal can't be submitted yet; `undefined` if it can. */
export function withdrawalProblem(purpose: number | null | undefined, amount: string): string | undefined {
  if (!purpose) return 'Please select purpose of withdrawal.';
  if (!amount || readAmount(amount) === 0) return 'Please enter valid amount';
  return readAmount(amount) >= 0 ? undefined : 'Please enter valid refund amount.';
}
