/*
 * Serves files, signed upload links and the documents attached to payments. An upload takes two
 * steps: `uploadRoutes` notes the file's details and hands out a key, then `fileRoutes` stores the
 * content sent to that key and returns it on a later download. `documentRoutes` keeps the records
 * about documents, which point to a payment by its reference and to a company through the person
 * in `userRecordId`. Recipients aren't stored with a document but are found through its payment.
 */
import type { HttpBindings } from '@hono/node-server';
import { Hono } from 'hono';
import { randomUUID } from 'node:crypto';

import type { SupportingDocument } from '../../src/app/domain/documents/document';
import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import type { Recipient } from '../../src/app/domain/wallets/recipient';

import type { World } from '../world';
import { pdf } from '../world/pdf';
import { legacyDocumentTypes, onboardingDocumentTypes, purposes } from '../world/documents';
import type { StoredOrder } from '../world/transfers';
import { refuse } from '../refuse';
import { type WithCaller, isOperator } from './caller';
import { cardPage, payByCard } from './card-page';
import { byId, paged } from './paged';
import { buyInShop, shop } from './shop';

const { documents } = endpoints;

/** File storage: the same signed link uploads and downloads a file. */
export function fileRoutes(world: World) {
  // The fixed paths must stay above `/:key`. Hono tries handlers in the order of their
  // registration, so `/:key` would otherwise answer for `/shop` and `/card-payment` as if they
  // were files.
  return new Hono<{ Bindings: HttpBindings }>()
    .get('/card-payment', (c) => c.html(cardPage(c.req.query())))
    .post('/card-payment', async (c) => c.json(payByCard(world, await c.req.json())))
    .get('/shop', (c) => c.html(shop))
    .post('/shop', async (c) => c.json(buyInShop(world, await c.req.json())))
    .get('/corporate-cards/:key', (c) =>
      c.body(pdf(`Lumra sandbox: ${c.req.param('key')}`), 200, { 'Content-Type': 'application/pdf' }),
    )
    .put('/:key', async (c) => {
      const type = c.req.header('Content-Type') ?? 'application/octet-stream';
      world.files.set(c.req.param('key'), { type, content: await c.req.arrayBuffer() });
      return c.body(null, 200);
    })
    .get('/:key', (c) => {
      // An uploaded file wins. Without one, a key such as `terms.pdf` gives a generated PDF, and
      // any other key gives the line as plain text, so a download never ends in a 404 here.
      const file = world.files.get(c.req.param('key'));
      // Documents that the platform generates have a single line here.
      const text = `Lumra sandbox: ${c.req.param('key')}`;
      if (!file && text.endsWith('.pdf')) return c.body(pdf(text), 200, { 'Content-Type': 'application/pdf' });
      if (!file) return c.text(text);
      return c.body(file.content, 200, { 'Content-Type': file.type });
    });
}

/** Document types and signed links for files, also for people who came by a link instead of signing in. */
export function uploadRoutes({ fileDetails }: World) {
  // Takes the `fileDetails` map out of the world once, so that map has to be changed in place and
  // not replaced.
  return new Hono()
    .get(documents.types, (c) => {
      // Has three outcomes: `true` lists the purposes, any other text such as `false` lists the
      // onboarding types, and a missing parameter lists the legacy types.
      const isPurpose = c.req.query('isPurpose');
      if (isPurpose === 'true') return c.json({ documentTypes: purposes });
      return c.json({ documentTypes: isPurpose ? onboardingDocumentTypes : legacyDocumentTypes });
    })
    .on('POST', [documents.uploadLink, agreedEndpoints.documents.uploadLink], async (c) => {
      const { fileName, fileType, size } = await c.req.json();
      // The UUID keeps files of the same name apart. Each run of characters other than letters,
      // digits, underscores and dots becomes one hyphen, so `My invoice (2).pdf` ends up as
      // `My-invoice-2-.pdf` and fits into a path as a single segment.
      const key = `${randomUUID()}-${fileName.replace(/[^\w.]+/g, '-')}`;
      fileDetails.set(key, { originalFilename: fileName, mimeType: fileType, size });
      return c.json({ key, link: `/files/${key}` });
    });
}

