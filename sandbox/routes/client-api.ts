/*
 * Answers a company's own systems when they read its wallets, recipients or payments. The API key
 * leads to an API client, the client to a person's record, and the record to the company whose
 * entries are returned. The key, the caller's address and a possible stop are checked in that
 * order, before the list name is looked at.
 */
import type { HttpBindings } from '@hono/node-server';
import { Hono } from 'hono';

import type { World } from '../world';
import { stopFor } from '../world/stops';
import { refuse } from '../refuse';

/** What a company's own systems can read, with an API key and from an address that the company has allowed. */
export function clientApiRoutes(world: World) {
  return new Hono<{ Bindings: HttpBindings }>().get('/:list', (c) => {
    const client = world.apiClients.find(({ apiKey }) => apiKey === c.req.header('X-API-Key'));
    if (client?.status !== 'active') refuse(401, 'This API key is not active.');
    // An IPv4 caller may show up with the prefix ::ffff: on an IPv6 socket, so it is removed
    // before the comparison with the stored addresses.
    const ip = c.env.incoming.socket.remoteAddress?.replace('::ffff:', '') ?? '';
    const access = world.apiAccess.get(client.userRecordId);
    if (!access?.isApiEnabled || !access.ips.includes(ip)) refuse(403, `Calls from ${ip} are not allowed.`);

    const { record } = world.people.find((person) => person.record.id === client.userRecordId)!;
    const { companyId } = record;
    const stop = stopFor(world, 'byApiKey', companyId);
    if (stop) refuse(403, stop);
    const lists: Record<string, { companyId?: unknown }[]> = {
      wallets: world.money.wallets,
      recipients: world.money.recipients,
      payments: world.money.requests,
    };
    const list = c.req.param('list');
    // Comes before the 404 below, so that asking for an unknown list leaves a failed test case
    // too.
    if (record.companySettings?.apiCertification)
      world.testCases.unshift({
        id: 1 + Math.max(0, ...world.testCases.map(({ id }) => id)),
        companyId: companyId!,
        name: `Read ${list}`,
        status: lists[list] ? 'passed' : 'failed',
        message: lists[list] ? '' : 'There is no such list.',
        updatedAt: new Date().toISOString(),
      });
    if (!lists[list]) refuse(404, 'There is no such list.');
    return c.json({ items: lists[list].filter((entry) => entry.companyId === companyId) });
  });
}
