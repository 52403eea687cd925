/*
 * Checks that leaving the owners step waits for a switch change that is still being saved. The
 * step is rendered with one owner from the store, the switch and then the submit button are
 * clicked, and the held POST request is answered with 200 or 500. The sections that the step emits
 * show whether it moved on.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { EShareholderStatus } from '@app/domain/onboarding/onboarding.record';
import { setOnboardingData } from '@app/domain/onboarding/onboarding.v4.action';
import { OnboardingShareholderInformationComponent } from './shareholder-information.component';

const owner = { id: 4, firstName: 'Ada', isControllingOfficer: true, status: EShareholderStatus.ACTIVE };

it.each([
  ['moves on once a switch is saved', 200, ['shareholder_verification']],
  ['stays if a switch could not be saved', 500, []],
])('%s', async (_, status, expected) => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting(), onceOnlyStub] });
  TestBed.inject(Store).dispatch(setOnboardingData({ onboardingData: { shareholders: [owner] } as never }));
  const fixture = TestBed.createComponent(OnboardingShareholderInformationComponent);
  const sections: string[] = [];
  fixture.componentInstance.onChangeState.subscribe(({ item }) => sections.push(item));
  await fixture.whenStable();
  const element: HTMLElement = fixture.nativeElement;

  element.querySelector<HTMLElement>('[role=switch]')!.click();
  element.querySelector<HTMLElement>('button[type=submit]')!.click();
  await fixture.whenStable();
  // The POST has no answer yet, so the step may not have emitted a section.
  expect(sections).toEqual([]);
  TestBed.inject(HttpTestingController)
    .expectOne(({ method }) => method === 'POST')
    .flush({ onboardingData: {} }, { status, statusText: '' });
  // Without this wait, the empty list expected after a 500 would match before the step has dealt
  // with the answer.
  await vi.waitFor(() => expect(element.querySelector('button[type=submit][aria-busy]')).toBeNull());
  expect(sections).toEqual(expected);
});
