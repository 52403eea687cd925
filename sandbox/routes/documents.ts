import type { HttpBindings } from '@hono/node-server';
import { Hono } from 'hono';
import { randomUUID } from 'node:crypto';

import { endpoints } from '@app/shared/data/endpoints';

import type { World } from '../world';
import { type Signed, refuse } from './caller';
import { byId, paged } from './paged';

const { documents } = endpoints;

/** The store of files: a signed link takes one, and gives it back. */
export function fileRoutes(world: World) {
  return new Hono<{ Bindings: HttpBindings }>()
    .put('/:key', async (c) => {
      const type = c.req.header('Content-Type') ?? 'application/octet-stream';
      world.files.set(c.req.param('key'), { type, content: await c.req.arrayBuffer() });
      return c.body(null, 200);
    })
    .get('/:key', (c) => {
      const file = world.files.get(c.req.param('key'));
      // Papers that the platform itself makes are one line each here.
      if (!file) return c.text(`Lumra sandbox: ${c.req.param('key')}`);
      return c.body(file.content, 200, { 'Content-Type': file.type });
    });
}

/** Documents of a company, and the links to their files. */
export function documentRoutes(world: World) {
  const slot = (name: string) => {
    const key = `${randomUUID()}-${name.replace(/[^\w.]+/g, '-')}`;
    return { key, link: `/files/${key}` };
  };
  const save = (document: object) => {
    const saved = {
      ...document,
      id: 1201 + world.documents.length,
      status: 'PENDING',
      createdAt: new Date().toISOString(),
    };
    world.documents.push(saved);
    return saved;
  };
  const document = (id: string) => byId(world.documents, id) ?? refuse(404, 'There is no such document.');
  const linkOf = (key?: string | null) => ({ link: key ? `/files/${key}` : null });

  return new Hono<Signed>()
    .on('POST', [documents.uploadLink, '/users/generate-upload-link'], async (c) =>
      c.json(slot((await c.req.json()).fileName)),
    )
    .post('/profile/kyc/generate-download-link', async (c) => {
      const { id, token, type } = await c.req.json();
      return c.json(linkOf(type === 'kyc' ? document(id).key : token));
    })
    .get(documents.types, (c) => {
      const isPurpose = c.req.query('isPurpose');
      if (isPurpose === 'true') return c.json({ documentTypes: purposes });
      return c.json({ documentTypes: isPurpose ? onboardingTypes : companyTypes });
    })
    .get(documents.supporting, (c) => c.json(paged(c, world.documents)))
    .post(documents.purpose, async (c) => c.json({ document: save(await c.req.json()) }, 201))
    .get(documents.favourites, (c) =>
      c.json(
        paged(
          c,
          world.documents.filter(({ isFavorite }) => isFavorite),
        ),
      ),
    )
    .get(documents.ofRecipients, (c) => c.json(paged(c, world.documents)))
    .put(documents.favourite, async (c) => {
      Object.assign(document(c.req.param('id')), await c.req.json());
      return c.json({ success: true });
    })
    .get(documents.ofShareholder, (c) =>
      c.json({
        documents: world.documents.filter((one) => `${one.shareholderId}` === c.req.param('shareholderId')),
      }),
    )
    .get(documents.terms, (c) =>
      c.json({
        result:
          c.req.param('action') === 'display'
            ? { attachment: { attachmentContent: '<h1>Terms</h1><p>These are the terms of the sandbox.</p>' } }
            : { Payload: '"/files/terms.pdf"' },
      }),
    )
    .post(documents.all, async (c) => c.json({ document: save(await c.req.json()) }, 201))
    .put(documents.one, async (c) =>
      c.json({ document: Object.assign(document(c.req.param('id')), await c.req.json()) }),
    );
}

const titled = (first: number, category: string, titles: string[]) =>
  titles.map((title, index) => ({ id: first + index, title, category }));

/** What a payment is for. 27 stands for money into one's own wallet. */
const purposes = [
  ...titled(21, 'PAYMENT', [
    'Payment for goods',
    'Payment for services',
    'Salaries',
    'Rent',
    'Taxes',
    'Loan repayment',
  ]),
  { id: 27, title: 'Wallet top-up', category: 'PAYMENT' },
];
const companyTypes = titled(1, 'Business Documents', ['Certificate of incorporation', 'Articles of association']);
const onboardingTypes = titled(11, 'BUSINESS DOCUMENTS', ['Certificate of incorporation', 'Register of shareholders']);
