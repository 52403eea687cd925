/*
 * Serves currencies, wallets, virtual accounts, locked amounts and saved cards, mostly for the
 * company of the caller. Handlers take the company from the caller's record, or check one named in
 * the address, and then filter the arrays in `world.money`. Changes are written to the stored
 * wallets and cards, so later requests see them. Locked amounts are held in cents and are turned
 * into text with two decimals on the way out.
 */
import { type Context, Hono } from 'hono';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { partners } from '../../src/app/domain/banks/partners';
import { isOpenTrade } from '../../src/app/domain/marketplace/turn.rules';
import type { CardChange, CardPageRequest } from '../../src/app/domain/wallets/saved.card.record';
import { type LockedAmount, type VirtualAccount, type Wallet, WalletType } from '../../src/app/domain/wallets/wallet';

import type { World } from '../world';
import { clientWithdrawals } from '../world/account-transfers';
import { feeAbovePlan, planOf, usagesOf } from '../world/company';
import { carryOutOrQueue } from '../world/approvals';
import { clearbankIban } from '../world/banks';
import { withCompanyLimits } from '../world/client-details';
import { demandAmount, newReference } from '../world/ledger';
import { lockedCents, locks } from '../world/locks';
import { openWallet } from '../world/payouts';
import { refuse } from '../refuse';
import { type WithCaller, createdOrAccepted, companyFor, demandCompany, isOperator, walletOf } from './caller';
import { cardPageAddress } from './card-page';
import { byId, paged, windowOf } from './paged';

const { wallets, clientWallets, currencies, savedCards, companies } = endpoints;

