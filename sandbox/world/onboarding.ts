/*
 * Works out what a company must submit during onboarding and how far it has come. The answers,
 * company type and owners in a record decide which documents are asked for, those requirements
 * feed the percentages for each section, and a record whose sections all reach 100 moves on to the
 * next status. Progress is stored in the record and isn't kept up to date by itself, so
 * updateProgress has to run after each change. The rest creates sample records and simulates a
 * search of a company register.
 */
import { EAddressType } from '../../src/app/core/session/address';
import type { UserRecord } from '../../src/app/core/session/user.record';
import { type OnboardingDocumentType, EDocumentStatus } from '../../src/app/domain/documents/document';
import { isDocumentSubmitted } from '../../src/app/domain/documents/submitted.documents';
import { EBusinessDocumentCompanyType } from '../../src/app/domain/documents/document.types';
import { isLimitedCompany } from '../../src/app/domain/onboarding/business-type';
import { EBusinessEntityType } from '../../src/app/domain/onboarding/business.entity.type';
import { getTranslatedLocalisedDocs } from '../../src/app/domain/onboarding/localised.documents';
import {
  requiredCorporateShareholderFields,
  requiredIndividualShareholderFields,
} from '../../src/app/domain/onboarding/onboarding.data';
import {
  type DocumentsToSubmit,
  EOnboardingState,
  EOnboardingStatusV4,
  EProduct,
  EShareholderKYCStatus,
  EShareholderStatus,
  type OnboardingRecord,
  type OnboardingShareholder,
} from '../../src/app/domain/onboarding/onboarding.record';
import type { Question } from '../../src/app/domain/onboarding/questionnaire.state';
import { EOwnershipTopology, EShareholderType } from '../../src/app/domain/onboarding/shareholder.type';

import { SEND_VOLUME, createQuestions, onboardingQuestions } from './questions';

const { LIMITED_COMPANY, SOLE_TRADER } = EBusinessDocumentCompanyType;
/**
 * Applies to document types that don't list their own file types.
 */
const defaultFileTypes = ['pdf', 'jpg', 'jpeg', 'png'];

/** The documents to ask for, and from which companies. */
const companyDocumentTypes: (OnboardingDocumentType & { need?: 'always' | 'volume' | 'licence' })[] = [
  {
    id: 11,
    title: 'Certificate of incorporation',
    category: 'BUSINESS DOCUMENTS',
    need: 'always',
    companyType: LIMITED_COMPANY,
    allowedFileTypes: ['pdf'],
    description: 'As the register issued it when the company was founded.',
  },
  {
    id: 12,
    title: 'Register of shareholders',
    category: 'BUSINESS DOCUMENTS',
    need: 'always',
    companyType: LIMITED_COMPANY,
    description: 'Signed by a director, no more than three months old.',
  },
  {
    id: 31,
    title: 'Last tax return',
    category: 'BUSINESS DOCUMENTS',
    need: 'always',
    companyType: SOLE_TRADER,
    description: 'The whole return, or the notice that the tax office sent you.',
  },
  {
    id: 32,
    title: 'Financial statements',
    category: 'BUSINESS DOCUMENTS',
    need: 'volume',
    description: 'For the last full year. We ask for this from companies that send more than $500K a month.',
  },
  {
    id: 33,
    title: 'AML policy',
    category: 'BUSINESS DOCUMENTS',
    need: 'licence',
    description: 'How you check your own customers. We ask for this from companies that need a licence.',
  },
  { id: 13, title: 'Bank statement', category: 'PROOF OF BUSINESS ADDRESS' },
  { id: 14, title: 'Utility bill', category: 'PROOF OF BUSINESS ADDRESS' },
  { id: 15, title: 'Lease', category: 'PROOF OF BUSINESS ADDRESS' },
  { id: 16, title: 'Contract with a customer', category: 'SUPPORTING DOCUMENTS' },
  { id: 17, title: 'Others', category: 'SUPPORTING DOCUMENTS' },
];
/**
 * Ids are distinct across the company, person and owner lists. An uploaded document refers to its
 * type by this number, as typeId 13 does in incompleteRecord.
 */
