/*
 * Quotes rates, books and pays orders, and sends money from wallets, all on the shared world and
 * its money. An order usually starts with a quote, gets its terms from termsOfOrder, is given a
 * recipient or a wallet, and is then paid from a balance or by bank transfer. Payments that a
 * colleague may have to approve go through carryOutOrQueue instead of moving money here. Stored
 * orders are changed in place, so the checks, which end a request through refuse, have to stay
 * ahead of money moves and updates.
 */
import { type Context, Hono } from 'hono';

import { multiply, round } from '../../src/app/core/format/amount';
import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { type Currency, decimalsOf } from '../../src/app/domain/currencies/currency';
import { EClientRequestType } from '../../src/app/domain/approvals/client.request';
import type { ConversionOrder } from '../../src/app/domain/orders/conversion.utils';
import { isOpenTrade } from '../../src/app/domain/marketplace/turn.rules';
import { payoutModes } from '../../src/app/domain/payouts/payout.modes';
import { PayoutUtils } from '../../src/app/domain/payouts/payout.utils';
import type {
  ConversionPayment,
  ConversionPayout,
  Order,
  OrderFunding,
  OrderPayout,
  TransactionState,
} from '../../src/app/domain/orders/order';
import { recipientIdOf } from '../../src/app/domain/orders/order';
import { type OrderAction, isTrade } from '../../src/app/domain/orders/order.rules';
import type { TransferType } from '../../src/app/domain/wallets/transfer.request';
import type { Wallet } from '../../src/app/domain/wallets/wallet';
import type {
  BusinessTransfer,
  ClassicPayout,
  WalletPaymentRequest,
  WalletTransfer,
} from '../../src/app/domain/wallets/wallet.payments';

import { agreedOperatorEndpoints } from '../../src/app/core/requests/operator.endpoints';
import type { World } from '../world';
import { demandNewPayment, demandOrderAllows, demandRequestAllows } from '../world/allowed';
import { carryOutOrQueue, needsApproval } from '../world/approvals';
import { limitObstacle, withCompanyLimits } from '../world/client-details';
import { availableCents, demandAmount, moveMoney, newReference } from '../world/ledger';
import { lockOfTrade, walletInCurrency, walletOfAccount } from '../world/locks';
import { orderTestFor, newestFirst } from '../world/client-orders';
import { followUpTest } from '../world/follow-ups';
import { storeDocument } from '../world/documents';
import { payIntoWallet, settlePayIn } from '../world/exchange-legs';
import { market, newTradeTerms, noTradeTerms, offerSettledBy } from '../world/marketplace';
import { unitsPerDollar } from '../world/money';
import { demandAmounts, receiverOf, feeFieldsOf } from '../world/payouts';
import { lastPayout, completeOrderPayout } from '../world/payment-approvals';
import type { Person } from '../world/people';
import { refundPayout } from '../world/refunds';
import { demandRecipient, demandPaymentAllowed } from '../world/stops';
import type { StoredOrder } from '../world/transfers';
import { refuse } from '../refuse';
import {
  type WithCaller,
  createdOrAccepted,
  demandCode,
  refuseWrongCode,
  demandOperatorCode,
  demandPermission,
  isOperator,
  hasPermission,
  walletOf,
} from './caller';
import { byId, pageOf, paged } from './paged';

const { orders } = endpoints;
/**
 * In milliseconds, so 30 seconds. The refusal of an expired quote in termsOfOrder names the same
 * time and has to change with it.
 */
const QUOTE_LIFETIME = 30_000;
/** Fields about an order's payout that are sent with its recipient. */
const payoutFields = ['sendEmailToReceipient', 'purposeId', 'key', 'lfx_token', 'subscriptionId', 'usageId'];
/** The action that an operator requests by setting a state. */
const actionByState: Partial<Record<TransactionState, OrderAction>> = {
  inward_remittance_confirmed: 'confirm pay-in',
  inward_remittance_disputed: 'dispute pay-in',
  outward_remittance_disputed: 'dispute payout',
};
/**
 * Spread over an order by updateOrder, so the three fields that mark a cancellation change
 * together.
 */
const cancelled = { status: 'cancelled', transactionState: 'cancelled', isCancelled: true } as const;

