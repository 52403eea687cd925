/*
 * Serves the money side of the sandbox: transfer requests, wallet statements, order history, bank
 * accounts and reports. Handlers first settle whose data the caller may see, through helpers such
 * as findRequest, findAccount, walletOf or companyFor, then filter the shared arrays in world and
 * cut the result into pages. The ledger, requests and reports are read as newest first, and new
 * entries must go to the front to keep this. Writes change the stored objects in place, so later
 * requests see them. A refusal ends the request, so checks stand before any change.
 */
import { type Context, Hono } from 'hono';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';

import { AccountUtils } from '../../src/app/domain/recipients/account.utils';
import type { Order } from '../../src/app/domain/orders/order';
import type { ReportPayload } from '../../src/app/domain/history/report.service';
import { isAccountOpen } from '../../src/app/domain/wallets/account.status';
import type { TransferRequest, TransferWallet } from '../../src/app/domain/wallets/transfer.request';
import type { BankAccount } from '../../src/app/domain/wallets/wallet';
import type { BankAccountTransfer, FundRequest, FundTransfer } from '../../src/app/domain/wallets/wallet.payments';
import { agreedOperatorEndpoints } from '../../src/app/core/requests/operator.endpoints';
import type { World } from '../world';
import type { LedgerEntry } from '../world/money';
import { moveIntoWallet, clientWithdrawals } from '../world/account-transfers';
import { carryOutOrQueue } from '../world/approvals';
import { newestFirst } from '../world/client-orders';
import { storeDocument } from '../world/documents';
import { walletInCurrency } from '../world/locks';
import { availableCents, demandAmount, newReference } from '../world/ledger';
import { market, offerSettledBy } from '../world/marketplace';
import { bankTransactionsOf, movementsOf, statesOf } from '../world/movements';
import { routingOf } from '../world/payout-routing';
import { fundingTypes } from '../world/payment-approvals';
import { writeReport } from '../world/reports';
import { demandPaymentAllowed } from '../world/stops';
import { refuse } from '../refuse';
import { type WithCaller, createdOrAccepted, companyFor, demandCode, isOperator, walletOf } from './caller';
import { MAX_PAGE_SIZE, byId, paged, windowOf } from './paged';

const { bankAccounts, companies } = endpoints;

