import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { outcomeOf } from '@app/domain/history/outcome';
import { isPayout } from '@app/domain/wallets/request.rules';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';

const enumFormatter = new EnumFormatterPipe();

/** Formats "iban_to_wallet" as "IBAN To Wallet". */
export const typeOf = ({ type }: Pick<TransferRequest, 'type'>) =>
  enumFormatter.transform(type).replace('Iban', 'IBAN');

/** What happens to the money when a request is deleted. */
export function afterDeletion({ type }: Pick<TransferRequest, 'type'>): string {
  if (isPayout({ type })) return 'The money goes back into the client’s wallet.';
  if (type === 'wallet_to_wallet') return 'The money goes back to the business that sent it.';
  if (type === 'freeze') return 'The amount is no longer held back.';
  return type === 'iban_to_wallet'
    ? 'The money has arrived, and will not be credited to anyone.'
    : 'Money that arrives for it will not be credited to anyone.';
}

/** The colour at the start of a row; none for money that has gone back to the client. */
export function getSatus(request: Partial<TransferRequest>): string {
  const { archive, state, account } = request;
  if (archive) return 'strip-black bg-ink';
  if (state === 'requested') return account ? 'strip-warning bg-warning' : 'strip-gray bg-line-strong';
  const { kind } = outcomeOf(request);
  if (kind === 'success') return 'strip-success bg-success';
  return kind === 'error' ? 'strip-danger bg-error' : '';
}

/** Archived requests are shown as "Archived", whatever their state. */
export function statusOf(request: Partial<TransferRequest>): { name: string; badge: string } {
  const { label, kind } = outcomeOf(request);
  return request.archive
    ? { name: 'Archived', badge: 'br-badge br-badge-dark' }
    : { name: label, badge: `br-badge br-badge-${kind}` };
}
