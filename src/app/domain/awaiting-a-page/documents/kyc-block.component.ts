/*
 * Adapts KycBlock to a company's own documents. It accepts whatever documents it's given, expects
 * all categories on offer and names no shareholder as owner. The base class uses these answers to
 * build its list, its warning and its requests.
 */
import { Component, booleanAttribute, computed, input } from '@angular/core';

import { KycBlock } from './kyc-block';
import { kycBlockParts } from './kyc-block.parts';

/** A company's documents for its KYC checks. */
@Component({
  selector: 'app-kyc-block',
  imports: [kycBlockParts],
  host: { class: 'block' },
  templateUrl: './kyc-block.component.html',
})
export class KycBlockComponent extends KycBlock {
  /** Whether the block has a page of its own, which already shows the heading. */
  readonly kybPage = input(false, { transform: booleanAttribute });
  readonly isOnboarding = input(false, { transform: booleanAttribute });

  protected readonly heading = computed(() => {
    if (this.kybPage()) return '';
    return this.isPersonalMode() ? 'Your documents' : 'Company documents';
  });

  /**
   * The type IDs here and in the next two methods pair up with the names in missingDocuments, so
   * the two must change together.
   */
  hasINCDoc(): boolean {
    return this.hasRequiredDoc([1]);
  }

  hasShareholderDoc(): boolean {
    return this.hasRequiredDoc([2]);
  }

  /**
   * One document of any of these four types is enough.
   */
  hasProofOfBusinessAddress(): boolean {
    return this.hasRequiredDoc([6, 7, 8, 9]);
  }

  protected belongsHere(): boolean {
    return true;
  }

  protected expects(): boolean {
    return true;
  }

  /**
   * Submitted documents count whatever their status, so a rejected one isn't named as missing. The
   * empty strings stand for submitted ones and are filtered out.
   */
  protected missingDocuments(): string[] {
    return [
      this.hasINCDoc() ? '' : 'certificate of incorporation',
      this.hasShareholderDoc() ? '' : 'register of shareholders',
      this.hasProofOfBusinessAddress() ? '' : 'proof of business address',
    ].filter(Boolean);
  }

  /**
   * In other cases a new document reaches the list only through the documents input.
   */
  protected listsNewDocuments(): boolean {
    return this.isUserLoggedIn() && this.isOnboarding();
  }

  protected ownerId(): undefined {
    return undefined;
  }
}
