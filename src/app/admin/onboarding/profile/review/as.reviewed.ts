/*
 * Reduces an onboarding record to nested arrays of the values that a decision rests on, in a fixed
 * order. The functions build on each other: `asReviewed` combines the statuses and screening
 * findings with what the company and its owners have declared. A field that isn't picked here has
 * no influence on the result.
 */
import type {
  OnboardingCompany,
  OnboardingRecord,
  OnboardingShareholder,
} from '@app/domain/onboarding/onboarding.record';

const identity = [
  ...([
    'name',
    'tradingName',
    'email',
    'identificationNumber',
    'type',
    'category',
    'subCategory',
    'taxIdOrEin',
  ] as const),
  ...(['website', 'licensedCountry', 'description', 'country', 'incorporationDate', 'addresses'] as const),
];
/**
 * Contains the ID, so replacing an owner by another with the same details still changes the
 * result.
 */
const person = [
  ...(['id', 'ownerType', 'firstName', 'lastName', 'dateOfBirth', 'nationality', 'email', 'countryCode'] as const),
  ...(['telephone', 'address', 'bvnNumber', 'percentOwnershipInCompany', 'isControllingOfficer'] as const),
  ...(['businessName', 'businessRegistrationNumber', 'businessEntityType', 'ownershipTopology'] as const),
];

/**
 * A missing value keeps its place: the names "name" and "type" on `{ type: 'LTD' }` give
 * `[undefined, 'LTD']`.
 */
const valuesOf = <T extends object>(record: T, names: readonly (keyof T)[]) => names.map((name) => record[name]);
/**
 * A document without a status counts as pending, so it gives the same row as one marked "PENDING".
 */
const papersOf = (papers: OnboardingRecord['companyDocuments'] = []) =>
  papers.map(({ id, link, status = 'PENDING' }) => [id, link, status]);
/**
 * `!!` makes a missing flag equal to `false`, so a record without a check doesn't differ from one
 * without matches.
 */
const findingsOf = ({ amlCheck = {}, fraudCheck = {} }: Pick<OnboardingCompany, 'amlCheck' | 'fraudCheck'>) => [
  ...[amlCheck.status, !!amlCheck.matchesPepEnrties, !!amlCheck.matchesSanctionEntries],
  ...[!!amlCheck.matchesAdverseMediaEntries, fraudCheck.nationalDBStatus, fraudCheck.onlineDataStatus],
];

/** What a company has declared about itself, with its documents. Its details are approved only as shown on screen. */
export const declaredCompany = ({ company = {}, companyDocuments }: OnboardingRecord): unknown[] => [
  ...valuesOf(company, identity),
  papersOf(companyDocuments),
];

/**
 * An owner without a verification gets an empty list of documents.
 */
export const declaredOwner = (owner: Partial<OnboardingShareholder>): unknown[] => [
  ...valuesOf(owner, person),
  papersOf(owner.verification?.documents),
];

export const declaredOwners = ({ shareholders = [] }: OnboardingRecord): unknown[] => [shareholders.map(declaredOwner)];

/** Everything that matters for letting a company in or keeping it out. */
export const asReviewed = (record: OnboardingRecord): unknown[] => {
  // Statuses and findings of owners are matched to them by position only, so a different order of
  // shareholders gives a different result.
  const { status, isUBOCheck, company = {}, shareholders = [] } = record;
  const { isCompanyDetailsApproved, isIndividualProfile, complianceWatchlist, riskInfo } = company;
  return [
    ...[status, !!isUBOCheck, !!isCompanyDetailsApproved, !!isIndividualProfile, !!complianceWatchlist],
    ...[company.status, riskInfo?.finalRisk, findingsOf(company), declaredCompany(record), declaredOwners(record)],
    shareholders.map((owner) => [owner.status, !!owner.isUBOApproved, owner.kycStatus, findingsOf(owner)]),
  ];
};
