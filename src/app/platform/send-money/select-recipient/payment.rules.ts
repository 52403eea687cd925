import { Amount, readAmount } from '@app/core/format/amount';

interface Draft {
  purpose?: number | null;
  amount?: Amount;
  /** Of the wallet that pays. */
  balance?: Amount;
}

/** Why money cannot leave a wallet for a bank account yet. */
export function payoutProblem({ purpose, amount }: Draft): string | undefined {
  if (!purpose) return 'Please select purpose of withdrawal.';
  if (!readAmount(amount)) return 'Please enter valid amount';
  return readAmount(amount) < 0 ? 'Please enter valid refund amount.' : undefined;
}

/** Why money cannot go to another business yet. */
export function transferProblem({ purpose, amount, balance }: Draft): string | undefined {
  if (!purpose) return 'Please select a purpose of payment';
  if (!readAmount(amount)) return 'Please enter valid amount';
  if (readAmount(amount) < 0) return 'Please enter valid transfer amount';
  return readAmount(amount) > readAmount(balance) ? 'Wallet has insufficient balance' : undefined;
}
