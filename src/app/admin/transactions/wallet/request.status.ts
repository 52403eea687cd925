import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { isPayout } from '@app/domain/wallets/request.rules';
import { refundOfRequest } from '@app/domain/wallets/refunds';
import type { TransferRequest, TransferState } from '@app/domain/wallets/transfer.request';

const words = new EnumFormatterPipe();

/** "iban_to_wallet" as "IBAN To Wallet". */
export const typeOf = ({ type }: Pick<TransferRequest, 'type'>) => words.transform(type).replace('Iban', 'IBAN');

/** What becomes of the money when a request is deleted. */
export function afterDeletion({ type }: Pick<TransferRequest, 'type'>): string {
  if (isPayout({ type })) return 'The money goes back into the client’s wallet.';
  if (type === 'wallet_to_wallet') return 'The money goes back to the business that has sent it.';
  if (type === 'freeze') return 'The amount is no longer held back.';
  return type === 'iban_to_wallet'
    ? 'The money has arrived, and is then credited to nobody.'
    : 'Money that comes for it is then credited to nobody.';
}

type Standing = Pick<TransferRequest, 'archive' | 'state' | 'account'> &
  Partial<Pick<TransferRequest, 'amount' | 'currency' | 'refunds'>>;

/** Whether some of its money has not gone back yet. */
export const isPartlyRefunded = (request: Standing): boolean => !!refundOfRequest(request)?.left;

/** The mark at the start of a row; none for what has come back to the client. */
export function getSatus(request: Standing): string {
  const { archive, state, account } = request;
  if (archive) return 'strip-black bg-ink';
  if (state === 'requested') return account ? 'strip-warning bg-warning' : 'strip-gray bg-line-strong';
  if (isPartlyRefunded(request)) return 'strip-warning bg-warning';
  if (state === 'completed') return 'strip-success bg-success';
  return state === 'disputed' ? 'strip-danger bg-error' : '';
}

const badges = {
  requested: 'warning',
  completed: 'success',
  disputed: 'error',
  refunded: 'light',
} satisfies Record<TransferState, string>;

export function statusOf(request: Standing): { name: string; badge: string } {
  const { archive, state } = request;
  if (!archive && isPartlyRefunded(request)) return { name: 'Partly refunded', badge: 'br-badge br-badge-warning' };
  return archive
    ? { name: 'Archived', badge: 'br-badge br-badge-dark' }
    : { name: words.transform(state), badge: `br-badge br-badge-${badges[state] ?? 'light'}` };
}
