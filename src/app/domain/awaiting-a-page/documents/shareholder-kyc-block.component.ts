/*
 * Extends KycBlock with the answers that differ for a shareholder: which documents belong to the
 * block, which categories count and which are still missing. One map of expected categories drives
 * both the category check and the list of missing names, so these two stay in step.
 */
import { Component, computed, input } from '@angular/core';

import { EDocumentCategoriesV4 } from '@app/domain/documents/document.category';
import type { KycDocument } from '@app/domain/documents/document';
import { KycBlock } from './kyc-block';
import { kycBlockParts } from './kyc-block.parts';

/** The categories that every shareholder must submit, with their names for use in a sentence. */
const expectedCategories = new Map<string | undefined, string>([
  [EDocumentCategoriesV4.LEGACY_IDENTITY_DOCUMENT, 'identity document'],
  [EDocumentCategoriesV4.LEGACY_RESIDENTIAL_DOCUMENTS, 'proof of residential address'],
]);

/** The documents of one shareholder. */
@Component({
  selector: 'app-shareholder-kyc-block',
  imports: [kycBlockParts],
  host: { class: 'block' },
  templateUrl: './kyc-block.component.html',
})
export class ShareholderKycBlockComponent extends KycBlock {
  readonly shareholderId = input<number | string>();

  /**
   * Matches the two entries of expectedCategories but isn't derived from them, so a change to the
   * map has to be repeated here.
   */
  protected override readonly requiredKinds = 2;
  protected readonly heading = computed(() => (this.isPersonalMode() ? 'Your documents' : 'Shareholder documents'));

  protected belongsHere(document: KycDocument): boolean {
    return document.shareholderId === this.shareholderId();
  }

  protected expects(category?: string): boolean {
    return expectedCategories.has(category);
  }

  /**
   * Names come out in the order of the map, so the identity document is mentioned before the proof
   * of address.
   */
  protected missingDocuments(): string[] {
    const isMissing = (category?: string) =>
      !this.hasRequiredDoc(this.getDocumentTypesForCategory(category).map(({ id }) => id));
    return [...expectedCategories].filter(([category]) => isMissing(category)).map(([, name]) => name);
  }

  protected listsNewDocuments(): boolean {
    // The double negation turns the id into a yes or no, so an id that isn't set, or is 0, lists
    // nothing.
    return !this.isUserLoggedIn() && !!this.shareholderId();
  }

  protected ownerId(): number | string | undefined {
    return this.shareholderId();
  }
}
