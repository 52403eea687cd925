/*
 * Tests the rules behind the client review as plain functions, without rendering any component. It
 * covers approval, platform access, documents, owners, identity details, risk scores, the
 * questionnaire and the queries of two lists. Fixtures hold just the fields that a rule reads,
 * with casts where the full type would ask for more.
 */
import { EClientStatus } from '@app/core/session/company';
import type { OnboardingDocumentType } from '@app/domain/documents/document';
import { EDocumentStatus } from '@app/domain/documents/document';
import { registerAddress } from '@app/domain/documents/register.address';
import {
  EOnboardingStatusV4,
  EShareholderStatus,
  type OnboardingRecord,
  type OnboardingShareholder,
} from '@app/domain/onboarding/onboarding.record';
import { EShareholderType } from '@app/domain/onboarding/shareholder.type';
import { initialStripFilters, transformParameters } from '../client-accounts/onboarded.client.filter';
import { noFilters, prepareFilterParams } from '../applicants/applicant.query';
import { documentsOf, typesOf } from './documents/documents.of';
import { splitQuestions } from './overview/answered.questions';
import { getPercentage, riskOf } from './risk/risk.breakdown';
import { accessText, approveButtonTooltip, disableApprove } from './status/approval.rules';
import { identityChanges, phoneOf } from './ubo-check/identity.changes';
import { areDocumentsApproved, autoSelectedForOnboarding } from './ubo-check/owner.rules';

/**
 * Fills in the required fields. The given ones are spread last, so a case can override a default,
 * as the legacy risk test does with `version`.
 */
const record = (fields: Partial<OnboardingRecord>): OnboardingRecord => ({
  id: 1,
  companyId: 1,
  version: 'V4',
  ...fields,
});

