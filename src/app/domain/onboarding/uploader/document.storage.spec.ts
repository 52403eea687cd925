/*
 * Starts two additions at once and checks that the second is sent after the first is answered,
 * both for a company and for an owner with a verification link. Each response lists the documents
 * stored so far, and the signal has to end with both.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { EPostActionRq } from '@app/domain/onboarding/onboarding.record';
import { type DocumentStorage, documentStorage } from './document.storage';

it.each<[string, string, (storage: ReturnType<typeof documentStorage>) => DocumentStorage]>([
  ['a company', 'POST', (storage) => storage.ofCompany(7)],
  ['an owner without a session', 'PATCH', (storage) => storage.forVerificationLink('token', 4)],
])('stores documents of %s one after the other, so that no response lacks one', async (_, method, open) => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting(), onceOnlyStub] });
  const storage = TestBed.runInInjectionContext(() => open(documentStorage()));
  const changes = [1, 2].map((id) => storage.change({ action: EPostActionRq.ADD, data: { id } }));
  for (const documents of [[{ id: 1 }], [{ id: 1 }, { id: 2 }]]) {
    // Requests go out asynchronously, hence the wait. `expectOne` throws if two requests match, so
    // sending both in parallel fails here.
    const request = await vi.waitFor(() =>
      TestBed.inject(HttpTestingController).expectOne((sent) => sent.method === method),
    );
    // One body holds the fields of both response shapes, so it serves either case.
    request.flush({
      onboardingData: { companyDocuments: documents },
      shareholderData: { shareholder: { verification: { documents } } },
    });
  }
  await Promise.all(changes);
  expect(storage.documents()).toEqual([{ id: 1 }, { id: 2 }]);
});
