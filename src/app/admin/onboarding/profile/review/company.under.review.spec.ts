import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { getDocumentsState } from '@app/domain/documents/documents.state';
import type { OnboardingAnswer, OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { SetApplicantData } from '@app/domain/people/admin.action';
import { CompanyUnderReview } from './company.under.review';
import { savedValue } from './saved.value';

describe('CompanyUnderReview', () => {
  let review: CompanyUnderReview;
  let backEnd: HttpTestingController;
  const record = (companyId: number, name: string): OnboardingRecord => ({
    id: companyId,
    companyId,
    company: { name },
  });
  const open = (companyId: number, name = 'as opened') =>
    TestBed.inject(Store).dispatch(SetApplicantData(record(companyId, name)));
  const name = () => review.record()?.company?.name;
  /** A request that the test answers when it likes. */
  const request = (companyId: number) => {
    let answer!: (name: string) => void;
    const sent = new Promise<OnboardingAnswer>(
      (resolve) => (answer = (text) => resolve({ onboardingData: record(companyId, text) })),
    );
    const saved = review.save(companyId, () => sent);
    return (text: string) => (answer(text), saved);
  };

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    review = TestBed.inject(CompanyUnderReview);
    backEnd = TestBed.inject(HttpTestingController);
    open(1);
  });

  it('drops what is answered about a company that was left, and what is older than the screen', async () => {
    const [first, second, third] = [request(1), request(1), request(1)];
    await second('second');
    await first('first');
    expect(name()).toBe('second');
    open(2);
    await third('third');
    review.changeCompany(1, { name: 'late' });
    expect([review.record()?.companyId, name()]).toEqual([2, 'as opened']);
  });

  it('lets a control fall back to what holds, and reads back what a lost answer has done', async () => {
    const answers = [() => Promise.resolve(), () => Promise.reject({ status: 400, error: { message: 'No.' } })];
    const control = TestBed.runInInjectionContext(() =>
      savedValue(
        computed(() => name()),
        async (value, companyId) => {
          await answers.shift()!();
          review.changeCompany(companyId, { name: value });
        },
      ),
    );
    const [accepted, refused] = [control.set('accepted'), control.set('refused')];
    expect([control.value(), control.busy()]).toEqual(['refused', true]);
    await Promise.all([accepted, refused]);
    expect([control.value(), control.busy(), control.refusal()]).toEqual(['accepted', false, 'No.']);

    answers.push(() => Promise.reject({ status: 0 }));
    await control.set('lost');
    backEnd.expectOne(({ url }) => url.endsWith('/companies/1')).flush({ onboardingData: record(1, 'lost') });
    await vi.waitFor(() => expect(control.value()).toBe('lost'));
  });

  it.each([null, { company: {} }])('keeps the papers of the record where what is asked for is %j', async (answer) => {
    const papers = { ...record(1, 'as opened'), companyDocuments: [{ id: 7, typeId: 3, link: 'deed.pdf' }] };
    const loaded = review.loadDocuments(papers as OnboardingRecord);
    backEnd.expectOne(({ url }) => url.endsWith('/documentsToSubmit')).flush(answer);
    await loaded;
    const { documentsV4 } = TestBed.inject(Store).selectSignal(getDocumentsState)();
    expect(documentsV4).toMatchObject([{ id: 7, documentType: 'HANDED IN' }]);
    expect(review.lacksDocumentTypes()).toBe(!answer);
  });
});
