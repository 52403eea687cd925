/*
 * Runs over-the-counter deals from creation through the client's answer to the payment of both
 * sides. Routes for one deal fetch it with findDeal, which checks the caller's company and expires
 * the deal if its time is up, so later checks see a current status. Changes to a deal end in
 * updateDeal, which alters the stored object and adds a log entry. Settling takes the sell amount
 * from the client's wallet and pays the buy amount in, and the deal is settled once both are done,
 * in either order.
 */
import { type Context, Hono } from 'hono';

import {
  type Side,
  isCancellable,
  awaitsSettlement,
  isPaid,
  isPnlMissing,
  tenors,
} from '../../src/app/admin/treasury/otc-deals/deal.rules';
import type {
  DealPnl,
  NewDeal,
  OtcDeal,
  OtcDealStatus,
  SettlementTime,
} from '../../src/app/domain/marketplace/otc.state';

import { agreedEndpoints } from '../../src/app/core/requests/endpoints';
import type { World } from '../world';
import {
  availableCents,
  cents,
  currencyNamed,
  demandAmount,
  demandMoneyCanLeave,
  moveMoney,
  newReference,
} from '../world/ledger';
import { walletInCurrency } from '../world/locks';
import { demandPaymentAllowed } from '../world/stops';
import { refuse } from '../refuse';
import { type WithCaller, demandCompany, demandOperatorCode, isOperator } from './caller';
import { byId, windowOf } from './paged';

const NO_FUNDS = 'The target wallet did not have enough funds to debit, aborting inward attempt';

/** Settlement dates for a copy of a deal. Terms such as T+1 count from today. Other dates are kept, unless they have passed. */
function renewedTimes(deal: OtcDeal): Pick<OtcDeal, 'inwardSettlementTime' | 'outwardSettlementTime'> {
  // Midnight UTC of the current day, in the same text format as a full ISO date.
  const today = `${new Date().toISOString().slice(0, 10)}T00:00:00.000Z`;
  const choices = tenors(today);
  // A hint that matches a current term takes that term's new date. A free date is kept if it is
  // today or later. A missing, unreadable or past date gets the first term in the list.
  const renew = (time: SettlementTime | undefined): SettlementTime => {
    const tenor = choices.find(({ name }) => name === time?.hint);
    // A missing date is parsed as empty text, which gives NaN, and that comparison is false.
    const isAhead = !tenor && Date.parse(time?.date ?? '') >= Date.parse(today);
    return isAhead ? time! : { date: (tenor ?? choices[0]).date, hint: (tenor ?? choices[0]).name };
  };
  return {
    inwardSettlementTime: renew(deal.inwardSettlementTime),
    outwardSettlementTime: renew(deal.outwardSettlementTime),
  };
}

