import type { Badge } from '@app/core/helpers/status.badge';
import { exceptionOf } from '@app/domain/orders/order.status.directive';
import { refundOfRequest } from '@app/domain/wallets/refunds';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { NAText, type THItem } from '@app/domain/history/unified.history';
import { movementName, pairOf } from '@app/domain/history/movement.name';
import type { IconName } from '@brio/icon-names';

interface RowLook {
  icon: IconName;
  title: string;
  note: string;
  direction: 'in' | 'out';
  /** What the other currency does, where it is a conversion: it comes in return, or goes to who is paid. */
  converted?: 'in' | null;
}

const badges: Record<string, Badge[1]> = { Completed: 'success', Pending: 'warning', Cancelled: 'error' };

/** The status, in closer words than those that one can filter by where they would mislead. */
export function badgeOf(row: THItem): Badge {
  const usual: Badge = [row.status, badges[row.status] ?? 'light'];
  if (row.type === 'OTC Trade') return usual;
  const item = row.getAPIItem();
  if ('transactionState' in item)
    return exceptionOf(item) ?? (item.transactionState === 'refunded' ? ['Refunded', 'success'] : usual);
  if (!('state' in item) || item.state !== 'refunded') return usual;
  return refundOfRequest(item)?.left ? ['Partly refunded', 'warning'] : ['Refunded', 'success'];
}

type Conversion = Extract<THItem, { type: 'Exchange Now' | 'OTC Trade' }>;

export const isConversion = (row: THItem): row is Conversion =>
  ['Exchange Now', 'Exchange Later', 'OTC Trade'].includes(row.type);

/** The wallet of the company in whose history a transfer stands. */
export function ownWalletId(request: TransferRequest, companyId?: number): number | undefined {
  const { type, wallet, walletId, toWalletId } = request;
  return type === 'wallet_to_wallet' && wallet?.userRecord?.companyId !== companyId ? toWalletId : walletId;
}

export function lookOf(row: THItem, companyId?: number): RowLook {
  const name = row.senderName === NAText ? '' : row.senderName;
  const { reference } = row;
  if (isConversion(row))
    return {
      ...movementName({ party: name, pair: pairOf(row), reference }),
      icon: name ? 'north_east' : 'currency_exchange',
      direction: 'out',
      converted: name ? null : 'in',
    };
  const isOut =
    row.type === 'wallet_to_account' ||
    (row.type === 'wallet_to_wallet' && row.getAPIItem().wallet?.userRecord?.companyId === companyId);
  const isCard = row.type === 'card_to_wallet';
  const party = isCard && name ? row.status === 'Completed' && `Card ending ${name.slice(-4)}` : name;
  return {
    ...movementName({ party: party || '', kind: row.displayType, reference }),
    icon: isCard ? 'credit_card' : isOut ? 'north_east' : 'south_west',
    direction: isOut ? 'out' : 'in',
  };
}
