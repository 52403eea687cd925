/*
 * Applies the first fault in `world.faults` that matches a request, before or after its route
 * runs. Delays and refusals come first. A lost response still lets the route do its work, so data
 * changes although the caller never hears of it.
 */
import type { HttpBindings } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { createMiddleware } from 'hono/factory';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import { setTimeout } from 'node:timers/promises';

import type { Fault, World } from './world';

/** Lets a test delay or refuse a request, or lose its response. */
export const simulateFaults = (world: World) =>
  createMiddleware<{ Bindings: HttpBindings }>(async (c, next) => {
    const fault = world.faults.find((candidate) => appliesTo(candidate, c.req.method, c.req.url));
    if (!fault) return next();
    // `appliesTo` skips a fault at 0, so `times: 1` affects one request. Without `times`, the
    // fault stays in force.
    if (fault.times !== undefined) fault.times--;
    if (fault.delay) await setTimeout(fault.delay);
    if (fault.status) return c.json({ message: fault.message }, fault.status as ContentfulStatusCode, fault.headers);
    if (fault.hangUp) {
      await c.req.arrayBuffer();
      dropConnection(c.env);
      await setTimeout(fault.hangUp);
    }
    await next();
    if (fault.respondWithNull && c.res.ok) {
      // Hono would otherwise carry the headers of the old response over to the new one.
      c.res = undefined;
      c.res = c.json(null);
    }
    if (!fault.loseResponse && !fault.hangUp) return;
    if (fault.loseResponse === true) dropConnection(c.env);
    c.res = undefined;
    c.res = fault.loseResponse === 502 ? c.text('Bad gateway', 502) : RESPONSE_ALREADY_SENT;
    return;
  });

/** Starts a response before dropping the connection. Otherwise, the browser would retry the request by itself. */
function dropConnection({ outgoing }: HttpBindings): void {
  // Fewer bytes follow than the 1000 announced, so the browser sees a broken response.
  outgoing.writeHead(200, { 'Content-Length': 1000 });
  outgoing.write('{', () => outgoing.destroy());
}

function appliesTo({ method, path, times }: Fault, requestMethod: string, url: string): boolean {
  const matchesPath = typeof path === 'string' ? url.includes(path) : path.test(url);
  return matchesPath && times !== 0 && (!method || method === requestMethod);
}
