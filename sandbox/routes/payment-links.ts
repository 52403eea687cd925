/*
 * Handles payment links from three sides: the public page that shows a link, the payer who
 * confirms a phone number and pays, and the client who creates and manages links. All three work
 * on world.paymentLinks, where links are found by id or by reference. A payer first requests a
 * code, then confirms it, and only then gets the card page's address. Clients never edit a link in
 * place: a change cancels the old link and creates a new one, so that the two have different ids
 * and references.
 */
import { addMonths, addWeeks, formatISO } from 'date-fns';
import { type Context, Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import {
  type CreatePaymentLinkRq,
  EPaymentLinkStatus,
  PaymentFrequencies,
  type PaymentLinkDetails,
} from '../../src/app/domain/payment-links/payment.link';

import type { World } from '../world';
import { purposes } from '../world/documents';
import { demandAmount, newReference } from '../world/ledger';
import { newCode } from '../world/payment-links';
import { CODE } from '../world/people';
import { refuse } from '../refuse';
import { type WithCaller, walletOf } from './caller';
import { cardPageAddress, isPayable } from './card-page';
import { byId, paged } from './paged';
import { demandValidHash } from './registration';

const { paymentLinks, openedLinks, payerCode, wallets } = endpoints;
const { ACTIVE, CANCELLED } = EPaymentLinkStatus;

/** Adds the link's address, which depends on where this sandbox runs. */
const withAddress = (c: Context, link: PaymentLinkDetails): PaymentLinkDetails => ({
  ...link,
  shortenedURL: `${new URL(c.req.url).origin}/pay/${link.id}`,
});

/** Requests from the public payment page. Payers have no session. */
export function openedLinkRoutes(world: World) {
  return new Hono()
    .post(openedLinks.fingerprint, (c) => c.json({ success: true, deviceFingerprint: { device_hash: 'sandbox' } }))
    .post(openedLinks.fraud, async (c) => {
      // An amount of exactly 50,000 is still approved with a score of 4, and anything above it is
      // declined with 92.
      const isLarge = (await c.req.json()).transactionAmount > 50_000;
      return c.json({ success: true, score: isLarge ? 92 : 4, state: isLarge ? 'DECLINE' : 'APPROVE' });
    })
    .get(openedLinks.one, (c) => {
      const link = byId(world.paymentLinks, c.req.param('id')) ?? refuse(404, 'This link does not exist.');
      const { currency, currencyId } = link.wallet;
      // A link may lack a user record or company, and the empty object then leaves companyName
      // undefined instead of throwing.
      const { companyName } = link.userRecord?.company ?? {};
      // Payers mustn't see the client's balances and notes.
      const publicFields = {
        comments: undefined,
        wallet: { currency, currencyId },
        userRecord: { company: { companyName } },
      };
      // Payers see an active link that can't be paid as cancelled. The stored status stays as it
      // is.
      const status = link.status === ACTIVE && !isPayable(world, link) ? CANCELLED : link.status;
      // The public fields and the status have to come after the link, because later spreads
      // replace its full wallet, user record and comments.
      return c.json({ result: { ...withAddress(c, link), ...publicFields, status } });
    })
    .get(openedLinks.invoice, (c) => c.json({ link: `/files/${c.req.param('token')}` }))
    .patch(openedLinks.receipt, (c) => c.json({ link: `/files/receipt-${c.req.param('transferRequestId')}.pdf` }));
}

/** Verifies a payer's phone number, and opens the card acquirer's page for a link. */
export function payerRoutes(world: World) {
  // Filled when a payer confirms the code and read before the card page opens. It lives in memory
  // as long as these routes, and it holds references of links, not phone numbers.
  const verifiedReferences = new Set<string>();
  const findLink = (reference: string) =>
    world.paymentLinks.find((link) => link.reference === reference) ?? refuse(404, 'This link does not exist.');

  // The hash check is registered ahead of the two handlers for the same path, because Hono runs
  // middleware in the order of registration.
  return new Hono()
    .use(payerCode, demandValidHash)
    .post(payerCode, async (c) => {
      const { reference, telephone } = await c.req.json();
      findLink(reference);
      // Accepts digits only, and at least six of them. Both "12345" and a number with a leading
      // plus are refused.
      if (!/^\d{6,}$/.test(telephone)) refuse(400, 'This number cannot be reached. Please check it.');
      return c.json({ success: true });
    })
    .put(payerCode, async (c) => {
      const { reference, otp } = await c.req.json();
      if (otp !== CODE) refuse(400, 'This code is not right. Check your latest message.');
      // Going through findLink means that a reference without a link is refused and not
      // remembered.
      verifiedReferences.add(findLink(reference).reference);
      return c.json({ success: true });
    })
    .post(wallets.cardPage, async (c, next) => {
      const { reference } = await c.req.json();
      const link = world.paymentLinks.find((candidate) => candidate.reference === reference);
      // A reference that belongs to no link is left to the next handler of this path, so the
      // checks below concern payment links alone.
      if (!link) return next();
      if (!verifiedReferences.has(reference)) refuse(400, 'Please confirm your phone number first.');
      if (!isPayable(world, link)) refuse(409, 'This link can no longer be paid.');
      return c.json({ paymentLink: cardPageAddress(c, reference, `${link.amount}`) });
    });
}

/** A client's payment links. */
export function paymentLinkRoutes(world: World) {
  // The filter returns a new array with the same link objects, so a link that is found here and
  // then changed is changed in the world too.
  const ownLinks = (c: Context<WithCaller>) =>
    world.paymentLinks.filter(({ userRecord }) => userRecord?.companyId === c.get('caller').record.companyId);
  // Searches the company's own links only, so another company's link gets the same 404 as one that
  // doesn't exist.
  const findLink = (c: Context<WithCaller>) =>
    byId(ownLinks(c), c.req.param('id')) ?? refuse(404, 'There is no such payment link.');
  const demandActive = (link: PaymentLinkDetails) =>
    link.status === ACTIVE ? link : refuse(409, `This payment link is ${link.status} already.`);
  // Checks the wallet and the amount before anything is stored. The extra fields let a series
  // number its links.
  const create = (c: Context<WithCaller>, link: CreatePaymentLinkRq, fields: Partial<PaymentLinkDetails> = {}) => {
    const wallet = walletOf(world, c, link.walletId);
    demandAmount(link.amount, wallet.currency);
    const { companyId, company } = c.get('caller').record;
    const now = new Date().toISOString();
    const { companyName: _, ...details } = link;
    // The order of the spreads matters. The request comes first, then the extra fields, and the
    // values set here win, so a request can't choose its own id, reference, status or owner.
    const created: PaymentLinkDetails = {
      ...details,
      ...fields,
      id: newCode(),
      reference: newReference('PL'),
      status: ACTIVE,
      wallet,
      userRecord: { companyId, company },
      paymentPurposeId: Number(link.paymentPurposeId),
      paymentPurpose: { documentType: byId(purposes, link.paymentPurposeId) },
      shortenedURL: '',
      createdAt: now,
      updatedAt: now,
    };
    // New links go to the front of the list. The stored address stays empty, since withAddress
    // works it out for each request.
    world.paymentLinks.unshift(created);
    return withAddress(c, created);
  };
  /** Creates the links of a series, starting with number `first`. Their dates count from those of the given link. */
  const createSeries = (c: Context<WithCaller>, link: CreatePaymentLinkRq, first = 1) => {
    const { paymentFrequency: frequency, occurrence: linkOccurrence = 1, duration = 0 } = link;
    // A quarter counts as three months, so 2 periods are 6 months. date-fns moves a day that a
    // month lacks to its last day: January 31 plus one month is the end of February, but plus two
    // is March 31 again, because each date counts from the original.
    const postpone = (day: string, periods: number) => {
      const months = frequency === PaymentFrequencies.QUARTERLY ? 3 * periods : periods;
      const date = frequency === PaymentFrequencies.WEEKLY ? addWeeks(day, periods) : addMonths(day, months);
      return formatISO(date, { representation: 'date' });
    };
    // A duration of 6 with first at 4 gives a length of 3, and so links 4, 5 and 6. If the series
    // is no longer than what exists, the length is 0 and nothing is created.
    return Array.from({ length: Math.max(0, duration - first + 1) }, (_, index) => {
      const occurrence = first + index;
      // If the given link is number 2, link 4 is due 2 periods after it, and link 2 itself would
      // keep its dates.
      const [dueDate, expiryDate] = [link.dueDate, link.expiryDate].map((day) =>
        postpone(day, occurrence - linkOccurrence),
      );
      return create(c, { ...link, dueDate, expiryDate }, { occurrence });
    });
  };
  // Refuses a link that isn't active, then changes the stored link and returns it.
  const cancel = (link: PaymentLinkDetails) =>
    Object.assign(demandActive(link), { status: CANCELLED, updatedAt: new Date().toISOString() });

  return new Hono<WithCaller>()
    .get(paymentLinks.all, (c) => {
      const { status, minAmount, maxAmount, walletId, invoiceReferenceId = '' } = c.req.query();
      // Each filter that is left out lets every link pass. Several statuses can be given with
      // commas, the amount bounds are inclusive, and the invoice reference matches on any part of
      // it.
      const links = ownLinks(c).filter(
        (link) =>
          (!status || status.split(',').includes(link.status)) &&
          (!minAmount || Number(link.amount) >= Number(minAmount)) &&
          (!maxAmount || Number(link.amount) <= Number(maxAmount)) &&
          (!walletId || `${link.walletId}` === walletId) &&
          (link.invoiceReferenceId ?? '').includes(invoiceReferenceId),
      );
      const { items, metadata } = paged(c, links);
      return c.json({ items: items.map((link) => withAddress(c, link)), metadata });
    })
    .post(paymentLinks.recurring, async (c) => {
      const link: CreatePaymentLinkRq = await c.req.json();
      if (!link.duration) refuse(400, 'Choose how long the payments continue.');
      // The given link always counts as number 1 here, so its own dates are those of the first
      // payment.
      return c.json({ success: true, result: createSeries(c, { ...link, occurrence: 1 }) }, 201);
    })
    .post(paymentLinks.all, async (c) => c.json({ success: true, result: create(c, await c.req.json()) }, 201))
    .put(paymentLinks.one, async (c) => {
      // The earlier isRecurring and duration come from the cancelled link. They tell below which
      // links of the series exist already.
      const { isRecurring, duration = 0 } = cancel(findLink(c));
      const link: CreatePaymentLinkRq = await c.req.json();
      if (!link.isRecurring) return c.json({ success: true, result: create(c, link) });
      // Adds the links that are missing because the series began as a single payment or now runs longer.
      createSeries(c, link, (isRecurring ? duration : 1) + 1);
      // Replaces the edited link itself and keeps its number in the series. If a series of 3 now
      // runs for 5, the call above has added links 4 and 5. If it was a single payment, the call
      // started at link 2.
      return c.json({ success: true, result: create(c, { ...link, occurrence: link.occurrence ?? 1 }) });
    })
    .patch(paymentLinks.cancel, (c) => c.json({ success: !!cancel(findLink(c)) }))
    .post(paymentLinks.remind, (c) => c.json({ success: !!demandActive(findLink(c)) }));
}
