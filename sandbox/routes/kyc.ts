/*
 * Lets people add, replace and download documents for company checks, either signed in or with the
 * token of a link. Both sets of routes share the same operations on world.kycDocuments, so a
 * document added by link also shows up for signed-in users of that company. They differ in how
 * they find the user: by the token, or from the caller's session. Signed-in routes reach an
 * existing document through its user's company, and check that company before they touch the
 * document.
 */
import { type Context, Hono } from 'hono';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';

import type { World } from '../world';
import { legacyDocumentTypes } from '../world/documents';
import { refuse } from '../refuse';
import { type WithCaller, demandCompany } from './caller';
import { byId } from './paged';

const { documents } = endpoints;

/** What signed-in users and people with a link can do with the documents for company checks. */
function operations(world: World) {
  const findDocument = (id: string | number) =>
    byId(world.kycDocuments, id) ?? refuse(404, 'There is no such document.');
  // Fields that start afresh with each upload, so a replaced document goes back to pending with a
  // new createdAt.
  const uploadFields = ({ key }: { key: string }) => ({
    link: key,
    status: 'pending' as const,
    createdAt: new Date().toISOString(),
  });
  return {
    add(userRecordId: number, file: { key: string; documentType: number; country: string; shareholderId?: number }) {
      const documentType =
        byId(legacyDocumentTypes, file.documentType) ?? refuse(422, 'Choose what kind of document this is.');
      const { country, shareholderId } = file;
      // Counts up from the length of the list: the first document gets 1101, and with three stored
      // the next gets 1104. This relies on documents never being removed.
      const id = 1101 + world.kycDocuments.length;
      const document = { id, userRecordId, shareholderId, country, documentType, ...uploadFields(file) };
      world.kycDocuments.push(document);
      return { document };
    },
    // Changes the stored record in place. The id, user, shareholder and documentType stay; an
    // unknown id gives a 404 before anything changes.
    replace: (id: string, file: { key: string; country: string }) => ({
      document: Object.assign(findDocument(id), { country: file.country }, uploadFields(file)),
    }),
    link: (id: string | number) => ({ link: `/files/${findDocument(id).link}` }),
  };
}

/** For people who came by a link, whose token is the reference of a user. */
export function kycLinkRoutes(world: World) {
  const { add, replace, link } = operations(world);
  const userOf = (token: string) =>
    world.people.find(({ record }) => record.reference === token)?.record ??
    refuse(410, 'This link has expired. Please ask for a new one.');

  return new Hono()
    .post(agreedEndpoints.documents.withoutLogin, async (c) =>
      c.json(add(userOf(c.req.param('token')).id, await c.req.json()), 201),
    )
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
  // Ids come as numbers from records and as strings from paths, so both sides are compared as
  // text. An unknown user gives undefined.
  const companyOf = (userId?: string | number) =>
    world.people.find(({ record }) => `${record.id}` === `${userId}`)?.record.companyId;
  const demandOwnDocument = (c: Context<WithCaller>, id: string) =>
    demandCompany(c, companyOf(byId(world.kycDocuments, id)?.userRecordId));
  return new Hono<WithCaller>()
    .post(documents.all, async (c) => c.json(add(c.get('caller').record.id, await c.req.json()), 201))
    .put(documents.one, async (c) => {
      demandOwnDocument(c, c.req.param('id'));
      return c.json(replace(c.req.param('id'), await c.req.json()));
    })
    .post(agreedEndpoints.documents.download, async (c) => {
      const { id, token, type } = await c.req.json();
      // Must come before link, which looks a document up by id alone and knows nothing of the
      // caller.
      if (type === 'kyc') demandOwnDocument(c, id);
      return c.json(type === 'kyc' ? link(id) : { link: token ? `/files/${token}` : null });
    })
    .get(documents.ofShareholder, (c) => {
      const { userRecordId, shareholderId } = c.req.param();
      demandCompany(c, companyOf(userRecordId));
      const userDocuments = world.kycDocuments.filter((document) => `${document.userRecordId}` === userRecordId);
      // A document without a shareholder compares as the text 'undefined', so it doesn't match a
      // numeric shareholderId.
      return c.json({ documents: userDocuments.filter((document) => `${document.shareholderId}` === shareholderId) });
    });
}
