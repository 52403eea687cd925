/*
 * Tests how requested documents are translated for the upload screens, and how the onboarding
 * store behaves from action to selector. The translation is called directly as a plain function.
 * The store tests dispatch actions and read the outcome through the selectors, so reducer, effects
 * and selectors are exercised together. HTTP requests go to a testing controller, which lets a
 * test decide when and how each one is answered.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { LoaderService } from '@app/core/notices/loader.service';
import { getTranslatedLocalisedDocs } from './localised.documents';
import { EOnboardingState, type OnboardingRecord } from './onboarding.record';
// The effects load this service lazily on the first request. Importing it here makes it available at once.
import './onboarding.service';
import { EQuestionType } from './onboarding.question';
import * as actions from './onboarding.v4.action';
import { OnboardingV4Effects } from './onboarding.v4.effects';
import * as selectors from './onboarding.v4.selector';

/**
 * Without a `minimum` the field is present but undefined, like a type for which the back end
 * states no number.
 */
const documentType = (id: number, title: string, category: string, minimum?: number) => ({
  id,
  title,
  category,
  minimum,
});
/**
 * Documents are marked as required by title only; the list of required categories stays empty in
 * these tests.
 */
const requestedDocuments = (documentsToSubmit: ReturnType<typeof documentType>[], required: string[] = []) => ({
  documentsToSubmit,
  requiredDocumentTitles: required,
  requiredDocumentCategories: [],
});
/**
 * Wraps the fields in the payload that the record actions take. The ids are fixed, so records made
 * in successive steps belong to the same company.
 */
const record = (fields: Partial<OnboardingRecord>) => ({ onboardingData: { id: 1, companyId: 7, ...fields } });

describe('documents to submit', () => {
  const translate = (company: ReturnType<typeof requestedDocuments>) =>
    getTranslatedLocalisedDocs({ documents: { company } }).localisedDocuments.company.documents;

  // The input is deliberately out of order: 'Others' comes before 'Lease', and the optional photo
  // before the required website.
  it('are sorted: single documents before categories, and in each category required ones first and "Others" last', () => {
    const documents = translate(
      requestedDocuments(
        [
          documentType(1, 'Photo of the shop', 'SUPPORTING DOCUMENTS'),
          documentType(2, 'Register', 'BUSINESS DOCUMENTS', 3),
          documentType(3, 'Others', 'PROOF OF BUSINESS ADDRESS'),
          documentType(4, 'Lease', 'PROOF OF BUSINESS ADDRESS'),
          documentType(5, 'Website', 'SUPPORTING DOCUMENTS', 0),
        ],
        ['Website'],
      ),
    );
    // Five types become three entries. 'Register' stands alone under its own title, while the
    // other four are grouped under their two categories. A category is required as soon as one of
    // its documents is, here because of 'Website'.
    expect(documents.map(({ name, required }) => [name, required])).toEqual([
      ['Register', false],
      ['PROOF OF BUSINESS ADDRESS', false],
      ['SUPPORTING DOCUMENTS', true],
    ]);
    // For a single document the requested number is both the least and the most that can be
    // uploaded.
    expect(documents[0]).toMatchObject({ minimum: 3, maximum: 3 });
    expect(documents[1].recommendations.map(({ name }) => name)).toEqual(['Lease', 'Others']);
    // 'Website' was given a minimum of 0, but a required document needs at least one file, so 1 is
    // expected.
    expect(documents[2].recommendations).toMatchObject([
      { name: 'Website', minimum: 1 },
      { name: 'Photo of the shop' },
    ]);
  });

  it('are empty for a response without lists', () => {
    expect(getTranslatedLocalisedDocs({ documents: {} }).localisedDocuments).toEqual({
      company: { documents: [] },
      shareholders: [],
    });
  });
});

