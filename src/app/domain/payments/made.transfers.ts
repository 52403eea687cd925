import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { EClientRequestType } from '@app/domain/approvals/client.request';
import type { HeldRequests } from '@app/domain/approvals/held.requests';
import type { PaymentAnswer } from '@app/domain/wallets/wallet.payments';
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

/** The same for payments that a colleague may have to approve: then they are found in the queue. */
export function madePayments(
  requests: TransferRequestService,
  held: HeldRequests,
  sought: Sought,
): () => Promise<PaymentAnswer[]> {
  const { WALLET_WITHDRAWAL, TRANSFER_TO_WALLET } = EClientRequestType;
  const kind = sought.type === 'wallet_to_account' ? WALLET_WITHDRAWAL : TRANSFER_TO_WALLET;
  const waiting = held.since(
    ({ action, requestPayload: { fromWallet, amount } }) =>
      action === kind &&
      (!fromWallet || isSameId(fromWallet.id, sought.walletId)) &&
      (amount === undefined || readAmount(amount) === sought.amount),
  );
  return async () => (await Promise.all([waiting(), madeTransfers(requests, sought)])).flat();
}
