/*
 * Provides the document types and sample documents of a new world, and records files that clients
 * attach to payments later. Sample company documents refer to their types by numeric id, while
 * supporting documents are tied to a payment by its reference. New attachments join the same list
 * that the samples start, so their ids have to continue above the sample ones.
 */
import type { KycDocument, SupportingDocument } from '../../src/app/domain/documents/document';
import { EDocumentCategoriesV4 } from '../../src/app/domain/documents/document.category';
import type { TransferRequest } from '../../src/app/domain/wallets/transfer.request';

import type { World } from '.';

/**
 * Ids follow from position: with a first id of 21, the seventh title gets 27. Reordering or
 * inserting titles therefore changes the ids that other code refers to.
 */
const createTypes = (firstId: number, category: string, titles: string[]) =>
  titles.map((title, index) => ({ id: firstId + index, title, category }));

/** Purposes of payments. 27 is for money into one's own wallet. */
export const purposes = createTypes(21, 'PAYMENT', [
  'Payment for goods',
  'Payment for services',
  'Salaries',
  'Rent',
  'Taxes',
  'Loan repayment',
  'Wallet top-up',
]);

/**
 * The groups' ids run on without gaps, 1 to 11, so each first id depends on the length of the
 * group before. A third title in the first group would also get id 3, and `createKycDocuments`,
 * which takes the first match, would label the passport with it.
 */
export const legacyDocumentTypes = [
  ...createTypes(1, EDocumentCategoriesV4.LEGACY_BUSINESS_DOCUMENTS, [
    'Certificate of incorporation',
    'Register of shareholders',
  ]),
  ...createTypes(3, EDocumentCategoriesV4.LEGACY_IDENTITY_DOCUMENT, [
    'Passport',
    'Driving licence',
    'National identity card',
  ]),
  ...createTypes(6, EDocumentCategoriesV4.LEGACY_PROOF_OF_BUSINESS_ADDRESS, [
    'Utility bill',
    'Bank statement',
    'Lease',
    'Council tax bill',
  ]),
  ...createTypes(10, EDocumentCategoriesV4.LEGACY_RESIDENTIAL_DOCUMENTS, [
    'Home utility bill',
    'Personal bank statement',
  ]),
];

/**
 * These ids are 11 and 12, but 11 in `legacyDocumentTypes` is a personal bank statement. An id has
 * to be looked up in the list it came from.
 */
export const onboardingDocumentTypes = createTypes(11, 'BUSINESS DOCUMENTS', [
  'Certificate of incorporation',
  'Register of shareholders',
]);

/** Documents of Northgate Trading and one of its shareholders. */
export const createKycDocuments = (): KycDocument[] =>
  (
    [
      [1, 'approved', '2026-06-03', 'incorporation.pdf'],
      [2, 'approved', '2026-06-03', 'shareholders.pdf'],
      [6, 'disapproved', '2026-06-12', 'electricity-january.pdf'],
      [7, 'pending', '2026-12-18', 'statement-november.pdf'],
      [3, 'approved', '2026-06-04', 'passport-okafor.jpg', 5010],
    ] as const
  ).map(([typeId, status, day, key, shareholderId], index) => ({
    id: 1101 + index,
    userRecordId: 101,
    shareholderId,
    status,
    link: key,
    country: 'United Kingdom',
    documentType: legacyDocumentTypes.find(({ id }) => id === typeId),
    createdAt: `${day}T10:24:00.000Z`,
  }));

/**
 * Names repeat every four payouts. The second payout, index 1, gets `delivery-note-4417.pdf`.
 * Sixteen payouts at most use ids 1201 to 1216, which stay below the chat documents' 1291.
 */
const documentNames = ['Invoice', 'Delivery note', 'Contract', 'Invoice'];

/** Documents attached to Northgate's latest payouts, and some sent by chat. */
export const createSupportingDocuments = (requests: TransferRequest[]): SupportingDocument[] => [
  ...requests
    .filter(({ account }) => account)
    .slice(0, 16)
    .map(({ reference, createdAt, account }, index) => ({
      id: 1201 + index,
      url: `${documentNames[index % 4].toLowerCase().replace(' ', '-')}-${4_410 + index * 7}.pdf`,
      name: `${documentNames[index % 4]} of ${account!.beneficiaryCompanyName ?? account!.representativeName}`,
      reference,
      userRecordId: 101,
      source: index % 3 ? 'Purpose of payment' : 'MANUAL',
      isFavorite: index === 2,
      createdAt,
    })),
  ...['Board resolution', 'Letter from the landlord'].map((name, index) => ({
    id: 1291 + index,
    url: `${name.toLowerCase().replaceAll(' ', '-')}.pdf`,
    name,
    userRecordId: 101,
    source: 'INTERCOM',
    createdAt: `2026-1${index + 1}-04T09:30:00.000Z`,
  })),
];

/** Stores the document that a client attached to a payment, for operators to find. */
export function storeDocument(
  world: World,
  payment: { reference: string; companyId?: number },
  key?: string | null,
): void {
  // A payment without an attachment leaves the list as it is.
  if (!key) return;
  // The floor of 1,300 makes the first stored document 1301, and later ones continue from the
  // highest id. A lower-case UUID and hyphen at the start of the key are dropped from the name,
  // while a key without them is kept whole.
  world.documents.unshift({
    id: 1 + Math.max(1_300, ...world.documents.map(({ id }) => Number(id))),
    url: key,
    name: key.replace(/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}-/, ''),
    reference: payment.reference,
    userRecordId: world.people.find(({ record }) => record.companyId === payment.companyId)?.record.id,
    source: 'Purpose of payment',
    createdAt: new Date().toISOString(),
  });
}