const personDocumentTypes: OnboardingDocumentType[] = [
  { id: 41, title: 'Passport', category: 'IDENTIFICATION DOCUMENTS' },
  { id: 42, title: 'Driving licence', category: 'IDENTIFICATION DOCUMENTS' },
  { id: 43, title: 'National identity card', category: 'IDENTIFICATION DOCUMENTS' },
  { id: 44, title: 'Bank statement', category: 'PROOF OF RESIDENTIAL ADDRESS' },
  { id: 45, title: 'Council tax bill', category: 'PROOF OF RESIDENTIAL ADDRESS' },
  { id: 46, title: 'Utility bill', category: 'PROOF OF RESIDENTIAL ADDRESS' },
];
const ownerCompanyDocumentTypes: OnboardingDocumentType[] = [
  { id: 47, title: 'Certificate of incorporation', category: 'BUSINESS DOCUMENTS' },
  { id: 48, title: 'Register of shareholders', category: 'BUSINESS DOCUMENTS' },
];

/**
 * Defaults come before the spread, so a type's own values replace them: the certificate of
 * incorporation accepts only pdf, while a utility bill accepts all four file types.
 */
const requirementsFor = (
  types: OnboardingDocumentType[],
  requiredDocumentTitles: string[],
  requiredDocumentCategories: string[],
): DocumentsToSubmit => ({
  documentsToSubmit: types.map((type) => ({
    description: '',
    minimum: 1,
    allowedFileTypes: defaultFileTypes,
    companyType: '' as const,
    ...type,
  })),
  requiredDocumentTitles,
  requiredDocumentCategories,
});
/**
 * No single title is required of a person, only the two categories, so a passport and a driving
 * licence are alternatives. The object is built once and its lists are shared by all individual
 * owners, so they mustn't be changed in place.
 */
const personRequirements = requirementsFor(
  personDocumentTypes,
  [],
  ['IDENTIFICATION DOCUMENTS', 'PROOF OF RESIDENTIAL ADDRESS'],
);
/**
 * An owner that is a company has no such choice: both titles are required by name.
 */
const ownerCompanyRequirements = requirementsFor(
  ownerCompanyDocumentTypes,
  ownerCompanyDocumentTypes.map(({ title }) => title!),
  [],
);

/** The documents that a company has to submit. Without a record, all that anyone may be asked for. */
export function documentsToSubmit(record?: OnboardingRecord): {
  company: DocumentsToSubmit;
  shareholders: (DocumentsToSubmit & { shareholderId: number | string | null; shareholderType: EShareholderType })[];
} {
  // Any type that isn't a limited company counts as a sole trader here. A missing type does too,
  // but the filter below then ignores this value.
  const ownCompanyType = isLimitedCompany(record?.company?.type) ? LIMITED_COMPANY : SOLE_TRADER;
  // Ids may be numbers or strings, so both sides are compared as strings. The answer has to match
  // the option's text exactly; if that wording changes in the questions, it must change here too.
  const hasHighVolume = record?.riskAssessment?.some(
    ({ questionId, answer }) => `${questionId}` === `${SEND_VOLUME}` && answer === 'More than $500K',
  );
  const needs = { always: true, volume: hasHighVolume, licence: !!record?.company?.licensedCountry };
  // With a record, a type has to pass two tests: it fits the company, and its need, if it has one,
  // applies. While the company's type is unknown, documents for both kinds are kept. A limited
  // company with low volume and no licensed country is asked for ids 11 and 12 and the optional 13
  // to 17, but not 31, 32 or 33.
  const types = companyDocumentTypes.filter(
    ({ companyType, need }) =>
      !record || ((!companyType || !record.company?.type || companyType === ownCompanyType) && (!need || needs[need])),
  );
  // Types without a need are offered but not required by title. Without a record, only those
  // needed always are required, although all are listed.
  const titles = types.filter(({ need }) => need && needs[need]).map(({ title }) => title!);
  const { INDIVIDUAL, CORPORATE } = EShareholderType;
  // Without a record, one individual without an id stands for any owner. A record without
  // shareholders gives an empty list instead.
  const owners = record ? (record.shareholders ?? []) : [{ id: null, ownerType: INDIVIDUAL }];
  return {
    company: requirementsFor(types, titles, ['PROOF OF BUSINESS ADDRESS']),
    shareholders: owners.map(({ id, ownerType = INDIVIDUAL }) => ({
      shareholderId: id,
      shareholderType: ownerType,
      ...(ownerType === CORPORATE ? ownerCompanyRequirements : personRequirements),
    })),
  };
}

