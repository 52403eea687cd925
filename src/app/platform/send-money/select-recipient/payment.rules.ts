import type { UsageClaim } from '@app/domain/wallets/wallet';
import { PlanTypes } from '@app/domain/subscriptions/lumra.subscriptions';
import { Amount, add, fixed, readAmount } from '@app/core/format/amount';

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

/** What leaves the wallet. Only orders carry the fee of a plan that is paid afterwards. */
export function totalDue(amount: Amount, claim: UsageClaim | undefined, isOrder: boolean): string {
  const hasFee = isOrder || claim?.planType === PlanTypes.PREPAID;
  return fixed(add(amount, (hasFee && claim?.overageFee) || 0));
}
