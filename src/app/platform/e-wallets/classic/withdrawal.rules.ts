import { readAmount } from '@app/core/format/amount';

/** Why money cannot leave a wallet yet. */
export function withdrawalProblem(purpose: number | null | undefined, amount: string): string | undefined {
  if (!purpose) return 'Please select purpose of withdrawal.';
  if (!amount || readAmount(amount) === 0) return 'Please enter valid amount';
  return readAmount(amount) >= 0 ? undefined : 'Please enter valid refund amount.';
}

/** Banks take only plain letters, digits and blanks, and not many of them. */
export function referenceProblem(reference: string): string {
  if (/[^a-z\d ]/i.test(reference)) return 'Use only letters, digits and spaces.';
  return reference.length > 35 ? 'Use at most 35 characters.' : '';
}
