import { Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';

import type { World } from '../world';
import { companyTypes } from '../world/documents';
import { type Signed, refuse } from './caller';
import { byId } from './paged';

const { documents } = endpoints;

/** What can be done with the documents of the company checks, with a session or with the token of a link. */
function operations(world: World) {
  const known = (id: string | number) => byId(world.kycDocuments, id) ?? refuse(404, 'There is no such document.');
  const stored = ({ key }: { key: string }) => ({
    link: key,
    status: 'pending' as const,
    createdAt: new Date().toISOString(),
  });
  return {
    add(userRecordId: number, file: { key: string; documentType: number; country: string; shareholderId?: number }) {
      const documentType =
        byId(companyTypes, file.documentType) ?? refuse(422, 'Choose what kind of document this is.');
      const { country, shareholderId } = file;
      const id = 1101 + world.kycDocuments.length;
      const document = { id, userRecordId, shareholderId, country, documentType, ...stored(file) };
      world.kycDocuments.push(document);
      return { document };
    },
    replace: (id: string, file: { key: string; country: string }) => ({
      document: Object.assign(known(id), { country: file.country }, stored(file)),
    }),
    link: (id: string | number) => ({ link: `/files/${known(id).link}` }),
  };
}

/** For people who came by a link; their token is the reference of a user. */
export function kycLinkRoutes(world: World) {
  const { add, replace, link } = operations(world);
  const userOf = (token: string) =>
    world.people.find(({ record }) => record.reference === token)?.record ??
    refuse(410, 'This link has expired. Please ask for a new one.');

  return new Hono()
    .post('/profile/:token/kyc', async (c) => c.json(add(userOf(c.req.param('token')).id, await c.req.json()), 201))
    .put(documents.withoutLogin, async (c) => {
      userOf(c.req.param('token'));
      return c.json(replace(c.req.param('id'), await c.req.json()));
    })
    .post(documents.linkDownload, async (c) => {
      userOf(c.req.param('token'));
      return c.json(link((await c.req.json()).id));
    });
}

export function kycRoutes(world: World) {
  const { add, replace, link } = operations(world);
  return new Hono<Signed>()
    .post(documents.all, async (c) => c.json(add(c.get('caller').record.id, await c.req.json()), 201))
    .put(documents.one, async (c) => c.json(replace(c.req.param('id'), await c.req.json())))
    .post('/profile/kyc/generate-download-link', async (c) => {
      const { id, token, type } = await c.req.json();
      return c.json(type === 'kyc' ? link(id) : { link: token ? `/files/${token}` : null });
    })
    .get(documents.ofShareholder, (c) => {
      const { userRecordId, shareholderId } = c.req.param();
      const own = world.kycDocuments.filter((one) => `${one.userRecordId}` === userRecordId);
      return c.json({ documents: own.filter((one) => `${one.shareholderId}` === shareholderId) });
    });
}
