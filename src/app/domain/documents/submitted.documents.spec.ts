/*
 * Checks which rejected documents still need a replacement, with and without requirements.
 */
import { EDocumentStatus } from './document';
import { documentsToReplace } from './submitted.documents';

it('asks to replace a rejected document until an alternative has been submitted or it is no longer requested', () => {
  const rejected = { typeId: 1, status: EDocumentStatus.DISAPPROVED };
  // Without requirements only the same type replaces a document, so type 2 doesn't help.
  expect(documentsToReplace([rejected, { typeId: 2 }])).toEqual([rejected]);
  expect(documentsToReplace([rejected, { typeId: 1, status: EDocumentStatus.PENDING }])).toEqual([]);
  const oneOf = { recommendations: [{ id: 1 }, { id: 2 }] };
  // Neither recommendation is required, so type 2 alone meets the requirement.
  expect(documentsToReplace([rejected, { typeId: 2 }], [oneOf])).toEqual([]);
  expect(documentsToReplace([rejected, { typeId: 3 }], [oneOf])).toEqual([rejected]);
  expect(documentsToReplace([rejected], [{ id: 3 }])).toEqual([]);
});
