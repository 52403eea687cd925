import { firstValueFrom } from 'rxjs';

import { readAmount } from '@app/core/format/amount';
import type { WalletMovement } from '@app/domain/history/movements/wallet.movement';
import type { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import type { Wallet } from '@app/domain/wallets/wallet';

/** What operators enter by hand is marked so. */
export const BY_OPERATOR = 'admin-initiated';

/** The newest movements of a wallet with this amount and reason, by which a lost answer is made good. */
export async function entered(
  history: TransactionHistoryService,
  { id: walletId, userRecordId }: Wallet,
  amount: number,
  comment: string,
): Promise<{ id?: number; wallet?: Wallet; message?: string }[]> {
  const query = { listAll: false, userId: userRecordId, customPageSize: 20, page: 1, walletId };
  const { items } = await firstValueFrom(history.getTransactionHistory(query, 'e-wallet'));
  return (items as WalletMovement[])
    .filter((one) => one.mode === BY_OPERATOR && one.comment === comment && readAmount(one.amount) === amount)
    .map(({ id }) => ({ id }));
}
