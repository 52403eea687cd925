/*
 * Runs the sandbox's marketplace, where businesses post trades and others bid on them. A bid is
 * placed, countered in turns, and then rejected or accepted. Accepting it reduces the trade and
 * creates two settling orders, one for each side to pay through, and wallets are credited once
 * nothing stands in the way of either payout. Trades and settling orders both live in
 * `world.money.orders` and bids in `world.offers`, linked by ids, and `market` changes these
 * shared records in place. Checks therefore come before changes, and ids are stored before the
 * payments that look them up.
 */
import { fixed, multiply, round } from '../../src/app/core/format/amount';
import { divide } from '../../src/app/core/format/quotient';
import { EPlatformAccessType } from '../../src/app/core/session/user.record';
import { type Currency, decimalsOf } from '../../src/app/domain/currencies/currency';
import { isAgreed, isOpenTrade, saleObstacle, settlingBids, turnOf } from '../../src/app/domain/marketplace/turn.rules';
import type { BidRequest, MarketplaceOffer, OfferMessage } from '../../src/app/domain/orders/offer';
import type { Order } from '../../src/app/domain/orders/order';
import { isPayInPending, isOnHold, isPaidOut, orderObstacle } from '../../src/app/domain/orders/order.rules';
import { refundOf } from '../../src/app/domain/orders/refund';
import { refuse } from '../refuse';

import { availableCents, cents, demandAmount, moveMoney, newReference } from './ledger';
import { lockOfBid, walletInCurrency } from './locks';
import { receivingWalletOf, feeFieldsOf } from './payouts';
import type { Person } from './people';
import { demandPaymentAllowed, stopFor } from './stops';
import { type World, push } from '.';

/** Company, its name and user, sold, bought, amount, rate, hours until it expires. */
const sampleTrades: [number, string, number, string, string, number, number, number][] = [
  [611, 'Brightwater Foods', 104, 'EUR', 'GBP', 24_000, 0.8612, 46],
  [612, 'Kestrel Retail Group', 612, 'USD', 'EUR', 60_000, 0.8741, 31],
  [613, 'Dunmore Logistics', 613, 'GBP', 'USD', 15_500, 1.3388, 7],
  [501, 'Northgate Trading', 101, 'GBP', 'EUR', 30_000, 1.172, 22],
  [621, 'Harbour & Pine Inc.', 621, 'USD', 'PLN', 32_000, 3.71, 3],
  [622, 'Atelier Bonnard', 622, 'EUR', 'CHF', 9_800, 0.9227, 0.6],
  [611, 'Brightwater Foods', 104, 'NGN', 'GBP', 6_000_000, 0.00052, 27],
  [612, 'Kestrel Retail Group', 612, 'GBP', 'NGN', 4_000, 1975, 12],
  [501, 'Northgate Trading', 101, 'EUR', 'USD', 12_000, 1.19, -20],
  [613, 'Dunmore Logistics', 613, 'USD', 'GBP', 18_000, 0.7611, -5],
];

/** A bid without its trade, which is among the orders. */
export type PlacedOffer = Omit<MarketplaceOffer, 'destinationOrder'> & { messages?: OfferMessage[] };
/**
 * `amount` is in the currency that the trade buys and `amountTo` in the one it sells, so `amount`
 * is about `amountTo * rate`. The bidder pays `amount` and receives `amountTo`.
 */
type Terms = Pick<BidRequest, 'amount' | 'rate' | 'amountTo'>;

/** The other amount of a bid: as sent, or calculated for bids from the bidder's own order, which send 0. */
function otherAmount({ amount, rate, amountTo }: Terms): number {
  // The higher the rate, the more half a penny of one amount is worth in the other.
  if (amountTo && Math.abs(Number(amountTo) * Number(rate) - Number(amount)) > 0.01 * Math.max(1, Number(rate)))
    refuse(422, 'The two amounts do not match the rate.');
  // With no other amount sent, 23,290 at a rate of 1.1645 gives 20,000.00.
  return amountTo ? round(amountTo) : divide(amount, rate, 2);
}

/** Whether a bid takes a trade as posted. Both are rounded, as forms round amounts and rates. */
function isAsPosted({ amount, rate }: Terms, { pendingExchangeLaterAmountTo, rate: postedRate, currencyTo }: Order) {
  const decimals = decimalsOf(currencyTo);
  // The open amount is compared, not the original one, so a direct acceptance has to take all that
  // is left of a trade. If part of it was sold in the meantime, the amounts differ and the bid
  // counts as changed terms.
  const isSameAmount = fixed(amount, decimals) === fixed(pendingExchangeLaterAmountTo, decimals);
  return isSameAmount && fixed(rate, 7) === fixed(postedRate, 7);
}

/**
 * A negative count gives a time in the past.
 */
