/*
 * Gives operators their view of clients, lets them block, archive, delete or freeze, and handles
 * currency limits, mentions in notes and the audit log. Handlers read and change the shared world
 * directly. New actions go to the front of one list, and the routes for the latest action and for
 * unfreezing depend on that list's order and on each action's state flag. An action on a client's
 * access also switches off earlier ones and then sets the company's status. Separately, a
 * middleware turns clients' successful changes into audit log entries once their handlers are
 * done.
 */
import { type Context, Hono } from 'hono';
import { createMiddleware } from 'hono/factory';

import { changesLimits, limitsWarning, withLimits } from '../../src/app/admin/clients/information-card/card.fields';
import { type UserActionName, actionDetailsFor } from '../../src/app/admin/clients/action.details';
import { endpoints } from '../../src/app/core/requests/endpoints';
import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { EClientStatus } from '../../src/app/core/session/company';
import { EPlatformAccessType, type UserRecord } from '../../src/app/core/session/user.record';
import { AuditLogTypeEnum } from '../../src/app/domain/audit/audit';
import type { Currency } from '../../src/app/domain/currencies/currency';
import type { AdminNote } from '../../src/app/domain/notes/notes.action';
import type { Notification } from '../../src/app/domain/messages/notification';
import { EAdminActionEntity, EFreezeLevel, EUserAction } from '../../src/app/domain/people/admin.action.request';

import { type World, push } from '../world';
import type { StoredAction } from '../world/back-office';
import { cents, demandDecimals, newReference } from '../world/ledger';
import { refuse } from '../refuse';
import { type WithCaller, isOperator } from './caller';
import { addAuditLog } from './client-details';
import { byId, paged } from './paged';
import { setCompanyStatus } from './company-status';
import { deskListOf } from './wallet-desk';

const { ACTIVE, BLOCKED, DELETED, INACTIVE } = EClientStatus;
/** The status that a company has while an action is in force. */
const statusByAction: Partial<Record<EUserAction, EClientStatus>> = {
  [EUserAction.INACTIVE]: BLOCKED,
  [EUserAction.ARCHIVE]: INACTIVE,
};

/**
 * Actions that are missing here, such as deletion, skip the check for a change by a colleague in
 * the meantime.
 */
const actionNames: Partial<Record<EUserAction, UserActionName>> = {
  [EUserAction.INACTIVE]: 'revoke',
  [EUserAction.ARCHIVE]: 'archive',
};

/** Paths by which clients change something, with the type and name of the audit log entry. */
const loggedPaths: [RegExp, AuditLogTypeEnum, string][] = [
  [/^\/api\/profile\/recipients/, AuditLogTypeEnum.BANK_ACCOUNTS, 'Recipient Changed'],
  [/^\/api\/profile\/bank-accounts/, AuditLogTypeEnum.BANK_ACCOUNTS, 'Bank Account Changed'],
  [/^\/api\/profile\/payments/, AuditLogTypeEnum.WALLETS, 'Payment Requested'],
  [/^\/api\/profile\/wallets\/?\d*$/, AuditLogTypeEnum.WALLETS, 'Wallet Changed'],
  [/^\/api\/(orders|marketplace)/, AuditLogTypeEnum.ORDERS, 'Order Changed'],
  [/^\/api\/profile\/documents/, AuditLogTypeEnum.DOCUMENTS, 'Document Uploaded'],
  [/^\/api\/profile\/password/, AuditLogTypeEnum.USERS, 'Reset Password'],
  [/^\/api\/(profile$|users\/\d+)/, AuditLogTypeEnum.USERS, 'Update Profile'],
];

/** Records clients' actions in the audit log, for operators. */
export const logClientActions = (world: World) =>
  createMiddleware<WithCaller>(async (c, next) => {
    // The handler has to finish first, because only its response shows whether there is a change
    // to log.
    await next();
    // The first matching pattern wins. For example, /api/profile/wallets/12 is logged as 'Wallet
    // Changed', but a longer path below that wallet matches nothing. The empty array then leaves
    // the type undefined, and nothing is logged.
    const [, type, subType] = loggedPaths.find(([path]) => path.test(c.req.path)) ?? [];
    // The operator check comes last because it reads the caller, who may be absent on paths that
    // are open to everyone. Failed requests and paths without a type have returned by then.
    if (c.req.method === 'GET' || !c.res.ok || !type || isOperator(c)) return;
    addAuditLog(world, c, c.get('caller').record.companyId!, subType!, { type, loggedBy: 'client' });
  });

