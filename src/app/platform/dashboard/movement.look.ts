/*
 * Picks the icon, title and note of a movement, treating currency conversions apart from other
 * movements.
 */
import { directionOf, otherSideOf, purposeOf, referenceOf } from '@app/domain/history/movements/movement.rules';
import type { WalletMovement } from '@app/domain/history/movements/wallet.movement';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { OrderUtils } from '@app/domain/orders/order.utils';
import type { IconName } from '@brio/icon-names';

interface Look {
  icon: IconName;
  title: string;
  note: string;
}

/** Whom a movement came from or went to, and what it was for. */
export function lookOf(movement: WalletMovement): Look {
  const order = movement.counterParty?.orderDetail;
  // Both currencies are needed for the title, such as "EUR to USD"; an order lacking one is shown
  // like any other movement.
  if (order?.currencyFrom && order.currencyTo)
    return {
      icon: 'currency_exchange',
      title: `${order.currencyFrom.currencyName} to ${order.currencyTo.currencyName}`,
      note: `Rate ${rateFigure(OrderUtils.getRate(order))}`,
    };
  const [name, purpose] = [otherSideOf(movement), purposeOf(movement)];
  const isByCard = /^card_/.test(movement.mode ?? '');
  const isIn = directionOf(movement) === 'in';
  // Empty texts fall through as missing ones do. The purpose becomes the note only if a name is
  // the title; without a name it moves up to the title, and the note is the reference, so the
  // purpose isn't shown twice.
  return {
    icon: isByCard ? 'credit_card' : isIn ? 'south_west' : 'north_east',
    title: name || purpose || '-',
    note: movement.counterParty?.accountDetail?.customReferenceLabel || (name && purpose) || referenceOf(movement),
  };
}
