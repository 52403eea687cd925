import { isSameId } from '@app/core/lists/by.id';
import { EClientRequestType } from '@app/domain/approvals/client.request';
import type { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import type { PaymentResponse } from '@app/domain/wallets/wallet.payments';
import type { TransferRequest, TransferType } from '@app/domain/wallets/transfer.request';
import type { TransferRequestService } from './transfer.request.service';
import { readAmount } from '@app/core/format/amount';
import { newRows } from '@app/core/requests/responses';

interface TransferFilter {
  type: TransferType;
  /** For transfers between wallets: to another business, or to the client's own wallets. */
  toSelf?: 'outgoingOnly' | 'selfOnly';
  walletId?: number;
  amount: number;
  /** Possible identifiers of the account, business or own wallet that receives the money. */
  to?: readonly unknown[];
}

/** Whether a payment went to the intended recipient. Throws if the list doesn't say, as the payment's fate is then unknown. */
function matchesRecipient({ to }: TransferFilter, recipient: unknown): boolean {
  if (to && (recipient ?? undefined) === undefined) throw new Error('The listed transfer doesn’t name its recipient.');
  return !to || to.some((id) => isSameId(id, recipient));
}

function recipientOf({ type, account, toWallet, toWalletId }: TransferRequest, { toSelf }: TransferFilter): unknown {
  if (type === 'wallet_to_account') return account?.id;
  return toSelf === 'selfOnly' ? (toWalletId ?? toWallet?.id) : toWallet?.userRecord?.companyId;
}

/**
 * Reads the newest transfers of one kind, wallet and amount, to find a payment whose response was lost. The first call notes the
 * existing transfers; later calls return only new ones to the same recipient.
 */
export function newTransfers(
  requests: Pick<TransferRequestService, 'getRequestsByUser'>,
  filter: TransferFilter,
): () => Promise<TransferRequest[]> {
  const { type: transactionType, toSelf, walletId, amount } = filter;
  const query = { listAll: false, transactionType, ...(toSelf && { toSelf }) };
  const readTransfers = newRows(
    (from) => (page) => requests.getRequestsByUser({ ...page, ...query, dateFrom: from?.getTime() }),
  );
  let existingIds: Set<TransferRequest['id']> | undefined;
  return async () => {
    const similar = (await readTransfers()).filter(
      (transfer) =>
        (walletId === undefined || transfer.walletId === walletId) && readAmount(transfer.amount) === amount,
    );
    const earlierIds = existingIds;
    existingIds ??= new Set(similar.map(({ id }) => id));
    return earlierIds
      ? similar.filter(
          (transfer) => !earlierIds.has(transfer.id) && matchesRecipient(filter, recipientOf(transfer, filter)),
        )
      : similar;
  };
}

/** The same for payments that a colleague may have to approve. These can also be in the approval queue. */
export function newPayments(
  requests: TransferRequestService,
  approvalQueue: ApprovalQueue,
  filter: TransferFilter,
): () => Promise<PaymentResponse[]> {
  const { WALLET_WITHDRAWAL, TRANSFER_TO_WALLET } = EClientRequestType;
  const requestType = filter.type === 'wallet_to_account' ? WALLET_WITHDRAWAL : TRANSFER_TO_WALLET;
  const readNewTransfers = newTransfers(requests, filter);
  const readNewRequests = approvalQueue.since(
    ({ action, requestPayload: { fromWallet, amount, account, toCompany } }) =>
      action === requestType &&
      (!fromWallet || isSameId(fromWallet.id, filter.walletId)) &&
      (amount === undefined || readAmount(amount) === filter.amount) &&
      matchesRecipient(filter, account?.id ?? toCompany?.companyName),
  );
  return async () => (await Promise.all([readNewRequests(), readNewTransfers()])).flat();
}
