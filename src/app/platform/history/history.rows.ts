import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { NAText, type THItem } from '@app/domain/history/unified.history';
import { movementName, pairOf } from '@app/domain/history/movement.name';
import type { IconName } from '@brio/icon-names';

interface RowDisplay {
  icon: IconName;
  title: string;
  note: string;
  /** `null` if the type isn't known here, and so has no `displayType` either. */
  direction: 'in' | 'out' | null;
  /** For conversions, how the other currency is shown: `in` if the client receives it, `null` if it goes to a payee. */
  converted?: 'in' | null;
}

type Conversion = Extract<THItem, { type: 'Exchange Now' | 'OTC Trade' }>;

export const isConversion = (row: THItem): row is Conversion =>
  ['Exchange Now', 'Exchange Later', 'OTC Trade'].includes(row.type);

/** Whether a top-up hasn't reached its wallet yet, and its panel shows what it's waiting for. */
export const isOpenTopUp = (row: THItem): boolean =>
  (row.type === 'card_to_wallet' && row.status === 'Pending') ||
  (row.type === 'account_to_wallet' && ['requested', 'disputed'].includes(row.getAPIItem().state));

/** The wallet on this company's side of a transfer. */
export function ownWalletId(request: TransferRequest, companyId?: number): number | undefined {
  const { type, wallet, walletId, toWalletId } = request;
  return type === 'wallet_to_wallet' && wallet?.userRecord?.companyId !== companyId ? toWalletId : walletId;
}

export function displayOf(row: THItem, companyId?: number): RowDisplay {
  const name = row.senderName === NAText ? '' : row.senderName;
  const { reference } = row;
  if (isConversion(row))
    return {
      ...movementName({ party: name, pair: pairOf(row), reference }),
      icon: name ? 'north_east' : 'currency_exchange',
      direction: 'out',
      converted: name ? null : 'in',
    };
  if (!row.displayType) {
    const kind = new EnumFormatterPipe().transform(row.type);
    return { ...movementName({ kind, reference }), icon: 'swap_horiz', direction: null };
  }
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