/** Documents attached to payments, and the terms of business. */
export function documentRoutes(world: World) {
  const save = (document: Omit<SupportingDocument, 'id'>) => {
    // The id and the date come after the spread, so they override whatever a body contains. With
    // three documents stored, the next id is 1204. The ids stay unique only while documents are
    // never removed from the list.
    const saved = {
      ...document,
      id: 1201 + world.documents.length,
      createdAt: new Date().toISOString(),
    };
    world.documents.push(saved);
    return saved;
  };
  const findDocument = (id: string) => byId(world.documents, id) ?? refuse(404, 'There is no such document.');

  const companyOf = (userId?: number) => world.people.find(({ record }) => record.id === userId)?.record.companyId;
  // Joins both lists on each call, so that new payments are found. Requests come first and win if
  // an order has the same id or reference.
  const payments = () => [...world.money.requests, ...world.money.orders];
  // A request holds its recipient in `account`, an order in `depositAccount`. The result is
  // undefined if no payment has the reference.
  const recipientOf = (reference?: string) => {
    const payment = payments().find((candidate) => candidate.reference === reference);
    return payment && ('account' in payment ? payment.account : (payment as StoredOrder).depositAccount);
  };
  // Returns text even without an account, so callers may split it but must check for the account
  // themselves.
  const nameOf = (account?: Recipient | null) =>
    account?.beneficiaryCompanyName ?? `${account?.beneficiaryFirstName} ${account?.beneficiaryLastName}`;

  return new Hono<WithCaller>()
    .get(documents.supporting, (c) => {
      // A given `reference` wins over `entityId`, which is only looked up without one. If neither
      // leads to a reference, the filter below goes by `userRecordId`, or by nothing but the
      // company and the source.
      const { entityId, reference = payments().find(({ id }) => `${id}` === entityId)?.reference } = c.req.query();
      const { userRecordId, source } = c.req.query();
      // Clients see only documents of people in their own company, operators those of everyone.
      // The source `INTERCOM` selects the chat documents, any other source all the rest, and no
      // source both.
      const matching = world.documents.filter(
        (document) =>
          (isOperator(c) || companyOf(document.userRecordId) === c.get('caller').record.companyId) &&
          (reference
            ? document.reference === reference
            : !userRecordId || `${document.userRecordId}` === userRecordId) &&
          // Documents that clients sent by chat are listed separately from those attached to payments.
          (!source || (document.source === 'INTERCOM') === (source === 'INTERCOM')),
      );
      return c.json(paged(c, matching));
    })
    .post(documents.purpose, async (c) => c.json({ document: save(await c.req.json()) }, 201))
    .get(documents.favourites, (c) =>
      c.json(
        paged(
          c,
          world.documents.filter(
            ({ isFavorite, reference }) =>
              isFavorite && (recipientOf(reference)?.reference ?? '') === (c.req.query('reference') ?? ''),
          ),
        ),
      ),
    )
    .get(documents.ofRecipients, (c) => {
      const { entityReference, isExactMatch, includeOtherCompany } = c.req.query();
      const recipient = recipientOf(entityReference);
      // Without a recipient this word means nothing, but the filter below then rejects every
      // document before using it.
      const [firstWord] = nameOf(recipient).split(' ');
      // The sandbox doesn't look for documents of other companies.
      if (includeOtherCompany === 'true') return c.json(paged(c, []));
      // An exact match finds documents for the same recipient. Otherwise it finds similar names:
      // for `Acme Trading` the first word is `Acme`, so documents for `Acme Foods` match, while
      // those for `Acme Trading` itself are left out.
      const matching = world.documents.filter(({ reference }) => {
        const other = recipientOf(reference);
        if (!recipient || !other) return false;
        return isExactMatch === 'true'
          ? other.id === recipient.id
          : other.id !== recipient.id && nameOf(other).includes(firstWord);
      });
      return c.json(paged(c, matching));
    })
    .put(documents.favourite, async (c) => {
      // The document is looked up first, so an unknown id is refused before the body is read.
      // `Object.assign` copies every field that it gets, and the table in `fields.ts` lists only
      // `isFavorite` for this route.
      Object.assign(findDocument(c.req.param('id')), await c.req.json());
      return c.json({ success: true });
    })
    .get(documents.terms, (c) =>
      c.json({
        result:
          c.req.param('action') === 'display'
            ? { attachment: { attachmentContent: terms } }
            : { Payload: '"/files/terms.pdf"' },
      }),
    );
}

/**
 * Handlers read this only when a request arrives, so it may stand below them. The action `display`
 * returns it as HTML, any other action a link to a PDF.
 */
const terms = `
  <h1>Terms of business</h1>
  <p>These terms apply between Lumra and the business that uses its platform.</p>
  <h2>1. Your account</h2>
  <p>You name the people who may act for you, and keep their sign-in details safe.</p>
  <h2>2. Payments</h2>
  <p>A payment starts once you have confirmed it with a one-time code. We refuse a payment when:</p>
  <ul><li>the wallet doesn't hold enough money,</li><li>the recipient has not been approved, or</li><li>the law forbids it.</li></ul>
  <h2>3. Fees</h2>
  <p>The spread is included in the rate. Your <a href="/platform/subscriptions">plan</a> lists every other fee.</p>`;
