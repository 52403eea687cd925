/*
 * Serves rates, platform accounts and the ledger straight from the arrays in `world.treasury`.
 * Reads filter an array and cut one page out of it. Writes check the whole input first and then
 * change the same arrays in place, so the next request sees the result. The checks rely on
 * `refuse` not returning: the lines after it assume that the value was found or valid.
 */
import { Hono } from 'hono';

import type { CurrencyRate } from '../../src/app/admin/treasury/custom-rates/currency.rates.service';
import type { LedgerEntry, LedgerEntryRecord } from '../../src/app/admin/treasury/ledgers/ledger';
import { operatorEndpoints } from '../../src/app/core/requests/operator.endpoints';

import type { World } from '../world';
import { cents, currencyNamed, demandAmount } from '../world/ledger';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged, windowOf } from './paged';

const { accounts, companies, ledger, policies, rates } = operatorEndpoints;

/** The platform's own accounts, exchange rates and ledger. */
export function treasuryRoutes(world: World) {
  const findRate = (id: string) => byId(world.treasury.rates, id) ?? refuse(404, 'This rate no longer exists.');
  // Used for new and changed rates alike, before anything is stored.
  const checkRate = ({ currencyFromId, currencyToId, overriddenRate }: CurrencyRate) => {
    if (!byId(world.money.currencies, currencyFromId) || !byId(world.money.currencies, currencyToId))
      refuse(422, 'Choose two currencies.');
    // Both ids become text first, so 3 and "3" count as the same currency.
    if (`${currencyFromId}` === `${currencyToId}`) refuse(422, 'Choose two different currencies.');
    // The negated comparison also refuses what is not a number: a missing rate becomes NaN, and
    // NaN > 0 is false.
    if (!(Number(overriddenRate) > 0)) refuse(422, 'Enter a rate above 0.');
  };
  // People of one company share a map key, so each company appears once, at the place of its first
  // person and with the `company` of its last.
  const allCompanies = () => [
    ...new Map(world.people.map(({ record }) => [record.companyId, record.company!])).values(),
  ];

  return new Hono<WithCaller>()
    .get(companies.all, (c) => c.json(paged(c, allCompanies())))
    .get(companies.names, (c) => {
      const ids = (c.req.query('companyIds') ?? '').split(',');
      return c.json({ companies: allCompanies().filter(({ id }) => ids.includes(`${id}`)) });
    })
    .get(policies.ofCompany, (c) => {
      // The empty object lets the destructuring succeed when nobody matches, which leaves `record`
      // undefined for the check below.
      const { record } = world.people.find((person) => `${person.record.companyId}` === c.req.param('companyId')) ?? {};
      if (!record) return refuse(404, 'There is no such company.');
      return c.json({ policy: { companySettings: record.companySettings } });
    })

    .get(accounts.all, (c) => {
      const { currencyId, fundType } = c.req.query();
      // A missing or empty filter lets everything through. Whole list items are compared as text,
      // so "1,3" matches 1 and 3 but not 13.
      const isOneOf = (list: string | undefined, value: unknown) => !list || list.split(',').includes(`${value}`);
      const matching = world.treasury.accounts.filter(
        (account) => isOneOf(currencyId, account.currencyId) && isOneOf(fundType, account.fundType),
      );
      return c.json(
        paged(
          c,
          matching.toSorted((a, b) => Number(a.currencyId) - Number(b.currencyId)),
        ),
      );
    })

    .get(rates.all, (c) => c.json(paged(c, world.treasury.rates)))
    .post(rates.all, async (c) => {
      const newRate: CurrencyRate = await c.req.json();
      checkRate(newRate);
      // Direction matters: a rate from 1 to 2 does not block one from 2 to 1.
      const isSamePair = (rate: CurrencyRate) =>
        `${rate.currencyFromId}` === `${newRate.currencyFromId}` &&
        `${rate.currencyToId}` === `${newRate.currencyToId}`;
      if (world.treasury.rates.some(isSamePair)) refuse(409, 'This pair has a rate already. Change it in the list.');
      // Ids start at 601 while no rate has a higher one. If the highest is 640, the next is 641.
      const id = 1 + Math.max(600, ...world.treasury.rates.map((rate) => rate.id));
      // `id` and `updatedAt` come after the spread, so values sent in the body cannot replace
      // them.
      const currencyRate = { ...newRate, id, updatedAt: new Date().toISOString() };
      world.treasury.rates.push(currencyRate);
      return c.json({ currencyRate }, 201);
    })
    .put(rates.one, async (c) => {
      const changes: CurrencyRate = await c.req.json();
      const rate = findRate(c.req.param('id'));
      checkRate(changes);
      // Changes the stored object itself. The old id is put back last, so a different id in the
      // body has no effect.
      Object.assign(rate, changes, { id: rate.id, updatedAt: new Date().toISOString() });
      return c.json({ currencyRate: rate });
    })
    .delete(rates.one, (c) => {
      // `findRate` must refuse an unknown id before `splice` runs: an index of -1 would remove the
      // last rate.
      world.treasury.rates.splice(world.treasury.rates.indexOf(findRate(c.req.param('id'))), 1);
      return c.json({ success: true });
    })

    .get(ledger.search, (c) => {
      const { take = '10', skip = '0', chainCode, groupTxnId, register, currency, from, to, userId } = c.req.query();
      // `chainCode` wins over `groupTxnId`, and either one makes the other filters irrelevant.
      const entries = world.treasury.books.filter((entry) => {
        if (chainCode) return entry.chainCode === chainCode.toLowerCase();
        if (groupTxnId) return entry.groupTxnId === groupTxnId;
        return (
          (!register || entry.register === register) &&
          (!currency || entry.currency === currency) &&
          (!userId || `${entry.userId}` === userId) &&
          (!from || Date.parse(entry.createdAt!) >= Date.parse(from)) &&
          (!to || Date.parse(entry.createdAt!) <= Date.parse(to))
        );
      });
      const items = windowOf(entries, skip, take);
      // The total counts all matches, not just those in the window, so the caller can work out the
      // number of pages.
      return c.json({ response: { items, metaData: { totalItems: entries.length } } });
    })
    .post(ledger.insert, async (c) => {
      const { payload }: { payload: LedgerEntryRecord[] } = await c.req.json();
      if (!payload?.length || payload.some(({ amount, account }) => !(amount >= 1) || !account))
        refuse(422, 'Each line needs an amount of at least 1 and an account.');
      for (const { amount, currency, sourceAmount, sourceCurrency } of payload) {
        demandAmount(amount, currencyNamed(world.money, currency));
        if (sourceAmount) demandAmount(sourceAmount, currencyNamed(world.money, sourceCurrency));
      }
      // Debits and credits must match within each currency. A debit of 100 EUR against a credit of
      // 100 USD is refused, since EUR has 100 against 0.
      for (const currency of new Set(payload.map((entry) => entry.currency))) {
        const [debits, credits] = ['DEBIT', 'CREDIT'].map((type) =>
          payload
            .filter((entry) => entry.currency === currency && entry.transactionType === type)
            .reduce((sum, { amount }) => sum + cents(amount), 0),
        );
        // Turns a sum of 123450 into "1,234.50".
        const formatCents = (sum: number) => (sum / 100).toLocaleString('en', { minimumFractionDigits: 2 });
        if (debits !== credits)
          refuse(
            422,
            `The entry does not balance: ${currency} debits ${formatCents(debits)}, credits ${formatCents(credits)}.`,
          );
      }
      // Ids continue from the highest in the books: after 40, three lines get 41, 42 and 43.
      const firstId = 1 + Math.max(...world.treasury.books.map(({ id }) => Number(id)));
      const chainCode = crypto.randomUUID();
      // All lines of one request share the `chainCode`, so a search for it brings back the whole
      // entry. Its first eight characters stand in for a `groupTxnId` that was not sent.
      const entries: LedgerEntry[] = payload.map((entry, index) => ({
        ...entry,
        id: firstId + index,
        userId: c.get('caller').record.id,
        groupTxnId: entry.groupTxnId ?? chainCode.slice(0, 8),
        chainCode,
        createdAt: new Date().toISOString(),
      }));
      // New lines go to the front in the order they were sent, so an unfiltered search shows them
      // first.
      world.treasury.books.unshift(...entries);
      return c.json({ success: true }, 201);
    })
    .get(ledger.bankAccounts, (c) => {
      const { items, metadata } = paged(c, world.treasury.operatingAccounts);
      return c.json({ result: { items, metadata } });
    })
    .get(ledger.liquidityAccounts, (c) => c.json({ result: paged(c, world.treasury.liquidityAccounts).items }));
}