/**
 * Follows a path with dots, such as address.city, and gives an empty string if any part of it is
 * missing or null. Zero and false are kept, so they count as filled in.
 */
const valueAt = (record: object, path: string) =>
  path.split('.').reduce<any>((value, part) => value?.[part], record) ?? '';
/**
 * A total of zero gives 0, not 100. Sections where nothing to do means done have to handle that
 * themselves.
 */
const percentOf = (done: number, total: number) => (total ? Math.round((100 * done) / total) : 0);
const filledPercent = (record: object, names: string[]) =>
  percentOf(names.filter((name) => valueAt(record, name) !== '').length, names.length);

/** How far each section is completed, in percent. */
function progressOf(record: OnboardingRecord, questions: Question[]): Record<string, number> {
  const { company = {}, shareholders = [], selectedProducts, riskAssessment = [], subscription } = record;
  // The requirements are worked out again from the record each time, because an answer or a new
  // owner can change them.
  const { localisedDocuments } = getTranslatedLocalisedDocs({ documents: documentsToSubmit(record) });
  // Archived owners stay in the record but no longer count towards progress.
  const activeOwners = shareholders.filter(({ status }) => status !== EShareholderStatus.ARCHIVED);
  // A share of exactly 25 percent is enough, and a controlling officer is included whatever the
  // share. An unknown share counts as 0.
  const ownersToVerify = activeOwners.filter(
    (owner) => (owner.percentOwnershipInCompany ?? 0) >= 25 || owner.isControllingOfficer,
  );
  const requiredDocuments = localisedDocuments.company.documents.filter((document) => document.required);
  // An approved owner needs no documents. For others, each required document must have been
  // submitted. The lookup relies on documentsToSubmit returning an entry for each shareholder in
  // the record, including those whose id was added last.
  const isVerified = ({ id, kycStatus, verification }: OnboardingShareholder) =>
    kycStatus === EShareholderKYCStatus.APPROVED ||
    localisedDocuments.shareholders
      .find(({ shareholderId }) => shareholderId === id)!
      .documents.every((document) => !document.required || isDocumentSubmitted(document, verification?.documents));
  const ownerProgress = (owner: OnboardingShareholder) =>
    filledPercent(
      owner,
      owner.ownerType === EShareholderType.CORPORATE
        ? requiredCorporateShareholderFields
        : requiredIndividualShareholderFields,
    );
  const askedQuestions = onboardingQuestions(questions);
  // Answers are a string or a list of strings, and length works for both: an empty one counts as
  // unanswered.
  const isAnswered = ({ id }: { id: number | string }) =>
    riskAssessment.some(({ questionId, answer }) => `${questionId}` === `${id}` && answer.length);
  const companyFields = ['name', 'identificationNumber', 'type', 'category', 'subCategory', 'description'];
  const addresses = company.addresses?.length ? 100 : 0;
  // The fields of the company make up three quarters of the business section and its addresses one
  // quarter. With two of six fields and no address that is (3 * 33 + 0) / 4, rounded to 25; an
  // address raises it to 50.
  return {
    [EOnboardingState.SIGNUP_VERIFICATION]: selectedProducts?.length ? 100 : 0,
    [EOnboardingState.BUSINESS_INFORMATION]: Math.round((3 * filledPercent(company, companyFields) + addresses) / 4),
    [EOnboardingState.RISK_ASSESSMENT]: askedQuestions.length
      ? percentOf(askedQuestions.filter(isAnswered).length, askedQuestions.length)
      : 100,
    [EOnboardingState.COMPANY_DOCUMENTS]: percentOf(
      requiredDocuments.filter((document) => isDocumentSubmitted(document, record.companyDocuments)).length,
      requiredDocuments.length,
    ),
    [EOnboardingState.SHAREHOLDER_INFORMATION]: percentOf(
      activeOwners.reduce((sum, owner) => sum + ownerProgress(owner), 0),
      100 * activeOwners.length,
    ),
    [EOnboardingState.SHAREHOLDER_VERIFICATION]:
      ownersToVerify.length || !activeOwners.length
        ? percentOf(ownersToVerify.filter(isVerified).length, ownersToVerify.length)
        : 100,
    [EOnboardingState.PRICING]: subscription?.planId ? 100 : 0,
  };
}

