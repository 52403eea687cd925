/*
 * Derives the icon, title and note of a movement from the shared movement rules. Conversions are
 * handled first; other movements get an icon by card or direction and texts by a chain of
 * fallbacks.
 */
import { rateFigure } from '@app/domain/currencies/rate.text';
import {
  conversionOf,
  directionOf,
  nameOf,
  payerOrPayeeOf,
  partyOf,
  shownPurposeOf,
} from '@app/domain/history/movements/movement.rules';
import type { WalletMovement } from '@app/domain/history/movements/wallet.movement';
import { payeeOf } from '@app/domain/history/movement.name';
import { OrderUtils } from '@app/domain/orders/order.utils';
import type { IconName } from '@brio/icon-names';

interface MovementDisplay {
  icon: IconName;
  title: string;
  note: string;
}

/** Who a movement came from or went to, and what it was for. */
export function displayOf(movement: WalletMovement, ownCompany?: string): MovementDisplay {
  const party = partyOf(movement, ownCompany);
  const name = nameOf(movement);
  const order = conversionOf(movement);
  if (order) {
    // A conversion that also has a payer or payee is shown as a payment, with both title and note
    // from `nameOf`.
    if (payerOrPayeeOf(movement) || payeeOf(order)) return { icon: 'north_east', ...name };
    return { icon: 'currency_exchange', title: name.title, note: `Rate ${rateFigure(OrderUtils.getRate(order))}` };
  }
  // Only the start of the mode counts, and a missing mode is no card. Card takes precedence over
  // direction in the icon.
  const isByCard = /^card_/.test(movement.mode ?? '');
  const isIncoming = directionOf(movement) === 'in';
  return {
    icon: isByCard ? 'credit_card' : isIncoming ? 'south_west' : 'north_east',
    title: party || name.title,
    note: movement.counterParty?.customPaymentReference || (party && shownPurposeOf(movement)) || name.note,
  };
}
