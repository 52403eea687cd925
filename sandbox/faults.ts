import type { HttpBindings } from '@hono/node-server';
import { createMiddleware } from 'hono/factory';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import { setTimeout } from 'node:timers/promises';

import type { Fault, World } from './world';

/** Lets a test be slow, refuse, or lose an answer. */
export const faulty = (world: World) =>
  createMiddleware<{ Bindings: HttpBindings }>(async (c, next) => {
    const fault = world.faults.find((one) => concerns(one, c.req.method, c.req.url));
    if (!fault) return next();
    if (fault.times !== undefined) fault.times--;
    if (fault.delay) await setTimeout(fault.delay);
    if (fault.status) return c.json({ message: fault.message }, fault.status as ContentfulStatusCode, fault.headers);
    await next();
    if (fault.loseAnswer) c.env.incoming.socket.destroy();
    return;
  });

function concerns({ method, path, times }: Fault, actual: string, url: string): boolean {
  const named = typeof path === 'string' ? url.includes(path) : path.test(url);
  return named && times !== 0 && (!method || method === actual);
}