const hoursFromNow = (count: number) => new Date(Date.now() + count * 60 * 60 * 1000).toISOString();
const userRecord = (id: number, companyId: number, companyName: string) => ({
  id,
  profileId: 9000 + id,
  companyId,
  company: { id: companyId, companyName, reference: `C-${40_000 + companyId}` },
});

/** Trades that businesses have posted at their own rate. */
export function createTrades(currencies: Currency[]): Order[] {
  const currency = (code: string) => currencies.find(({ currencyName }) => currencyName === code)!;
  // Expired trades are dated back from their expiry, so that none is created after it ended. The
  // ninth one expired 20 hours ago and gets -20 - 2 - 24, which is 46 hours ago.
  return sampleTrades.map(([companyId, companyName, userId, from, to, amountFrom, rate, hoursLeft], index) => ({
    id: 4001 + index,
    reference: `EL-${51_200 + index}`,
    companyId,
    userRecordId: userId,
    userRecord: userRecord(userId, companyId, companyName),
    currencyFrom: currency(from),
    currencyFromId: currency(from).id,
    currencyTo: currency(to),
    currencyToId: currency(to).id,
    ...newTradeTerms(amountFrom, rate),
    isLiveRate: false,
    status: 'order_placed',
    expiry: hoursFromNow(hoursLeft),
    createdAt: hoursFromNow(Math.min(hoursLeft, 0) - 2 - index * 3),
    updatedAt: hoursFromNow(Math.min(hoursLeft, 0) - 2 - index * 3),
  }));
}

type TradeTerms = Pick<Order, 'amountFrom' | 'amountTo' | 'rate' | 'exchangeLaterStatus' | 'transactionState'> &
  Pick<Order, 'pendingExchangeLaterAmountFrom' | 'pendingExchangeLaterAmountTo'>;

/** The terms of a new trade, with its whole amount open. */
export function newTradeTerms(amountFrom: number, rate: number): TradeTerms {
  // Selling 24,000 at 0.8612 asks for 20,668.80 in the other currency.
  const amountTo = round(multiply(amountFrom, rate));
  return {
    amountFrom,
    amountTo,
    rate,
    exchangeLaterStatus: 'pending',
    transactionState: 'pending',
    pendingExchangeLaterAmountFrom: amountFrom,
    pendingExchangeLaterAmountTo: amountTo,
  };
}

/** Takes a trade that is changed to the live rate off the marketplace. */
export const noTradeTerms = {
  exchangeLaterStatus: undefined,
  transactionState: 'order_placed',
  pendingExchangeLaterAmountFrom: undefined,
  pendingExchangeLaterAmountTo: undefined,
} satisfies Partial<TradeTerms>;

/** One bid on Northgate's own trade, and one by Northgate that was countered. */
export function createOffers(trades: Order[]): PlacedOffer[] {
  // The bid's amount is derived from its own rate, and the original amount from the trade: 20,000
  // at 1.1645 offers 23,290, while the whole trade asks for 35,160.
  const createBid = (id: number, order: Order, rate: number, amountTo: number, age: number) => ({
    id,
    reference: `B-${30_000 + id}`,
    state: 'offered' as const,
    rate,
    originalRate: order.rate,
    amountTo,
    amount: round(multiply(amountTo, rate)),
    originalAmount: Number(order.amountTo),
    destinationOrderId: order.id,
    recipientUserRecordId: order.userRecordId,
    updatedAt: hoursFromNow(-age),
  });
  // Picks the fourth and fifth trades by position, so reordering `sampleTrades` would put these
  // bids on other trades, perhaps on the bidder's own.
  const [, , , ownTrade, dollarTrade] = trades;
  return [
    {
      ...createBid(6001, ownTrade, 1.1645, 20_000, 1),
      companyId: 611,
      userRecordId: 104,
      userRecord: userRecord(104, 611, 'Brightwater Foods'),
      ...giveTurnTo('owner'),
    },
    {
      ...createBid(6002, dollarTrade, 3.7, 10_000, 4),
      companyId: 501,
      userRecordId: 101,
      userRecord: userRecord(101, 501, 'Northgate Trading'),
      ...giveTurnTo('bidder'),
    },
  ];
}

/** The bid that this order settles. */
export const offerSettledBy = ({ offers }: World, { id }: Order) =>
  offers.find((offer) => [offer.internalOrderForBidderId, offer.internalOrderForOwnerId].includes(id));

/** The orders through which both sides of an accepted bid pay. */
export const settlingOrdersOf = (
  { money }: World,
  { internalOrderForBidderId, internalOrderForOwnerId }: Partial<PlacedOffer>,
) => money.orders.filter(({ id }) => [internalOrderForBidderId, internalOrderForOwnerId].includes(id));