/** Recalculates the progress. A company that has submitted everything can then be reviewed. */
export function updateProgress(record: OnboardingRecord, questions = createQuestions()): OnboardingRecord {
  // An approved company shows 100 in each section, even if its record lacks something that is
  // asked for now.
  const isApproved = record.status === EOnboardingStatusV4.APPROVED;
  const lastUpdatedAt = new Date().toISOString();
  record.progress = Object.entries(progressOf(record, questions)).map(([state, percentage]) => {
    const percentageCompleted = isApproved ? 100 : percentage;
    // The old list is still in place while the new one is built, because the assignment happens
    // last. A section whose percentage hasn't changed keeps its entry, and so the time of its last
    // real change.
    const previous = record.progress?.find((section) => section.state === state);
    return previous?.percentageCompleted === percentageCompleted
      ? previous
      : { state: state as EOnboardingState, percentageCompleted, lastUpdatedAt };
  });
  // This depends on the new percentages, so it has to follow the assignment above.
  const isComplete = record.progress.every(({ percentageCompleted }) => percentageCompleted === 100);
  // The status moves only forwards and only from in progress. If a section later drops below 100,
  // a completed record isn't reopened here.
  if (record.status === EOnboardingStatusV4.IN_PROGRESS && isComplete)
    record.status = EOnboardingStatusV4.USER_COMPLETED;
  // The record is changed in place. It is returned just for convenience, as in newOnboarding.
  return record;
}

/** The onboarding record of a new company. */
export function newOnboarding({ company }: UserRecord): OnboardingRecord {
  // The user must have a company, whose id also becomes the id of the record. With no products,
  // owners or plan yet, several sections are at 0, so the status stays in progress.
  return updateProgress({
    id: company!.id,
    companyId: company!.id,
    createdAt: new Date().toISOString(),
    status: EOnboardingStatusV4.IN_PROGRESS,
    version: 'V4',
    company: {
      reference: company?.reference,
      name: company?.companyName,
      identificationNumber: company?.companyNumber,
      country: company?.country,
      status: company?.status,
      addresses: [],
    },
    companyDocuments: [],
    shareholders: [],
    selectedProducts: [],
    riskAssessment: [],
  });
}

