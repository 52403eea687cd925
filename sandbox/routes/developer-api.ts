/*
 * Lets a signed-in client manage its own access to the developer API: the IP whitelist, API keys
 * and certification test cases, all kept in the shared `world`. Each handler takes the caller from
 * the context and reads or changes only what belongs to that person or their company. Changes to
 * the whitelist and keys pass `demandCode` first, whereas the certification routes don't call it.
 */
import { Hono } from 'hono';
import { randomBytes } from 'node:crypto';

import type { ApiAccess } from '../../src/app/core/session/session';
import { endpoints } from '../../src/app/core/requests/endpoints';

import type { World } from '../world';
import { refuse } from '../refuse';
import { type WithCaller, demandCode } from './caller';
import { paged } from './paged';

const { developerApi } = endpoints;

/** A client's access to the developer API. */
export function developerApiRoutes(world: World) {
  // Path parameters are text, so the numeric id is compared as a string. Somebody else's client
  // gives the same 404 as a missing one.
  const findApiClient = (id: string, userRecordId: number) =>
    world.apiClients.find((client) => `${client.id}` === id && client.userRecordId === userRecordId) ??
    refuse(404, 'There is no such API client.');
  // Filters anew on each call, because the deletion below replaces the array in `world`.
  const testCases = (companyId?: number) => world.testCases.filter((testCase) => testCase.companyId === companyId);

  return new Hono<WithCaller>()
    .get(developerApi.whitelist, (c) => {
      const apiKeyData = world.apiAccess.get(c.get('caller').record.id);
      return c.json(apiKeyData ? { apiKeyData } : {});
    })
    .put(developerApi.whitelist, async (c) => {
      demandCode(c);
      const { id } = c.get('caller').record;
      // Changes existing access only: a caller without an entry gets a 404 instead of a new one.
      const access = world.apiAccess.get(id) ?? refuse(404, 'You have no access to the API.');
      const { ips }: Required<ApiAccess> = await c.req.json();
      // Takes nothing but `ips` from the body, so a client can't alter its other settings here.
      const data = { ...access, ips };
      world.apiAccess.set(id, data);
      return c.json({ data });
    })
    .post(developerApi.keys, async (c) => {
      demandCode(c);
      const apiKey = `lmr_${randomBytes(24).toString('hex')}`;
      // Continues after the highest id. Without clients it's 7301 - 1 + 1 = 7301, with 7301 and
      // 7305 it's 7306.
      const id = 7301 + Math.max(-1, ...world.apiClients.map((client) => client.id - 7301)) + 1;
      world.apiClients.push({ id, userRecordId: c.get('caller').record.id, apiKey, status: 'active' });
      return c.json({ id, apiKey });
    })
    .get(developerApi.userKeys, (c) => {
      const { id } = c.get('caller').record;
      const ownClients = world.apiClients.filter(({ userRecordId }) => userRecordId === id);
      // Leaves the key out, so this list never repeats what the creation returned.
      return c.json({ result: ownClients.map(({ apiKey: _, ...client }) => client) });
    })
    .patch(developerApi.keyStatus, (c) => {
      demandCode(c);
      const client = findApiClient(c.req.param('id'), c.get('caller').record.id);
      client.status = client.status === 'active' ? 'inactive' : 'active';
      return c.json({ success: true });
    })
    .delete(developerApi.key, (c) => {
      demandCode(c);
      // An unknown id is refused before `splice` runs, so the index is never -1, which would
      // remove the last client.
      world.apiClients.splice(world.apiClients.indexOf(findApiClient(c.req.param('id'), c.get('caller').record.id)), 1);
      return c.json({ success: true });
    })
    .get(developerApi.certification, (c) => c.json(paged(c, testCases(c.get('caller').record.companyId))))
    .put(developerApi.certification, async (c) => {
      const { companyId } = c.get('caller').record;
      const { apiCertification } = await c.req.json();
      // The setting is stored with each person, so every colleague's record has to change.
      for (const { record } of world.people)
        if (record.companyId === companyId) record.companySettings = { ...record.companySettings, apiCertification };
      return c.json({ success: true });
    })
    .delete(developerApi.testCases, (c) => {
      const cleared = testCases(c.get('caller').record.companyId);
      world.testCases = world.testCases.filter((testCase) => !cleared.includes(testCase));
      return c.json({ success: true });
    });
}
