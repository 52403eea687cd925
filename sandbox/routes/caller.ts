import type { Context } from 'hono';
import { createMiddleware } from 'hono/factory';
import { HTTPException } from 'hono/http-exception';

import { EPlatformAccessType } from '../../src/app/core/session/user.record';

import type { World } from '../world';
import { CODE, type Person } from '../world/people';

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

/** The company of the user for whom an operator acts, else the caller's own. */
export function companyFor(world: World, c: Context<Signed>, userId?: number | string | null): number | undefined {
  const { record } = c.get('caller');
  const isOperator = record.accessType === EPlatformAccessType.LUMRA_ADMIN;
  const client = isOperator && world.people.find((person) => `${person.record.id}` === `${userId}`);
  return (client ? client.record : record).companyId;
}

/** Refuses what needs a fresh one-time code and comes without the right one. */
export function demandCode(c: Context): void {
  if (c.req.header('X-MFA') !== CODE) refuse(403, 'This code is not right. Check the newest message.');
}

export function refuse(status: 400 | 401 | 403 | 404 | 409 | 410 | 422, message: string): never {
  throw new HTTPException(status, { res: Response.json({ message }, { status }) });
}