describe('a client review', () => {
  // Approval takes both checks and a business profile. A rejected client can still be approved,
  // while one already approved can't be approved again. The last row has both checks, so only the
  // profile type blocks it.
  it.each([
    ['both checks', { isCompanyDetailsApproved: true }, true, EOnboardingStatusV4.USER_COMPLETED, false, ''],
    [
      'both checks after a rejection',
      { isCompanyDetailsApproved: true },
      true,
      EOnboardingStatusV4.REJECTED,
      false,
      '',
    ],
    ['both checks after an approval', { isCompanyDetailsApproved: true }, true, EOnboardingStatusV4.APPROVED, true, ''],
    ['only the company check', { isCompanyDetailsApproved: true }, false, undefined, true, /Both Company Check/],
    ['only the UBO check', {}, true, undefined, true, /Both Company Check/],
    [
      'an individual profile',
      { isCompanyDetailsApproved: true, isIndividualProfile: true },
      true,
      undefined,
      true,
      /must be a business profile/,
    ],
  ])('decides whether a client can be approved with %s: %o', (_, company, isUBOCheck, status, isDisabled, tooltip) => {
    const applicant = record({ company, isUBOCheck, status });
    expect(disableApprove(applicant)).toBe(isDisabled);
    expect(approveButtonTooltip(applicant)).toMatch(tooltip);
  });

  // The onboarding status and the company's own state are set separately, because access follows
  // the company: a rejected client that is verified may still use the platform, and an approved
  // one that is blocked may not. The first pattern is anchored at the end, so a qualification
  // added after it would fail.
  it.each([
    [EOnboardingStatusV4.APPROVED, { isKYBDone: true }, /approved and may use the platform\.$/],
    [EOnboardingStatusV4.REJECTED, { isKYBDone: true }, /may use the platform, though it was rejected/],
    [EOnboardingStatusV4.APPROVED, { isKYBDone: false }, /no longer verified/],
    [EOnboardingStatusV4.APPROVED, { isKYBDone: true, status: EClientStatus.BLOCKED }, /has lost its access/],
  ])('states whether a client that is %s, %o may use the platform', (status, company, text) => {
    expect(accessText(record({ status }), { id: 1, ...company })).toMatch(text);
  });

  it('gives each document the category of its type and the ID of its owner', () => {
    const types = typesOf(
      {
        company: { documentsToSubmit: [{ id: 11, category: 'BUSINESS DOCUMENTS', title: 'Certificate' }] },
        shareholders: [{ shareholderId: 7, documentsToSubmit: [{ id: 41, category: 'IDENTIFICATION DOCUMENTS' }] }],
      } as never,
      5,
    );
    // The given company ID, 5, goes only on the company's types, and a shareholder's types carry
    // the shareholder's ID instead. Each type thus has one owner.
    expect(types.map(({ companyId, shareholderId }) => [companyId, shareholderId])).toEqual([
      [5, undefined],
      [undefined, 7],
    ]);
    // Differs from the type's category in letter case, so the result shows which of the two was
    // used.
    const legacyDocType = { category: 'Business Documents', title: 'Old' };
    const documents = documentsOf(
      record({
        companyDocuments: [
          { id: 1, typeId: 11, legacyDocType },
          { id: 2, typeId: 99, legacyDocType },
          { id: 3, typeId: 99 },
        ],
        shareholders: [{ id: 7, verification: { documents: [{ id: 4, typeId: 41 }] } }, { id: 8 }],
      }),
      types as OnboardingDocumentType[],
    );
    // Type 11 is known, so its category wins over the legacy one. Type 99 is unknown and falls
    // back to the legacy category, or to "UPLOADED" where there is none. Shareholder 8 has no
    // verification and adds no documents.
    expect(documents.map(({ documentType, shareholderId }) => [documentType, shareholderId])).toEqual([
      ['BUSINESS DOCUMENTS', undefined],
      ['Business Documents', undefined],
      ['UPLOADED', undefined],
      ['IDENTIFICATION DOCUMENTS', 7],
    ]);
  });

  // The host must match exactly. A longer host that merely starts with the register's name gives
  // undefined, and so does a script link that mentions it. Plain HTTP and a missing scheme both
  // become HTTPS, and a bare file name is no address.
  it.each([
    ['https://documents.register.example/doc/1', 'https://documents.register.example/doc/1'],
    ['http://documents.register.example/doc/1', 'https://documents.register.example/doc/1'],
    ['documents.register.example/doc/1', 'https://documents.register.example/doc/1'],
    ['https://documents.register.example.evil.example/', undefined],
    ['javascript:alert("documents.register.example")', undefined],
    ['4f1c2a-statement.pdf', undefined],
    [null, undefined],
  ])('turns the link %s into the register address %s', (link, address) => expect(registerAddress(link)).toBe(address));

  it('selects owners of a quarter or more, and does not count missing documents as approved', () => {
    const owner = (percentOwnershipInCompany: number, status = EShareholderStatus.ACTIVE) =>
      ({ id: 7, percentOwnershipInCompany, status }) as OnboardingShareholder;
    // The limit is inclusive: 25 is selected and 24.99 is not. The archived owner has 60 percent,
    // so it is the status that excludes it.
    expect([owner(25), owner(24.99), owner(60, EShareholderStatus.ARCHIVED)].map(autoSelectedForOnboarding)).toEqual([
      true,
      false,
      false,
    ]);
    // The document holds its owner's ID as the text "7" while the owner has the number 7, so the
    // approved case below passes only if the comparison allows for that.
    const documentWith = (status: EDocumentStatus) => ({ id: 1, shareholderId: '7', status });
    expect(areDocumentsApproved(owner(1), [])).toBe(false);
    expect(areDocumentsApproved(owner(1), [documentWith(EDocumentStatus.APPROVED)])).toBe(true);
    // One pending document is enough to withhold approval, even beside an approved one.
    expect(
      areDocumentsApproved(owner(1), [documentWith(EDocumentStatus.APPROVED), documentWith(EDocumentStatus.PENDING)]),
    ).toBe(false);
  });

  it('sends the identity details that exist, and no date of birth or phone of a company', () => {
    const person = { id: 7, ownerType: EShareholderType.INDIVIDUAL, dateOfBirth: '1984-05-17T00:00:00.000Z' };
    expect(phoneOf(person)).toBe('');
    expect(identityChanges(person, '')).toEqual(person);
    // The percentage arrives as text and has to leave as a number. The phone is split at its first
    // hyphen only, so "+44-20-7946" gives the country code "+44" and the number "20-7946".
    expect(identityChanges({ ...person, percentOwnershipInCompany: '40' as never }, '+44-20-7946')).toEqual({
      ...person,
      percentOwnershipInCompany: 40,
      countryCode: '+44',
      telephone: '20-7946',
    });
    // `toEqual` treats a key set to undefined like a missing one, so dropped fields may be either.
    const company = { id: 8, ownerType: EShareholderType.CORPORATE, businessName: 'Alder' };
    expect(identityChanges({ ...company, dateOfBirth: '1984-05-17', telephone: '1' }, '+44-1')).toEqual(company);
  });

  it('converts scores out of 600 to percent, and ignores a legacy score that is not JSON', () => {
    // The first five scores fall on half a percent and are expected to round up: 87 of 600 is
    // 14.5, which gives 15. A score of 900 gives 150, so there is no cap at 100, and a missing
    // score counts as 0.
    expect([3, 87, 171, 345, 597, 900, undefined].map((score) => getPercentage(score))).toEqual([
      ...[1, 15, 29, 58, 100, 150, 0],
    ]);
    expect(riskOf(record({ company: {} })).currentOverallRisk).toBeUndefined();
    // The text can't be parsed, so the legacy fields are undefined while the rest of the result is
    // still built.
    const legacy = record({ version: 'V3', company: { legacyRiskInfo: { riskScore: '{oops' } } });
    expect(riskOf(legacy)).toEqual({
      legacyRisk: { risk: undefined, riskScore: undefined },
      shareholders: [],
      finalRiskScorePercent: 0,
    });
  });

  it('counts "no" and 0 as answers, but not an empty list', () => {
    const titles = ['No', 'Zero', 'Nothing', 'Blank', 'Empty'];
    const questions = [false, 0, undefined, '', []].map((answer, index) => ({ title: titles[index], answer }));
    // The empty product list makes the products question unanswered. It comes first, which is why
    // the check of the unanswered titles skips one item.
    const { answered, unanswered } = splitQuestions(questions, []);
    expect(answered.map(({ title }) => title)).toEqual(['No', 'Zero']);
    expect(unanswered.slice(1).map(({ title }) => title)).toEqual(['Nothing', 'Blank', 'Empty']);
  });

  it('queries applicants by filters or by a search, never by both', () => {
    const page = { page: 3, customPageSize: 10 };
    const filters = { ...noFilters, status: ['APPROVED'], added: { from: new Date(2026, 11, 30), to: null } };
    // Page 3 with 10 rows a page skips (3 - 1) × 10 = 20 rows. Filters that are all unset add no
    // keys, as `toEqual` would reveal any extra one with a value.
    expect(prepareFilterParams(page, '', noFilters)).toEqual({ skip: 20, limit: 10, projection: expect.any(String) });
    // Statuses are sent as JSON text. The date is built in local time, where month 11 is December,
    // and the same calendar day is expected whatever the time zone of the machine.
    expect(prepareFilterParams(page, '', filters)).toMatchObject({
      status: '["APPROVED"]',
      addedFromDate: '2026-12-30',
    });
    // The search is trimmed, put in capitals and joined with underscores, so typed words can match
    // a status name. The same filters are passed as above, and the status must be gone.
    const search = prepareFilterParams(page, ' mlro REVIEW needed ', filters);
    expect(search).toMatchObject({ search: 'MLRO_REVIEW_NEEDED' });
    expect(search).not.toHaveProperty('status');
  });

  it('queries the clients of the open tab, or all of them for a search', () => {
    const page = { page: 1, customPageSize: 10 };
    const all = { onboardingState: 'all', riskState: 'all', priorityState: 'all', showNewOnboarding: 'all' };
    const firstPage = { ...page, ...all, listAll: false, label: 'pipeline', adminView: 'Super Admin' };
    expect(transformParameters(page, initialStripFilters)).toEqual(firstPage);
    // The search changes the label from "pipeline" to "all-users" and adds the query. The other
    // parameters stay as they are without a search.
    expect(transformParameters(page, { ...initialStripFilters, searchQuery: 'halden' })).toEqual({
      ...firstPage,
      searchQuery: 'halden',
      label: 'all-users',
    });
  });
});
