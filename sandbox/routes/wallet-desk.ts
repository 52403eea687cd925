/*
 * Lets operators list, complete, dispute and delete clients' money requests, settle wallet
 * freezes, and approve or reject recipients. Everything works on `money.requests` and
 * `money.recipients` in the shared world. Lists pass through the filters and are then copied with
 * the owner's record added, while actions change the stored objects. Each action on a request goes
 * through `findRequestFor`, which checks that the action is allowed before anything changes.
 */
import { type Context, Hono } from 'hono';

import { isSameId } from '../../src/app/core/lists/by.id';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import type { Acknowledgement } from '../../src/app/domain/people/operator.records';
import type { Recipient } from '../../src/app/domain/wallets/recipient';
import { moneyOfRequest } from '../../src/app/domain/orders/money.location';
import { type RequestAction, isPayout } from '../../src/app/domain/wallets/request.rules';
import { refundOfRequest } from '../../src/app/domain/wallets/refunds';
import type { TransferRequest } from '../../src/app/domain/wallets/transfer.request';

import type { World } from '../world';
import { demandNewPayment, demandRequestAllows, demandUnchangedState } from '../world/allowed';
import { completeRequest, fundingTypes } from '../world/payment-approvals';
import { followUpTest } from '../world/follow-ups';
import { demandRecipient } from '../world/stops';
import { deleteRequest } from '../world/refunds';
import { refuse } from '../refuse';
import { type WithCaller, demandOperatorCode } from './caller';
import { byId, paged } from './paged';

/** The request types in each list of the operators' wallet desk. */
const typesByList: Record<string, string[]> = {
  'add-funds': fundingTypes,
  'wallet-to-wallet': ['wallet_to_wallet'],
  'wallet-payments': ['admin-initiated', 'wallet_to_account', 'card_issuing', 'card_withdrawal', 'wallet_deduction'],
  'wallet-freeze': ['freeze'],
};

/**
 * Looks up `typesByList` in reverse: "freeze" gives "wallet-freeze". A type found in no list falls
 * back to "add-funds".
 */
export const deskListOf = ({ type }: TransferRequest): string =>
  Object.keys(typesByList).find((list) => typesByList[list].includes(type)) ?? 'add-funds';