/** The record of a company that stopped halfway: its certificate is missing, and its owners aren't verified. */
export const incompleteRecord = ({ id, profile }: UserRecord): Partial<OnboardingRecord> => ({
  selectedProducts: [EProduct.COLLECT, EProduct.PAY],
  riskAssessment: [
    { questionId: SEND_VOLUME, answer: '$10K - $24.9K' },
    { questionId: 2, answer: '$0 to $49.9k' },
    { questionId: 3, answer: ['United Kingdom', 'Ireland'] },
  ],
  companyDocuments: [
    {
      id: 2101,
      typeId: 13,
      link: '4f1c2a-statement.pdf',
      originalFilename: 'Statement November.pdf',
      mimeType: 'application/pdf',
      size: 184_320,
      status: EDocumentStatus.PENDING,
    },
  ],
  shareholders: [
    {
      id: id * 100 + 1,
      ownerType: EShareholderType.INDIVIDUAL,
      status: EShareholderStatus.ACTIVE,
      kycStatus: EShareholderKYCStatus.PENDING,
      firstName: profile?.firstName,
      lastName: profile?.lastName,
      email: profile?.email,
      countryCode: '+44',
      telephone: profile?.telephone,
      dateOfBirth: '1984-05-17',
      nationality: 'United Kingdom',
      percentOwnershipInCompany: 60,
      isControllingOfficer: true,
      address: { addressLine1: '5 Bridge Street', city: 'Leeds', zipcode: 'LS2 7EW', country: 'United Kingdom' },
      verification: { documents: [] },
    },
    {
      id: id * 100 + 2,
      ownerType: EShareholderType.CORPORATE,
      status: EShareholderStatus.ACTIVE,
      kycStatus: EShareholderKYCStatus.PENDING,
      businessName: 'Pennine Holdings Ltd',
      businessEntityType: EBusinessEntityType.PRIVATE_LIMITED_COMPANY,
      businessRegistrationNumber: '07718203',
      ownershipTopology: EOwnershipTopology.DIRECT,
      email: 'office@pennine.example',
      nationality: 'United Kingdom',
      percentOwnershipInCompany: 25,
      verification: { documents: [] },
    },
    {
      id: id * 100 + 3,
      ownerType: EShareholderType.INDIVIDUAL,
      status: EShareholderStatus.ARCHIVED,
      kycStatus: EShareholderKYCStatus.PENDING,
      firstName: 'Kwame',
      lastName: 'Mensah',
      email: `kwame@${profile?.email?.split('@')[1]}`,
      nationality: 'Ghana',
      percentOwnershipInCompany: 15,
      address: { country: 'Ghana' },
      verification: { documents: [] },
    },
  ],
});

/** Searches a country's company register, which has a few companies for any name with letters. */
export function searchRegister(name: string, country?: string) {
  // Endings that the search itself adds are removed first, so looking up a result such as Acme
  // Group Ltd finds the same three companies, with the same numbers, as Acme.
  const company = name.replace(/( group| holdings)? ltd$/i, '');
  // A simple hash of the name, so that the same spelling gives the same numbers each time. The
  // remainder keeps it below 900,000, and the number built from it at seven digits after the
  // leading zero. For Ab it goes from 7 to 282 to 8840, and the first company gets 09008840.
  const seed = [...company].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 900_000, 7);
  const places = [
    { addressLine1: '1 Market Square', zipcode: 'M1 1AA', city: 'Manchester', state: '', country: 'United Kingdom' },
    { addressLine1: '72 Quay Road', zipcode: 'BS1 4RH', city: 'Bristol', state: '', country: 'United Kingdom' },
    { addressLine1: '9 Chapel Lane', zipcode: 'LS1 2PQ', city: 'Leeds', state: '', country: 'United Kingdom' },
  ];
  // Without a country, or for a name with no letter from a to z, the register finds nothing.
  if (!country || !/[a-z]/i.test(name)) return [];
  // Each ending takes the place at its own index, so a fourth ending would need a fourth place.
  // The dates are 2012-04-01, 2015-04-02 and 2018-04-03.
  return ['Ltd', 'Group Ltd', 'Holdings Ltd'].map((ending, index) => ({
    name: `${company} ${ending}`,
    identificationNumber: `0${9_000_000 + seed + index * 1_117}`,
    incorporationDate: `20${12 + index * 3}-04-0${index + 1}`,
    addresses: [{ ...places[index], type: EAddressType.COMPANY_ADDRESS }],
  }));
}