/** Over-the-counter deals. */
export function dealRoutes(world: World) {
  // Access is checked before expiry, so a caller from another company does not change the deal by
  // asking for it.
  const findDeal = (c: Context<WithCaller>) => {
    const deal = byId(world.deals, c.req.param('id')) ?? refuse(404, 'There is no such deal.');
    demandCompany(c, deal.companyId);
    return expireIfDue(deal);
  };
  // No timer runs: a deal expires when it is next read. One created at 10:00 with 30 minutes
  // becomes expired on the first read after 10:30. Only deals still waiting for an answer are
  // affected.
  const expireIfDue = (deal: OtcDeal) => {
    const expiresAt = Date.parse(deal.createdAt) + deal.expirationPeriodMins * 60_000;
    return deal.status === 'awaitingClientResponse' && expiresAt < Date.now()
      ? Object.assign(deal, { status: 'expired' })
      : deal;
  };
  // Does no checks of its own, so callers must have finished theirs. The fields are merged into
  // the stored deal, and modifiedAt equals the time of the new log entry.
  const updateDeal = (c: Context<WithCaller>, deal: OtcDeal, text: string, fields: Partial<OtcDeal>) => {
    const modifiedAt = new Date().toISOString();
    const entry = { at: modifiedAt, text, by: c.get('caller').record.profile?.fullName };
    return c.json(Object.assign(deal, fields, { modifiedAt, logs: [...(deal.logs ?? []), entry] }));
  };
  const createDeal = (c: Context<WithCaller>, newDeal: NewDeal) => {
    const reference = newReference('TC');
    const now = new Date().toISOString();
    const by = c.get('caller').record.profile?.fullName;
    // The fields after the spread must stay after it. A duplicate passes in a whole existing deal,
    // whose id, status, dates and log would otherwise carry over.
    const deal: OtcDeal = {
      ...newDeal,
      id: reference,
      referenceId: reference,
      status: 'awaitingClientResponse',
      createdAt: now,
      modifiedAt: now,
      logs: [{ at: now, text: 'Deal created', by }],
      isPnlRecorded: !!newDeal.pnl,
    };
    world.deals.unshift(deal);
    return c.json(deal, 201);
  };
  /** The status after one side is paid. With both sides paid, the deal is settled. */
  const statusAfterPaying = (deal: OtcDeal, side: Side): OtcDealStatus => {
    // Refused here, before the routes move any money.
    if (!awaitsSettlement(deal, side)) refuse(409, 'This side of the deal is not open.');
    // Looks at the other side, because this one is not marked as paid yet. Paying inward first
    // gives inwardSettlementDone, and paying outward after that gives settled.
    return isPaid(deal, side === 'inward' ? 'outward' : 'inward') ? 'settled' : `${side}SettlementDone`;
  };
  // The code must be that of a known currency. The wallet may be missing, which the callers refuse
  // with a 409.
  const walletFor = ({ companyId }: OtcDeal, code: string) => {
    const currency = world.money.currencies.find(({ currencyName }) => currencyName === code)!;
    return walletInCurrency(world, Number(companyId), currency.id);
  };

  return new Hono<WithCaller>()
    .get(agreedEndpoints.deals.all, (c) => {
      const { skip = '0', limit = '10', companyId, referenceId = '', sellCurrency, buyCurrency } = c.req.query();
      // An end date of ~ stands for no upper limit, and isWithin tests for it explicitly.
      const { createdStartDate = '', createdEndDate = '~', isPnlRecorded } = c.req.query();
      const { inwardStartDate = '', inwardEndDate = '~', outwardStartDate = '', outwardEndDate = '~' } = c.req.query();
      const { minSellAmount = 0, maxSellAmount = Infinity } = c.req.query();
      // Accepts repeated and comma-separated values together: status=a,b&status=c gives a, b and
      // c. Empty parts are dropped, so an empty status filters nothing.
      const statuses = (c.req.queries('status') ?? []).flatMap((list) => list.split(',')).filter(Boolean);
      // Callers who are not operators get their own company whatever companyId they send.
      // Operators who send none see all companies.
      const visibleCompanyId = isOperator(c) ? companyId : `${c.get('caller').record.companyId}`;
      // Dates are compared as text, which works for ISO dates. A deal without a date counts as
      // empty text, so a start date excludes it but an end date alone does not.
      const isWithin = (date = '', from: string, to: string) => date >= from && (to === '~' || date <= to);
      // Expiry is applied before the filter, so a deal whose time has run out is found under
      // expired and not under its earlier status.
      const deals = world.deals
        .map(expireIfDue)
        .filter(
          (deal) =>
            (!visibleCompanyId || `${deal.companyId}` === visibleCompanyId) &&
            (!statuses.length || statuses.includes(deal.status)) &&
            (!sellCurrency || deal.sellAmount.currency === sellCurrency) &&
            (!buyCurrency || deal.buyAmount.currency === buyCurrency) &&
            Number(deal.sellAmount.amount) >= Number(minSellAmount) &&
            Number(deal.sellAmount.amount) <= Number(maxSellAmount) &&
            (!isPnlRecorded || `${!!deal.isPnlRecorded}` === isPnlRecorded) &&
            deal.referenceId.toLowerCase().includes(referenceId.toLowerCase()) &&
            isWithin(deal.createdAt, createdStartDate, createdEndDate) &&
            isWithin(deal.inwardSettlementTime?.date, inwardStartDate, inwardEndDate) &&
            isWithin(deal.outwardSettlementTime?.date, outwardStartDate, outwardEndDate),
        );
      // The total counts all matches, not just the window returned.
      return c.json({ items: windowOf(deals, skip, limit), totalCount: deals.length });
    })
    .put(agreedEndpoints.deals.all, async (c) => {
      const newDeal = await c.req.json<NewDeal>();
      const { sellAmount, buyAmount, companyId } = newDeal;
      if (!world.people.some(({ record }) => `${record.companyId}` === `${companyId}`)) refuse(422, 'Choose a client.');
      // Both amounts are checked against their own currency before the two currencies are
      // compared.
      for (const { amount, currency } of [sellAmount, buyAmount])
        demandAmount(amount, currencyNamed(world.money, currency));
      if (sellAmount.currency === buyAmount.currency) refuse(422, 'Choose two different currencies.');
      return createDeal(c, newDeal);
    })
    .post(agreedEndpoints.deals.receipt, (c) => c.json({ link: `/files/deal-${findDeal(c).id}.txt` }))
    .post(agreedEndpoints.deals.duplicate, (c) =>
      createDeal(c, { ...findDeal(c), ...renewedTimes(findDeal(c)), pnl: undefined }),
    )
    .post(agreedEndpoints.deals.respond, async (c) => {
      const deal = findDeal(c);
      const { accept } = await c.req.json();
      // Only accepting asks for the code. Rejecting a deal does not need it.
      if (accept) demandOperatorCode(c);
      if (deal.status !== 'awaitingClientResponse') refuse(409, 'This deal is no longer waiting for an answer.');
      const client = world.people.find(({ record }) => `${record.companyId}` === `${deal.companyId}`);
      // An operator may answer, yes or no, only for a client whose settings have otcOfflineAccept
      // on.
      if (isOperator(c) && !client?.record.companySettings?.otcOfflineAccept)
        refuse(409, 'This client answers its deals itself.');
      if (accept) demandPaymentAllowed(world, 'byDeal', client?.record.companyId);
      const status = accept ? 'clientAccepted' : 'clientRejected';
      return updateDeal(c, deal, accept ? 'Deal accepted' : 'Deal rejected', { status });
    })
    .post(agreedEndpoints.deals.inward, (c) => {
      const deal = findDeal(c);
      // Worked out before the money moves, so a side that is not open is refused without a debit.
      const status = statusAfterPaying(deal, 'inward');
      const { amount, currency } = deal.sellAmount;
      const wallet = walletFor(deal, currency) ?? refuse(409, `This client has no ${currency} wallet.`);
      const isForced = c.req.query('forceDebit') === 'true';
      const entry = { reference: deal.referenceId, type: 'conversion' } as const;
      // Applies to forced debits as well. Forcing skips only the check of available funds on the
      // next line.
      demandMoneyCanLeave(world, wallet, amount, 'byDeal');
      // Compared in cents to avoid rounding errors in decimal amounts. A wallet holding exactly
      // the amount passes.
      if (!isForced && availableCents(world, wallet) < cents(amount)) refuse(409, NO_FUNDS);
      moveMoney(world, wallet, -amount, entry, { paymentKind: 'byDeal', isForced });
      return updateDeal(c, deal, isForced ? 'Inward settlement forced' : 'Inward settlement done', { status });
    })
    .post(agreedEndpoints.deals.outward, (c) => {
      const deal = findDeal(c);
      const status = statusAfterPaying(deal, 'outward');
      const { amount, currency } = deal.buyAmount;
      const wallet = walletFor(deal, currency) ?? refuse(409, `This client has no ${currency} wallet.`);
      // The amount is positive because this side pays the client, so no check of funds is needed.
      moveMoney(world, wallet, amount, { reference: deal.referenceId, type: 'conversion' });
      return updateDeal(c, deal, 'Outward settlement done', { status });
    })
    .post(agreedEndpoints.deals.pnl, async (c) => {
      const deal = findDeal(c);
      // Once recorded, isPnlRecorded is set along with the figures, and the list filters on that
      // flag.
      if (!isPnlMissing(deal)) refuse(409, 'There is no profit and loss to record for this deal.');
      return updateDeal(c, deal, 'PnL recorded', { pnl: await c.req.json<DealPnl>(), isPnlRecorded: true });
    })
    .post(agreedEndpoints.deals.archive, (c) => {
      const deal = findDeal(c);
      if (!isCancellable(deal)) refuse(409, 'This deal can no longer be cancelled.');
      // A cancelled deal shares the status expired with one that ran out of time. The log entry
      // tells them apart.
      return updateDeal(c, deal, 'Deal cancelled', { status: 'expired' });
    });
}