/** Currencies, wallets and saved cards of the caller's company. */
export function walletRoutes(world: World) {
  const { money } = world;
  // Archived wallets are included, so callers that need active ones filter them out. The
  // comparison is strict: a company id taken from an address must be made a number first.
  const walletsOf = (companyId?: number) => money.wallets.filter((wallet) => wallet.companyId === companyId);
  /** The amount locked in a wallet. `undefined` if there is none. */
  const lockedAmount = (id: number) => (lockedCents(world, id) ? (lockedCents(world, id) / 100).toFixed(2) : undefined);
  // Both the currency list and the single currency come from here, so both carry the limits of the
  // caller's company.
  const currenciesOf = (c: Context<WithCaller>) =>
    money.currencies.map((currency) => withCompanyLimits(world, c.get('caller').record.companyId, currency));
  // Changing and deleting a card both search this list, which keeps them to cards of the caller's
  // own company.
  const cardsOf = (c: Context<WithCaller>) =>
    money.savedCards.filter(({ companyId }) => companyId === c.get('caller').record.companyId);
  // Shared by the claims for withdrawals and exchanges, which differ in fee type and in the
  // currency they pass as `code`. The company check comes first, so a refused caller reserves
  // nothing.
  const reserveUsage = (
    c: Context<WithCaller>,
    companyId: string,
    overageFeeType: 'LOCAL' | 'INTERNATIONAL',
    code: string,
  ) => {
    demandCompany(c, companyId);
    const plan = planOf(world, companyId);
    const id = newReference('U');
    // Records the same id that the response returns as `insertedUsage`.
    world.reservedUsages.add(id);
    // The claim's expiry is 30 minutes ahead: 30 * 60,000 = 1,800,000 milliseconds. The active
    // subscription is the last in the company's list, and its id is undefined when there is none.
    return {
      usage: { insertedUsage: { id }, allowances: usagesOf(world, companyId) },
      lfx_token: newReference('claim'),
      overageFee: feeAbovePlan(world, companyId, overageFeeType, code),
      overageFeeType,
      expiry: new Date(Date.now() + 30 * 60_000).toISOString(),
      activeSubscription: { id: world.subscriptions[companyId]?.at(-1)?.id },
      plan,
      planType: plan['planType'],
    };
  };

  return new Hono<WithCaller>()
    .get(agreedEndpoints.wallets.currencies, (c) => c.json({ currencies: currenciesOf(c) }))
    .get(currencies.favourites, (c) =>
      c.json({
        favCurrencies: money.favouriteCurrencies.get(c.get('caller').record.companyId) ?? ['GBP', 'EUR', 'USD'],
      }),
    )
    .put(currencies.favourites, async (c) => {
      // Favourites belong to the company, so its users share them. The sent list replaces the old
      // one whole; until one is saved, the caller gets GBP, EUR and USD.
      money.favouriteCurrencies.set(c.get('caller').record.companyId, (await c.req.json()).favCurrencies);
      return c.json({ success: true });
    })
    .post(currencies.favouriteCounts, async (c) => {
      const { favCurrencies }: { favCurrencies: { currencyName: string }[] } = await c.req.json();
      const openTrades = money.orders.filter(isOpenTrade);
      // An open trade from GBP to EUR adds one to `sell` for GBP and one to `buy` for EUR.
      const count = (name: string) => ({
        currencyName: name,
        buy: openTrades.filter(({ currencyTo }) => currencyTo.currencyName === name).length,
        sell: openTrades.filter(({ currencyFrom }) => currencyFrom.currencyName === name).length,
      });
      // Each count sits in an array of its own, in the order in which the currencies were asked
      // for.
      return c.json({ countData: favCurrencies.map(({ currencyName }) => [count(currencyName)]) });
    })
    .get(currencies.one, (c) => c.json({ currency: byId(currenciesOf(c), c.req.param('currencyId')) }))
    .get(currencies.receivingAccounts, (c) => {
      // These are the platform's own treasury accounts, not wallets of the caller.
      const accounts = world.treasury.accounts.filter(
        ({ currencyId }) => `${currencyId}` === c.req.param('currencyId'),
      );
      return c.json({ accounts });
    })

    .get(wallets.all, (c) => c.json({ items: walletsOf(c.get('caller').record.companyId) }))
    .get(wallets.search, (c) => {
      const { currencyId, walletAccountMode: mode, archived, defaultWalletsOnly, fetchpreference } = c.req.query();
      // Archived and active wallets are never mixed: `archived=true` or the mode "ARCHIVED" lists
      // only archived ones, and anything else only active ones. The preference "fxanddefault"
      // narrows the list to default and FX balance wallets. The last step copies each wallet, so
      // `lockedBalance` is worked out per request and not stored.
      const ownWallets = walletsOf(companyFor(world, c, c.req.query('userRecordId')))
        .filter((wallet) => !currencyId || `${wallet.currencyId}` === currencyId)
        .filter((wallet) => !!wallet.isArchived === (archived === 'true' || mode === 'ARCHIVED'))
        .filter((wallet) => hasMode(wallet, mode))
        .filter(
          (wallet) => fetchpreference !== 'fxanddefault' || wallet.isDefault || wallet.type === WalletType.FX_BALANCE,
        )
        .map((wallet) => ({ ...wallet, lockedBalance: lockedAmount(wallet.id) ?? '0.00' }));
      // Keeps one wallet for each currency, the first left after the filters, whether or not it is
      // marked as default. Of wallets in currencies 1, 2 and 1, the first two stay.
      const isFirst = ({ currencyId: id }: Wallet, index: number) =>
        ownWallets.findIndex((wallet) => wallet.currencyId === id) === index;
      return c.json(paged(c, defaultWalletsOnly === 'true' ? ownWallets.filter(isFirst) : ownWallets));
    })
    .get(wallets.ofUser, (c) => {
      const person = world.people.find(({ record }) => `${record.id}` === c.req.param('userId'));
      demandCompany(c, person?.record.companyId);
      return c.json(paged(c, walletsOf(person?.record.companyId)));
    })
    .get(wallets.ofCompany, (c) => {
      demandCompany(c, c.req.param('companyId'));
      const { limit = '10', offset = '0' } = c.req.query();
      // `walletsOf` compares strictly, so the text from the address would match no wallet without
      // `Number`.
      const ownWallets = walletsOf(Number(c.req.param('companyId')));
      const items = windowOf(ownWallets, offset, limit);
      // Here `currency` is the plain name instead of the currency object. The spread makes a copy,
      // which keeps the stored wallet intact.
      return c.json({ items: items.map((wallet) => ({ ...wallet, currency: wallet.currency.currencyName })) });
    })
    .get(wallets.ofCurrency, (c) => {
      const currencyWallets = walletsOf(c.get('caller').record.companyId).filter(
        ({ currencyId }) => `${currencyId}` === c.req.param('currencyId'),
      );
      // Falls back to the company's first wallet in the currency when none is the default. With no
      // wallet at all the value is undefined, and JSON leaves the key out.
      return c.json({ wallet: currencyWallets.find(({ isDefault }) => isDefault) ?? currencyWallets[0] });
    })
    .post(wallets.all, async (c) => {
      const { currencyId, customReferenceLabel, userRecordId } = await c.req.json();
      const wallet = { currencyId, customReferenceLabel };
      // An operator opens the wallet at once for the company of the given user. A client's request
      // goes through `carryOutOrQueue` instead, as an "ADD_WALLET" action.
      if (isOperator(c)) return c.json({ wallet: openWallet(world, companyFor(world, c, userRecordId), wallet) }, 201);
      return createdOrAccepted(c, carryOutOrQueue(world, c.get('caller'), { action: 'ADD_WALLET', wallet }));
    })
    .get(wallets.one, (c) => c.json({ result: walletOf(world, c, c.req.param('walletId')) }))
    .delete(wallets.one, (c) => {
      const wallet = walletOf(world, c, c.req.param('walletId'));
      // The balance may be text: "0.00" becomes 0 and passes, while "12.50" is refused.
      if (Number(wallet.balance)) refuse(400, 'Move the money out of this wallet before you archive it.');
      // Looks for a successor among the company's other active wallets in the same currency.
      const newDefault = walletsOf(wallet['companyId']).find(
        (other) => other.currencyId === wallet.currencyId && !other.isArchived && other.id !== wallet.id,
      );
      // Must run before the next line clears `isDefault`, or the default would never be handed on.
      // Without a successor the currency simply has no default wallet.
      if (wallet.isDefault && newDefault) newDefault.isDefault = true;
      // The wallet stays in the array, so searches for archived wallets still find it.
      Object.assign(wallet, { isArchived: true, isDefault: false });
      return c.json({ success: true });
    })
    .patch(wallets.label, async (c) => {
      const { customReferenceLabel } = await c.req.json();
      const wallet = Object.assign(walletOf(world, c, c.req.param('walletId')), { customReferenceLabel });
      return c.json({ wallet });
    })
    .on('GET', [wallets.lockedLogs, clientWallets.lockedLogs], (c) => {
      const { id, currency } = walletOf(world, c, c.req.param('walletId'));
      // Lock ids are just positions in this wallet's list, counted from 1 on each request, so a
      // lock's id can change when an earlier one goes. An amount of 12345 cents becomes "123.45".
      const logs = locks(world)
        .filter(({ walletId }) => walletId === id)
        .map(({ amount, ...lock }, index): LockedAmount => ({
          ...lock,
          id: index + 1,
          amount: (amount / 100).toFixed(2),
          currency,
        }));
      return c.json({ lockedAmountLogs: paged(c, logs) });
    })
    .get(wallets.proof, (c) => {
      const { id } = walletOf(world, c, c.req.param('walletId'));
      return c.json({ response: { link: `/files/proof-${id}.txt` } });
    })
    .post(wallets.iban, async (c) => {
      const wallet = walletOf(world, c, c.req.param('walletId'));
      // Providers are sent in capitals.
      const { provider } = await c.req.json();
      // The partner's own spelling is compared in capitals. If no partner matches, the account
      // below keeps the provider as it was sent.
      const partner = partners.find(({ accounts }) => accounts?.provider.toUpperCase() === provider)?.accounts;
      const walletAccounts = wallet.walletAccounts ?? [];
      // Each wallet has a block of ten numbers. Wallet 7 gets 20000070 for its first account and
      // 20000071 for its second; an eleventh would run into the block of wallet 8.
      const number = 20_000_000 + wallet.id * 10 + walletAccounts.length;
      const iban = clearbankIban(`040605${number}`);
      // A wallet shows one account of each kind.
      const isLocal = walletAccounts.some(({ virtualAccount }) => virtualAccount.accountMode === 'INTERNATIONAL');
      const virtualAccount: VirtualAccount = {
        id: number,
        name: world.people.find(({ record }) => record.companyId === wallet.companyId)?.record.company?.companyName,
        provider: partner?.provider ?? provider,
        ...(isLocal
          ? { accountMode: 'LOCAL', accountNumber: `${number}`, sortCode: '04-06-05' }
          : { accountMode: 'INTERNATIONAL', iban, accountNumber: iban, sortCode: 'CLRBGB22' }),
      };
      // Builds a new list instead of pushing, because a wallet without accounts may have no list
      // yet.
      wallet.walletAccounts = [...walletAccounts, { virtualAccount }];
      return c.json({ wallet });
    })
    .get(wallets.modes, (c) => {
      const ownWallets = walletsOf(c.get('caller').record.companyId);
      const hasAccount = (mode: string) => ownWallets.some((wallet) => !wallet.isArchived && hasMode(wallet, mode));
      // The mode called "INTERNATIONAL" on an account goes out as "GLOBAL". Modes that do not
      // apply are false here and are dropped below, so a company with nothing but an archived
      // wallet gets just "ARCHIVED".
      const accountModes = [
        hasAccount('LOCAL') && 'LOCAL',
        hasAccount('INTERNATIONAL') && 'GLOBAL',
        ownWallets.some((wallet) => wallet.isArchived) && 'ARCHIVED',
      ];
      return c.json({ accountModes: accountModes.filter(Boolean) });
    })
    .get(wallets.pending, (c) => {
      const { companyId } = c.get('caller').record;
      // Withdrawals to accounts are kept apart from the other requests, so both sources are joined
      // before filtering.
      const pending = [...clientWithdrawals(world), ...money.requests].filter(
        (request) => request.companyId === companyId && request.state === 'requested' && !request.archive,
      );
      return c.json({ request: paged(c, pending) });
    })
    .get(wallets.linkable, (c) => {
      const ownWallets = walletsOf(c.get('caller').record.companyId);
      // A wallet already waiting for an account is left out, so it is not offered twice.
      const isLinkable = (wallet: Wallet) =>
        !wallet.isArchived && !wallet.walletAccounts?.length && !money.walletsAwaitingAccount.has(wallet.id);
      return c.json({
        wallets: ownWallets.filter((wallet) => isLinkable(wallet) && wallet.type === WalletType.STANDARD),
      });
    })
    .post(wallets.linkable, async (c) => {
      // `walletOf` resolves each id before it is added. Naming a wallet twice makes no difference,
      // and from then on the list above leaves it out.
      for (const id of (await c.req.json()).walletIds) money.walletsAwaitingAccount.add(walletOf(world, c, id).id);
      return c.json({ success: true }, 202);
    })
    .get(wallets.businesses, (c) => c.json({ users: paged(c, money.businesses).items }))
    .get(agreedEndpoints.wallets.lockedBalance, (c) => {
      const amount = lockedAmount(walletOf(world, c, c.req.param('walletId')).id);
      // No lock gives an empty list, not an amount of zero.
      return c.json({ lockedBalance: amount ? [{ amount }] : [] });
    })
    .get(agreedEndpoints.wallets.lockedByReference, (c) => {
      const ownWalletIds = walletsOf(c.get('caller').record.companyId).map(({ id }) => id);
      // Operators can look up a lock in any wallet, others only in wallets of their own company. A
      // reference without a match is answered with "0.00", not an error.
      const lock = locks(world).find(
        ({ reference, walletId }) =>
          reference === c.req.param('reference') && (isOperator(c) || ownWalletIds.includes(walletId)),
      );
      return c.json({ lockedBalance: { amount: ((lock?.amount ?? 0) / 100).toFixed(2) } });
    })
    .get(agreedEndpoints.wallets.profile, (c) => {
      const person = world.people.find(({ record }) => `${record.profile?.id}` === c.req.param('profileId'));
      return c.json({ profile: person?.record.profile ?? refuse(404, 'There is no such user.') });
    })

    .post(companies.withdrawalClaim, async (c) =>
      c.json(reserveUsage(c, c.req.param('companyId'), 'LOCAL', (await c.req.json()).currency)),
    )
    .post(companies.exchangeClaim, async (c) =>
      c.json(reserveUsage(c, c.req.param('companyId'), 'INTERNATIONAL', (await c.req.json()).currencyFrom)),
    )

    .get(savedCards.all, (c) => c.json({ savedCards: cardsOf(c) }))
    .patch(savedCards.one, async (c) => {
      const card = byId(cardsOf(c), c.req.param('id')) ?? refuse(404, 'There is no such card.');
      const { billing } = await c.req.json<CardChange>();
      // All six fields are written together, so one missing from the body becomes undefined on the
      // stored card.
      Object.assign(card, {
        billingStreet: billing.billing_street,
        billingCity: billing.billing_city,
        billingZipCode: billing.billing_zipcode,
        billingCountryCodeIso2: billing.billing_country_code_iso2,
        billingPhone: billing.billing_phone,
        billingEmail: billing.billing_email,
      });
      return c.json({ success: true });
    })
    .delete(savedCards.one, (c) => {
      const deleted = byId(cardsOf(c), c.req.param('id'));
      // An unknown id leaves `deleted` undefined, so every card stays and the answer is still a
      // success. The array is replaced, so code must read `money.savedCards` afresh and not hold
      // on to the old one.
      money.savedCards = money.savedCards.filter((card) => card !== deleted);
      return c.json({ success: true });
    })
    .post(wallets.cardPage, async (c) => {
      const { reference, amount, currencyId } = await c.req.json<CardPageRequest>();
      // The amount is checked before the reference, and both before the link is built.
      demandAmount(amount, byId(money.currencies, currencyId));
      return c.json({
        paymentLink: cardPageAddress(c, reference ?? refuse(400, 'A card payment needs a request.'), amount),
      });
    });
}

/** Whether a wallet has the requested kind of account. */
function hasMode({ walletAccounts = [] }: Wallet, mode = 'ALL'): boolean {
  // "WALLETS" asks for wallets without any account. A missing account list counts as empty.
  if (mode === 'WALLETS') return !walletAccounts.length;
  // "ALL", "ARCHIVED" and unknown modes let every wallet through; whether it is archived is for
  // the caller to check.
  if (mode !== 'LOCAL' && mode !== 'INTERNATIONAL') return true;
  return walletAccounts.some(({ virtualAccount }) => virtualAccount.accountMode === mode);
}
