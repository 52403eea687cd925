import { Amount, readAmount } from '@app/core/format/amount';

interface PaymentDraft {
  purpose?: number | null;
  amount?: Amount;
  /** Balance of the paying wallet. */
  balance?: Amount;
}

/** Why money can't be paid out from a wallet to a bank account yet; `undefined` if it can. */
export function payoutProblem({ purpose, amount }: PaymentDraft): string | undefined {
  if (!purpose) return 'Please select purpose of withdrawal.';
  if (!readAmount(amount)) return 'Please enter valid amount';
  return readAmount(amount) < 0 ? 'Please enter valid refund amount.' : undefined;
}

/** Why money can't be sent to another business yet; `undefined` if it can. */
export function transferProblem({ purpose, amount, balance }: PaymentDraft): string | undefined {
  if (!purpose) return 'Please select a purpose of payment';
  if (!readAmount(amount)) return 'Please enter valid amount';
  if (readAmount(amount) < 0) return 'Please enter valid transfer amount';
  return readAmount(amount) > readAmount(balance) ? 'Wallet has insufficient balance' : undefined;
}
