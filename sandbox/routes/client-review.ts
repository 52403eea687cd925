import { type Context, Hono } from 'hono';

import { operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { EClientStatus } from '../../src/app/core/session/company';
import { EPlatformAccessType, type UserRecord } from '../../src/app/core/session/user.record';
import { EOnboardingStatusV4 } from '../../src/app/domain/onboarding/onboarding.record';
import type { FieldChange } from '../../src/app/domain/onboarding/profile.action';
import { EProfileActionStatus } from '../../src/app/domain/onboarding/profile.action';

import type { World } from '../world';
import { plannedIn } from '../world/follow-ups';
import { newOnboarding } from '../world/onboarding';
import { newClient, withEmail } from '../world/people';
import { bankNumbers } from '../world/ledger';
import { clientGroups } from '../world/statistics';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged } from './paged';

const { APPROVED, PENDING, REJECTED } = EProfileActionStatus;

/** The clients in each tab of the operators' list. */
const labels: Record<string, (client: UserRecord, status?: EOnboardingStatusV4) => boolean> = {
  pipeline: ({ company }) => !company?.isKYBDone && company?.status === EClientStatus.ACTIVE,
  waiting: ({ company }, status) => !company?.isKYBDone && status === EOnboardingStatusV4.USER_COMPLETED,
  verified: ({ company }) => !!company?.isKYBDone,
  archived: ({ company }) => company?.status === EClientStatus.INACTIVE,
  deleted: ({ company }) => company?.status === EClientStatus.DELETED,
  unverified: ({ company }) => !company?.isKYBDone,
};

const departments: Record<string, string> = {
  'Super Admin': 'Super Admin',
  Developer: 'Super Admin',
  Compliance: 'Risk & Compliance',
  'Account Manager': 'Sales & Business Development',
};

/** The onboarding versions to list: one by name or, in the earlier list, whether it's the current one. */
const generations = (asked = ''): string[] => ({ true: ['V4'], false: ['V1', 'V2', 'V3'] })[asked] ?? [asked];

/** The operators' list of clients and applicants, and the changes that clients request. */
export function clientReviewRoutes(world: World) {
  const change = (c: Context) =>
    byId(world.profileChanges, c.req.param('id')) ?? refuse(404, 'This request no longer exists.');
  const decide = (userRecordId: number, changes: FieldChange[], status: EProfileActionStatus) => {
    const user = world.people.find(({ record }) => record.id === userRecordId)?.record;
    for (const one of changes) {
      one.status = status;
      if (status === APPROVED && user) user.profile = { ...user.profile!, [one.field]: one.changes.newValue };
    }
  };

  return new Hono<WithCaller>()
    .get(office.clients.all, (c) => {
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
      const isPlanned = plannedIn(world.schedules, label, c.get('caller').record);
      const isAll = (value = 'all') => value === 'all';
      const found = world.people
        .map(({ record }) => record)
        .filter(
          (one) =>
            one.accessType === EPlatformAccessType.NORMAL_CLIENT &&
            one.roleName === 'CLIENT_SUPER_ADMIN' &&
            (labels[label]?.(one, world.onboarding.get(one.companyId!)?.status) ?? true) &&
            (!isPlanned || isPlanned(one.company?.reference)) &&
            (!isKYCDone || !!one.company?.isKYBDone === (isKYCDone === '1')) &&
            (groups[docsCount]?.(one) ?? true) &&
            (groups[extraFilters]?.(one) ?? true) &&
            (isAll(onboardingState) || one.onboardingData?.onboardingState === onboardingState) &&
            (isAll(riskState) || one.company?.risk === riskState?.toUpperCase().replaceAll(' ', '_')) &&
            (isAll(priorityState) || one.company?.priority === priorityState) &&
            (isAll(showNewOnboarding) ||
              generations(showNewOnboarding).includes(`${one.onboardingData?.onboardingVersion}`)) &&
            (!query['dateFrom'] || Date.parse(one.profile!.createdAt!) >= Number(query['dateFrom'])) &&
            (!query['dateTo'] || Date.parse(one.profile!.createdAt!) <= Number(query['dateTo'])),
        )
        .sort((one, other) => other.profile!.createdAt!.localeCompare(one.profile!.createdAt!))
        .map((one) => {
          const { amStatus, cmStatus, modifiedAt } = world.onboarding.get(one.companyId!) ?? {};
          const { createdAt, lastLoginAt } = one.profile!;
          const onboardedAt = one.company?.isKYBDone ? createdAt : undefined;
          const onboardingData = { ...one.onboardingData, amStatus, cmStatus, onboardedAt };
          return { ...one, onboardingData, updatedAt: modifiedAt ?? lastLoginAt };
        });
      return c.json(paged(c, found, undefined, ({ companyId }) => bankNumbers(world, companyId)));
    })
    .post(office.clients.all, async (c) => {
      const { email, password, countryCode, telephone, ...names } = await c.req.json();
      if (withEmail(world.people, email)) refuse(409, 'This email address is already registered.');
      const pending = { ...names, companyEmail: email, companyTelephone: `${countryCode}-${telephone}` };
      const person = newClient(pending, password, world.people.length + 200);
      const onboarding = newOnboarding(person.record);
      world.people.push(person);
      world.onboarding.set(onboarding.companyId, onboarding);
      return c.json({ success: true }, 201);
    })
    .get(office.roles.parent, (c) => {
      const name = c.req.param('name');
      return c.json({
        parentRole: { id: 90, name, permissions: [], parentRole: { name: departments[name] ?? 'Operations' } },
      });
    })

    .get(office.changes.all, (c) => {
      const { status = 'pending' } = c.req.query();
      const found = world.profileChanges
        .filter((one) => status === 'all' || one.status === status)
        .map((one) => {
          const { profile, company, onboardingData } =
            world.people.find(({ record }) => record.id === one.userRecordId)?.record ?? {};
          return { ...one, profile, company, onboardingData };
        });
      return c.json(paged(c, found));
    })
    .patch(office.changes.field, async (c) => {
      const request = change(c);
      const { action: status, data } = await c.req.json();
      const own = request.action.filter(
        ({ field, type, uboId }) => field === data[0].field && type === data[0].type && uboId === data[0].uboId,
      );
      if (own.some((one) => one.status !== PENDING)) refuse(409, 'A colleague has decided on this already.');
      decide(request.userRecordId, own, status);
      if (request.action.every((one) => one.status !== PENDING))
        request.status = request.action.some((one) => one.status === APPROVED) ? APPROVED : REJECTED;
      return c.json({ success: true });
    })
    .patch(office.changes.one, async (c) => {
      const request = change(c);
      if (request.status !== PENDING) refuse(409, 'A colleague has decided on this already.');
      request.status = (await c.req.json()).isAllApproved ? APPROVED : REJECTED;
      decide(request.userRecordId, request.action, request.status);
      return c.json({ success: true });
    });
}
