import type { Context } from 'hono';
import { createMiddleware } from 'hono/factory';
import { HTTPException } from 'hono/http-exception';

import { EPlatformAccessType } from '../../src/app/core/session/user.record';
import type { Wallet } from '../../src/app/domain/wallets/wallet';

import type { World } from '../world';
import { CODE, type Person } from '../world/people';
import { isTotp } from '../world/totp';
import { byId } from './paged';

/** How long an operator's code holds. */
export const MFA_MINUTES = 15;

export interface Signed {
  Variables: { caller: Person };
}

/** Lets only signed-in callers pass; the route finds them under `caller`. */
export const signedIn = (world: World) =>
  createMiddleware<Signed>(async (c, next) => {
    const token = c.req.header('Authorization')?.replace('Bearer ', '') ?? '';
    const caller = world.people.find(({ record }) => record.id === world.sessions.get(token));
    if (!caller) return c.json({ message: 'Please sign in.' }, 401);
    c.set('caller', caller);
    return next();
  });

export const isOperator = (c: Context<Signed>) => c.get('caller').record.accessType === EPlatformAccessType.LUMRA_ADMIN;

/** What clients read too, of what operators keep. */
const shared = /^\/api\/admin\/(roles\/available-roles|questions|currency-trends)/;

/** Keeps clients out of what operators do. */
export const forOperators = createMiddleware<Signed>(async (c, next) => {
  if (!isOperator(c) && !(c.req.method === 'GET' && shared.test(c.req.path)))
    refuse(418, 'Only operators may do this.');
  return next();
});

/** Refuses members whose role lets them change none of these. */
export function demandRight(c: Context<Signed>, ...names: string[]): void {
  const held = (c.get('caller').record.permissions ?? []).filter((one) => one?.accessLevel === 'write');
  if (!isOperator(c) && !held.some((one) => ['All', ...names].includes(one!.permission.name)))
    refuse(418, 'Your role does not let you do this.');
}

/** Refuses operators whose role lets them change none of these. */
export function demandGrant(c: Context<Signed>, ...names: string[]): void {
  const held = (c.get('caller').record.permissions ?? []).filter((one) => one?.accessLevel === 'write');
  if (!isOperator(c) || !held.some((one) => ['All', ...names].includes(one!.permission.name)))
    refuse(418, 'Your role does not let you do this.');
}

/** Refuses what concerns another company; operators may enter all. */
export function demandCompany(c: Context<Signed>, companyId: string | number | undefined): void {
  if (!isOperator(c) && `${c.get('caller').record.companyId}` !== `${companyId}`)
    refuse(404, 'There is no such company.');
}

/** A wallet that the caller may use: of the own company, or any for an operator. */
export function walletOf(world: World, c: Context<Signed>, id: string | number): Wallet {
  const wallet = byId(world.money.wallets, id);
  const isOwn = wallet?.['companyId'] === c.get('caller').record.companyId;
  return wallet && (isOwn || isOperator(c)) ? wallet : refuse(404, 'There is no such wallet.');
}

/** The company of the user for whom an operator acts, else the caller's own. */
export function companyFor(world: World, c: Context<Signed>, userId?: number | string | null): number | undefined {
  const { record } = c.get('caller');
  const client = isOperator(c) && world.people.find((person) => `${person.record.id}` === `${userId}`);
  return (client ? client.record : record).companyId;
}

/** Refuses what needs a fresh one-time code and comes without the right one. */
export function demandCode(c: Context, code = c.req.header('X-MFA') ?? ''): void {
  const authenticator = (c.get('caller') as Person | undefined)?.authenticator;
  if (code !== CODE && !(authenticator && isTotp(authenticator, code, MFA_MINUTES)))
    refuse(403, 'This code is not right. Check the newest message.');
}

/** The same for what can be asked for without one. */
export function refuseWrongCode(c: Context): void {
  if (c.req.header('X-MFA')) demandCode(c);
}

export function refuse(status: 400 | 401 | 403 | 404 | 409 | 410 | 418 | 422, message: string): never {
  throw new HTTPException(status, { res: Response.json({ message }, { status }) });
}
