/*
 * Simulates the conversion of clients' orders from escrow and the balances and accounts that
 * operators see. An order is converted in one of two ways: by a vendor, which needs a quote from
 * the rates route first, or by hand against a liquidity top-up. Both ways go through
 * `findConvertibleOrder` and end in `markConverted`, which stores the rate that bars a second
 * conversion. Quotes, top-ups and orders are shared through `world` and changed in place.
 */
import { Hono } from 'hono';

import { MANUALLY, VENDOR_CONVERTED, methodOptions } from '../../src/app/admin/orders/settlement/escrow.methods';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import type { WalletAccount } from '../../src/app/domain/wallets/wallet';

import type { World } from '../world';
import { demandOrderAllows } from '../world/allowed';
import { cents, newReference } from '../world/ledger';
import type { StoredOrder } from '../world/transfers';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId } from './paged';

/**
 * In milliseconds. Only the methods listed here get a quote id; the others get none and last 20
 * seconds.
 */
const quoteLifetimes: Record<string, number> = { corpay: 8_000, bankingCircle: 45_000 };

/** The money that the platform holds for its clients, and its conversion. */
export function escrowRoutes(world: World) {
  const { money, liquidity, escrowQuotes } = world;
  // An ISO date in UTC, so comparing it with other such dates as text also orders them by time.
  const startedAt = new Date().toISOString();
  /** What has been paid out of escrow since the sandbox started. */
  const paidOut = (currencyId: number) =>
    money.orders
      .filter(({ currencyTo }) => currencyTo.id === currencyId)
      .flatMap(({ transactions = [] }: StoredOrder) => transactions)
      .filter(({ mode, createdAt }) => mode === 'escrow_to_user' && `${createdAt}` >= startedAt)
      .reduce((sum, { amount }) => sum + cents(amount), 0) / 100;
  const findOrder = (id: string): StoredOrder => byId(money.orders, id) ?? refuse(404, 'There is no such order.');
  // Both conversions must start here, before they change anything. The second check makes a
  // conversion happen once, and the code relies on `refuse` not returning.
  const findConvertibleOrder = (id: string, action: 'convert' | 'convert by hand'): StoredOrder => {
    const order = findOrder(id);
    demandOrderAllows(world, order, action);
    if (order.executedRate) refuse(409, 'This order has been converted already.');
    return order;
  };
  // Changes the stored order itself and returns it, so the new rate shows in every later request.
  const markConverted = (order: StoredOrder, executedRate: number) =>
    Object.assign(order, { executedRate, updatedAt: new Date().toISOString() });

  return (
    new Hono<WithCaller>()
      .get(office.orders.escrowRates, (c) => {
        const { conversionType: method, currencyFrom, currencyTo, amount } = c.req.query();
        // The position also sets the vendor's rate below, so reordering `methodOptions` changes
        // the quotes.
        const position = methodOptions.findIndex(({ value }) => value === method);
        if (position < 0 || method === MANUALLY) refuse(422, 'Choose who converts.');
        // Gives units of the target currency for one unit of the source. At 1,500 naira per
        // dollar, NGN to USD is 1 / 1,500, about 0.000667; the inversion below turns it into about
        // 1,500, which keeps more digits after rounding to six decimals.
        const marketRate = world.unitsPerDollar[currencyTo] / world.unitsPerDollar[currencyFrom];
        const isInverted = currencyFrom === 'NGN' && currencyTo === 'USD';
        // Vendors' rates differ a little, and the market moves.
        const vendorRate = marketRate * (1.0004 - position * 0.0002 + Math.sin(Date.now() / 60_000) / 5_000);
        // `toFixed` returns text, hence the conversion back to a number.
        const rate = Number((isInverted ? 1 / vendorRate : vendorRate).toFixed(6));
        const quoteId = method in quoteLifetimes ? newReference('VQ') : undefined;
        const endsAt = Date.now() + (quoteLifetimes[method] ?? 20_000);
        // The newest quote goes first. Quotes without an id can differ in nothing but rate and
        // time, and the search below must then find the latest.
        escrowQuotes.unshift({
          method,
          quoteId,
          pair: `${currencyFrom}${currencyTo}`,
          amount: Number(amount),
          rate,
          endsAt,
        });
        // Only this method tells the client when its quote ends, though every quote has an end.
        const expiry = method === 'bankingCircle' ? new Date(endsAt).toISOString() : undefined;
        return c.json({ rate, quoteId, expiry });
      })
      .post(office.orders.fromEscrow, async (c) => {
        const order = findConvertibleOrder(c.req.param('id'), 'convert');
        const { exchangeMethod, quoteId } = await c.req.json();
        const pair = `${order.currencyFrom.currencyName}${order.currencyTo.currencyName}`;
        // The vendor, quote id, currency pair and amount must all match, so a quote only counts if
        // it was requested for the order's `amountTo`. The deadline is checked afterwards with two
        // seconds of grace: an 8-second quote works for 10 seconds.
        const quote = escrowQuotes.find(
          (candidate) =>
            candidate.method === exchangeMethod &&
            candidate.quoteId === quoteId &&
            candidate.pair === pair &&
            candidate.amount === Number(order.amountTo),
        );
        if (!quote) return refuse(409, 'This vendor has not given this quote.');
        // A click in the last second still counts.
        if (quote.endsAt + 2_000 < Date.now()) refuse(409, 'This quote has expired.');
        const audit = { subType: VENDOR_CONVERTED, createdAt: new Date().toISOString() };
        order.audits = [...(order.audits ?? []), audit];
        return c.json({ order: markConverted(order, quote.rate), rate: quote.rate });
      })
      .patch(office.orders.executedRate, async (c) => {
        const order = findConvertibleOrder(c.req.param('id'), 'convert by hand');
        const topUp = byId(liquidity.topUps, (await c.req.json()).rateId) ?? refuse(404, 'There is no such top-up.');
        const amount = Number(order.amountTo);
        // Checked before the subtraction, so a top-up can be used up exactly but not overdrawn:
        // with 500 left, an order of 500 passes and one of 501 is refused.
        if (topUp.remainingAmount < amount) refuse(409, `${topUp.reference} does not hold enough any more.`);
        topUp.remainingAmount -= amount;
        // Records by the order's reference which top-up it used and how much of it.
        liquidity.usageByOrder.set(order.reference, { topUp, amount });
        return c.json({ order: markConverted(order, topUp.sellRate) });
      })
      .get(office.orders.escrowBalance, (c) => {
        const currency = byId(money.currencies, c.req.param('currencyId')) ?? refuse(404, 'There is no such currency.');
        const variation = (c.req.query('accountType') ?? '').length;
        // Starts from an amount in dollars that depends on the length of the account type. Four
        // letters give 412,600 + 4 × 18,350 = 486,000, which is then converted to the currency.
        const initialBalance = Math.round((412_600 + variation * 18_350) * world.unitsPerDollar[currency.currencyName]);
        // Subtracts in cents, as decimal fractions would add rounding errors.
        return c.json({ balance: (cents(initialBalance) - cents(paidOut(currency.id))) / 100 });
      })
      // A client's recipient. Other routes return the platform's own accounts.
      .get(office.accounts.one, (c) => {
        const account = byId(money.recipients, c.req.param('id'));
        return c.json({ account: account ?? refuse(404, 'There is no such recipient.') });
      })
      .post(office.accounts.crimeReport, (c) => c.json({ success: true }, 202))
      .delete(office.accounts.virtualOne, async (c, next) => {
        const matches = ({ virtualAccount }: WalletAccount) => `${virtualAccount.id}` === c.req.param('id');
        const wallet = money.wallets.find(({ walletAccounts }) => walletAccounts?.some(matches));
        // An id that no client's wallet has is passed on to the next matching handler.
        if (!wallet) return next();
        wallet.walletAccounts = wallet.walletAccounts!.filter((account) => !matches(account));
        return c.json({ success: true });
      })
      .get(office.accounts.flutterwaveNaira, (c) => c.json({ balance: 184_250_000 }))
  );
}
