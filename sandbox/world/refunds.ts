import { byId } from '../routes/paged';
import { refuse } from '../refuse';
import { cents, demandAmount, move } from './ledger';
import { usualWallet } from './locks';
import { demandUnqueued } from './payment-approvals';
import type { World } from '.';

/** What has come in, and has been paid out or could be. */
const arrived = ['inward_remittance_confirmed', 'outward_remittance_disputed', 'outward_remittance_complete'];

/** Gives a client back what was to be paid out: once, and never more than it was. */
export function refundPayout(world: World, reference: string, amount: number, currencyId: number): void {
  const { money } = world;
  const order = money.orders.find((one) => one.reference === reference);
  const request = order ? undefined : money.requests.find((one) => one.reference === reference);
  const state = order ? order.transactionState : request?.state;
  if (!state) refuse(404, 'There is no such payment.');
  if (state === 'refunded') refuse(409, 'This payment has been refunded already.');
  if (order && !arrived.includes(state)) refuse(409, 'The money of this order has not arrived.');
  demandUnqueued(world, reference);
  const sides = order
    ? [
        { currency: order.currencyFrom, most: order.amountFrom },
        { currency: order.currencyTo, most: order.amountTo },
      ]
    : [{ currency: request!.currency, most: request!.amount }];
  const side = sides.find(({ currency }) => currency.id === currencyId) ?? refuse(422, 'Choose a currency.');
  demandAmount(amount, side.currency);
  if (cents(amount) > cents(side.most))
    refuse(422, `Between 0.01 and ${side.most} ${side.currency.currencyName} can be refunded.`);

  const companyId = order ? order.companyId : request!.companyId;
  const wallet = byId(money.wallets, request?.walletId) ?? usualWallet(world, companyId, currencyId);
  const type = request?.type ?? 'conversion';
  if (wallet) move(world, wallet, amount, { reference, type, label: 'Refund', state: 'completed' });
  const now = new Date().toISOString();
  if (order) Object.assign(order, { transactionState: 'refunded', updatedAt: now });
  else request!.state = 'refunded';
}