/** Quotes, orders, and payments from wallets. */
export function paymentRoutes(world: World) {
  const { money } = world;
  const findOrder = (id: string | number): StoredOrder =>
    byId(money.orders, id) ?? refuse(404, 'There is no such order.');
  const findOrderByReference = (reference: string): StoredOrder =>
    money.orders.find((order) => order.reference === reference) ?? refuse(404, 'There is no such order.');
  /** One side of a conversion between a client's wallets. */
  const findLeg = (reference: string, type: TransferType) =>
    money.requests.find((request) => request.reference === reference && request.type === type) ??
    refuse(404, 'There is no such request.');
  // Sets the state of an order by hand. A state without an entry in actionByState is refused, and
  // the action it stands for must be allowed for this order at this moment.
  const setState = (
    reference: string,
    update: { transactionState: TransactionState; gatewayTransactionID?: string },
  ) => {
    const { transactionState, gatewayTransactionID } = update;
    const order = findOrderByReference(reference);
    demandOrderAllows(world, order, actionByState[transactionState] ?? refuse(422, 'This state can’t be set by hand.'));
    // A disputed payout only changes the state. It returns here because the steps below deal with
    // the pay-in.
    if (transactionState === 'outward_remittance_disputed') return updateOrder(order, { transactionState });
    // Has to run before the pay-in is settled, so that a refused transaction ID leaves the order
    // as it was.
    if (gatewayTransactionID) demandNewPayment(world, gatewayTransactionID);
    settlePayIn(world, order, transactionState);
    // Runs after settlePayIn, and for a confirmed pay-in only. A disputed one is settled without
    // recording an arrival.
    if (transactionState === 'inward_remittance_confirmed') recordArrival(order);
    return order;
  };
  // Operators get any order and clients only those of their company. For a client, an order of
  // another company gives the same 404 as a missing one.
  const findOwnOrder = (c: Context<WithCaller>, id: string | number): StoredOrder => {
    const isOwn = findOrder(id).companyId === c.get('caller').record.companyId;
    return isOwn || isOperator(c) ? findOrder(id) : refuse(404, 'There is no such order.');
  };
  /** Everybody on the marketplace may read its trades. */
  const findReadableOrder = (c: Context<WithCaller>, id: string | number): StoredOrder =>
    findOrder(id).exchangeLaterStatus ? findOrder(id) : findOwnOrder(c, id);
  /** A recipient of the company that pays, whoever acts for it. */
  const findRecipient = (companyId: number | undefined, id: string | number | undefined) => {
    const account = byId(money.recipients, id);
    // The extra test of the account matters when companyId is undefined: a missing account would
    // then compare as equal, undefined to undefined.
    return account?.companyId === companyId && account ? account : refuse(400, 'Choose a recipient.');
  };
  const demandCurrency = (wallet: Wallet, { id, currencyName }: Currency) => {
    if (wallet.currencyId !== id) refuse(400, `Choose a ${currencyName} wallet.`);
  };
  const findCurrency = (id: number | string) => byId(money.currencies, id) ?? refuse(400, 'Choose a currency.');
  // Also called just for its refusal, to make sure that a wallet exists before an order is to be
  // paid into it.
  const findWallet = (companyId: number | undefined, currencyId: number): Wallet =>
    walletInCurrency(world, companyId, currencyId) ?? refuse(400, 'Wallet does not exist for this currency.');

  // limitObstacle returns the text of the problem, which becomes the message of the refusal, or
  // nothing if the amount fits.
  const demandLimits = (companyId: number | undefined, currencyId: number, amount: number) => {
    const problem = limitObstacle(world, companyId, currencyId, amount);
    if (problem) refuse(400, problem);
  };

  const { showOrder, pushOffer, recordWalletPayment, recordArrival, rejectUncoveredBids } = market(world);
  // Returns a copy with the client's record for operators. A user record that already has a
  // profile is kept, otherwise the company's person replaces it, and the order's own record is the
  // last resort.
  const withClient = (order: Order): Order => {
    const client = world.people.find(({ record }) => record.companyId === order.companyId);
    return {
      ...order,
      userRecord: order.userRecord?.profile ? order.userRecord : (client?.record ?? order.userRecord),
    };
  };

  /** The terms of an order that is booked or changed. A live rate needs a valid quote. */
  const termsOfOrder = (conversion: ConversionOrder, caller: Person, changedOrder?: Order): Partial<Order> => {
    const { record } = caller;
    const [from, to] = [findCurrency(conversion.currencyFrom), findCurrency(conversion.currencyTo)];
    const [amount, rate] = [Number(conversion.amountFrom), Number(conversion.rate)];
    // Stored by the rate handler under the token that it returned. Only a live rate depends on it,
    // and then it must be unexpired and for this very pair in this direction.
    const quote = money.quotes.get(conversion.lfx_token ?? '');
    if (
      conversion.isLiveRate &&
      !(quote && quote.expiresAt > Date.now() && quote.currencyFrom === from.id && quote.currencyTo === to.id)
    )
      refuse(400, 'FX Rate has expired after 30 seconds');
    const { minimumTransactionAmount: minimum, dailyLimit } = withCompanyLimits(world, record.companyId, from);
    // Zero, a missing amount and text that isn't a number all fail the first test. NaN needs that
    // test, since comparing it with the minimum gives false.
    if (!amount || amount < Number(minimum)) refuse(400, `Enter at least ${minimum} ${from.currencyName}.`);
    demandAmount(amount, from);
    // An amount equal to the limit passes, and a currency without a limit skips this check.
    if (dailyLimit && amount > Number(dailyLimit))
      refuse(400, `Daily limit of ${dailyLimit} ${from.currencyName} reached.`);
    demandLimits(record.companyId, from.id, amount);
    // The request names currencies by id. Those ids are taken out here, and the full currency
    // objects go in together with their ids.
    const { expiry, currencyFrom: _from, currencyTo: _to, ...rest } = conversion;
    const pair = { currencyFrom: from, currencyFromId: from.id, currencyTo: to, currencyToId: to.id };
    const shared = { ...rest, ...pair, rate, expiry: expiry && `${expiry}` };
    // Orders at a live rate end here. The permission, the stop on trades and the lock below
    // concern the marketplace alone.
    if (conversion.isLiveRate) return { ...shared, ...noTradeTerms };

    // A trade at the client's own rate goes to the marketplace, and a share of its amount is locked.
    if (!hasPermission(caller, 'writeExchangeLaterMenu')) refuse(418, 'Your role does not let you post trades.');
    demandPaymentAllowed(world, 'byTrade', record.companyId);
    const trade = { ...shared, ...newTradeTerms(amount, rate) };
    const wallet = walletInCurrency(world, record.companyId, from.id);
    // A trade that is being changed already holds a lock in the same wallet, which counts towards
    // the new one. If it sold another currency, its lock is in another wallet and doesn't help, so
    // it counts as 0.
    const alreadyLocked =
      changedOrder && isOpenTrade(changedOrder) && changedOrder.currencyFrom.id === from.id
        ? lockOfTrade(world, changedOrder)
        : 0;
    // Only the difference has to be available. If the old trade locks 5,000 cents and the new
    // terms need 8,000, that is 3,000. A trade that shrinks gives a negative number.
    const lock = lockOfTrade(world, { ...trade, companyId: record.companyId }) - alreadyLocked;
    // A company without a wallet in this currency has nothing available, so any positive lock is
    // refused.
    const available = wallet ? availableCents(world, wallet) : 0;
    // Both values are in cents, and the message divides them by 100: 3,000 is shown as 30.
    if (lock > available)
      refuse(400, `This locks ${lock / 100} ${from.currencyName}, and your wallet has ${available / 100} available.`);
    return trade;
  };
  // Builds an order without storing it. The caller adds it to money.orders, so an order that
  // termsOfOrder refuses leaves no trace.
  const newOrder = (conversion: ConversionOrder, caller: Person): Order => {
    const { id: userRecordId, companyId, company } = caller.record;
    const now = new Date().toISOString();
    // The terms carry over fields of the request. What follows them, such as id, company and
    // status, wins over those fields, while transactionState stands before them as a default. The
    // id counts on from the number of orders: with 12 stored, the next is 3013, so ids stay unique
    // as long as orders aren't removed.
    return {
      transactionState: 'order_placed',
      ...termsOfOrder(conversion, caller),
      id: 3001 + money.orders.length,
      reference: newReference(conversion.isLiveRate ? 'EN' : 'EL'),
      companyId,
      userRecordId,
      userRecord: { id: userRecordId, companyId, company },
      status: 'order_placed',
      paymentPurposeId: 27,
      createdAt: now,
      updatedAt: now,
    } as Order;
  };
  /** Pays for an order. Money from a balance arrives at once, a bank transfer has to be confirmed by operators. */
  const fund = (order: StoredOrder, funding: OrderFunding) => {
    const { transaction, accountFrom, accountToID, paymentMode, virtualAccountId } = funding;
    demandOrderAllows(world, order, 'pay');
    // The wallet isn't needed yet, but without it the order couldn't be delivered, so this is
    // refused before any money moves.
    if (order.deliverToWallet) findWallet(order.companyId, order.currencyTo.id);
    const { currency: _, ...payer } = accountFrom;
    // Even when a balance pays, the request claims a bank transfer and may name a receiving account.
    const payment = {
      amount: order.amountFrom,
      ...(paymentMode === 'bank_transfer'
        ? { isInitiatedFromWallet: false, accountFrom: payer, accountTo: byId(world.treasury.accounts, accountToID) }
        : { isInitiatedFromWallet: true }),
    };
    // The payment is spread after the client's transaction, so the order's amount and the real way
    // of paying replace what the request claims.
    const payIn = { mode: 'user_to_escrow' as const, ...transaction, ...payment, createdAt: new Date().toISOString() };
    // Builds a new list instead of adding to the stored one. The order keeps its old transactions
    // if a later step refuses.
    const transactions = [...(order.transactions ?? []), payIn];
    // No balance changes for a bank transfer. The order waits as pending until an operator
    // confirms or disputes the pay-in through setState.
    if (paymentMode === 'bank_transfer')
      return updateOrder(order, {
        transactions,
        isInitiatedFromWallet: false,
        status: 'deposit_recorded',
        transactionState: 'inward_remittance_pending',
      });
    // Only matters if the money leaves for an account. An order delivered to a wallet has no
    // recipient to check.
    if (!order.deliverToWallet) demandRecipient(world, recipientIdOf(order));
    const entry = { reference: order.reference, type: 'conversion' } as const;
    const { companyId, currencyFrom } = order;
    const source =
      paymentMode === 'wallet'
        ? walletInCurrency(world, companyId, currencyFrom.id)
        : walletOfAccount(world, virtualAccountId);
    // The virtual account is named by the request, so its wallet must belong to the order's
    // company and hold the currency that is sold. A missing wallet fails the comparison of
    // currencies too.
    if (source?.companyId !== companyId || source?.currencyId !== currencyFrom.id)
      return refuse(400, 'There is no such wallet.');
    moveMoney(world, source, -Number(order.amountFrom), entry, {
      paymentKind: order.isInternal ? 'byAgreedTrade' : 'fromWallet',
    });
    // Comes after moveMoney, so the order counts as paid only once the money has been taken. The
    // recording below then sees the updated order.
    updateOrder(order, paidFromWallet({ transactions, transactionState: 'inward_remittance_confirmed' }));
    recordWalletPayment(order);
    return order;
  };
  /** An order's payment in the form that also names the recipient. */
  const payoutOf = (order: StoredOrder, { paymentMode, virtualAccountId }: OrderFunding) => {
    // Only checks and describes the payment. No money moves and the order isn't changed, since the
    // result is handed to carryOutOrQueue.
    demandOrderAllows(world, order, 'pay');
    const { id, companyId, currencyFrom, amountFrom, amountTo, lfx_token: lfxToken, paymentPurposeId } = order;
    const source = paymentMode === 'wallet' ? undefined : walletOfAccount(world, virtualAccountId);
    // The amounts and the purpose come from the order and not from the request. The request only
    // decides which wallet pays: that of the virtual account, or the company's wallet in the
    // currency sold.
    return {
      id,
      lfxToken,
      purposeId: paymentPurposeId!,
      targetAccountId: Number(recipientIdOf(order)),
      sourceAmount: Number(amountFrom),
      targetAmount: Number(amountTo),
      sourceWalletId: (source ?? findWallet(companyId, currencyFrom.id)).id,
      customPaymentReference: order.customPaymentReference ?? undefined,
    };
  };
  /** Finds the unpaid order that is being paid. Payments from the history come without the token of its quote. */
  const findUnpaidOrder = (payment: ConversionPayment, companyId: number | undefined): Order => {
    const { lfxToken, sourceAmount, targetAmount } = payment;
    // With a token, the amounts play no part in the search. Without one, both amounts must match
    // exactly as numbers, so "250.00" in the order equals 250.
    const matches = (order: Order) =>
      lfxToken
        ? order.lfx_token === lfxToken
        : Number(order.amountFrom) === sourceAmount && Number(order.amountTo) === targetAmount;
    // Searches the given company's orders only and takes the first match. New orders go to the
    // front of the list, so of two equal ones booked here the later is found.
    const order = money.orders.find((candidate) => candidate.companyId === companyId && matches(candidate));
    if (!order) return refuse(400, 'There is no such order.');
    demandOrderAllows(world, order, 'pay at once');
    // An order found by its token may have other amounts than the payment, so they are checked
    // here before anyone moves money by them.
    demandAmounts(order, payment);
    return order;
  };
  // The given fields come last, so a caller adds the state that fits and could replace a default.
  const paidFromWallet = (fields: Partial<StoredOrder>): Partial<StoredOrder> => ({
    status: 'deposit_recorded',
    isInitiatedFromWallet: true,
    inwardTransactionConfirmedAt: new Date().toISOString(),
    ...fields,
  });
  // Changes the stored order itself and returns the same object. A field given as undefined
  // overwrites as well, which is how choosing a wallet clears depositAccountId.
  const updateOrder = (order: Order, fields: Partial<StoredOrder>) =>
    Object.assign(order, fields, { updatedAt: new Date().toISOString() });
  /** Drops the bids that a changed order no longer covers. */
  const dropStaleBids = (order: Order, previous?: Order) => {
    // The order must be updated before this call. The previous version is passed only when the
    // terms have changed, not for an archived or cancelled order.
    rejectUncoveredBids(order, previous);
    return order;
  };

  /** Requests a payment from a wallet to a bank account or another business. A colleague may have to approve it. */
  const pay = (c: Context<WithCaller>, payment: WalletPaymentRequest) => {
    walletOf(world, c, payment.sourceWalletId);
    const isPayout = payment.paymentType === 'walletPayout';
    // The payment names an account or a business. Either is enough here, and only an account has
    // to be one of the company's own recipients.
    const { account, business } = receiverOf(money, payment);
    demandPermission(c, isPayout ? 'makePaymentToAccount' : 'makePaymentToWallet');
    if (!account && !business) refuse(400, 'Choose who receives the money.');
    if (account) findRecipient(c.get('caller').record.companyId, account.id);
    demandAmount(payment.sourceAmount, walletOf(world, c, payment.sourceWalletId).currency);
    const caller = c.get('caller');
    const paymentKind = isPayout ? 'fromWalletToAccount' : 'toBusiness';
    demandPaymentAllowed(world, paymentKind, caller.record.companyId, { recipient: account });
    const { companyId, currencyId } = walletOf(world, c, payment.sourceWalletId);
    // Limits are checked against the wallet's company and currency, after demandAmount has
    // accepted the amount.
    demandLimits(companyId, Number(currencyId), Number(payment.sourceAmount));
    refuseWrongCode(c);
    // Companies without a team always confirm payments with a code, and their payouts need reserved plan usage.
    if (world.companiesWithoutTeam.has(caller.record.companyId!)) {
      demandCode(c);
      if (isPayout && !payment.usageToken) refuse(400, 'Usage of the plan must be reserved first.');
    }
    const action = isPayout ? EClientRequestType.WALLET_WITHDRAWAL : EClientRequestType.TRANSFER_TO_WALLET;
    // The payment is carried out now or queued for a colleague. No money is moved in this function
    // itself, because a queued payment must leave the balance to the approval.
    return createdOrAccepted(c, carryOutOrQueue(world, caller, { action, payment }));
  };

  return new Hono<WithCaller>()
    .post(agreedEndpoints.orders.rate, async (c) => {
      const { currencyFrom, currencyTo } = await c.req.json();
      const [from, to] = [findCurrency(currencyFrom.id), findCurrency(currencyTo.id)];
      // The market moves slightly all the time.
      const drift = 1 + Math.sin(Date.now() / 60_000) / 2_000;
      // The cross rate goes through the dollar: with 0.8 units of the target and 0.5 of the source
      // per dollar it is 1.6. The drift follows a sine of the time and changes this by at most
      // 0.05 percent either way.
      const marketRate = Number(
        ((unitsPerDollar[to.currencyName] / unitsPerDollar[from.currencyName]) * drift).toFixed(6),
      );
      // A rate set by operators replaces the market rate.
      const customRate = world.treasury.rates.find(
        ({ currencyFromId, currencyToId }) => `${currencyFromId}/${currencyToId}` === `${from.id}/${to.id}`,
      );
      // The spread below is taken from an operator's rate too, not just from the market rate.
      const rate = Number(customRate?.overriddenRate ?? marketRate);
      // The spread is a percentage: a rate of 1.6 with a spread of 0.5 becomes 1.592. A currency
      // without one keeps the full rate.
      const rateAfterSpread = Number((rate * (1 - Number(from.spreadRatePercent ?? 0) / 100)).toFixed(6));
      const token = newReference('quote');
      const expiresAt = Date.now() + QUOTE_LIFETIME;
      // Keeps the currency ids and the expiry that termsOfOrder compares when an order is booked
      // with this token.
      money.quotes.set(token, { currencyFrom: from.id, currencyTo: to.id, rate, rateAfterSpread, expiresAt });
      // Rounded again because subtracting decimals leaves a tail: 1.6 less 1.592 should read
      // 0.008.
      const unitSpread = Number((rate - rateAfterSpread).toFixed(6));
      return c.json({ rate, rateAfterSpread, unitSpread, lfx_token: token, expiry: new Date(expiresAt).toISOString() });
    })

    .post(agreedEndpoints.payments.all, async (c) => pay(c, await c.req.json()))
    .post(agreedEndpoints.wallets.refund, async (c) => {
      const { amount, account, customReferenceLabel, lfx_token, key, purposeId } = await c.req.json<ClassicPayout>();
      // Translates the request into the form that pay expects. The wallet comes from the path, and
      // lfx_token is passed on as the usage token here, not as that of a quote.
      return pay(c, {
        paymentType: 'walletPayout',
        sourceWalletId: Number(c.req.param('id')),
        sourceAmount: amount,
        purposeId,
        targetAccountId: account.id,
        customPaymentReference: customReferenceLabel,
        usageToken: lfx_token,
        supportingDocS3Key: key,
      });
    })
    .post(agreedEndpoints.wallets.transfer, async (c) => {
      // Every company needs a code for this transfer, whereas pay demands one only from companies
      // without a team.
      demandCode(c);
      const { toUser, amount, key, purposeId } = await c.req.json<BusinessTransfer>();
      return pay(c, {
        paymentType: 'walletToBusiness',
        sourceWalletId: Number(c.req.param('id')),
        sourceAmount: amount,
        targetCompanyId: toUser,
        purposeId,
        supportingDocS3Key: key,
      });
    })
    .post(agreedEndpoints.payments.withinWallets, async (c) => {
      const payment = await c.req.json<Required<ConversionPayment>>();
      const order = findUnpaidOrder(payment, c.get('caller').record.companyId);
      const entry = { reference: order.reference, type: 'conversion' } as const;
      const [source, target] = [payment.sourceWalletId, payment.targetWalletId].map((id) => walletOf(world, c, id));
      // The amounts are moved exactly as given, with no conversion at this point, so each wallet
      // must hold the order's currency on its side.
      demandCurrency(source, order.currencyFrom);
      demandCurrency(target, order.currencyTo);
      // The source pays before the target receives, so an error in the first step credits nothing.
      moveMoney(world, source, -payment.sourceAmount, entry);
      moveMoney(world, target, payment.targetAmount, entry);
      const transactionState = 'outward_remittance_complete';
      // Both sides are settled at once, so the order skips the states in between and is complete.
      updateOrder(order, paidFromWallet({ deliverToWallet: true, transactionState }));
      return c.json({ reference: order.reference, wallet: target }, 201);
    })
    .post(orders.walletTransfer, async (c) => {
      const { sourceWalletId, sourceAmount, targetWalletId, otp } = await c.req.json<WalletTransfer>();
      // The code comes from the body here, which is why it is read first and passed along.
      demandCode(c, otp);
      const [source, target] = [walletOf(world, c, sourceWalletId), walletOf(world, c, targetWalletId)];
      demandAmount(sourceAmount, source.currency);
      const reference = newReference('TO');
      // The same amount and reference go to both entries, which lets the two sides be matched
      // later.
      moveMoney(world, source, -sourceAmount, { reference, type: 'between_wallets' });
      moveMoney(world, target, sourceAmount, { reference, type: 'between_wallets' });
      const { id, companyId, company } = c.get('caller').record;
      const userRecord = { id, companyId, company };
      // The transfer has no order, so a completed request with both wallets records it. The
      // balances have changed by now, and the request starts out as completed because nothing is
      // left to approve.
      money.requests.unshift({
        id: 20_000 + money.requests.length,
        reference,
        companyId,
        userRecord,
        type: 'wallet_to_wallet',
        state: 'completed',
        amount: sourceAmount,
        currency: source.currency,
        currencyId: source.currencyId,
        walletId: source.id,
        toWalletId: target.id,
        wallet: { ...source, userRecord },
        toWallet: { ...target, userRecord },
        createdAt: new Date().toISOString(),
      });
      return c.json({ reference, state: 'completed', wallet: source }, 201);
    })
    .post(orders.walletPayout, async (c) => {
      demandCode(c);
      const payment = await c.req.json<ConversionPayout>();
      const { companyId } = c.get('caller').record;
      const unpaidOrder = findUnpaidOrder(payment, companyId);
      // The account must belong to the caller's company, and two lines below it must also hold the
      // currency that the order buys.
      const accountTo = findRecipient(companyId, payment.targetAccountId);
      demandPaymentAllowed(world, 'fromWalletToAccount', companyId, { recipient: accountTo });
      if (accountTo.currencyId !== unpaidOrder.currencyTo.id) refuse(400, 'This account is in another currency.');
      if (world.companiesWithoutTeam.has(companyId!) && !payment.usageToken)
        refuse(400, 'Usage of the plan must be reserved first.');
      demandCurrency(walletOf(world, c, payment.sourceWalletId), unpaidOrder.currencyFrom);
      // The id is that of the order found above and replaces any id in the request, so what is
      // carried out or queued refers to the checked order.
      const order = { ...payment, id: unpaidOrder.id };
      return createdOrAccepted(c, carryOutOrQueue(world, c.get('caller'), { action: 'CONVERT_AND_PAY', order }));
    })

    .post(orders.all, async (c) => {
      const order = newOrder(await c.req.json(), c.get('caller'));
      money.orders.unshift(order);
      return c.json({ order, lfx_token: order.lfx_token }, 201);
    })
    .post(orders.withinWallet, async (c) => {
      const { companyId } = c.get('caller').record;
      const conversion = await c.req.json<ConversionOrder>();
      // An order at the client's own rate would become a trade that waits for others, so it can't
      // be settled in this one step.
      if (!conversion.isLiveRate) refuse(422, 'This can only be converted immediately at the live rate.');
      const order = newOrder(conversion, c.get('caller'));
      const { reference, amountFrom, amountTo, currencyFrom, currencyTo } = order;
      // Both wallets are looked up before the first move. Without the target, money would leave
      // the source with nowhere to go.
      const source = findWallet(companyId, currencyFrom.id);
      const target = findWallet(companyId, currencyTo.id);
      moveMoney(world, source, -Number(amountFrom), { reference, type: 'conversion' });
      moveMoney(world, target, Number(amountTo), { reference, type: 'conversion' });
      // Stored only after both moves have succeeded, so a failed conversion leaves no order
      // behind.
      money.orders.unshift(order);
      updateOrder(order, paidFromWallet({ deliverToWallet: true, transactionState: 'outward_remittance_complete' }));
      return c.json({ order, wallet: target }, 201);
    })
    .on('POST', [agreedEndpoints.orders.recipient, agreedEndpoints.orders.recipientAsWallet], async (c) => {
      const { order: id, recipient: recipientId, deliverToWallet, ...details } = await c.req.json();
      const order = findOwnOrder(c, id);
      // Sending to an account needs the payment to be allowed and a code. A company's own wallet
      // needs neither.
      if (!deliverToWallet) {
        const selectedRecipient = byId(money.recipients, recipientId);
        demandPaymentAllowed(world, 'toAccount', order.companyId, {
          recipient: selectedRecipient,
          isForOperator: isOperator(c),
        });
        demandCode(c);
      }
      demandOrderAllows(world, order, 'set recipient');
      if (deliverToWallet) findWallet(order.companyId, order.currencyTo.id);
      // Trades are paid out without another approval, so members who need one can't choose a bank account.
      else if (
        (isTrade(order) || order.isInternal) &&
        needsApproval(world, c.get('caller'), EClientRequestType.WALLET_WITHDRAWAL)
      )
        refuse(
          409,
          'A colleague has to approve what you send to a bank account. Have this trade paid into your wallet.',
        );
      // Looks among the recipients of the order's company, so an operator can choose for a client.
      // Null clears an account that was chosen earlier.
      const account = deliverToWallet ? null : findRecipient(order.companyId, recipientId);
      storeDocument(world, order, details.key);
      // Of the remaining details, only the names in payoutFields are copied. Other names in the
      // request can't overwrite fields of the order.
      return c.json({
        order: updateOrder(order, {
          ...Object.fromEntries(Object.entries(details).filter(([name]) => payoutFields.includes(name))),
          ...feeFieldsOf(world, order, !!account),
          customPaymentReference: details.customReferenceLabel,
          accountTo: account,
          depositAccount: account,
          depositAccountId: account ? Number(account.id) : undefined,
          deliverToWallet,
          status: 'recipient_added',
        }),
      });
    })
    .get(agreedEndpoints.orders.active, (c) => {
      const { companyId } = c.get('caller').record;
      // Clients get their company's orders, paged and without further filters. Everything below is
      // for operators.
      if (!isOperator(c))
        return c.json(
          paged(
            c,
            money.orders.filter((order) => order.companyId === companyId),
          ),
        );
      const { filter, ...query } = c.req.query();
      const isPlanned = followUpTest(world.schedules, filter, c.get('caller').record);
      // If the filter stands for a planned follow-up, it is removed from the query here, so that
      // orderTestFor doesn't apply it a second time as a filter on orders.
      const matchesQuery = orderTestFor(isPlanned ? query : c.req.query());
      const { items, metadata } = pageOf(
        c,
        newestFirst(money.orders),
        (order) => (!isPlanned || isPlanned(order.reference)) && matchesQuery(order),
      );
      // The user records are added after paging, for the orders of this page only. Trades and
      // internal orders pass through showOrder first.
      return c.json({
        items: items.map((order) =>
          withClient(order.exchangeLaterStatus || order.isInternal ? showOrder(order) : order),
        ),
        metadata,
      });
    })
    .get(orders.byReference, (c) => {
      const { id, userRecordId: userId } = findOrderByReference(c.req.param('reference'));
      return c.json({ id, userId });
    })
    .get(orders.referenceState, (c) =>
      c.json({ state: findOrderByReference(c.req.param('reference')).transactionState }),
    )
    .post(orders.referenceState, async (c) => {
      const { transactionState } = await c.req.json();
      const deduction = findLeg(c.req.param('reference'), 'wallet_deduction');
      const isConfirmed = transactionState === 'inward_remittance_confirmed';
      // Any state but the confirmed one is checked as a dispute here. setState then refuses those
      // that have no action, so they don't slip through.
      demandRequestAllows(world, deduction, isConfirmed ? 'take for order' : 'dispute for order');
      // The request and the order each have to allow the step. No gateway transaction ID is
      // passed, so that check is skipped for money from a wallet.
      setState(deduction.reference, { transactionState });
      return c.json({ request: deduction });
    })
    .delete(orders.routingQueue, (c) => {
      const queued = world.routingQueue.get(c.req.param('reference'));
      // An entry can wait for two things. One call clears one flag, fxQueued first, so an entry
      // with both needs two calls, and with neither set the answer is a failure.
      const queueFlag = queued?.fxQueued ? 'fxQueued' : 'paymentQueued';
      if (!queued?.[queueFlag]) return c.json({ success: false });
      queued[queueFlag] = false;
      return c.json({ success: true });
    })
    .get(orders.fraud, (c) => {
      const fraudOrder = money.frauds.get(c.req.param('reference'));
      return c.json({ fraudOrder: fraudOrder ?? refuse(404, 'This is not marked as fraud.') });
    })
    .post(orders.fraud, async (c) => {
      money.frauds.set(c.req.param('reference'), await c.req.json());
      return c.json({ success: true });
    })
    .delete(orders.fraud, (c) => c.json({ success: money.frauds.delete(c.req.param('reference')) }))
    .post(orders.purposeDocument, (c) => c.json({ link: `/files/purpose-${c.req.param('id')}.txt` }))
    .post(orders.toRecipient, async (c) => {
      const { order: id, accountTo, transaction, paymentMode } = await c.req.json<OrderPayout>();
      if (!accountTo) return refuse(422, 'This order has no recipient.');
      demandRecipient(world, accountTo.id);
      const { currencyTo, amountTo } = findOrder(id);
      const modes = payoutModes(Number(amountTo), currencyTo.currencyName, true);
      // The mode is matched against those offered for this amount and currency. One that isn't
      // offered leaves the gateway undefined.
      const paymentGateway = modes.find(({ value }) => value === paymentMode)?.name;
      return c.json({
        order: completeOrderPayout(world, findOrder(id), { ...transaction, accountTo, paymentGateway }),
      });
    })
    .post(orders.toWallet, async (c) => {
      const { orderId, reference } = await c.req.json();
      // With an order id the order is paid in directly. With a reference there is a top-up request
      // as well, which must exist and allow the step before the order is paid in.
      if (orderId) return c.json({ order: payIntoWallet(world, findOrder(orderId)) });
      const topUp = findLeg(reference, 'wallet_topup');
      demandRequestAllows(world, topUp, 'pay from order');
      payIntoWallet(world, findOrderByReference(reference));
      return c.json({ request: topUp });
    })
    .get(orders.one, (c) => {
      const order = showOrder(findReadableOrder(c, c.req.param('id')));
      return c.json({ order: isOperator(c) ? withClient(order) : order });
    })
    .put(orders.one, async (c) => {
      const order = findOwnOrder(c, c.req.param('id'));
      demandOrderAllows(world, order, 'change');
      // The copy must be made before updateOrder, which changes the stored order in place.
      // Otherwise rejectUncoveredBids would get the same object twice and see no difference. The
      // order also goes to termsOfOrder so that its present lock counts.
      const [previous, terms] = [{ ...order }, termsOfOrder(await c.req.json(), c.get('caller'), order)];
      return c.json({ order: dropStaleBids(updateOrder(order, terms), previous) });
    })
    .patch(orders.rate, async (c) => {
      const [order, { rate }] = [findOwnOrder(c, c.req.param('id')), await c.req.json()];
      demandOrderAllows(world, order, 'change');
      // Rounds to the decimals of the target currency: 250 at 1.1 gives 275. The amount is worked
      // out here, so it always follows the new rate.
      const amountTo = round(multiply(rate, order.amountFrom), decimalsOf(order.currencyTo));
      return c.json({ order: updateOrder(order, { rate, amountTo }) });
    })
    .post(orders.archive, async (c) => {
      const { archive, reason } = await c.req.json();
      // Clients may archive their orders, but only operators may bring them back.
      if (!archive && !isOperator(c)) refuse(418, 'Our support can recover this order.');
      const ownOrder = findOwnOrder(c, c.req.param('id'));
      // The rules differ by role: a client gives the order up, an operator archives it. Bringing
      // an order back isn't checked against these rules.
      if (archive) demandOrderAllows(world, ownOrder, isOperator(c) ? 'archive' : 'give up');
      const order = dropStaleBids(updateOrder(ownOrder, { archive, archiveReason: reason }));
      // Looked up after the update, so an offer that this order settles is pushed with the order
      // already in its new state.
      const offer = offerSettledBy(world, ownOrder);
      if (offer) pushOffer(offer);
      return c.json({ order });
    })
    .post(orders.cancel, (c) => {
      const order = findOwnOrder(c, c.req.param('id'));
      demandOrderAllows(world, order, 'cancel');
      // The bids are dropped after the update, since they are judged by the cancelled state of the
      // order.
      return c.json({ order: dropStaleBids(updateOrder(order, cancelled)) });
    })
    .get(orders.closing, (c) => {
      // The time of the last change serves as the time of closing, and it is only sent once the
      // payout is complete. Before that the transaction is null.
      const { transactionState, updatedAt: createdAt, userRecordId } = findReadableOrder(c, c.req.param('id'));
      return c.json({
        transaction: transactionState === 'outward_remittance_complete' ? { createdAt, order: { userRecordId } } : null,
      });
    })
    .get(orders.transactions, (c) => {
      const { transactions = [], reference } = findOwnOrder(c, c.req.param('id'));
      // For clients the approval is undefined, which JSON leaves out of the answer.
      return c.json({ transactions, paymentApproval: isOperator(c) ? lastPayout(world, reference) : undefined });
    })
    .post(orders.transactions, async (c) => {
      const funding = await c.req.json<OrderFunding>();
      const order = findOwnOrder(c, c.req.param('id'));
      // A bank transfer is only reported here, but every other mode takes money from a balance and
      // so needs the operator code.
      if (funding.paymentMode !== 'bank_transfer') demandOperatorCode(c);
      const { companyId, accountTo } = order;
      if (!order.deliverToWallet)
        demandPaymentAllowed(world, 'toAccount', companyId, {
          recipient: byId(money.recipients, accountTo?.id),
          isForOperator: isOperator(c),
        });
      // A bank transfer has already left the client's bank, and the recipient of a trade was checked when it was
      // chosen. Other money for a recipient may need approval, like any payment.
      if (funding.paymentMode === 'bank_transfer' || order.deliverToWallet || order.isInternal)
        return c.json({ order: fund(order, funding) }, 201);
      // Reached when a balance pays for an order that goes to a recipient and isn't internal.
      // payoutOf makes sure that the order can be paid before anything is queued.
      const response = carryOutOrQueue(world, c.get('caller'), {
        action: 'CONVERT_AND_PAY',
        order: payoutOf(order, funding),
      });
      return createdOrAccepted(c, { ...response, order });
    })
    .post(orders.state, async (c) => {
      // Turns the id into the reference that setState works with, and refuses an unknown order
      // before the body is read.
      const { reference } = findOrder(c.req.param('id'));
      return c.json({ order: setState(reference, await c.req.json()) });
    })
    .post(orders.outward, (c) => {
      updateOrder(findOrder(c.req.param('id')), { outwardAcknowledge: true });
      return c.json({ success: true });
    })
    .get(orders.details, (c) => {
      const { reference, amountTo, currencyTo } = findOrder(c.req.param('id'));
      // The vendors depend on the amount paid out and its currency, and the first two of them are
      // named as the best providers.
      const vendors = PayoutUtils.getSupportedVendors(Number(amountTo), currencyTo.currencyName);
      const queued = world.routingQueue.get(reference);
      return c.json({
        response: {
          bestLiquidityProviders: ['Currency Cloud'],
          bestPaymentProviders: vendors.slice(0, 2).map(({ label }) => label),
          preBookingStatus: queued ? { isQueued: queued } : null,
        },
      });
    })
    .post(agreedOperatorEndpoints.payouts.refund, async (c) => {
      const { amount, currency: currencyId, refundable } = await c.req.json();
      const { reference } = c.req.param();
      // The body gives the currency as an id and the amount possibly as text, so the amount is
      // converted first. The reference comes from the path.
      refundPayout(world, reference, Number(amount), currencyId, refundable);
      return c.json({ success: true, reference });
    });
}
