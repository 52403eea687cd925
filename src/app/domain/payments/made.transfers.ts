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
  /** Between wallets: to another business, or to the client's own. */
  toSelf?: 'outgoingOnly' | 'selfOnly';
  walletId?: number;
  amount: number;
  /** What the account, the business or the own wallet that receives it may be named by. */
  to?: readonly unknown[];
}

/** Whether it goes where it should. Where the list does not say, nobody can know what became of the payment. */
function reaches({ to }: Sought, receiver: unknown): boolean {
  if (to && (receiver ?? undefined) === undefined) throw new Error('The list names no recipient.');
  return !to || to.some((one) => isSameId(one, receiver));
}

function receiverOf({ type, account, toWallet, toWalletId }: TransferRequest, { toSelf }: Sought): unknown {
  if (type === 'wallet_to_account') return account?.id;
  return toSelf === 'selfOnly' ? (toWalletId ?? toWallet?.id) : toWallet?.userRecord?.companyId;
}

/**
 * Reads the newest transfers of one kind, wallet and amount, by which a lost answer is made good. The first look notes
 * what is there; from then on only what is new and goes to the same recipient is given.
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

/** The same for payments that a colleague may have to approve: then they are found in the queue. */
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
