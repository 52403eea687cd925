/*
 * Serves the operators' view of client accounts from the in-memory world: listing and adding
 * clients, looking up a role's parent, and deciding on requested profile changes. The list is
 * filtered and sorted from world.people and joined with world.onboarding by company id, which is
 * why adding a client writes to both. A change request holds its own status as well as one per
 * change. Both decision routes go through decide, which marks the changes and copies approved
 * values into the client's profile, so the two levels have to be kept in step here.
 */
import { type Context, Hono } from 'hono';

import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { EClientStatus } from '../../src/app/core/session/company';
import { EPlatformAccessType, type UserRecord } from '../../src/app/core/session/user.record';
import { EOnboardingStatusV4 } from '../../src/app/domain/onboarding/onboarding.record';
import type { FieldChange } from '../../src/app/domain/onboarding/profile.action';
import { EProfileActionStatus } from '../../src/app/domain/onboarding/profile.action';

import type { World } from '../world';
import { followUpTest } from '../world/follow-ups';
import { newOnboarding } from '../world/onboarding';
import { newClient, findByEmail } from '../world/people';
import { bankNumbers } from '../world/ledger';
import { clientGroups } from '../world/statistics';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged } from './paged';

const { APPROVED, PENDING, REJECTED } = EProfileActionStatus;

/** The clients in each tab of the operators' list. */
const tabFilters: Record<string, (client: UserRecord, status?: EOnboardingStatusV4) => boolean> = {
  // A client can match several tabs: one that is active and has not passed its checks is in both
  // pipeline and unverified. A label with no entry, such as the default all-users, filters nothing
  // out.
  pipeline: ({ company }) => !company?.isKYBDone && company?.status === EClientStatus.ACTIVE,
  // The only tab that needs the onboarding status. A client without an onboarding record has none
  // and so does not match.
  waiting: ({ company }, status) => !company?.isKYBDone && status === EOnboardingStatusV4.USER_COMPLETED,
  verified: ({ company }) => !!company?.isKYBDone,
  archived: ({ company }) => company?.status === EClientStatus.INACTIVE,
  deleted: ({ company }) => company?.status === EClientStatus.DELETED,
  unverified: ({ company }) => !company?.isKYBDone,
};

/**
 * Role names missing from this table fall back to Operations in the route that reads it.
 */
const departments: Record<string, string> = {
  'Super Admin': 'Super Admin',
  Developer: 'Super Admin',
  Compliance: 'Risk & Compliance',
  'Account Manager': 'Sales & Business Development',
};

/** The onboarding versions to list: one by name or, in the earlier list, whether it's the current one. */
const onboardingVersions = (filter = ''): string[] => ({ true: ['V4'], false: ['V1', 'V2', 'V3'] })[filter] ?? [filter];

