import { type Context, Hono } from 'hono';

import { isSameId } from '../../src/app/core/lists/by.id';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import type { Acknowledgement } from '../../src/app/domain/people/operator.records';
import type { Recipient } from '../../src/app/domain/wallets/recipient';
import { moneyOfRequest } from '../../src/app/domain/orders/money.place';
import { type RequestAction, isPayout } from '../../src/app/domain/wallets/request.rules';
import { refundOfRequest } from '../../src/app/domain/wallets/refunds';
import type { TransferRequest } from '../../src/app/domain/wallets/transfer.request';

import type { World } from '../world';
import { demandNewPayment, demandRequest, demandState } from '../world/allowed';
import { completeRequest, fundings } from '../world/payment-approvals';
import { plannedIn } from '../world/follow-ups';
import { demandRecipient } from '../world/stops';
import { deleteRequest } from '../world/refunds';
import { refuse } from '../refuse';
import { type WithCaller, demandOperatorCode } from './caller';
import { byId, paged } from './paged';

/** The request types in each list of the operators' wallet desk. */
const kinds: Record<string, string[]> = {
  'add-funds': fundings,
  'wallet-to-wallet': ['wallet_to_wallet'],
  'wallet-payments': ['admin-initiated', 'wallet_to_account', 'card_issuing', 'card_withdrawal', 'wallet_deduction'],
  'wallet-freeze': ['freeze'],
};

export const deskListOf = ({ type }: TransferRequest): string =>
  Object.keys(kinds).find((list) => kinds[list].includes(type)) ?? 'add-funds';

/** Clients' requests to move money, and the recipients that clients add. */
export function walletDeskRoutes(world: World) {
  const { money, people, schedules } = world;
  /** The owner of a company, who comes before its other users. */
  const clientOf = (companyId?: number) => people.find(({ record }) => record.companyId === companyId)?.record;
  const asListed = (request: TransferRequest): TransferRequest => ({
    ...request,
    audits: request.audits ?? [],
    userRecord: clientOf(request.companyId) ?? request.userRecord,
  });
  const stands = (c: Context<WithCaller>, request: TransferRequest, asked?: string) => {
    const { archive, state, reference } = request;
    const isPlanned = plannedIn(schedules, asked, c.get('caller').record);
    if (isPlanned) return isPlanned(reference);
    if (asked === 'archived') return !!archive;
    // The rest of a partly refunded payment is still open, unless it was already paid out.
    const isOpen =
      asked === 'requested' && !!refundOfRequest(request)?.left && !!moneyOfRequest(asListed(request)).here;
    return !asked || (!archive && (state === asked || isOpen));
  };
  const demanded = (id: string | number | undefined, action: RequestAction) => {
    const request = byId(money.requests, id) ?? refuse(404, 'There is no such request.');
    demandRequest(world, request, action);
    return request;
  };
  const recipient = (c: Context) =>
    byId(money.recipients, c.req.param('id')) ?? refuse(404, 'There is no such recipient.');
  const withOwner = (account: Recipient): Recipient => ({ ...account, userRecord: clientOf(account.companyId) });
  const judge = (c: Context, adminVerified: 'approved' | 'rejected') => {
    Object.assign(recipient(c), { adminVerified });
    return c.json({ success: true });
  };

  return new Hono<WithCaller>()
    .get(office.requests.all, (c) => {
      const { type, state, currencyId, transactionType, dateFrom = 0, dateTo = Infinity } = c.req.query();
      const found = money.requests
        .filter(
          (one) =>
            (!type || kinds[type]?.includes(one.type)) &&
            (!transactionType || one.type === transactionType) &&
            (!currencyId || currencyId.split(',').includes(`${one.currencyId}`)) &&
            Date.parse(one.createdAt) >= Number(dateFrom) &&
            Date.parse(one.createdAt) <= Number(dateTo) &&
            stands(c, one, state),
        )
        .toSorted((one, other) => other.createdAt.localeCompare(one.createdAt));
      return c.json(paged(c, found.map(asListed)));
    })

    .post(office.requests.acknowledge, async (c) => {
      const { proceed, gatewayTransactionID, state } = await c.req.json<Acknowledgement>();
      if (proceed) demandOperatorCode(c);
      const request = demanded(c.req.param('requestId'), proceed ? 'complete' : 'dispute');
      demandState(state, request);
      if (!proceed) return c.json({ request: Object.assign(request, { state: 'disputed' }) });
      if (request.type === 'account_to_wallet' && request.state === 'requested' && !gatewayTransactionID)
        refuse(422, "Enter the transaction ID on the bank's statement.");
      if (isPayout(request)) demandRecipient(world, request.account?.id);
      if (gatewayTransactionID) demandNewPayment(world, gatewayTransactionID);
      return c.json({ request: completeRequest(world, request, c.get('caller').record) });
    })
    .delete(office.requests.one, (c) => {
      deleteRequest(world, demanded(c.req.param('id'), 'delete'));
      return c.json({ success: true });
    })
    .post(office.requests.walletFreeze, async (c) => {
      const { reference, operation } = await c.req.json();
      const freeze = money.requests.find((one) => one.reference === reference && one.type === 'freeze');
      if (!isSameId(freeze?.wallet?.id, c.req.param('id'))) refuse(404, 'There is no such freeze in this wallet.');
      const state = operation === 'ack' ? 'completed' : 'refunded';
      return c.json({ request: Object.assign(demanded(freeze?.id, 'settle freeze'), { state }) });
    })

    .get(office.recipients.all, (c) => {
      const { filter, currency } = c.req.query();
      const found = money.recipients.filter(
        (one) =>
          (!filter || filter === 'all' || one.adminVerified === filter) &&
          (!currency || `${one.currencyId}` === currency),
      );
      return c.json(paged(c, found.map(withOwner)));
    })
    .get(office.recipients.same, (c) => {
      const known = money.recipients.find(({ reference }) => reference === c.req.param('reference'));
      const accounts = money.recipients.filter(
        (one) => one.accountNumber === known?.accountNumber && one.id !== known?.id,
      );
      return c.json({ accounts: accounts.map(withOwner) });
    })
    .post(office.recipients.approve, (c) => judge(c, 'approved'))
    .post(office.recipients.reject, (c) => judge(c, 'rejected'));
}
