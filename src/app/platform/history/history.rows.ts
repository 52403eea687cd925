import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { NAText, type THItem } from '@app/domain/history/unified.history';
import type { IconName } from '@brio/icon-names';

interface RowLook {
  icon: IconName;
  title: string;
  direction: 'in' | 'out';
  /** What comes in return, where it is a conversion. */
  isConversion: boolean;
}

export const statusBadges: Record<string, string> = {
  Completed: 'br-badge-success',
  Pending: 'br-badge-warning',
  Cancelled: 'br-badge-error',
};

type Conversion = Extract<THItem, { type: 'Exchange Now' | 'OTC Trade' }>;

export const isConversion = (row: THItem): row is Conversion =>
  ['Exchange Now', 'Exchange Later', 'OTC Trade'].includes(row.type);

/** The wallet of the company in whose history a transfer stands. */
export function ownWalletId(request: TransferRequest, companyId?: number): number | undefined {
  const { type, wallet, walletId, toWalletId } = request;
  return type === 'wallet_to_wallet' && wallet?.userRecord?.companyId !== companyId ? toWalletId : walletId;
}

export function lookOf(row: THItem, companyId?: number): RowLook {
  if (isConversion(row)) {
    const pair = [row.currencyFrom, row.currencyTo].map((currency) => currency?.currencyName ?? '-');
    return { icon: 'currency_exchange', title: pair.join(' to '), direction: 'out', isConversion: true };
  }
  const isOut =
    row.type === 'wallet_to_account' ||
    (row.type === 'wallet_to_wallet' && row.getAPIItem().wallet?.userRecord?.companyId === companyId);
  const isCard = row.type === 'card_to_wallet';
  const name = row.senderName === NAText ? '' : row.senderName;
  return {
    icon: isCard ? 'credit_card' : isOut ? 'north_east' : 'south_west',
    title: isCard && row.status === 'Completed' && name ? `Card ${name}` : name || row.displayType || '-',
    direction: isOut ? 'out' : 'in',
    isConversion: false,
  };
}
