/*
 * Checks that emptying an optional tax ID sends an explicit null instead of leaving the field out
 * of the request.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { OnboardingBusinessDetailsComponent } from './business-details.component';

it('removes an optional tax ID that was emptied', async () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const backEnd = TestBed.inject(HttpTestingController);
  const company = { name: 'Wren', country: 'United Kingdom', taxIdOrEin: '12-3456' };
  const fixture = TestBed.createComponent(OnboardingBusinessDetailsComponent);
  fixture.componentRef.setInput('company', company);
  await fixture.whenStable();
  const step = fixture.componentInstance;
  step['typeForm'].patchValue({ taxIdOrEin: '' });
  // patchValue doesn't make a form dirty, and without a dirty form the save ends before any
  // request.
  step['typeForm'].markAsDirty();
  // Not awaited, as the promise can't settle until the requests below are answered.
  void step.saveTypedInput();
  backEnd.expectOne(({ method }) => method === 'GET').flush({ onboardingData: { company } });
  const { request } = await vi.waitUntil(() => backEnd.match(({ method }) => method === 'POST')[0]);
  expect(request.body.company).toMatchObject({ name: 'Wren', taxIdOrEin: null });
});
