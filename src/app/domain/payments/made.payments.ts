import { firstValueFrom } from 'rxjs';

import type { PaymentAnswer } from '@app/domain/wallets/wallet.payments';
import type { TransferRequestService } from './transfer.request.service';
import { readAmount } from '@app/core/format/amount';

interface Sought {
  /** To another business, in place of a bank account. */
  isTransfer: boolean;
  walletId?: number;
  amount: number;
}

/** The newest payments of the same kind, wallet and amount, by which a lost answer is made good. */
export async function madePayments(requests: TransferRequestService, sought: Sought): Promise<PaymentAnswer[]> {
  const { isTransfer, walletId, amount } = sought;
  const query = {
    customPageSize: 20,
    page: 1,
    listAll: false,
    transactionType: isTransfer ? 'wallet_to_wallet' : 'wallet_to_account',
    ...(isTransfer && { toSelf: 'outgoingOnly' }),
  };
  const { items } = await firstValueFrom(requests.getRequestsByUser(query));
  return items.filter((one) => one.walletId === walletId && readAmount(one.amount) === amount);
}
