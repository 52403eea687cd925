/*
 * Checks that the page says everything was submitted only while the list of documents counts as
 * loaded. Each case puts the same list into the store and may then dispatch a reload or a failure
 * before the page is rendered.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import {
  loadOnboardingDocsFailure,
  refreshLocalisedOnboardingDocuments,
  setLocalisedOnboardingDocs,
} from '@app/domain/onboarding/onboarding.v4.action';
import { LocalisedCompanyDocumentsComponent } from './localised-company-documents.component';

/**
 * No title or category is required, so nothing can be missing and the loading state alone decides
 * the text.
 */
const requested = { documentsToSubmit: [{ id: 1 }], requiredDocumentTitles: [], requiredDocumentCategories: [] };

it.each([
  ['says', 'has loaded', []],
  ['does not say', 'loads again', [refreshLocalisedOnboardingDocuments({ companyId: 7 })]],
  ['does not say', 'has failed to load', [loadOnboardingDocsFailure({ failure: {} })]],
])('%s that everything was submitted if the list of documents %s', async (claim, _, actions) => {
  TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  const store = TestBed.inject(Store);
  store.dispatch(setLocalisedOnboardingDocs({ documents: { company: requested, shareholders: [] } }));
  // Dispatched after the list, so that these actions meet a store that was already filled.
  for (const action of actions) store.dispatch(action);
  const fixture = TestBed.createComponent(LocalisedCompanyDocumentsComponent);
  fixture.componentRef.setInput('companyId', '7');
  await fixture.whenStable();
  expect(fixture.nativeElement.textContent.includes('We have everything we need')).toBe(claim === 'says');
});
