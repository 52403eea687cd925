import { fixed } from '@app/core/format/amount';
import { FormatDateTimeZone } from '@app/core/format/format-date-time-zone.pipe';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';

type Step = 1 | 2 | 3;

/** The step a request has reached: placed, paid by the client, confirmed by the platform. Some types have only two steps. */
export function statusNumber({ type, state, transaction }: TransferRequest): Step {
  const isCompleted = state === 'completed';
  if (type === 'account_to_wallet') return isCompleted ? 3 : state === 'requested' && !transaction ? 1 : 2;
  if (type === 'card_to_wallet') return isCompleted ? 3 : 1;
  return isCompleted ? 2 : 1;
}

/** The progress of a request in per cent. */
export function progress(request: TransferRequest): number {
  const fullAtStep = request.type === 'wallet_to_account' ? 1 : 2;
  return Math.min(100, (statusNumber(request) * 100) / fullAtStep);
}

export function recipientType({ type }: Pick<TransferRequest, 'type'>): string {
  const recipients: Partial<Record<TransferRequest['type'], string>> = {
    account_to_wallet: 'Wallet',
    wallet_topup: 'Wallet',
    wallet_deduction: 'Lumra',
    wallet_to_wallet: 'Business',
  };
  return recipients[type] ?? 'Account';
}

interface StatusNotice {
  kind: 'success' | 'info' | 'warning';
  text: string;
}

/** Operators delete requests for which no money has arrived. */
export const deletedRequest: StatusNotice = {
  kind: 'warning',
  text: 'Lumra has deleted this request. Please don’t send money for it. If you have already sent it, write to us in the chat.',
};

/** The status of a request, as shown to the client. */
export function inwardTransferStatus(request: TransferRequest): StatusNotice {
  const { type, state, amount, currency, transaction } = request;
  if (state === 'refunded') return { kind: 'info', text: 'This payment was refunded.' };
  if (request.archive) return deletedRequest;
  if (state === 'requested')
    return {
      kind: 'info',
      text: 'Lumra is processing your request and will process your payment once we have received your funds.',
    };
  if (state !== 'completed')
    return {
      kind: 'warning',
      text: 'Lumra is not able to verify the request. Please reach out to us via the chat on the bottom right or via phone or email to provide more details and resolve the dispute.',
    };
  const money = `${fixed(amount)} ${currency?.currencyName ?? ''}`.trim();
  const { createdAt } = (transaction ?? {}) as { createdAt?: string };
  // Just after a card payment, its record hasn't been loaded yet.
  const receipt = createdAt
    ? `As on ${new FormatDateTimeZone().transform(createdAt)}, Lumra confirms receipt of ${money}.`
    : `Lumra confirms receipt of ${money}.`;
  const texts: Partial<Record<TransferRequest['type'], string>> = {
    wallet_topup: `Lumra has transferred ${money} to your wallet.`,
    wallet_deduction: `Lumra has received ${money} from your wallet.`,
    wallet_to_wallet: `You have transferred ${money} from your wallet.`,
  };
  return { kind: 'success', text: texts[type] ?? receipt };
}