/** The operators' list of clients and applicants, and the changes that clients request. */
export function clientReviewRoutes(world: World) {
  // The id is looked up at the time of the call, and the callers use the result without a null
  // check, so they depend on refuse not returning.
  const findRequest = (c: Context) =>
    byId(world.profileChanges, c.req.param('id')) ?? refuse(404, 'This request no longer exists.');
  // Marks the given changes in place, so the request that holds them sees the new statuses at
  // once. Approved values are written to the profile in list order, so if two changes name the
  // same field, the later value stays. When the user is not found, the statuses still change but
  // no profile does.
  const decide = (userRecordId: number, changes: FieldChange[], status: EProfileActionStatus) => {
    const user = world.people.find(({ record }) => record.id === userRecordId)?.record;
    for (const change of changes) {
      change.status = status;
      // The profile is replaced by a copy with one field changed, so an object taken from it
      // earlier keeps the old value.
      if (status === APPROVED && user) user.profile = { ...user.profile!, [change.field]: change.changes.newValue };
    }
  };

  return new Hono<WithCaller>()
    .get(office.clients.all, (c) => {
      // The named filters are taken out here. What is left in query supplies dateFrom and dateTo,
      // which are compared as milliseconds since 1970.
      const {
        label = 'all-users',
        onboardingState,
        riskState,
        priorityState,
        showNewOnboarding,
        isKYCDone,
        docsCount,
        extraFilters,
        ...query
      } = c.req.query();
      const groups: Record<string, (client: UserRecord) => boolean> = clientGroups(world);
      // A label that is not about follow-ups is expected to give no test, and the filter below
      // then lets clients through whatever their schedule.
      const isPlanned = followUpTest(world.schedules, label, c.get('caller').record);
      // A missing parameter counts as all. An empty one does not, and is compared like any other
      // value.
      const isAll = (value = 'all') => value === 'all';
      // The conditions are joined by "and", and the ?? true parts apply only where no filter
      // exists, so a filter that answers false still excludes. A riskState of "very high" is
      // compared as VERY_HIGH. Sorting compares the creation dates as text, newest first, which
      // requires a createdAt on each client that passes and the same date format throughout.
      const clients = world.people
        .map(({ record }) => record)
        .filter(
          (client) =>
            client.accessType === EPlatformAccessType.NORMAL_CLIENT &&
            client.roleName === 'CLIENT_SUPER_ADMIN' &&
            (tabFilters[label]?.(client, world.onboarding.get(client.companyId!)?.status) ?? true) &&
            (!isPlanned || isPlanned(client.company?.reference)) &&
            (!isKYCDone || !!client.company?.isKYBDone === (isKYCDone === '1')) &&
            (groups[docsCount]?.(client) ?? true) &&
            (groups[extraFilters]?.(client) ?? true) &&
            (isAll(onboardingState) || client.onboardingData?.onboardingState === onboardingState) &&
            (isAll(riskState) || client.company?.risk === riskState?.toUpperCase().replaceAll(' ', '_')) &&
            (isAll(priorityState) || client.company?.priority === priorityState) &&
            (isAll(showNewOnboarding) ||
              onboardingVersions(showNewOnboarding).includes(`${client.onboardingData?.onboardingVersion}`)) &&
            (!query['dateFrom'] || Date.parse(client.profile!.createdAt!) >= Number(query['dateFrom'])) &&
            (!query['dateTo'] || Date.parse(client.profile!.createdAt!) <= Number(query['dateTo'])),
        )
        .sort((a, b) => b.profile!.createdAt!.localeCompare(a.profile!.createdAt!))
        .map((client) => {
          // The empty object covers clients without an onboarding record. Their two statuses are
          // then undefined and updatedAt falls back to the last login.
          const { amStatus, cmStatus, modifiedAt } = world.onboarding.get(client.companyId!) ?? {};
          const { createdAt, lastLoginAt } = client.profile!;
          // The profile's creation date serves as the onboarding date, and only once the company
          // has passed its checks.
          const onboardedAt = client.company?.isKYBDone ? createdAt : undefined;
          // Built as a new object, so the extra fields go into the answer and not into the stored
          // record.
          const onboardingData = { ...client.onboardingData, amStatus, cmStatus, onboardedAt };
          return { ...client, onboardingData, updatedAt: modifiedAt ?? lastLoginAt };
        });
      return c.json(paged(c, clients, undefined, ({ companyId }) => bankNumbers(world, companyId)));
    })
    .post(office.clients.all, async (c) => {
      const { email, password, countryCode, telephone, ...names } = await c.req.json();
      // Checked before anything is created, so a refused address leaves both collections as they
      // were.
      if (findByEmail(world.people, email)) refuse(409, 'This email address is already registered.');
      // The dialling code and number become one string: 44 and 7700 give 44-7700.
      const pending = { ...names, companyEmail: email, companyTelephone: `${countryCode}-${telephone}` };
      // The last argument is worked out before the push below. With 12 people in the world it is
      // 212.
      const person = newClient(pending, password, world.people.length + 200);
      const onboarding = newOnboarding(person.record);
      world.people.push(person);
      // Stored under the company id, the key by which the client list looks onboarding up.
      world.onboarding.set(onboarding.companyId, onboarding);
      return c.json({ success: true }, 201);
    })
    .get(office.roles.parent, (c) => {
      const name = c.req.param('name');
      // For the name Compliance, the parent role keeps that name and its own parent is Risk &
      // Compliance.
      return c.json({
        parentRole: { id: 90, name, permissions: [], parentRole: { name: departments[name] ?? 'Operations' } },
      });
    })

    .get(office.changes.all, (c) => {
      // Without a status, only pending requests are listed. The value all lifts that condition but
      // still leaves out requests with no changes.
      const { status = 'pending' } = c.req.query();
      const requests = world.profileChanges
        // Nothing is left of a request whose changes were all withdrawn.
        .filter((request) => request.action.length && (status === 'all' || request.status === status))
        .map((request) => {
          // If the user is gone, the request is still listed, and the three undefined fields drop
          // out of the JSON.
          const { profile, company, onboardingData } =
            world.people.find(({ record }) => record.id === request.userRecordId)?.record ?? {};
          return { ...request, profile, company, onboardingData };
        });
      return c.json(paged(c, requests));
    })
    .patch(office.changes.field, async (c) => {
      const request = findRequest(c);
      const { action: status, data } = await c.req.json();
      // The first entry of data identifies the change. Field, type and uboId must all agree, so
      // the same field of two different uboId values is decided separately.
      const fieldChanges = request.action.filter(
        ({ field, type, uboId }) => field === data[0].field && type === data[0].type && uboId === data[0].uboId,
      );
      // One decided match is enough to refuse the whole call, before decide has altered anything.
      if (fieldChanges.some((change) => change.status !== PENDING))
        refuse(409, 'A colleague has decided on this already.');
      // Has to come before the check below, which reads the statuses set here.
      decide(request.userRecordId, fieldChanges, status);
      // The request stays pending while one of its changes does. After the last decision, a single
      // approval makes it approved: two rejected and one approved give APPROVED, three rejected
      // give REJECTED.
      if (request.action.every((change) => change.status !== PENDING))
        request.status = request.action.some((change) => change.status === APPROVED) ? APPROVED : REJECTED;
      return c.json({ success: true });
    })
    .patch(office.changes.one, async (c) => {
      const request = findRequest(c);
      if (request.status !== PENDING) refuse(409, 'A colleague has decided on this already.');
      // One answer covers the whole request. The status is set first because the next line passes
      // it on to the changes.
      request.status = (await c.req.json()).isAllApproved ? APPROVED : REJECTED;
      decide(request.userRecordId, request.action, request.status);
      return c.json({ success: true });
    });
}