/** The basics of the back office: clients, actions on them, colleagues and the audit log. */
export function backOfficeRoutes(world: World) {
  // Ids are compared as text, since the path parameter is a string. The search covers all people,
  // operators included, not just clients.
  const findClient = (c: Context): UserRecord =>
    world.people.find(({ record }) => `${record.id}` === c.req.param('userId'))?.record ??
    refuse(404, 'Client not found.');
  const clients = () =>
    world.people
      .map(({ record }) => record)
      .filter(({ accessType }) => accessType === EPlatformAccessType.NORMAL_CLIENT);
  /** The operators' page about the subject of a note. */
  const linkToSubject = ({ entity, entityId }: AdminNote) => {
    // When the entity differs or the lookup finds nothing, the value is falsy and the next kind is
    // tried. A note whose subject is of another kind or no longer found links to the dashboard.
    const client = entity === 'user' && world.people.find(({ record }) => `${record.id}` === `${entityId}`)?.record;
    if (client) return `/admin/onboarding/profile/${client.id}?companyId=${client.companyId}`;
    const order = entity === 'order' && byId(world.money.orders, `${entityId}`);
    if (order)
      return `/admin/transactions/exchange?tab=${order.isLiveRate ? 'now' : 'later'}&filter=all&reference=${order.reference}`;
    const request = entity === 'request' && byId(world.money.requests, `${entityId}`);
    if (request) return `/admin/transactions/wallet?tab=${deskListOf(request)}&reference=${request.reference}`;
    return '/admin/dashboard';
  };
  const operators = () =>
    world.people.map(({ record }) => record).filter(({ accessType }) => accessType === EPlatformAccessType.LUMRA_ADMIN);
  // Actions belong to the company, so users of one company share them. Without an action name, the
  // result has every kind. The order is that of the stored list, newest first.
  const actionsOf = ({ companyId }: UserRecord, action?: string) =>
    world.adminActions.filter(
      (adminAction) => adminAction.companyId === companyId && (!action || adminAction.action === action),
    );
  const addAction = (c: Context<WithCaller>, companyId: number | undefined, action: StoredAction): StoredAction => {
    // A reason made up of spaces counts as missing.
    if (!action.reason?.trim()) refuse(422, 'Say why.');
    // The request is spread first, so that the id, company, operator and time set here win over
    // values that it may contain. With 5 stored actions, the next id is 3205, which stays unique
    // as long as none are removed from the list.
    const added = {
      ...action,
      id: 3200 + world.adminActions.length,
      companyId,
      operator: c.get('caller').record.profile?.fullName,
      createdAt: new Date().toISOString(),
    };
    // The route for the latest action takes the first element, so new ones must go to the front.
    world.adminActions.unshift(added);
    return added;
  };

  return new Hono<WithCaller>()
    .get(office.clients.byReference, (c) =>
      c.json({
        result:
          clients().find(({ company }) => company?.reference === c.req.param('reference')) ??
          refuse(404, 'Client not found.'),
      }),
    )
    .get(office.companies.one, (c) => {
      const person = world.people.find(({ record }) => `${record.companyId}` === c.req.param('companyId'));
      return c.json({ result: person?.record.company ?? refuse(404, 'There is no such company.') });
    })
    .get(endpoints.users.details, (c) => {
      // The empty object lets the destructuring work when nobody is found, and the next line then
      // refuses.
      const { record } = world.people.find((person) => `${person.record.id}` === c.req.param('id')) ?? {};
      if (!record) return refuse(404, 'Client not found.');
      // The flags are query text, so just the exact word 'true' includes a list. Otherwise its
      // value is undefined, and JSON leaves the key out.
      const { documents, accounts, wallets, virtualAccounts } = c.req.query();
      const companyWallets = world.money.wallets.filter(({ companyId }) => companyId === record.companyId);
      return c.json({
        user: record,
        documents:
          documents === 'true'
            ? world.kycDocuments.filter(({ userRecordId }) => userRecordId === record.id)
            : undefined,
        accounts:
          accounts === 'true'
            ? world.money.recipients.filter(({ companyId }) => companyId === record.companyId)
            : undefined,
        wallets: wallets === 'true' ? companyWallets : undefined,
        virtualAccounts:
          virtualAccounts === 'true'
            ? companyWallets.flatMap(({ walletAccounts = [], currency }) =>
                walletAccounts.map(({ virtualAccount }) => ({ ...virtualAccount, currency, status: 'ACTIVE' })),
              )
            : undefined,
      });
    })
    .get(office.clients.statistics, (c) => {
      const { companyId } = findClient(c);
      // The first entry's time is reported as the last transaction, so the ledger has to be in
      // order from newest to oldest. Without entries, the time is null and both the count and the
      // volume are 0.
      const entries = world.money.ledger.filter((entry) => entry.companyId === companyId);
      const wallets = world.money.wallets.filter((wallet) => wallet.companyId === companyId);
      // Absolute values make incoming and outgoing amounts add up instead of cancelling out. At
      // 0.5 units per dollar, entries of 50 and -20 count as 100 and 40, a volume of 140. Rounding
      // happens once, on the sum.
      const dollarAmounts = entries.map(
        (entry) => Math.abs(Number(entry.amount)) / world.unitsPerDollar[entry.currencyName],
      );
      return c.json({
        result: {
          activeVirtualBankAccounts: wallets.flatMap(({ walletAccounts = [] }) => walletAccounts).length,
          totalTransactions: entries.length,
          totalVolume: Math.round(dollarAmounts.reduce((sum, amount) => sum + amount, 0)),
          lastTransactionAt: entries[0]?.createdAt ?? null,
        },
      });
    })
    .get(office.clients.accounts, (c) => {
      const companyWallets = world.money.wallets.filter(({ companyId }) => companyId === findClient(c).companyId);
      const wallets = companyWallets.map((wallet) => ({
        id: wallet.id,
        name: `${wallet.customReferenceLabel} (${wallet.reference})`,
        currency: wallet.currency.currencyName,
      }));
      const accounts = companyWallets.flatMap(({ currency, walletAccounts = [] }) =>
        walletAccounts.map(({ virtualAccount: { id, accountNumber, iban } }) => ({
          id,
          name: accountNumber ?? iban ?? '',
          currency: currency.currencyName,
        })),
      );
      // Any entity type other than a wallet gets the bank accounts. They are named by account
      // number, or by IBAN if they have none.
      return c.json({ result: c.req.param('entityType') === EAdminActionEntity.WALLET ? wallets : accounts });
    })

    .get(office.actions.latest, (c) => c.json({ item: actionsOf(findClient(c), c.req.param('action'))[0] }))
    .get(office.actions.ofKind, (c) => c.json(paged(c, actionsOf(findClient(c), c.req.param('action')))))
    .post(office.actions.all, async (c) => {
      const { companyId, id, company } = findClient(c);
      const request = await c.req.json<StoredAction>();
      if (company?.status === DELETED) refuse(409, 'This client was deleted.');
      const name = actionNames[request.action];
      // A missing state counts as false. Switching on what is in force already (true and true) is
      // refused, and so is switching off what isn't (false and false).
      if (name && actionDetailsFor(name, company?.status).inForce === !!request.state)
        refuse(409, 'A colleague has changed this client’s access in the meantime.');
      // Balances are turned into numbers, so '0.00' counts as empty, while a negative balance
      // counts as money.
      const hasMoney = world.money.wallets.some((wallet) => wallet.companyId === companyId && Number(wallet.balance));
      if (request.action === EUserAction.DELETE && hasMoney)
        refuse(409, 'This client still has money in its wallets. Pay it out before you delete the client.');
      // A client has one status. The latest action sets it, so earlier ones that did are no longer in force.
      for (const earlier of actionsOf(findClient(c)))
        if (earlier.action === request.action || statusByAction[earlier.action]) earlier.state = false;
      // The new action is added after the loop, which would otherwise switch it off together with
      // the earlier ones.
      addAction(c, companyId, request);
      // Deletion ignores the state. For the others, the state decides: archiving with true gives
      // INACTIVE, and with false it gives ACTIVE. An action that isn't in the table gives
      // undefined, which becomes ACTIVE when the status is set.
      const status =
        request.action === EUserAction.DELETE ? DELETED : request.state ? statusByAction[request.action] : ACTIVE;
      setCompanyStatus(world, companyId, status ?? ACTIVE);
      return c.json({ user: world.people.find(({ record }) => record.id === id)!.record });
    })
    .post(office.actions.freezes, async (c) => {
      const request = await c.req.json<StoredAction>();
      const { companyId } = findClient(c);
      // The negated comparison also refuses NaN, which a plain check for zero or less would let
      // through.
      if (request.actionLabel === EFreezeLevel.AMOUNT_FREEZE && !(cents(request.amount) > 0))
        refuse(422, 'Enter an amount to freeze.');
      // An unknown wallet has no company to compare, so it is refused in the same way as another
      // client's wallet.
      if (
        request.entity === EAdminActionEntity.WALLET &&
        byId(world.money.wallets, request.entityReference)?.companyId !== companyId
      )
        refuse(404, 'This client has no such wallet.');
      demandDecimals(byId(world.money.wallets, request.entityReference)?.currency, request.amount);
      // The freeze gets a reference of its own unless the request brings one. Unfreezing can find
      // it by that or by the wallet.
      addAction(c, companyId, { ...request, withdrawalReference: request.withdrawalReference ?? newReference('FR') });
      return c.json({ success: true }, 201);
    })
    .post(office.actions.unfreeze, async (c) => {
      const { reference, walletId, type } = await c.req.json();
      // Any type but 'wallet' means an amount freeze here, but the level is ignored below when the
      // type is missing, so a wallet's reference then matches both kinds.
      const level = type === 'wallet' ? EFreezeLevel.WALLET_FREEZE : EFreezeLevel.AMOUNT_FREEZE;
      // Several freezes can match, for example two amounts frozen in one wallet, and all of them
      // are lifted. Freezes that are no longer in force are left out, so lifting one twice gives
      // 404. A wallet id narrows the matches further.
      const freezes = world.adminActions.filter(
        (freeze) =>
          freeze.action === EUserAction.FREEZE &&
          freeze.state &&
          // A freeze's own reference matches whatever its kind. A wallet's reference only matches freezes of the
          // requested kind.
          (`${freeze.withdrawalReference}` === `${reference}` ||
            (`${freeze.entityReference}` === `${reference}` && (!type || freeze.actionLabel === level))) &&
          (!walletId || `${freeze.entityReference}` === `${walletId}`),
      );
      if (!freezes.length) refuse(404, 'Nothing is frozen under this reference.');
      for (const freeze of freezes) freeze.state = false;
      return c.json({ success: true });
    })
    .patch(office.currency, async (c) => {
      const currency = byId(world.money.currencies, c.req.param('id')) ?? refuse(404, 'There is no such currency.');
      const changes = await c.req.json<Partial<Currency>>();
      const { minimumTransactionAmount, maximumTransactionAmount, dailyLimit } = changes;
      demandDecimals(currency, minimumTransactionAmount, maximumTransactionAmount, dailyLimit);
      // The check uses the stored currency with the changes applied, because a request may bring
      // just one limit, which has to fit the ones already stored.
      const warning = changesLimits(changes) && limitsWarning(withLimits({ ...currency, ...changes }));
      if (warning) refuse(422, warning);
      // This changes the stored currency itself, so it has to come after the checks: a refused
      // request then leaves no trace.
      return c.json({ currency: Object.assign(currency, changes) });
    })

    .get(office.recipients.one, (c) =>
      c.json({
        account: byId(world.money.recipients, c.req.param('id')) ?? refuse(404, 'There is no such recipient.'),
      }),
    )
    .get(office.roles.mentions, (c) => {
      const colleagues = operators().map(({ id, profile }) => ({
        id,
        firstName: profile?.firstName,
        lastName: profile?.lastName,
      }));
      // Lower case on both sides makes the search ignore case. First and last name are joined with
      // a space, so a term can span both.
      const text = (c.req.query('search') ?? '').toLowerCase();
      return c.json({
        items: colleagues.filter(({ firstName, lastName }) => `${firstName} ${lastName}`.toLowerCase().includes(text)),
      });
    })
    .post(office.mentions, async (c) => {
      const { userIds, noteId } = await c.req.json<{ userIds: number[]; noteId: number }>();
      const note = byId(world.notes, noteId) ?? refuse(404, 'There is no such note.');
      const { id: authorId, profile } = c.get('caller').record;
      const place = ['order', 'request'].includes(`${note.entity}`) ? ` on ${note.entityReference}` : '';
      // The set gives a colleague who is mentioned twice in one note a single notification.
      // Authors who mention themselves get none.
      for (const to of new Set(userIds)) {
        if (to === authorId) continue;
        // The id is one above the highest so far: after 4 and 9 comes 10. The 0 makes the first id
        // 1 when the list is empty, as the maximum of nothing would be minus infinity. It is
        // worked out anew for each recipient, because each round adds a notification.
        const notification: Notification & { to: number } = {
          id: Math.max(0, ...world.notifications.map(({ id }) => Number(id))) + 1,
          type: `${profile?.firstName} mentioned you${place}: ${note.description}`,
          referenceToEntity: 'users',
          adminActionableLink: linkToSubject(note),
          createdAt: new Date().toISOString(),
          to,
        };
        // Storing it as well as pushing it keeps the notification for later requests.
        world.notifications.unshift(notification);
        push(world, to, 'notification', notification);
      }
      return c.json({ success: true });
    })
    .get(office.auditLogs, (c) => {
      // Dates are milliseconds as text, and by default the range runs from 1970 until now. The
      // start is excluded and the end included: from 1000 to 2000, an entry at 1000 is left out
      // and one at 2000 is kept. Entries that don't say who logged them count as 'admin'.
      const { reference, type, subType, loggedBy, dateFrom = '0', dateTo = `${Date.now()}` } = c.req.query();
      const entries = world.auditLogs.filter(
        (entry) =>
          (!loggedBy || (entry.loggedBy ?? 'admin') === loggedBy) &&
          Date.parse(entry.createdAt) > Number(dateFrom) &&
          Date.parse(entry.createdAt) <= Number(dateTo) &&
          (!reference || entry.reference === reference) &&
          (!type || entry.type === type) &&
          (!subType || entry.subType === subType),
      );
      return c.json(paged(c, entries));
    });
}
