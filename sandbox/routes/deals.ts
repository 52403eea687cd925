import { type Context, Hono } from 'hono';

import {
  type Side,
  isCancellable,
  isOpen,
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

import { agreed } from '../../src/app/core/requests/endpoints';
import type { World } from '../world';
import { available, cents, currencyNamed, demandAmount, demandExit, move, newReference } from '../world/ledger';
import { usualWallet } from '../world/locks';
import { demandRoad } from '../world/stops';
import { refuse } from '../refuse';
import { type WithCaller, demandCompany, demandOperatorCode, isOperator } from './caller';
import { byId, windowOf } from './paged';

const NO_FUNDS = 'The target wallet did not have enough funds to debit, aborting inward attempt';

/** Settlement dates for a copy of a deal. Terms such as T+1 count from today. Other dates are kept, unless they have passed. */
function renewedTimes(deal: OtcDeal): Pick<OtcDeal, 'inwardSettlementTime' | 'outwardSettlementTime'> {
  const today = `${new Date().toISOString().slice(0, 10)}T00:00:00.000Z`;
  const choices = tenors(today);
  const renewed = (time: SettlementTime | undefined): SettlementTime => {
    const usual = choices.find(({ name }) => name === time?.hint);
    const isAhead = !usual && Date.parse(time?.date ?? '') >= Date.parse(today);
    return isAhead ? time! : { date: (usual ?? choices[0]).date, hint: (usual ?? choices[0]).name };
  };
  return {
    inwardSettlementTime: renewed(deal.inwardSettlementTime),
    outwardSettlementTime: renewed(deal.outwardSettlementTime),
  };
}

/** Over-the-counter deals. */
export function dealRoutes(world: World) {
  const deal = (c: Context<WithCaller>) => {
    const found = byId(world.deals, c.req.param('id')) ?? refuse(404, 'There is no such deal.');
    demandCompany(c, found.companyId);
    return expired(found);
  };
  const expired = (one: OtcDeal) => {
    const end = Date.parse(one.createdAt) + one.expirationPeriodMins * 60_000;
    return one.status === 'awaitingClientResponse' && end < Date.now()
      ? Object.assign(one, { status: 'expired' })
      : one;
  };
  const change = (c: Context<WithCaller>, one: OtcDeal, text: string, fields: Partial<OtcDeal>) => {
    const modifiedAt = new Date().toISOString();
    const entry = { at: modifiedAt, text, by: c.get('caller').record.profile?.fullName };
    return c.json(Object.assign(one, fields, { modifiedAt, logs: [...(one.logs ?? []), entry] }));
  };
  const create = (c: Context<WithCaller>, given: NewDeal) => {
    const reference = newReference('TC');
    const now = new Date().toISOString();
    const by = c.get('caller').record.profile?.fullName;
    const created: OtcDeal = {
      ...given,
      id: reference,
      referenceId: reference,
      status: 'awaitingClientResponse',
      createdAt: now,
      modifiedAt: now,
      logs: [{ at: now, text: 'Deal created', by }],
      isPnlRecorded: !!given.pnl,
    };
    world.deals.unshift(created);
    return c.json(created, 201);
  };
  /** The status after one side is paid. With both sides paid, the deal is settled. */
  const settle = (one: OtcDeal, side: Side): OtcDealStatus => {
    if (!isOpen(one, side)) refuse(409, 'This side of the deal is not open.');
    return isPaid(one, side === 'inward' ? 'outward' : 'inward') ? 'settled' : `${side}SettlementDone`;
  };
  const walletFor = ({ companyId }: OtcDeal, code: string) => {
    const currency = world.money.currencies.find(({ currencyName }) => currencyName === code)!;
    return usualWallet(world, Number(companyId), currency.id);
  };

  return new Hono<WithCaller>()
    .get(agreed.deals.all, (c) => {
      const { skip = '0', limit = '10', companyId, referenceId = '', sellCurrency, buyCurrency } = c.req.query();
      const { createdStartDate = '', createdEndDate = '~', isPnlRecorded } = c.req.query();
      const { inwardStartDate = '', inwardEndDate = '~', outwardStartDate = '', outwardEndDate = '~' } = c.req.query();
      const { minSellAmount = 0, maxSellAmount = Infinity } = c.req.query();
      const statuses = (c.req.queries('status') ?? []).flatMap((one) => one.split(',')).filter(Boolean);
      const own = isOperator(c) ? companyId : `${c.get('caller').record.companyId}`;
      const isWithin = (date = '', from: string, to: string) => date >= from && (to === '~' || date <= to);
      const found = world.deals
        .map(expired)
        .filter(
          (one) =>
            (!own || `${one.companyId}` === own) &&
            (!statuses.length || statuses.includes(one.status)) &&
            (!sellCurrency || one.sellAmount.currency === sellCurrency) &&
            (!buyCurrency || one.buyAmount.currency === buyCurrency) &&
            Number(one.sellAmount.amount) >= Number(minSellAmount) &&
            Number(one.sellAmount.amount) <= Number(maxSellAmount) &&
            (!isPnlRecorded || `${!!one.isPnlRecorded}` === isPnlRecorded) &&
            one.referenceId.toLowerCase().includes(referenceId.toLowerCase()) &&
            isWithin(one.createdAt, createdStartDate, createdEndDate) &&
            isWithin(one.inwardSettlementTime?.date, inwardStartDate, inwardEndDate) &&
            isWithin(one.outwardSettlementTime?.date, outwardStartDate, outwardEndDate),
        );
      return c.json({ items: windowOf(found, skip, limit), totalCount: found.length });
    })
    .put(agreed.deals.all, async (c) => {
      const given = await c.req.json<NewDeal>();
      const { sellAmount, buyAmount, companyId } = given;
      if (!world.people.some(({ record }) => `${record.companyId}` === `${companyId}`)) refuse(422, 'Choose a client.');
      for (const { amount, currency } of [sellAmount, buyAmount])
        demandAmount(amount, currencyNamed(world.money, currency));
      if (sellAmount.currency === buyAmount.currency) refuse(422, 'Choose two different currencies.');
      return create(c, given);
    })
    .post(agreed.deals.receipt, (c) => c.json({ link: `/files/deal-${deal(c).id}.txt` }))
    .post(agreed.deals.duplicate, (c) => create(c, { ...deal(c), ...renewedTimes(deal(c)), pnl: undefined }))
    .post(agreed.deals.respond, async (c) => {
      const one = deal(c);
      const { accept } = await c.req.json();
      if (accept) demandOperatorCode(c);
      if (one.status !== 'awaitingClientResponse') refuse(409, 'This deal is no longer waiting for an answer.');
      const client = world.people.find(({ record }) => `${record.companyId}` === `${one.companyId}`);
      if (isOperator(c) && !client?.record.companySettings?.otcOfflineAccept)
        refuse(409, 'This client answers its deals itself.');
      if (accept) demandRoad(world, 'byDeal', client?.record.companyId);
      const status = accept ? 'clientAccepted' : 'clientRejected';
      return change(c, one, accept ? 'Deal accepted' : 'Deal rejected', { status });
    })
    .post(agreed.deals.inward, (c) => {
      const one = deal(c);
      const status = settle(one, 'inward');
      const { amount, currency } = one.sellAmount;
      const wallet = walletFor(one, currency) ?? refuse(409, `This client has no ${currency} wallet.`);
      const isForced = c.req.query('forceDebit') === 'true';
      const entry = { reference: one.referenceId, type: 'conversion' } as const;
      demandExit(world, wallet, amount, 'byDeal');
      if (!isForced && available(world, wallet) < cents(amount)) refuse(409, NO_FUNDS);
      move(world, wallet, -amount, entry, { road: 'byDeal', isForced });
      return change(c, one, isForced ? 'Inward settlement forced' : 'Inward settlement done', { status });
    })
    .post(agreed.deals.outward, (c) => {
      const one = deal(c);
      const status = settle(one, 'outward');
      const { amount, currency } = one.buyAmount;
      const wallet = walletFor(one, currency) ?? refuse(409, `This client has no ${currency} wallet.`);
      move(world, wallet, amount, { reference: one.referenceId, type: 'conversion' });
      return change(c, one, 'Outward settlement done', { status });
    })
    .post(agreed.deals.pnl, async (c) => {
      const one = deal(c);
      if (!isPnlMissing(one)) refuse(409, 'There is no profit and loss to record for this deal.');
      return change(c, one, 'PnL recorded', { pnl: await c.req.json<DealPnl>(), isPnlRecorded: true });
    })
    .post(agreed.deals.archive, (c) => {
      const one = deal(c);
      if (!isCancellable(one)) refuse(409, 'This deal can no longer be cancelled.');
      return change(c, one, 'Deal cancelled', { status: 'expired' });
    });
}
