/*
 * Checks that the address step reports something missing exactly when the proof of address is a
 * required category. The documents are put straight into the store instead of coming from a
 * server, and the result is read from the `BrioNeededComponent` that wraps the list. Nothing is
 * uploaded in either case.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { Store } from '@ngrx/store';

import { EDocumentCategoriesV4 } from '@app/domain/documents/document.category';
import { setLocalisedOnboardingDocs } from '@app/domain/onboarding/onboarding.v4.action';
import { BrioNeededComponent } from '@brio/needed.component';
import { ShareholderProofOfAddressComponent } from './shareholder-proof-of-address.component';

// Each row holds the word for the test's title, the required categories and the expected value of
// `missing`.
it.each([
  ['required', [EDocumentCategoriesV4.PROOF_OF_RESIDENTIAL_ADDRESS], true],
  ['optional', [], false],
])('the owner can’t continue without a proof of address if it is %s', async (_, requiredCategories, isMissing) => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const fixture = TestBed.createComponent(ShareholderProofOfAddressComponent);
  fixture.componentRef.setInput('shareholderData', { companyId: 7, shareholder: { id: 1 } });
  fixture.componentRef.setInput('token', 'link');
  // Lets the component start its own load first, so that the documents dispatched below come after
  // it.
  await fixture.whenStable();
  const bill = { id: 5, title: 'Utility bill', category: EDocumentCategoriesV4.PROOF_OF_RESIDENTIAL_ADDRESS };
  // The id has to match the shareholder of the input, or the selector finds no documents for them.
  // No titles are required, so the category alone decides the outcome.
  const owner = { shareholderId: 1, documentsToSubmit: [bill], requiredDocumentTitles: [] };
  // The payload holds only what this test needs; `as never` lets it pass the type of the full one.
  TestBed.inject(Store).dispatch(
    setLocalisedOnboardingDocs({
      documents: { shareholders: [{ ...owner, requiredDocumentCategories: requiredCategories }] },
    } as never),
  );
  await fixture.whenStable();
  const list: BrioNeededComponent = fixture.debugElement.query(By.directive(BrioNeededComponent)).componentInstance;
  // `missing` is bound to the negation of `canContinue`, so false also proves that the list counts
  // as loaded.
  expect(list.missing()).toBe(isMissing);
});