describe('onboarding store', () => {
  let store: Store;
  let http: HttpTestingController;
  // Reads the value at the moment of the call. Call it again after a dispatch instead of keeping
  // an earlier result.
  const read = <T>(selector: (state: object) => T) => store.selectSignal(selector)();

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideEffects(OnboardingV4Effects)],
    });
    store = TestBed.inject(Store);
    http = TestBed.inject(HttpTestingController);
  });

  it('merges updates into the stored record, and replaces it when a record is set', () => {
    store.dispatch(actions.setOnboardingData(record({ company: { name: 'Mossgate' }, selectedProducts: [] })));
    // This update doesn't mention the company, so the name checked next can only come from the
    // first record.
    store.dispatch(actions.updateOnboardingData(record({ subscription: { planId: 'grow' } })));
    expect(read(selectors.getOnboardingCompany)).toEqual({ name: 'Mossgate' });
    expect(read(selectors.getOnboardingSubscription)).toEqual({ planId: 'grow' });
    // Setting a record without a company must remove the old one; otherwise details of a previous
    // record would remain.
    store.dispatch(actions.setOnboardingData(record({})));
    expect(read(selectors.getOnboardingCompany)).toBeUndefined();
  });

  it('gives the reason why a company cannot be taken on, until the details concerned are removed', () => {
    const { COMPANY_COUNTRY, COMPANY_INDUSTRY, SHAREHOLDER_COUNTRY } = selectors.EOffboardReason;
    // Taken from the computed list, so the test doesn't depend on the score of one particular
    // country.
    const [country] = selectors.unsupportedCountries;
    const shareholders = [
      { id: 1, address: { country, city: 'A' } },
      { id: 2, address: { country: 'Ghana' } },
    ];
    // All three reasons apply at once. Each step below removes the one reported, which reveals the
    // next and so proves their order.
    store.dispatch(actions.setOnboardingData(record({ company: { country, subCategory: 'Gambling' }, shareholders })));
    // A function, because the reason has to be read afresh after each dispatch.
    const reason = () => read(selectors.markForOffboarding).reason;
    expect(reason()).toBe(COMPANY_COUNTRY);
    store.dispatch(actions.unsetOnboardingCountry());
    expect(reason()).toBe(COMPANY_INDUSTRY);
    store.dispatch(actions.unsetOnboardingIndustry());
    expect(reason()).toBe(SHAREHOLDER_COUNTRY);
    store.dispatch(actions.unsetShareholderCountry({ countries: selectors.unsupportedCountries }));
    expect(read(selectors.markForOffboarding)).toEqual({ offboard: false, reason: null });
    // Only the first owner loses the country; the one in Ghana keeps it, since Ghana isn't among
    // the countries passed to the action.
    expect(read(selectors.getOnboardingShareholders).map(({ address }) => address?.country)).toEqual([
      undefined,
      'Ghana',
    ]);
  });

  // The cases cover a retired answer, a current one, an unknown one, and a different question
  // whose answer stays as it is, whether present or absent.
  it.each([
    [selectors.SEND_VOLUME_QUESTION, '$250K - $500K', '$50K to $499.9K'],
    [selectors.SEND_VOLUME_QUESTION, 'More than $500K', 'More than $500K'],
    [selectors.RECEIVE_VOLUME_QUESTION, 'Much', null],
    ['What do you sell?', '$250K - $500K', '$250K - $500K'],
    ['What do you sell?', undefined, undefined],
  ])('reads the answer to "%s" %s as %s', (title, saved, answer) => {
    const question = { id: 4, title, type: EQuestionType.TEXT };
    store.dispatch(actions.setOnboardingQuestions({ items: [question] }));
    // The question's id is the number 4 and the answer refers to '4', so the case also shows that
    // ids match across types.
    store.dispatch(
      actions.setOnboardingData(record({ riskAssessment: saved ? [{ questionId: '4', answer: saved }] : [] })),
    );
    expect(read(selectors.getOnboardingQuestionAnswer)).toEqual([{ ...question, answer }]);
  });

  it('cancels the previous request, recovers from a failure, and always clears the busy flag', async () => {
    const loader = TestBed.inject(LoaderService);
    // The spies are set before the first dispatch so that they count every call; the methods
    // themselves still run.
    const [setBusy, unsetBusy] = [vi.spyOn(loader, 'setBusy'), vi.spyOn(loader, 'unsetBusy')];
    // The request isn't sent synchronously, because the effects load their service first.
    // `expectOne` throws until the request exists, and `waitFor` keeps trying until it succeeds.
    const requestFor = (companyId: number) =>
      vi.waitFor(() => http.expectOne(({ url }) => url.endsWith(`/companies/${companyId}/documentsToSubmit`)));
    const names = () => read(selectors.getLocalisedCompanyDocument).map(({ name }) => name);

    store.dispatch(actions.loadLocalisedOnboardingDocuments({ companyId: 7 }));
    const first = await requestFor(7);
    // A refresh for another company while the first request is still open must cancel that one, or
    // a late answer could overwrite the newer documents.
    store.dispatch(actions.refreshLocalisedOnboardingDocuments({ companyId: 8 }));
    const second = await requestFor(8);
    expect(first.cancelled).toBe(true);
    second.flush({ message: 'Down' }, { status: 500, statusText: 'Down' });
    expect(read(selectors.getOnboardingLoading).documents).toBe('failed');

    // Loading again after the failure shows that the error didn't end the effect's stream, which
    // would leave later actions without a response.
    store.dispatch(actions.loadLocalisedOnboardingDocuments({ companyId: 8 }));
    (await requestFor(8)).flush({ company: requestedDocuments([documentType(1, 'Lease', '')]), shareholders: [] });
    expect(names()).toEqual(['Lease']);
    // Equal counts mean that the cancelled and the failed request cleared the flag too, not just
    // the successful one.
    expect(unsetBusy).toHaveBeenCalledTimes(setBusy.mock.calls.length);
  });

  it('knows when all required documents have been submitted', () => {
    // Only 'Register' is required, so the missing 'Menu' must not affect the result.
    const company = requestedDocuments([documentType(1, 'Register', ''), documentType(2, 'Menu', '')], ['Register']);
    store.dispatch(actions.setLocalisedOnboardingDocs({ documents: { company, shareholders: [] } }));
    expect(read(selectors.uploadedAllRequiredDocuments)).toBe(false);
    // The document is linked to 'Register' by `typeId` 1; its own id, 9, plays no part in the
    // match.
    store.dispatch(actions.updateOnboardingData(record({ companyDocuments: [{ id: 9, typeId: 1, link: 'a' }] })));
    expect(read(selectors.uploadedAllRequiredDocuments)).toBe(true);
  });

  it('starts with six untouched sections', () => {
    // Nothing has been dispatched, so this is the default progress from the initial state.
    const progress = read(selectors.getOnboardingProgress);
    expect(progress).toHaveLength(6);
    expect(progress[0]).toMatchObject({ state: EOnboardingState.SIGNUP_VERIFICATION, percentageCompleted: 0 });
  });
});
