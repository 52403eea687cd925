import { firstValueFrom } from 'rxjs';

import type { TransferRequest, TransferType } from '@app/domain/wallets/transfer.request';
import type { TransferRequestService } from './transfer.request.service';
import { readAmount } from '@app/core/format/amount';

interface Sought {
  type: TransferType;
  /** Between wallets: to another business, or to the client's own. */
  toSelf?: 'outgoingOnly' | 'selfOnly';
  walletId?: number;
  amount: number;
}

/** The newest transfers of one kind, wallet and amount, by which a lost answer is made good. */
export async function madeTransfers(requests: TransferRequestService, sought: Sought): Promise<TransferRequest[]> {
  const { type: transactionType, toSelf, walletId, amount } = sought;
  const query = { customPageSize: 20, page: 1, listAll: false, transactionType, ...(toSelf && { toSelf }) };
  const { items } = await firstValueFrom(requests.getRequestsByUser(query));
  return items.filter(
    (one) => (walletId === undefined || one.walletId === walletId) && readAmount(one.amount) === amount,
  );
}