/** Where the money from a trade goes: to the recipient chosen for it, otherwise to the wallet. */
const deliveryOf = ({
  deliverToWallet,
  accountTo,
  depositAccount,
  depositAccountId,
  customPaymentReference,
}: Partial<Order> = {}) =>
  deliverToWallet === false
    ? { deliverToWallet, accountTo, depositAccount, depositAccountId, customPaymentReference }
    : { deliverToWallet: true };

/** Ends a trade after one side was refunded. A side that hasn't paid no longer has to. */
export function endTrade(world: World, refundedOrder: Order): void {
  // Orders that don't settle a bid are left alone. Otherwise the bid ends as rejected, and the
  // refunded side no longer counts as having paid unless part of the refund remains.
  const offer = offerSettledBy(world, refundedOrder);
  if (!offer) return;
  offer.state = 'rejected';
  if (!refundOf(refundedOrder)?.remaining)
    Object.assign(
      offer,
      offer.internalOrderForOwnerId === refundedOrder.id
        ? { fundsTransferredByOwner: false }
        : { fundsTransferredByBidder: false },
    );
  // Both settling orders are tried, and one that can't be given up any more keeps its status.
  for (const order of settlingOrdersOf(world, offer))
    if (!orderObstacle(order, 'give up'))
      Object.assign(order, { status: 'cancelled', transactionState: 'cancelled', isCancelled: true });
}

/** Records on the bid that one side's payout has been made. */
export function recordSidePaid(world: World, paidOrder: Order): void {
  const offer = offerSettledBy(world, paidOrder);
  if (!offer) return;
  // Includes the order that was just paid, so its own state has to be updated before this call.
  // Otherwise the bid can't reach "completed" here.
  const areBothPaid = settlingOrdersOf(world, offer).every(isPaidOut);
  const isOwnerOrder = offer.internalOrderForOwnerId === paidOrder.id;
  offer.state = areBothPaid
    ? 'completed'
    : isOwnerOrder
      ? 'partially_accepted_to_creator'
      : 'partially_accepted_to_bidder';
}

type Side = 'bidder' | 'owner';

/** Gives the turn to accept, counter or reject to one side, or to nobody. */
function giveTurnTo(side?: Side): Partial<PlacedOffer> {
  // All six flags are returned each time, so assigning the result also takes the turn away from
  // the side that had it. With no side, all become false.
  const [isBidder, isOwner] = [side === 'bidder', side === 'owner'];
  return {
    bidderCanAccept: isBidder,
    bidderCanNegotiate: isBidder,
    activityForBidder: isBidder,
    ownerCanAccept: isOwner,
    ownerCanNegotiate: isOwner,
    activityForOwner: isOwner,
  };
}