/** Clients' requests to move money, and the recipients that clients add. */
export function walletDeskRoutes(world: World) {
  const { money, people, schedules } = world;
  /** The owner of a company, who comes before its other users. */
  const clientOf = (companyId?: number) => people.find(({ record }) => record.companyId === companyId)?.record;
  // Returns a copy, so the added `audits` and owner never reach the stored request. The request's
  // own `userRecord` stays when no person has its company.
  const asListed = (request: TransferRequest): TransferRequest => ({
    ...request,
    audits: request.audits ?? [],
    userRecord: clientOf(request.companyId) ?? request.userRecord,
  });
  const isListed = (c: Context<WithCaller>, request: TransferRequest, filter?: string) => {
    const { archive, state, reference } = request;
    // When the filter yields a follow-up test, that test alone decides, and neither state nor
    // archive is looked at.
    const isPlanned = followUpTest(schedules, filter, c.get('caller').record);
    if (isPlanned) return isPlanned(reference);
    if (filter === 'archived') return !!archive;
    // The rest of a partly refunded payment is still open, unless it was already paid out.
    const isOpen =
      filter === 'requested' && !!refundOfRequest(request)?.remaining && !!moneyOfRequest(asListed(request)).onPlatform;
    // Without a filter everything is listed, archived requests included. With a state as filter,
    // archived ones are left out even if their state matches.
    return !filter || (!archive && (state === filter || isOpen));
  };
  // Hands back the stored request, not a copy, because callers write the new state onto it.
  const findRequestFor = (id: string | number | undefined, action: RequestAction) => {
    const request = byId(money.requests, id) ?? refuse(404, 'There is no such request.');
    demandRequestAllows(world, request, action);
    return request;
  };
  const findRecipient = (c: Context) =>
    byId(money.recipients, c.req.param('id')) ?? refuse(404, 'There is no such recipient.');
  const withOwner = (account: Recipient): Recipient => ({ ...account, userRecord: clientOf(account.companyId) });
  // Overwrites any earlier decision on the recipient. The recipient list filters on this same
  // field.
  const decide = (c: Context, adminVerified: 'approved' | 'rejected') => {
    Object.assign(findRecipient(c), { adminVerified });
    return c.json({ success: true });
  };

  return new Hono<WithCaller>()
    .get(office.requests.all, (c) => {
      // The dates are compared as milliseconds since 1970. The defaults 0 and Infinity leave the
      // period open on either side, and both bounds are inclusive.
      const { type, state, currencyId, transactionType, dateFrom = 0, dateTo = Infinity } = c.req.query();
      // A `type` that is not a key of `typesByList` matches nothing. Sorting compares `createdAt`
      // as text, newest first, which follows time only while all dates share one ISO format.
      const requests = money.requests
        .filter(
          (request) =>
            (!type || typesByList[type]?.includes(request.type)) &&
            (!transactionType || request.type === transactionType) &&
            (!currencyId || currencyId.split(',').includes(`${request.currencyId}`)) &&
            Date.parse(request.createdAt) >= Number(dateFrom) &&
            Date.parse(request.createdAt) <= Number(dateTo) &&
            isListed(c, request, state),
        )
        .toSorted((a, b) => b.createdAt.localeCompare(a.createdAt));
      return c.json(paged(c, requests.map(asListed)));
    })

    .post(office.requests.acknowledge, async (c) => {
      const { proceed, gatewayTransactionID, state } = await c.req.json<Acknowledgement>();
      // Only completing a request takes the operator's code; a dispute goes ahead without it.
      if (proceed) demandOperatorCode(c);
      const request = findRequestFor(c.req.param('requestId'), proceed ? 'complete' : 'dispute');
      // Stands before the branch, so it covers disputes as well as completions.
      demandUnchangedState(state, request);
      // A dispute ends here, so the payment checks below apply to completions only.
      if (!proceed) return c.json({ request: Object.assign(request, { state: 'disputed' }) });
      // Only a first acknowledgement of money coming in from a bank account must have the ID.
      // Other requests may leave it out, but an ID that is sent is still checked below.
      if (request.type === 'account_to_wallet' && request.state === 'requested' && !gatewayTransactionID)
        refuse(422, "Enter the transaction ID on the bank's statement.");
      if (isPayout(request)) demandRecipient(world, request.account?.id);
      if (gatewayTransactionID) demandNewPayment(world, gatewayTransactionID);
      // Comes last, so a refusal by any check above leaves the request as it was.
      return c.json({ request: completeRequest(world, request, c.get('caller').record) });
    })
    .delete(office.requests.one, (c) => {
      // The lookup is an argument, so it runs, and can refuse, before `deleteRequest` starts.
      deleteRequest(world, findRequestFor(c.req.param('id'), 'delete'));
      return c.json({ success: true });
    })
    .post(office.requests.walletFreeze, async (c) => {
      const { reference, operation } = await c.req.json();
      const freeze = money.requests.find((request) => request.reference === reference && request.type === 'freeze');
      // The wallet in the address must be the one that the freeze belongs to. This also handles an
      // unknown reference, where `freeze` is undefined.
      if (!isSameId(freeze?.wallet?.id, c.req.param('id'))) refuse(404, 'There is no such freeze in this wallet.');
      // Any operation other than "ack" ends the freeze as refunded.
      const state = operation === 'ack' ? 'completed' : 'refunded';
      return c.json({ request: Object.assign(findRequestFor(freeze?.id, 'settle freeze'), { state }) });
    })

    .get(office.recipients.all, (c) => {
      const { filter, currency } = c.req.query();
      const recipients = money.recipients.filter(
        (recipient) =>
          (!filter || filter === 'all' || recipient.adminVerified === filter) &&
          (!currency || `${recipient.currencyId}` === currency),
      );
      return c.json(paged(c, recipients.map(withOwner)));
    })
    .get(office.recipients.same, (c) => {
      const recipient = money.recipients.find(({ reference }) => reference === c.req.param('reference'));
      // Finds other recipients with the same account number and leaves out the one asked about.
      const accounts = money.recipients.filter(
        (other) => other.accountNumber === recipient?.accountNumber && other.id !== recipient?.id,
      );
      return c.json({ accounts: accounts.map(withOwner) });
    })
    .post(office.recipients.approve, (c) => decide(c, 'approved'))
    .post(office.recipients.reject, (c) => decide(c, 'rejected'));
}
