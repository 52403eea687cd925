/*
 * Tests `CompanyUnderReview` with the real store and a fake back end, both directly and through
 * the controls and components that use it. Most of the cases concern timing: they start a request,
 * change the record or open another company meanwhile, and then answer the request. Company 1 is
 * opened before each test, as responses about a company that isn't open are dropped. Requests stay
 * pending until a test answers them, so the order of the steps within a test matters.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { getDocumentsState } from '@app/domain/documents/documents.state';
import { EBusinessEntityType } from '@app/domain/onboarding/business.entity.type';
import {
  EOnboardingStatusV4,
  type OnboardingResponse,
  type OnboardingRecord,
} from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { SetApplicantData } from '@app/domain/people/admin.action';
import { layerStub } from '@brio/layer.testing';
import { PanelService } from '@brio/panel.service';
import { CompanyDocumentsComponent } from './company-check/company-documents.component';
import { EditBusinessIdentityComponent } from './company-check/edit-business-identity.component';
import { CompanyUnderReview } from './company.under.review';
import { savedValue } from './saved.value';
import { OwnerCheckComponent } from './ubo-check/owner-check.component';

describe('CompanyUnderReview', () => {
  let review: CompanyUnderReview;
  let backEnd: HttpTestingController;
  // Returns a new object each time. The service compares records by identity to notice that
  // something else was shown, so even equal contents count as a change.
  const record = (companyId: number, name: string): OnboardingRecord => ({
    id: companyId,
    companyId,
    company: { name },
  });
  const open = (companyId: number, name = 'as opened') =>
    TestBed.inject(Store).dispatch(SetApplicantData(record(companyId, name)));
  const name = () => review.record()?.company?.name;
  /** Starts a save, and returns a function that sends its response. */
  const startSave = (companyId: number) => {
    // The promise runs its callback synchronously, so `respond` is assigned before `startSave`
    // returns.
    let respond!: (name: string) => void;
    const sent = new Promise<OnboardingResponse>(
      (resolve) => (respond = (text) => resolve({ onboardingData: record(companyId, text) })),
    );
    // The save starts right here, and so remembers the record that is in the store at this moment.
    const saved = review.save(companyId, () => sent);
    // Sends the response and returns the promise of the save, so awaiting the call waits until the
    // response has been dealt with.
    return (text: string) => (respond(text), saved);
  };
  // The request may be sent only after some pending promises have settled. `expectOne` throws
  // until then, and `waitFor` tries again.
  const respondWithRecord = (current: OnboardingRecord) =>
    vi.waitFor(() => backEnd.expectOne(({ url }) => url.endsWith('/companies/1')).flush({ onboardingData: current }));

  beforeEach(() => {
    // `DialogRef` is stubbed because the edit panel injects it, and no dialog is open here.
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting(), { provide: DialogRef, useValue: layerStub() }],
    });
    review = TestBed.inject(CompanyUnderReview);
    backEnd = TestBed.inject(HttpTestingController);
    open(1);
  });

  it('drops responses about a company that was left, and loads the record again if others came first', async () => {
    // All three saves start from the record as opened.
    const [first, second, third] = [startSave(1), startSave(1), startSave(1)];
    // Nothing else has been shown yet, so this response goes straight to the store.
    await first('first');
    // The record is now the one from the first response, so the second isn't applied. The service
    // loads the record again, and that result has both changes.
    const saved = second('second');
    await respondWithRecord(record(1, 'both'));
    await saved;
    expect(name()).toBe('both');
    // With company 2 open, both the third response and the late change to company 1 must be
    // ignored.
    open(2);
    await third('third');
    review.applyCompanyChanges(1, { name: 'late' });
    expect([review.record()?.companyId, name()]).toEqual([2, 'as opened']);
  });

  describe('a control that saves by itself', () => {
    // `savedValue` needs an injection context. Its arguments select the value from the record,
    // save it, and list what else the decision depends on, here the status.
    const control = (save: (value: string | undefined, companyId: number) => Promise<unknown>) =>
      TestBed.runInInjectionContext(() =>
        savedValue(
          ({ company }) => company?.name,
          save,
          ({ status }) => [status],
        ),
      );

    it('falls back to the current value, and reads back the result after a lost response', async () => {
      // One outcome for each save, taken in order: the first succeeds and the second is refused.
      const results = [() => Promise.resolve(), () => Promise.reject({ status: 400, error: { message: 'No.' } })];
      const name = control(async (value, companyId) => {
        await results.shift()!();
        // Reached only if the save succeeded, so a refused value never gets into the record.
        review.applyCompanyChanges(companyId, { name: value });
      });
      const [accepted, refused] = [name.set('accepted'), name.set('refused')];
      // Both values were set without waiting. The control shows the latest one while the saves are
      // still running.
      expect([name.value(), name.busy()]).toEqual(['refused', true]);
      // Each save first reads the record to check that it is unchanged. The second check comes
      // after the first save, so it has to return "accepted" to pass.
      await respondWithRecord(record(1, 'as opened'));
      await accepted;
      await respondWithRecord(record(1, 'accepted'));
      await refused;
      // The refused value gives way to the last one that was saved, and the message from the
      // response is kept.
      expect([name.value(), name.busy(), name.error()]).toEqual(['accepted', false, 'No.']);

      // Status 0 means that no response arrived, so the change may or may not have been made.
      results.push(() => Promise.reject({ status: 0 }));
      const lost = name.set('lost');
      await respondWithRecord(record(1, 'accepted'));
      await lost;
      // This answers the reload that follows the lost response. It contains the value, which shows
      // that the save did take effect.
      await respondWithRecord(record(1, 'lost'));
      await vi.waitFor(() => expect(name.value()).toBe('lost'));
    });

    // In the first case the name itself differs, and in the second only the status does. Either
    // must stop the save.
    it.each<[string, OnboardingRecord]>([
      ['the value it would replace', record(1, 'of a colleague')],
      ['the status it depends on', { ...record(1, 'as opened'), status: EOnboardingStatusV4.REJECTED }],
    ])('shows %s if a colleague has changed it, and saves nothing', async (_, current) => {
      const save = vi.fn();
      const name = control(save);
      const saving = name.set('mine');
      await respondWithRecord(current);
      // When the check finds a change, the service shows the current record and then loads its
      // documents, so this request has to be answered before `saving` can settle.
      await vi.waitFor(() => backEnd.expectOne(({ url }) => url.endsWith('/documentsToSubmit')).flush(null));
      await saving;
      expect([name.value(), review.record()?.status]).toEqual([current.company?.name, current.status]);
      expect(name.error()).toContain('someone updated this company');
      expect(save).not.toHaveBeenCalled();
    });
  });

  // With `null` the list of requested types counts as not loaded, while a company without any
  // types is a valid, empty answer. The submitted documents must appear in both cases.
  it.each([null, { company: {} }])('shows the current documents if the response is %j', async (response) => {
    const loaded = review.loadDocuments(1);
    // Added while the request is pending. It is shown because the service reads the submitted
    // documents from the record when the response arrives, not when the request is sent.
    review.applyChanges(1, { companyDocuments: [{ id: 7, typeId: 3, link: 'deed.pdf' }] });
    backEnd.expectOne(({ url }) => url.endsWith('/documentsToSubmit')).flush(response);
    await loaded;
    const { documentsV4 } = TestBed.inject(Store).selectSignal(getDocumentsState)();
    expect(documentsV4).toMatchObject([{ id: 7, documentType: 'UPLOADED' }]);
    expect(review.lacksDocumentTypes()).toBe(!response);
  });

  it('does not say that no documents have been requested before the list has loaded', async () => {
    const fixture = TestBed.createComponent(CompanyDocumentsComponent);
    fixture.componentRef.setInput('applicant', review.record());
    const text = () => fixture.nativeElement.textContent;
    await fixture.whenStable();
    // `documentsV4` is still unset, so the skeleton is shown rather than the text.
    expect(text()).not.toContain('No documents');
    void review.loadDocuments(1);
    backEnd.expectOne(({ url }) => url.endsWith('/documentsToSubmit')).flush({ company: {} });
    await vi.waitFor(() => expect(text()).toContain('No documents have been requested.'));
  });

  it('loads the requested documents again after the legal form was corrected', async () => {
    // The save is answered without HTTP, so the only request to expect afterwards is the one for
    // the documents.
    vi.spyOn(TestBed.inject(OnboardingService), 'updateCompanyDetails').mockResolvedValue({
      onboardingData: record(1, 'saved'),
    });
    const fixture = TestBed.createComponent(EditBusinessIdentityComponent);
    fixture.componentRef.setInput('companyId', 1);
    fixture.componentRef.setInput('companyDetails', {});
    // Runs `ngOnInit`, which sets the copy to be edited. It has to come before `change`, or the
    // edit would be overwritten.
    fixture.detectChanges();
    // `change` is protected, and access by a string key lets the test call it.
    fixture.componentInstance['change']({ type: EBusinessEntityType.UNLIMITED_COMPANY });
    await fixture.componentInstance.updateCompanyDetails();
    backEnd.expectOne(({ url }) => url.endsWith('/documentsToSubmit'));
  });

  it('keeps what is decided about an owner while a check is running', async () => {
    // Keeps the component from opening a real panel during the checks.
    vi.spyOn(TestBed.inject(PanelService), 'open').mockReturnValue(undefined as never);
    const owner = { id: 4 };
    const decided = {
      ...owner,
      amlCheck: { matchesSanctionEntries: true },
      fraudCheck: { nationalDBStatus: 'REJECT' as const },
    };
    const fixture = TestBed.createComponent(OwnerCheckComponent);
    fixture.componentRef.setInput('applicant', review.record());
    fixture.componentRef.setInput('shareholder', owner);
    for (const check of ['runAMLCheck', 'runFraudCheck'] as const) {
      // Resets the owner, so that the second check doesn't start with the decision left by the
      // first.
      review.applyChanges(1, { shareholders: [owner] });
      const checked = fixture.componentInstance[check]();
      // The decision arrives while the check is still waiting for its response.
      review.applyChanges(1, { shareholders: [decided] });
      backEnd.expectOne(({ method }) => method === 'POST').flush({ amlCheck: {}, fraudCheck: {} });
      await checked;
      // The response had empty check results. Had they replaced the owner's, the sanction match
      // and the rejection would be gone.
      expect(review.record()?.shareholders).toEqual([decided]);
    }
  });
});