/** Trades and bids in the form that the back end returns, and what can be done with them. */
export function market(world: World) {
  // `refuse` doesn't return, so callers get an existing order or the request ends here.
  const orderOf = ({ destinationOrderId: id }: Pick<PlacedOffer, 'destinationOrderId'>): Order =>
    world.money.orders.find((order) => order.id === Number(id)) ?? refuse(404, 'This trade no longer exists.');
  const offerOf = (id: number | string): PlacedOffer =>
    world.offers.find((offer) => `${offer.id}` === `${id}`) ?? refuse(404, 'There is no such bid.');
  /** The bidder's own order, if the bid was made from one. */
  const sourceOf = ({ sourceOrderId: id }: Pick<PlacedOffer, 'sourceOrderId'>): Order | undefined =>
    id ? world.money.orders.find((order) => order.id === Number(id)) : undefined;
  // Messages are left out. The hold and "sent" flags are worked out from the settling orders at
  // each reading and not stored, and a flag that doesn't apply is absent instead of false.
  const publicOffer = ({ messages: _, ...offer }: PlacedOffer): MarketplaceOffer => {
    const settlingOrders = settlingOrdersOf(world, offer);
    const isPaymentSent = (id?: number) => settlingOrders.some((order) => order.id === id && isPayInPending(order));
    return {
      ...offer,
      ...(settlingOrders.some(isOnHold) && { isOnHold: true }),
      ...(isPaymentSent(offer.internalOrderForBidderId) && { fundsSentByBidder: true }),
      ...(isPaymentSent(offer.internalOrderForOwnerId) && { fundsSentByOwner: true }),
    };
  };
  const showOffer = (offer: PlacedOffer): MarketplaceOffer => ({
    ...publicOffer(offer),
    destinationOrder: orderOf(offer),
  });
  /** Adds the bids on a trade and those made from it. An order that settles one side of a trade gets the bid it settles. */
  const showOrder = <T extends Order>(order: T): T => {
    // The owner's settling order lists the bid as one it received, and the bidder's as one it
    // made. Both include the trade, which such an order doesn't contain itself.
    const settledOffer = order.isInternal && offerSettledBy(world, order);
    if (settledOffer) {
      const bids = [showOffer(settledOffer)];
      return { ...order, ...(order.isUserOwnerOfParentOrder ? { offersDestined: bids } : { offersSourced: bids }) };
    }
    // Bids on this trade come without `destinationOrder`, as that would be this same order again.
    // Bids made from it belong to other trades, so those are included.
    return {
      ...order,
      offersDestined: world.offers.filter(({ destinationOrderId }) => destinationOrderId === order.id).map(publicOffer),
      offersSourced: world.offers.filter(({ sourceOrderId }) => sourceOrderId === order.id).map(showOffer),
    };
  };

  const pushOffer = (offer: PlacedOffer) => {
    // Both companies of the bid hear about each change, and so do all operators.
    const companies = [offer.companyId, orderOf(offer).companyId];
    for (const { record } of world.people)
      if (companies.includes(record.companyId) || record.accessType === EPlatformAccessType.LUMRA_ADMIN)
        push(world, record.id, 'update_offer', showOffer(offer));
  };
  // Changes the stored bid itself, so references to it elsewhere see the new fields. Calling it
  // with no fields still renews the time and notifies both sides.
  const updateOffer = (offer: PlacedOffer, fields: Partial<PlacedOffer>) => {
    Object.assign(offer, fields, { updatedAt: new Date().toISOString() });
    pushOffer(offer);
    return offer;
  };
  // Operators count as the owner whenever the bidder can't accept, even when nobody has the turn.
  // Anyone else who belongs to neither company is refused, so finding the side is also the check
  // of access.
  const sideOf = (offer: PlacedOffer, { record }: Person): Side =>
    // Operators act for whichever side has to respond.
    record.accessType === EPlatformAccessType.LUMRA_ADMIN
      ? offer.bidderCanAccept
        ? 'bidder'
        : 'owner'
      : record.companyId === offer.companyId
        ? 'bidder'
        : record.companyId === orderOf(offer).companyId
          ? 'owner'
          : refuse(403, 'This bid is not yours.');
  const addMessage = (offer: PlacedOffer, { record }: Person, message: string) => {
    // The list is created with the first message, and ids count up from 1 within each bid.
    const messages = (offer.messages ??= []);
    const { id, companyId, company, profile } = record;
    const sender = { senderUserRecordId: id, senderUserRecord: { id, companyId, company, profile } };
    messages.push({ ...sender, message, id: messages.length + 1, createdAt: new Date().toISOString() });
    return messages.at(-1)!;
  };
  // Reads the bid's current terms, so a revision has to be stored before its message is written.
  // The text looks like "23,290.00 EUR at 1 GBP = 1.1645 EUR".
  const termsText = ({ rate, amount, destinationOrderId }: PlacedOffer) => {
    const { currencyFrom, currencyTo } = orderOf({ destinationOrderId });
    const amountText = amount.toLocaleString('en', { minimumFractionDigits: 2, maximumFractionDigits: 2 });
    return `${amountText} ${currencyTo.currencyName} at 1 ${currencyFrom.currencyName} = ${rate} ${currencyTo.currencyName}`;
  };

  /** Why a bid can't be accepted, because of its trade or the bidder's own trade that it was made from. */
  const bidObstacle = (bid: Pick<PlacedOffer, 'amount' | 'amountTo' | 'sourceOrderId'>, order: Order) => {
    // A correction may have changed the currency of the bidder's own trade since the bid was made.
    // It has to sell what this trade buys, because the bid takes from both.
    const source = sourceOf(bid);
    if (source && source.currencyFrom.id !== order.currencyTo.id)
      return `The trade ${source.reference} now sells another currency.`;
    // Each trade is checked for what it sells: `amountTo` leaves the trade that was bid on, and
    // `amount` leaves the bidder's own. The first obstacle found is returned, and undefined or
    // another empty value means there is none.
    return saleObstacle(order, bid.amountTo) ?? (source && saleObstacle(source, bid.amount));
  };
  const demandAcceptable = (...args: Parameters<typeof bidObstacle>) => {
    const obstacle = bidObstacle(...args);
    if (obstacle) refuse(409, obstacle);
  };
  /** Both sides of a trade pay each other, so both must be allowed to. */
  const demandTradingAllowed = ({ record }: Person, ...companyIds: (number | undefined)[]) => {
    // The caller is checked first and gets the specific refusal. A stop on any of the listed
    // companies gives only a general message, so its details aren't shown to the other side.
    demandPaymentAllowed(world, 'byTrade', record.companyId);
    if (companyIds.some((companyId) => stopFor(world, 'byTrade', companyId)))
      refuse(409, 'The other business of this trade cannot trade at the moment.');
  };
  // Clearing the turn along with the state leaves no side able to answer a rejected bid.
  const reject = (offer: PlacedOffer) => updateOffer(offer, { ...giveTurnTo(), state: 'rejected' });

  /** Refuses a bid for more than the trade has left, or if the wallet can't cover the part of its lock that is new. */
  const demandValidBid = (
    bid: Pick<PlacedOffer, 'amount' | 'amountTo' | 'sourceOrderId'>,
    order: Order,
    companyId?: number,
    alreadyLocked = 0,
  ) => {
    const { currencyFrom, currencyTo, pendingExchangeLaterAmountFrom: openAmount } = order;
    if (!isOpenTrade(order)) refuse(409, 'This trade no longer takes bids.');
    if (!(bid.amount > 0 && Number(bid.amountTo) > 0)) refuse(400, 'Enter an amount and a rate above 0.');
    // Compared in cents, so that tiny fractions in calculated amounts don't refuse a bid for
    // exactly what is left.
    if (cents(bid.amountTo) > cents(openAmount))
      refuse(400, `This trade has ${openAmount} ${currencyFrom.currencyName} left.`);
    demandAcceptable(bid, order);
    const wallet = walletInCurrency(world, companyId, currencyTo.id);
    // `availableCents` has already deducted the lock of a bid that is being revised. If that lock
    // was 500.00 and the new one is 700.00, only 200.00 more has to be available. Without a wallet
    // nothing is available, so only a bid that needs no additional lock passes.
    if (lockOfBid(world, { ...bid, companyId }, order) - alreadyLocked > (wallet ? availableCents(world, wallet) : 0))
      refuse(400, `Your ${currencyTo.currencyName} wallet does not cover this bid.`);
  };

  /** Money from a trade needs a wallet to arrive in. */
  const demandWallet = (companyId: number | undefined, { id, currencyName }: Currency) => {
    // An archived wallet is enough here, since `walletInCurrency` falls back to one and
    // `moveMoney` reopens it when money comes in.
    if (!walletInCurrency(world, companyId, id)) refuse(409, `There is no ${currencyName} wallet for this money.`);
  };

  /** Creates an order for each side to pay through: from its wallet if that holds enough, otherwise by bank transfer. */
  const createSettlingOrders = (offer: PlacedOffer, order: Order) => {
    const createSettlingOrder = (
      companyId: number | undefined,
      user: Order['userRecord'],
      isBidder: boolean,
    ): Order => {
      // Each side's choice of recipient comes from its own trade. A bidder without one has no such
      // choice, so the money goes to the wallet.
      const ownTrade = isBidder ? sourceOf(offer) : order;
      const [from, to] = isBidder ? [order.currencyTo, order.currencyFrom] : [order.currencyFrom, order.currencyTo];
      // The two orders mirror each other. For a bid of 23,290 EUR for 20,000 GBP, the bidder's
      // order turns 23,290 EUR into 20,000 GBP at 1 / 1.1645, and the owner's turns 20,000 GBP
      // into 23,290 EUR at 1.1645.
      const [amountFrom, amountTo] = isBidder ? [offer.amount, offer.amountTo!] : [offer.amountTo!, offer.amount];
      const now = new Date().toISOString();
      const settlingOrder: Order = {
        id: 5001 + world.money.orders.length,
        reference: newReference('IN'),
        companyId,
        userRecordId: user?.id,
        userRecord: user,
        currencyFrom: from,
        currencyFromId: from.id,
        currencyTo: to,
        currencyToId: to.id,
        amountFrom,
        amountTo,
        rate: isBidder ? 1 / offer.rate : offer.rate,
        status: 'recipient_added',
        isLiveRate: false,
        ...deliveryOf(ownTrade),
        createdAt: now,
        updatedAt: now,
        isInternal: true,
        isUserOwnerOfParentOrder: !isBidder,
      };
      // Fees are worked out only for money that goes to a bank account, and they need the finished
      // order with its recipient.
      if (!settlingOrder.deliverToWallet) Object.assign(settlingOrder, feeFieldsOf(world, settlingOrder));
      // The id is derived from the number of orders, so this order has to be stored before the
      // next is built, or both would get the same id.
      world.money.orders.push(settlingOrder);
      return settlingOrder;
    };
    const [bidderOrder, ownerOrder] = [
      createSettlingOrder(offer.companyId, offer.userRecord, true),
      createSettlingOrder(order.companyId, order.userRecord, false),
    ];
    // Both ids have to be on the bid before anything is paid. `recordArrival` finds the bid
    // through them and would otherwise return without recording the payment.
    Object.assign(offer, { internalOrderForBidderId: bidderOrder.id, internalOrderForOwnerId: ownerOrder.id });
    for (const settlingOrder of [bidderOrder, ownerOrder]) {
      const wallet = walletInCurrency(world, settlingOrder.companyId, settlingOrder.currencyFrom.id);
      const hasNoWallets = !world.money.wallets.some(({ companyId }) => companyId === settlingOrder.companyId);
      // A company without any wallet counts as having paid, and no money is moved. One with a
      // wallet pays at once if enough is available and no stop applies. In all other cases the
      // order stays open for a bank transfer.
      if (hasNoWallets) recordWalletPayment(settlingOrder);
      else if (
        wallet &&
        availableCents(world, wallet) >= cents(settlingOrder.amountFrom) &&
        !stopFor(world, 'byAgreedTrade', settlingOrder.companyId)
      ) {
        const entry = { reference: settlingOrder.reference, type: 'conversion' } as const;
        // The money moves before the payment is recorded, so a refusal by `moveMoney` leaves the
        // order unpaid. The given kind replaces "betweenOwnWallets", the default for conversions.
        moveMoney(world, wallet, -Number(settlingOrder.amountFrom), entry, { paymentKind: 'byAgreedTrade' });
        recordWalletPayment(settlingOrder);
      }
    }
  };

  /** Records that one side has paid from its wallet. */
  const recordWalletPayment = (order: Order) => {
    if (!order.isInternal) return;
    const now = new Date().toISOString();
    Object.assign(order, {
      status: 'deposit_recorded',
      transactionState: 'inward_remittance_confirmed',
      isInitiatedFromWallet: true,
      inwardTransactionConfirmedAt: now,
      updatedAt: now,
      transactions: [{ mode: 'user_to_escrow', isInitiatedFromWallet: true, amount: order.amountFrom }],
    });
    // Comes last, because the check for payout obstacles reads the state that was just set on the
    // order.
    recordArrival(order);
  };
  /** Records that one side's money has arrived. Once both have paid, each wallet is credited. Operators pay bank accounts. */
  const recordArrival = (order: Order) => {
    const offer = offerSettledBy(world, order);
    if (!offer) return;
    const isBidder = offer.internalOrderForBidderId === order.id;
    Object.assign(offer, isBidder ? { fundsTransferredByBidder: true } : { fundsTransferredByOwner: true });
    // After the first side's payment, an obstacle normally remains and only the flag is set. Once
    // neither order has one, both are handled in the same pass, so the side that paid first is
    // credited here too.
    if (!payoutObstacleOf(offer))
      for (const settlingOrder of settlingOrdersOf(world, offer).filter(({ deliverToWallet }) => deliverToWallet)) {
        settlingOrder.transactionState = 'outward_remittance_complete';
        const wallet = receivingWalletOf(world, settlingOrder.companyId, settlingOrder.currencyTo.id);
        const entry = { reference: settlingOrder.reference, type: 'conversion' } as const;
        if (wallet) moveMoney(world, wallet, Number(settlingOrder.amountTo), entry);
      }
    // The bidder's own trade was sold in part as well, so its status may also depend on this
    // payment.
    for (const trade of [orderOf(offer), sourceOf(offer)]) if (trade) updateSaleStatus(trade);
    pushOffer(offer);
  };
  /** A trade sold in part is "partial" until its bidders have paid, then "partial_complete". */
  const updateSaleStatus = (order: Order) => {
    // Lets both "partial" and "partial_complete" through, so a trade can move back when another
    // part is sold. Pending and fully sold trades keep their status.
    if (!order.exchangeLaterStatus?.startsWith('partial')) return;
    const isPaymentDue = settlingBids(showOrder(order)).some((bid) => isAgreed(bid) && !bid.fundsTransferredByBidder);
    const exchangeLaterStatus = isPaymentDue ? 'partial' : 'partial_complete';
    Object.assign(order, { exchangeLaterStatus, transactionState: exchangeLaterStatus });
  };
  /** Why the sides of an accepted bid can't be paid yet. */
  const payoutObstacleOf = (offer: PlacedOffer, settlingOrders = settlingOrdersOf(world, offer)) =>
    settlingOrders
      .map((order) =>
        orderObstacle(order, 'pay out', { otherSide: settlingOrdersOf(world, offer).find((other) => other !== order) }),
      )
      .find((obstacle) => !!obstacle);

  /**
   * Rejects open bids that a trade no longer covers: those on it once it has ended, and those made from it. A correction also
   * ends bids in the previous currencies, and those made from the trade at its previous rate.
   */
  const rejectUncoveredBids = (order: Order, previous: Order = order) => {
    // Without a `previous` order the trade is compared with itself, so nothing counts as new and
    // only ended or uncovered trades lose bids.
    const hasNewPair =
      order.currencyFrom.id !== previous.currencyFrom.id || order.currencyTo.id !== previous.currencyTo.id;
    // A new rate alone ends the bids made from this trade, but not those made on it, which carry a
    // rate of their own.
    const hasNewTerms = hasNewPair || Number(order.rate) !== Number(previous.rate);
    for (const bid of world.offers.filter(({ state }) => state === 'offered'))
      if (
        (bid.destinationOrderId === order.id && (hasNewPair || !isOpenTrade(order))) ||
        (bid.sourceOrderId === order.id && (hasNewTerms || bidObstacle(bid, orderOf(bid))))
      )
        reject(bid);
  };
  /** Reduces a trade by the part that was sold, and returns what is left. */
  const sell = (order: Order, amount: number) => {
    // Subtracts in cents to avoid fractions left by floating point, which would keep a fully sold
    // trade "partial". The rest is valued at the trade's own rate, not the bid's: selling 20,000
    // of 30,000 at 1.172 leaves 10,000, worth 11,720.
    const remaining = (cents(order.pendingExchangeLaterAmountFrom) - cents(amount)) / 100;
    const exchangeLaterStatus = remaining ? 'partial' : 'complete';
    Object.assign(order, {
      exchangeLaterStatus,
      transactionState: exchangeLaterStatus,
      updatedAt: new Date().toISOString(),
      pendingExchangeLaterAmountFrom: remaining,
      pendingExchangeLaterAmountTo: round(multiply(remaining, order.rate)),
    });
    return remaining;
  };
  const accept = (offer: PlacedOffer) => {
    const [order, source] = [orderOf(offer), sourceOf(offer)];
    // Checked again although `decide` has done so, since bids accepted earlier in the same call
    // may have reduced these trades.
    demandAcceptable(offer, order);
    // Selling and changing the state come before the settling orders on purpose. Locks are
    // calculated from open trades and offered bids, so these steps release the money that
    // `createSettlingOrders` then looks for in the wallets. In the other order, a wallet could
    // seem too empty because of the lock for this very bid.
    const remaining = sell(order, offer.amountTo!);
    if (source) sell(source, offer.amount);
    Object.assign(offer, giveTurnTo(), { state: remaining ? 'partially_accepted' : 'accepted' });
    createSettlingOrders(offer, order);
    // The accepted bid is no longer "offered" by now, so this ends only other bids that the
    // reduced trades can't cover.
    for (const trade of source ? [order, source] : [order]) rejectUncoveredBids(trade);
    return updateOffer(offer, {});
  };

  const demandDecisionAllowed = (offer: PlacedOffer, isAccepted: boolean, caller: Person) => {
    // Runs for rejections too, so that outsiders are refused. Rejecting needs no turn: either side
    // may do it while the bid is open.
    const side = sideOf(offer, caller);
    if (offer.state !== 'offered') refuse(409, 'This bid has been answered already.');
    if (!isAccepted) return;
    if (!turnOf(offer, side === 'bidder', undefined).canAccept) refuse(409, 'It is not your turn to answer this bid.');
    const order = orderOf(offer);
    demandTradingAllowed(caller, offer.companyId, order.companyId);
    // Only the side that accepts is checked for a wallet: a bidder receives what the trade sells,
    // an owner what it buys. The bidder's wallet was already required when the bid was placed.
    const [ownTrade, companyId, currency] =
      side === 'bidder'
        ? [sourceOf(offer), offer.companyId, order.currencyFrom]
        : [order, order.companyId, order.currencyTo];
    if (deliveryOf(ownTrade).deliverToWallet) demandWallet(companyId, currency);
  };
  /** How much of a trade these bids sell together, whether they were made on it or from it. */
  const amountSold = ({ id }: Order, offers: readonly PlacedOffer[]) =>
    offers.reduce((sum, { destinationOrderId, sourceOrderId, amount, amountTo }) => {
      // A bid takes `amountTo` from the trade it was made on and `amount` from the one it was made
      // from. The sum is kept in cents and converted at the end.
      const sold = destinationOrderId === id ? amountTo! : sourceOrderId === id ? amount : 0;
      return sum + cents(sold);
    }, 0) / 100;

  return {
    orderOf,
    offerOf,
    showOffer,
    showOrder,
    pushOffer,
    addMessage,
    recordWalletPayment,
    recordArrival,
    rejectUncoveredBids,

    /** Closes a bid once both sides have been paid out. */
    complete(offer: PlacedOffer): void {
      const settlingOrders = settlingOrdersOf(world, offer);
      if (!settlingOrders.length) refuse(409, 'This offer is not accepted yet.');
      // An order counts as paid out only in this exact state. The refusal names the first obstacle
      // among the unpaid orders, or else the first of them that still awaits its payout.
      const unpaidOrders = settlingOrders.filter(
        ({ transactionState }) => transactionState !== 'outward_remittance_complete',
      );
      if (unpaidOrders.length)
        refuse(
          409,
          payoutObstacleOf(offer, unpaidOrders) ??
            `${unpaidOrders[0].reference} has to be paid out to a bank account first.`,
        );
      updateOffer(offer, { state: 'completed' });
    },

    place(
      { shouldAcceptDirectly, ...bid }: BidRequest & { shouldAcceptDirectly?: boolean },
      caller: Person,
    ): PlacedOffer {
      const order = orderOf(bid);
      const { id, companyId, company } = caller.record;
      if (order.companyId === companyId) refuse(400, 'This trade is your own.');
      demandTradingAllowed(caller, order.companyId);
      // A missing order and another company's order get the same answer, so the reply doesn't
      // reveal which orders exist.
      if (bid.sourceOrderId && sourceOf(bid)?.companyId !== companyId) refuse(404, 'There is no such order.');
      const amountTo = otherAmount(bid);
      // A direct acceptance has to match the posted terms instead of passing the check for typed
      // decimals. The two amounts have been compared with the rate by then, in `otherAmount`.
      if (!shouldAcceptDirectly) demandAmount(bid.amount, order.currencyTo);
      else if (!isAsPosted(bid, order)) refuse(409, 'The terms of this trade have changed. Please look at them again.');
      demandWallet(companyId, order.currencyFrom);
      demandValidBid({ ...bid, amountTo }, order, companyId);
      // Built only after every check has passed. The id follows the highest one in use, so after
      // 6001 and 6002 comes 6003, and without any bids it starts at 6001.
      const offer: PlacedOffer = {
        ...bid,
        amountTo,
        id: Math.max(6000, ...world.offers.map(({ id }) => id)) + 1,
        reference: newReference('B'),
        state: 'offered',
        destinationOrderId: order.id,
        companyId,
        userRecordId: id,
        userRecord: { id, companyId, company },
        recipientUserRecordId: order.userRecordId,
        ...giveTurnTo('owner'),
      };
      // The bid has to be in the list before it is accepted, because settling payments search
      // `world.offers` for it.
      world.offers.unshift(offer);
      addMessage(offer, caller, termsText(offer));
      // A direct acceptance doesn't ask whose turn it is: the bidder takes the owner's posted
      // terms, so the owner has nothing left to answer.
      return shouldAcceptDirectly ? accept(offer) : updateOffer(offer, {});
    },

    revise(offer: PlacedOffer, terms: Terms, caller: Person): PlacedOffer {
      const side = sideOf(offer, caller);
      if (!turnOf(offer, side === 'bidder', undefined).canNegotiate)
        refuse(409, 'It is not your turn to answer this bid.');
      const [rate, amount] = [Number(terms.rate), Number(terms.amount)];
      const order = orderOf(offer);
      demandTradingAllowed(caller, offer.companyId, order.companyId);
      demandAmount(amount, order.currencyTo);
      const revised = { rate, amount, amountTo: otherAmount(terms) };
      const bid = { ...offer, ...revised };
      // Only a bidder's revision is checked against the wallet, with the lock of the old terms
      // taken into account. An owner's counter commits the bidder to nothing yet, so it just has
      // to fit the trades.
      if (side === 'bidder') demandValidBid(bid, order, offer.companyId, lockOfBid(world, offer, order));
      else demandAcceptable(bid, order);
      // The state stays "offered" while the turn passes to the other side, so the two can counter
      // each other any number of times.
      updateOffer(offer, { ...revised, ...giveTurnTo(side === 'bidder' ? 'owner' : 'bidder') });
      addMessage(offer, caller, termsText(offer));
      return offer;
    },

    /** Accepts or rejects either all bids or none. */
    decide(offers: readonly PlacedOffer[], isAccepted: boolean, caller: Person): PlacedOffer[] {
      // All bids are checked before the first one changes, so a refusal here leaves every one of
      // them as it was.
      for (const offer of offers) demandDecisionAllowed(offer, isAccepted, caller);
      if (!isAccepted) return offers.map(reject);
      // Bids that fit one by one may be too much together: 6,000 and 5,000 each fit a trade with
      // 10,000 left, but their sum of 11,000 doesn't. The set checks each trade once, and a
      // missing source becomes an empty list that `flat` removes.
      for (const trade of new Set(offers.flatMap((offer) => [orderOf(offer), sourceOf(offer) ?? []].flat()))) {
        const obstacle = saleObstacle(trade, amountSold(trade, offers));
        if (obstacle) refuse(409, obstacle);
      }
      return offers.map(accept);
    },

    clearActivity(offer: PlacedOffer, caller: Person): void {
      const isBidder = sideOf(offer, caller) === 'bidder';
      // Clears just the caller's own marker. The turn stays as it is, and neither the time of the
      // last update nor the other side is touched, since `updateOffer` isn't used.
      Object.assign(offer, isBidder ? { activityForBidder: false } : { activityForOwner: false });
    },
  };
}
