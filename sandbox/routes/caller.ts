import type { Context } from 'hono';
import { createMiddleware } from 'hono/factory';

import { CorePermission } from '../../src/app/core/permissions/core.permissions';
import { EUserProfileType } from '../../src/app/core/session/user.profile';
import { EPlatformAccessType } from '../../src/app/core/session/user.record';
import type { Wallet } from '../../src/app/domain/wallets/wallet';

import { refuse } from '../refuse';
import type { World } from '../world';
import { CODE, type Person } from '../world/people';
import { isTotp } from '../world/totp';
import { byId } from './paged';

/** How long a code from an authenticator app is accepted. */
export const MFA_MINUTES = 15;

export interface WithCaller {
  Variables: { caller: Person };
}

export function callerOf(world: World, c: Context): Person | undefined {
  const token = c.req.header('Authorization')?.replace('Bearer ', '') ?? '';
  return world.people.find(({ record }) => record.id === world.sessions.get(token));
}

/** Refuses callers without a session, as open routes may pass requests on to those for signed-in users. */
export const demandSession = createMiddleware<WithCaller>(async (c, next) =>
  c.get('caller') ? next() : c.json({ message: 'Please sign in.' }, 401),
);

export const isOperator = (c: Context<WithCaller>) =>
  c.get('caller').record.accessType === EPlatformAccessType.LUMRA_ADMIN;

/** Whether someone owns a company's account or is one of its admins. */
export const isAdmin = ({ record }: Person) =>
  [EUserProfileType.CLIENT_SUPER_ADMIN, EUserProfileType.CLIENT_SUB_ADMIN].includes(record.profile!.userType!);

/** Whether someone has one of these permissions, by the table that the pages use. */
export const hasPermission = ({ record }: Person, ...permissions: (keyof typeof CorePermission)[]) =>
  (record.permissions ?? []).some((entry) => {
    const name = entry && `${entry.accessLevel}_${entry.permission.name}`.replaceAll(' ', '_').toUpperCase();
    return permissions.some((permission) => CorePermission[permission].includes(name!));
  });

/** Responds with 202 if a colleague has to approve the operation first, otherwise with 201. */
export const createdOrAccepted = <T extends object>(c: Context, response: T) =>
  c.json(response, 'clientRequest' in response ? 202 : 201);

/** For permissions that depend on more than the path. */
export function demandPermission(c: Context<WithCaller>, ...permissions: (keyof typeof CorePermission)[]): void {
  if (!hasPermission(c.get('caller'), ...permissions)) refuse(418, 'Your role does not let you do this.');
}

/** Refuses requests about another company, except from operators. */
export function demandCompany(c: Context<WithCaller>, companyId: string | number | undefined): void {
  if (!isOperator(c) && `${c.get('caller').record.companyId}` !== `${companyId}`)
    refuse(404, 'There is no such company.');
}

/** A wallet that the caller may use: one of their own company, or any for an operator. Clients can only read archived ones. */
export function walletOf(world: World, c: Context<WithCaller>, id: string | number): Wallet {
  const wallet = byId(world.money.wallets, id);
  const isOwn = wallet?.['companyId'] === c.get('caller').record.companyId;
  if (!wallet || !(isOwn || isOperator(c))) return refuse(404, 'There is no such wallet.');
  const isClosed = wallet.isArchived && !isOperator(c) && c.req.method !== 'GET';
  return isClosed ? refuse(409, 'This wallet is archived.') : wallet;
}

/** The company of the user for whom an operator acts, otherwise the caller's own. */
export function companyFor(world: World, c: Context<WithCaller>, userId?: number | string | null): number | undefined {
  const { record } = c.get('caller');
  const client = isOperator(c) && world.people.find((person) => `${person.record.id}` === `${userId}`);
  return (client ? client.record : record).companyId;
}

/** Refuses a request without a valid one-time code. */
export function demandCode(c: Context, code = c.req.header('X-MFA') ?? ''): void {
  const caller = c.get('caller') as Person | undefined;
  if (code === CODE || (caller?.authenticator && isTotp(caller.authenticator, code, MFA_MINUTES))) return;
  const hint = caller && isOperator(c) ? 'Enter the one that your app shows now.' : 'Check your latest message.';
  refuse(403, `This code is not right. ${hint}`);
}

/** For actions that operators confirm with a code. Clients type a phrase instead, or aren't asked. */
export function demandOperatorCode(c: Context<WithCaller>): void {
  if (!isOperator(c)) return;
  if (!c.req.header('X-MFA')) refuse(403, 'This needs a code from your authenticator app.');
  demandCode(c);
}

/** Refuses a wrong code, but allows requests without one. */
export function refuseWrongCode(c: Context): void {
  if (c.req.header('X-MFA')) demandCode(c);
}
