/*
 * Returns money for payments that clients have made, either as a refund of a chosen amount or by
 * deleting a wallet request. refundPayout accepts an order or a request, runs its checks first and
 * only then moves money and updates the records; deleteRequest finds out by itself what has to go
 * back. Both book the money through moveMoney with the label 'Refund' and change the world's
 * objects in place.
 */
import { refundableAmountsOfOrder } from '../../src/app/domain/orders/refund';
import { refundableAmountsOfRequest } from '../../src/app/domain/wallets/refunds';
import type { TransferRequest } from '../../src/app/domain/wallets/transfer.request';

import { byId } from '../routes/paged';
import { refuse } from '../refuse';
import { demandOrderAllows, demandRequestAllows } from './allowed';
import { cents, demandAmount, moveMoney } from './ledger';
import { walletInCurrency } from './locks';
import { endTrade } from './marketplace';
import { setLegState } from './payment-approvals';
import type { World } from '.';

/** Refunds a client's payout, in full or in part, but never more than is left. */
export function refundPayout(
  world: World,
  reference: string,
  amount: number,
  currencyId: number,
  refundable?: number,
): void {
  const { money } = world;
  const order = money.orders.find((order) => order.reference === reference);
  // Stays undefined for an order, which the rest of the function relies on to tell the two apart.
  const request = order ? undefined : money.requests.find((request) => request.reference === reference);
  const subject = order ?? request ?? refuse(404, 'There is no such payment.');
  if (order) demandOrderAllows(world, order, 'refund');
  else demandRequestAllows(world, request!, 'refund');
  const refundableAmounts = order ? refundableAmountsOfOrder(order) : refundableAmountsOfRequest(request!);
  const { currency, amount: remaining } =
    refundableAmounts.find((entry) => entry.currency.id === currencyId) ?? refuse(422, 'Choose a currency.');
  demandAmount(amount, currency);
  // `refundable` is what the caller believes is left. If that is 100 and a refund of 40 has come
  // in between, 60 remains and the call is refused. Without it, this check is skipped.
  if (refundable !== undefined && cents(refundable) !== cents(Number(remaining)))
    refuse(409, 'A colleague has just refunded part of this payment. Please check what is left of it.');
  if (cents(amount) > cents(Number(remaining)))
    refuse(422, `Between 0.01 and ${Number(remaining).toFixed(2)} ${currency.currencyName} can be refunded.`);

  const { companyId } = subject;
  // A request's own wallet comes first; an order has none here, so the company's wallet in that
  // currency is used.
  const wallet = byId(money.wallets, request?.walletId) ?? walletInCurrency(world, companyId, currencyId);
  // Companies without any wallet here are paid elsewhere.
  if (!wallet && money.wallets.some((wallet) => wallet.companyId === companyId))
    refuse(409, `This client has no ${currency.currencyName} wallet that could take the money.`);
  const entry = { reference, type: request?.type ?? 'conversion', label: 'Refund' } as const;
  // Without a wallet the refund is only recorded.
  if (wallet) moveMoney(world, wallet, amount, entry);
  subject.refunds = [...(subject.refunds ?? []), { amount, currency }];
  if (request) request.state = 'refunded';
  if (!order) return;
  Object.assign(order, { transactionState: 'refunded', updatedAt: new Date().toISOString() });
  setLegState(world, order, 'wallet_topup', 'refunded');
  endTrade(world, order);
}

/** Archives a request. What a wallet has paid for it goes back there, even if another business already has it. */
export function deleteRequest(world: World, request: TransferRequest): void {
  const { reference, type, walletId, toWalletId, amount } = request;
  if (type === 'wallet_to_wallet') {
    const [from, to] = [walletId, toWalletId].map((id) => byId(world.money.wallets, id));
    const entry = { reference, type, label: 'Refund' } as const;
    // The receiver gives up the amount before the payer gets it: 150 is booked as -150 and then as
    // 150.
    if (to) moveMoney(world, to, -Number(amount), entry, { paymentKind: 'byOperator' });
    if (from) moveMoney(world, from, Number(amount), entry);
    Object.assign(request, { archive: true, state: 'refunded' });
    return;
  }
  // A negative ledger entry shows that the wallet has paid. Without one, the request is only
  // archived: no money moves and its state stays as it was.
  const payment = world.money.ledger.find(
    (entry) => entry.reference === reference && entry.walletId === walletId && Number(entry.amount) < 0,
  );
  const wallet = payment && byId(world.money.wallets, walletId);
  if (wallet) moveMoney(world, wallet, Number(amount), { reference, type, label: 'Refund' });
  const refunds = [{ amount: request.amount, currency: request.currency }];
  Object.assign(request, { archive: true, ...(payment && { state: 'refunded', refunds }) });
}