/** Movements of money, transfer requests and bank accounts. */
export function historyRoutes(world: World) {
  const { money } = world;
  const { showOrder } = market(world);
  /** Whether a business made a request or receives its money. */
  const involvesCompany = ({ companyId, toWallet }: TransferRequest, ownCompanyId?: number) =>
    [companyId, toWallet?.userRecord?.companyId].includes(ownCompanyId);
  // Stored requests are searched before the withdrawals that clientWithdrawals derives from world,
  // so a stored one wins if both have the id. A request of another business gets the same 404 as
  // an unknown id, which doesn't reveal that it exists.
  const findRequest = (c: Context<WithCaller>, id: string) => {
    const request = byId(money.requests, id) ?? byId(clientWithdrawals(world), id);
    const isOwn = !!request && involvesCompany(request, c.get('caller').record.companyId);
    return request && (isOwn || isOperator(c)) ? request : refuse(404, 'There is no such request.');
  };
  // Flattens the wallets into one list of bank accounts, each with its wallet's id and currency.
  // Without a companyId it covers all wallets, which readableAccounts uses for operators. The
  // results are copies, so changing them doesn't change the stored accounts; use findAccount for
  // that. An account without a status is shown as ACTIVE.
  const accountsOf = (companyId?: number): (BankAccount & { walletId: number })[] =>
    money.wallets
      .filter((wallet) => !companyId || wallet.companyId === companyId)
      .flatMap((wallet) =>
        (wallet.walletAccounts ?? []).map(({ virtualAccount }) => ({
          ...virtualAccount,
          accountReference: `BA-${virtualAccount.id}`,
          currencyId: wallet.currencyId,
          currency: wallet.currency,
          walletId: wallet.id,
          status: virtualAccount.status ?? 'ACTIVE',
        })),
      );
  /** One of the caller's own bank accounts, or any for an operator, with its wallet. */
  const findAccount = (c: Context<WithCaller>, id: string) => {
    // Access is tested as part of the search, so an account of another business looks the same as
    // one that doesn't exist.
    const wallet = money.wallets.find(({ companyId, walletAccounts }) => {
      const hasAccess = isOperator(c) || companyId === c.get('caller').record.companyId;
      return hasAccess && walletAccounts?.some(({ virtualAccount }) => `${virtualAccount.id}` === id);
    });
    if (!wallet) return refuse(404, 'There is no such account.');
    // This is the stored account and not a copy, which is why closing or renaming it through this
    // result lasts.
    return {
      wallet,
      account: wallet.walletAccounts!.find(({ virtualAccount }) => `${virtualAccount.id}` === id)!.virtualAccount,
    };
  };
  // Both limits are milliseconds since 1970, sent as text, and both are inclusive. A missing limit
  // leaves that side open. Callers with another date format must convert it first, as the balance
  // by date does.
  const isWithin = (createdAt: string, { dateFrom, dateTo }: Record<string, string>) =>
    (!dateFrom || Date.parse(createdAt) >= Number(dateFrom)) && (!dateTo || Date.parse(createdAt) <= Number(dateTo));
  /** Payouts requested from a bank account whose money hasn't left yet. */
  const pendingPayouts = (walletId: number, query: Record<string, string>) =>
    clientWithdrawals(world)
      .filter((payout) => payout.walletId === walletId && isWithin(payout.createdAt, query))
      .filter(
        ({ state, reference }) => state !== 'refunded' && !money.ledger.some((entry) => entry.reference === reference),
      )
      .map(({ reference, type, createdAt, account, amount, currency }) => ({
        reference,
        type,
        createdAt,
        counterparty: AccountUtils.getTitle(account),
        amount: `-${amount}`,
        currencyName: currency.currencyName,
      }));
  // Keeps the order of the ledger, newest first, which the balance by date relies on. The ids are
  // compared as text because the one from the path is a string.
  const entriesOf = (walletId: string, query: Record<string, string>) =>
    money.ledger.filter((entry) => `${entry.walletId}` === walletId && isWithin(entry.createdAt, query));
  /** The bank accounts of the caller's company, or all for operators. */
  const readableAccounts = (c: Context<WithCaller>) =>
    accountsOf(isOperator(c) ? undefined : c.get('caller').record.companyId);

  /** Describes a conversion that has no payee. */
  const conversionText = (reference: string) => {
    // Only references that start with EN are looked up. Any other reference, or one without an
    // order, gives an empty text.
    const order = reference.startsWith('EN') && money.orders.find((candidate) => candidate.reference === reference);
    return order ? `${order.currencyFrom.currencyName} to ${order.currencyTo.currencyName}` : '';
  };
  /** A ledger entry as a line of a statement. */
  const statementEntry = ({
    id,
    reference,
    amount,
    currencyName,
    counterparty,
    label,
    createdAt,
    balance,
  }: LedgerEntry) => ({
    id,
    groupTransaction: reference,
    misc: [counterparty, label].filter(Boolean).join(', ') || conversionText(reference),
    amount: Number(amount),
    type: Number(amount) > 0 ? 1 : 2,
    currency: currencyName,
    createdAt,
    balance,
  });
  // Each filter applies only if its parameter is given. The type and state can be lists separated
  // by commas, such as "requested,refunded". Archived requests are left out only if they are of a
  // funding type.
  const findTransfers = (companyId: number | undefined, query: Record<string, string>) => {
    const { transactionType, state, toSelf, currencyId, amountFrom, amountTo } = query;
    const isOwn = (wallet?: TransferWallet) => wallet?.userRecord?.companyId === companyId;
    // Each pair says whether the sending and the receiving wallet must belong to the business:
    // outgoingOnly needs its own wallet on the first side and a foreign one on the second. Any
    // other value gives undefined, and then only excludeIncoming still has an effect: it keeps
    // what leaves an own wallet, wherever it goes. These rules concern transfers between wallets
    // and no other type.
    const ownSides = { outgoingOnly: [true, false], incomingOnly: [false, true], selfOnly: [true, true] }[toSelf];
    return [...clientWithdrawals(world), ...money.requests].filter(
      (request) =>
        involvesCompany(request, companyId) &&
        !(request.archive && fundingTypes.includes(request.type)) &&
        isWithin(request.createdAt, query) &&
        (!transactionType || transactionType.split(',').includes(request.type)) &&
        (!state || state.split(',').includes(request.state)) &&
        (!currencyId || `${request.currencyId}` === currencyId) &&
        (!amountFrom || Number(request.amount) >= Number(amountFrom)) &&
        (!amountTo || Number(request.amount) <= Number(amountTo)) &&
        (request.type !== 'wallet_to_wallet' ||
          (ownSides
            ? isOwn(request.wallet) === ownSides[0] && isOwn(request.toWallet) === ownSides[1]
            : toSelf !== 'excludeIncoming' || isOwn(request.wallet))),
    );
  };
  /** The orders that settle this side of a trade, one for each part sold. */
  const partsOf = ({ id }: Order) =>
    world.offers.flatMap((offer) => {
      // An offer links two trades: the destination order is the owner's and the source order is
      // the bidder's. Each side is settled by its own internal order, so the id to follow depends
      // on which side this trade is.
      const isOwner = offer.destinationOrderId === id;
      const partId = isOwner
        ? offer.internalOrderForOwnerId
        : offer.sourceOrderId === id && offer.internalOrderForBidderId;
      // An empty array vanishes in flatMap, so offers for other trades and offers without a
      // settling order add nothing.
      return (partId && byId(money.orders, partId)) || [];
    });
  /** A trade sold as a whole is one line. Otherwise, each sold part is a line, and so is the trade while some of it is left. */
  const isSoldAsWhole = (trade: Order) => partsOf(trade).length === 1 && !Number(trade.pendingExchangeLaterAmountFrom);
  // Keeps a sale from showing twice. With one part sold and nothing left, the trade is listed and
  // its part is hidden. With one part sold and 40 left, both are listed. With two parts sold and
  // nothing left, only the parts are. A trade without parts, or an ordinary order, is always
  // listed.
  const isListed = (order: Order) => {
    if (!order.isInternal)
      return isSoldAsWhole(order) || !!Number(order.pendingExchangeLaterAmountFrom) || !partsOf(order).length;
    const { destinationOrderId, sourceOrderId } = offerSettledBy(world, order)!;
    // Goes back from the part to its trade on the same side of the offer, the reverse of partsOf.
    const trade = byId(money.orders, order.isUserOwnerOfParentOrder ? destinationOrderId : sourceOrderId);
    // A part whose trade can't be found is listed, as no other line would stand for it.
    return !trade || !isSoldAsWhole(trade);
  };
  /** Adds the bids to a trade or to a part of one. */
  const withBids = (order: Order): Order => {
    if (!order.isInternal) return order.exchangeLaterStatus ? showOrder(order) : order;
    // The status comes after the spread so that it replaces the one from showOrder: a part is
    // complete even while its trade is still partly open.
    return { ...showOrder(order), exchangeLaterStatus: 'complete' };
  };

  return new Hono<WithCaller>()
    .get(agreedEndpoints.requests.all, (c) =>
      c.json(paged(c, findTransfers(c.get('caller').record.companyId, c.req.query()))),
    )
    .post(agreedEndpoints.wallets.addFunds, async (c) => {
      const request = await c.req.json<FundRequest>();
      const typeByMode: Record<string, TransferRequest['type']> = {
        card: 'card_to_wallet',
        bank_account: 'bank_account_to_wallet',
      };
      // A given walletId goes through walletOf. Without one, the wallet is chosen by currency
      // among those of the caller's company.
      const wallet =
        (request.walletId && walletOf(world, c, request.walletId)) ||
        (walletInCurrency(world, c.get('caller').record.companyId, request.currencyId) ??
          refuse(400, 'There is no wallet for this money.'));
      demandAmount(request.amount, wallet.currency);
      const { companyId } = wallet;
      // When an operator adds funds, the request is recorded under the first person found in the
      // wallet's company and not under the operator.
      const owner = world.people.find(({ record }) => record.companyId === companyId)?.record;
      // The body is spread first, so the id, company, wallet, state and other fields set below
      // replace whatever the client sent for them. With 3 requests stored, the new id is 8004. A
      // mode of payment not in typeByMode becomes account_to_wallet.
      const added: TransferRequest = {
        ...request,
        id: 8001 + money.requests.length,
        reference: newReference('TO'),
        companyId,
        currency: byId(money.currencies, request.currencyId) ?? refuse(400, 'Choose a currency.'),
        wallet,
        walletId: wallet.id,
        purposeId: request.purposeId ?? undefined,
        type: typeByMode[request.modeOfPayment] ?? 'account_to_wallet',
        userRecord: isOperator(c) ? owner : c.get('caller').record,
        state: 'requested',
        createdAt: new Date().toISOString(),
      };
      // Only a deposit from a bank account is passed on to moveIntoWallet here. The other types
      // are just stored as requests.
      if (added.type === 'bank_account_to_wallet') moveIntoWallet(world, added, request);
      // Added at the front to keep the newest request first.
      money.requests.unshift(added);
      storeDocument(world, added, request.key);
      return c.json({ request: added }, 201);
    })
    .get(agreedEndpoints.requests.one, (c) => c.json({ request: findRequest(c, c.req.param('id')) }))
    .get(agreedEndpoints.requests.receipt, (c) => {
      const { state, reference } = findRequest(c, c.req.param('id'));
      // There is no receipt while the request is still in its first state, so the link is null
      // then.
      return c.json({ link: state === 'requested' ? null : `/files/receipt-${reference}.txt` });
    })
    .post(agreedEndpoints.wallets.addTransaction, async (c) => {
      const request = findRequest(c, c.req.param('id'));
      // A deleted or already paid request is refused before the body is read, so a second payment
      // can't overwrite the first.
      if (request.archive) refuse(409, 'This request has been deleted. Please ask for a new one.');
      if (request.transaction) refuse(409, 'This request has been paid already.');
      // Nothing is credited yet, as the transfer still has to arrive.
      const { transaction, accountFrom } = await c.req.json<FundTransfer>();
      // Only these two fields are taken from the body, so the client can't change the amount or
      // state this way.
      return c.json({ request: Object.assign(request, { transaction, accountFrom }) }, 201);
    })
    .get(agreedEndpoints.history.ofWallet, (c) => {
      const { id } = walletOf(world, c, c.req.param('walletId'));
      // The page is cut first and only its entries are turned into statement lines. The search
      // below has to convert them all, as it looks at the finished lines.
      const { items, metadata } = paged(c, entriesOf(`${id}`, c.req.query()));
      return c.json({ items: items.map(statementEntry), metaData: { totalItems: metadata.total } });
    })
    .get(agreedEndpoints.history.balance, (c) =>
      c.json({ balance: Number(walletOf(world, c, c.req.param('walletId')).balance) }),
    )
    .get(agreedEndpoints.history.balanceByDate, (c) => {
      const asOf = c.req.query('asOf');
      const { id, balance } = walletOf(world, c, c.req.param('walletId'));
      // The first entry is the latest one up to asOf, and its balance is the one the wallet had
      // after it. A date without a time means midnight UTC, so entries later that day don't count.
      // If no entry is found, the wallet's current balance is returned.
      const lastEntry = entriesOf(`${id}`, asOf ? { dateTo: `${Date.parse(asOf)}` } : {})[0];
      return c.json({ balance: Number(lastEntry?.balance ?? balance) });
    })
    .get(agreedEndpoints.history.settlement, (c) => c.json({ response: null }))
    .get(agreedEndpoints.history.ofGroup, (c) =>
      c.json({ items: money.ledger.filter(({ reference }) => reference.includes(c.req.param('text'))) }),
    )
    .get(agreedEndpoints.history.search, (c) => {
      const text = (c.req.query('searchText') ?? '').toLowerCase();
      // The search runs over the whole statement line as JSON, so it also finds references,
      // amounts and the text made up for conversions. An empty search text matches every line.
      const entries = entriesOf(`${walletOf(world, c, c.req.param('walletId')).id}`, c.req.query())
        .map(statementEntry)
        .filter((entry) => JSON.stringify(entry).toLowerCase().includes(text));
      // Unlike the plain history, a search without results is answered with 404 and not with an
      // empty page.
      if (!entries.length) refuse(404, 'Nothing was found.');
      const { items, metadata } = paged(c, entries);
      return c.json({ items, metaData: { totalItems: metadata.total } });
    })
    .get(agreedEndpoints.history.receipt, (c) =>
      c.json({ response: { link: `/files/receipt-${encodeURIComponent(c.req.param('id'))}.txt` } }),
    )
    .get(agreedEndpoints.history.ofAccount, (c) => {
      // This looks only at the accounts of the caller's own company, for operators too.
      const accounts = accountsOf(c.get('caller').record.companyId);
      const account = accounts.find(({ accountReference }) => accountReference === c.req.param('reference'));
      if (!account) refuse(404, 'There is no such account.');
      const entries = entriesOf(`${account.walletId}`, c.req.query());
      // Payouts that have no ledger entry yet come before the booked entries. pendingPayouts drops
      // those already in the ledger, so a payout isn't listed twice.
      return c.json(
        paged(c, bankTransactionsOf(world, [...pendingPayouts(account.walletId, c.req.query()), ...entries])),
      );
    })
    .get(agreedEndpoints.history.ofKind, (c) => {
      // One route serves three things: "order" lists orders, "e-wallet" lists wallet movements,
      // and any other value is taken as the reference of a single payment.
      const action = c.req.param('action');
      if (action === 'order') {
        // A currencyId of "0" stands for all currencies, as does leaving it out.
        const { marketplace, currencyId = '0', transactionState, status } = c.req.query();
        // The order of the steps matters. isListed needs the stored orders, and withBids must run
        // before the last filter because that filter reads the exchangeLaterStatus which withBids
        // sets. The marketplace filter compares text: a reference starting with EL or IN gives
        // "true", any other "false".
        const orders = newestFirst(money.orders)
          .filter(({ companyId }) => companyId === c.get('caller').record.companyId)
          .filter(isListed)
          .map(withBids)
          .filter(
            (order) =>
              isWithin(order.createdAt, c.req.query()) &&
              (!marketplace || `${/^(EL|IN)/.test(order.reference)}` === marketplace) &&
              (!transactionState ||
                // A trade sold in part counts as partial, whether or not it is paid.
                [order.transactionState, order.exchangeLaterStatus?.replace('partial_complete', 'partial')].includes(
                  transactionState as never,
                )) &&
              // An order counts as placed until it is paid, even if it already has a recipient.
              (!status ||
                order.status === status ||
                (status === 'order_placed' && order.transactionState === status)) &&
              (currencyId === '0' || `${order.currencyFrom.id}` === currencyId),
          );
        // Wallets list a sale by the reference of the sold part, so searches find that too.
        return c.json(paged(c, orders, undefined, (order) => partsOf(order).map(({ reference }) => reference)));
      }
      if (action === 'e-wallet') {
        const { walletId = '0', transactionState, userId } = c.req.query();
        // The userId from the query goes through companyFor, which settles the company whose
        // entries are read.
        const companyId = companyFor(world, c, userId);
        // The comparison with zero is evaluated before the ===. So "deposit" keeps amounts above
        // zero, and any other state keeps the rest: an entry of -50 is left out for "deposit" and
        // kept otherwise.
        const entries = money.ledger.filter(
          (entry) =>
            entry.companyId === companyId &&
            isWithin(entry.createdAt, c.req.query()) &&
            (walletId === '0' || `${entry.walletId}` === walletId) &&
            (!transactionState || Number(entry.amount) > 0 === (transactionState === 'deposit')),
        );
        return c.json(paged(c, movementsOf(world, entries)));
      }
      // Only the part before the first plus sign is the reference, so "TO5+x" looks for "TO5".
      const [reference] = action.split('+');
      const isReadable = ({ companyId }: LedgerEntry) =>
        isOperator(c) || companyId === c.get('caller').record.companyId;
      // The payment itself, which is older than its refunds. If two businesses are involved, each has its own entry.
      const entry = money.ledger.findLast((candidate) => candidate.reference === reference && isReadable(candidate));
      if (!entry) return refuse(404, 'Nothing was found with this reference.');
      // The ledger entry has no refunds or fee of its own here, so they come from the order or
      // request with the same reference. There may be none, hence the optional access below.
      const payment = [...money.orders, ...money.requests].find((candidate) => candidate.reference === reference);
      // The amount is shown without its sign, so -250 becomes 250. The overage fee is added only
      // for outgoing money, as the side that receives it doesn't pay the fee.
      return c.json({
        ...entry,
        status: statesOf(world, [entry])[0],
        refunds: payment?.refunds,
        paymentBreakup: {
          amountFrom: Math.abs(Number(entry.amount)),
          ...(Number(entry.amount) < 0 && payment?.overageFee && { overageFee: payment.overageFee }),
        },
      });
    })

    .get(bankAccounts.all, (c) => c.json(paged(c, accountsOf(companyFor(world, c, c.req.query('userId'))))))
    .get(bankAccounts.balance, (c) => {
      const account = readableAccounts(c).find(({ accountReference }) => accountReference === c.req.param('reference'));
      if (!account) refuse(404, '404: Account does not exist');
      // The available amount is counted in cents, so 12345 is returned as 123.45.
      return c.json({ balance: availableCents(world, walletOf(world, c, `${account.walletId}`)) / 100 });
    })
    .post(bankAccounts.transfers, async (c) => {
      const request = await c.req.json<BankAccountTransfer>();
      const accountId = c.req.param('id');
      const { wallet, account } = findAccount(c, accountId);
      // The checks run from the account to the amount to the payment itself, and all must pass
      // before carryOutOrQueue is called.
      if (!isAccountOpen(account)) refuse(409, 'This account is closed.');
      demandAmount(request.amount, wallet.currency);
      const recipient = byId(money.recipients, request.recipient);
      // The kind of check depends on who pays: operators and clients are tested under different
      // names. The company is the wallet's, which for an operator isn't the caller's own.
      demandPaymentAllowed(world, isOperator(c) ? 'byOperator' : 'toAccount', wallet.companyId, { recipient });
      // The accountId comes last so that the account from the path, which was checked above,
      // replaces any in the body.
      const transfer = { ...request, accountId };
      return createdOrAccepted(
        c,
        carryOutOrQueue(world, c.get('caller'), { action: 'BANK_ACCOUNT_WITHDRAWAL', transfer }),
      );
    })
    .on('POST', [bankAccounts.close, bankAccounts.reopen], (c) => {
      // Closing and reopening share this handler, and the end of the path decides between them.
      // Transfers test the account with isAccountOpen.
      const { account } = findAccount(c, c.req.param('id')!);
      account.status = c.req.path.endsWith('/close') ? 'CLOSED' : 'ACTIVE';
      return c.json({ success: true });
    })
    .patch(bankAccounts.one, async (c) => {
      // Only the name is taken from the body. The account is looked up before the body is read, so
      // an unknown id is refused first.
      findAccount(c, c.req.param('id')).account.name = (await c.req.json()).name;
      return c.json({ success: true });
    })
    .get(bankAccounts.transfers, (c) => {
      const transfers = money.accountTransfers.filter(({ accountId }) => `${accountId}` === c.req.param('id'));
      // Called only for its refusal: a client must own the account before the transfers are
      // returned. Operators skip this and get an empty page for an id without transfers.
      if (!isOperator(c)) findAccount(c, c.req.param('id'));
      return c.json(paged(c, transfers));
    })
    .delete(bankAccounts.ibanLink, (c) => {
      // Stored ids are numbers and are compared strictly here, so the text from the path is
      // converted first.
      const id = Number(c.req.param('virtualAccountId'));
      const wallet = money.wallets.find(({ walletAccounts }) =>
        walletAccounts?.some(({ virtualAccount }) => virtualAccount.id === id),
      );
      if (!wallet) refuse(404, 'There is no such account.');
      // Only the link to this account goes. The wallet and its other accounts stay, and removing
      // the last one leaves an empty array.
      wallet.walletAccounts = wallet.walletAccounts!.filter(({ virtualAccount }) => virtualAccount.id !== id);
      return c.json({ walletAccounts: wallet.walletAccounts });
    })
    .delete(companies.ibans, (c) => {
      // The wallets themselves remain, with their balances and ledger entries; just their lists of
      // bank accounts are emptied.
      for (const wallet of money.wallets)
        if (`${wallet.companyId}` === c.req.param('companyId')) wallet.walletAccounts = [];
      return c.json({ success: true });
    })
    .get(bankAccounts.paymentTracking, (c) => c.json({ response: routingOf(world, c.req.param('reference')) }))
    .get(agreedEndpoints.bankAccounts.transactions, (c) => {
      const { start, end, page = '1', pageSize } = c.req.query();
      // The account can be named by its id or its reference, so both "12" and "BA-12" find the
      // same one.
      const account = readableAccounts(c).find(({ id, accountReference }) =>
        [`${id}`, accountReference].includes(c.req.param('accountId')),
      );
      // Here the limits are compared as text and not as milliseconds, so start and end must have
      // the same ISO format as createdAt to sort correctly. If no account was found, the wallet id
      // becomes the text "undefined", and the list comes out empty instead of being refused.
      const entries = entriesOf(`${account?.walletId}`, {}).filter(
        ({ createdAt }) => (!start || createdAt >= start) && (!end || createdAt <= end),
      );
      // A missing, zero or unreadable page size becomes the maximum, and a larger one is cut down
      // to it.
      const size = Math.min(Number(pageSize) || MAX_PAGE_SIZE, MAX_PAGE_SIZE);
      // Pages count from 1: page 3 with a size of 20 skips 40 entries. Only the entries of that
      // page are converted.
      const transactions = bankTransactionsOf(world, windowOf(entries, (Number(page) - 1) * size, size));
      return c.json({ transactions: { transactions } });
    })
    .get(agreedEndpoints.bankAccounts.crimeTransactions, (c) => c.json({ transactions: [] }))
    .on('POST', [agreedEndpoints.reports.own, agreedOperatorEndpoints.reports.ofClient], async (c) => {
      // The code is demanded before anything is read or written, so no report is made without it.
      demandCode(c);
      const report: ReportPayload = await c.req.json();
      // An operator's report can name the client it is for, and companyFor turns that into the
      // company to report on.
      const companyId = companyFor(world, c, report.onBehalfOfUserRecordId);
      world.reports.unshift(writeReport(world, companyId, report));
      return c.json({ success: true }, 202);
    });
}
