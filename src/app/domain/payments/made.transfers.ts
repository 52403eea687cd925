import { isSameId } from '@app/core/lists/by.id';
import { EClientRequestType } from '@app/domain/approvals/client.request';
import type { HeldRequests } from '@app/domain/approvals/held.requests';
import type { PaymentAnswer } from '@app/domain/wallets/wallet.payments';
import type { TransferRequest, TransferType } from '@app/domain/wallets/transfer.request';
import type { TransferRequestService } from './transfer.request.service';
import { readAmount } from '@app/core/format/amount';
import { newRows } from '@app/core/requests/answers';

interface Sought {
  type: TransferType;
  /** For transfers between wallets: to another business, or to the client's own wallets. */
  toSelf?: 'outgoingOnly' | 'selfOnly';
  walletId?: number;
  amount: number;
  /** Possible identifiers of the account, business or own wallet that receives the money. */
  to?: readonly unknown[];
}

/** Whether a payment went to the intended recipient. Throws if the list doesn't say, as the payment's fate is then unknown. */
function reaches({ to }: Sought, receiver: unknown): boolean {
  if (to && (receiver ?? undefined) === undefined) throw new Error('The listed transfer doesn’t name its recipient.');
  return !to || to.some((one) => isSameId(one, receiver));
}

function receiverOf({ type, account, toWallet, toWalletId }: TransferRequest, { toSelf }: Sought): unknown {
  if (type === 'wallet_to_account') return account?.id;
  return toSelf === 'selfOnly' ? (toWalletId ?? toWallet?.id) : toWallet?.userRecord?.companyId;
}

/**
 * Reads the newest transfers of one kind, wallet and amount, to find a payment whose response was lost. The first call notes the
 * existing transfers; later calls return only new ones to the same recipient.
 */
export function madeTransfers(
  requests: Pick<TransferRequestService, 'getRequestsByUser'>,
  sought: Sought,
): () => Promise<TransferRequest[]> {
  const { type: transactionType, toSelf, walletId, amount } = sought;
  const query = { listAll: false, transactionType, ...(toSelf && { toSelf }) };
  const transfers = newRows(
    (from) => (page) => requests.getRequestsByUser({ ...page, ...query, dateFrom: from?.getTime() }),
  );
  let before: Set<TransferRequest['id']> | undefined;
  return async () => {
    const alike = (await transfers()).filter(
      (one) => (walletId === undefined || one.walletId === walletId) && readAmount(one.amount) === amount,
    );
    const known = before;
    before ??= new Set(alike.map(({ id }) => id));
    return known ? alike.filter((one) => !known.has(one.id) && reaches(sought, receiverOf(one, sought))) : alike;
  };
}

/** The same for payments that a colleague may have to approve. These can also be in the approval queue. */
export function madePayments(
  requests: TransferRequestService,
  held: HeldRequests,
  sought: Sought,
): () => Promise<PaymentAnswer[]> {
  const { WALLET_WITHDRAWAL, TRANSFER_TO_WALLET } = EClientRequestType;
  const kind = sought.type === 'wallet_to_account' ? WALLET_WITHDRAWAL : TRANSFER_TO_WALLET;
  const made = madeTransfers(requests, sought);
  const waiting = held.since(
    ({ action, requestPayload: { fromWallet, amount, account, toCompany } }) =>
      action === kind &&
      (!fromWallet || isSameId(fromWallet.id, sought.walletId)) &&
      (amount === undefined || readAmount(amount) === sought.amount) &&
      reaches(sought, account?.id ?? toCompany?.companyName),
  );
  return async () => (await Promise.all([waiting(), made()])).flat();
}
