import { Hono } from 'hono';
import { randomBytes } from 'node:crypto';

import { endpoints } from '../../src/app/core/requests/endpoints';

import type { World } from '../world';
import { type Signed, demandCode, refuse } from './caller';

const { developerApi } = endpoints;

/** The client's own access to the platform by machine. */
export function developerApiRoutes(world: World) {
  let ips = ['203.0.113.7'];
  const find = (id: string) =>
    world.apiClients.find((client) => client.id === Number(id)) ?? refuse(404, 'There is no such API client.');

  return new Hono<Signed>()
    .get(developerApi.whitelist, (c) => {
      const { id } = c.get('caller').record;
      const apiKeyData = { id, userId: id, rateLimit: 60, isApiEnabled: true, permission: 'read', ips };
      return c.json(world.apiClients.length ? { apiKeyData } : {});
    })
    .put(developerApi.whitelist, async (c) => {
      demandCode(c);
      const data = await c.req.json();
      ips = data.ips;
      return c.json({ data });
    })
    .post(developerApi.keys, async (c) => {
      demandCode(c);
      const { userRecordId } = await c.req.json();
      const apiKey = randomBytes(24).toString('hex');
      world.apiClients.push({ id: world.apiClients.length + 1, userRecordId, apiKey, isActive: true });
      return c.json({ apiKey });
    })
    .get(developerApi.userKeys, (c) =>
      c.json({ result: world.apiClients.filter((one) => one.userRecordId === Number(c.req.param('userRecordId'))) }),
    )
    .patch(developerApi.keyStatus, (c) => {
      demandCode(c);
      const client = find(c.req.param('id'));
      client.isActive = !client.isActive;
      return c.json({ success: true });
    })
    .delete(developerApi.key, (c) => {
      demandCode(c);
      world.apiClients.splice(world.apiClients.indexOf(find(c.req.param('id'))), 1);
      return c.json({ success: true });
    })
    .get(developerApi.certification, (c) => c.json({ items: [], metadata: { total: 0 } }))
    .put(developerApi.certification, async (c) => {
      const { record } = c.get('caller');
      record.companySettings = { ...record.companySettings, ...(await c.req.json()) };
      return c.json({ success: true });
    })
    .delete(developerApi.testCases, (c) => c.json({ success: true }));
}
