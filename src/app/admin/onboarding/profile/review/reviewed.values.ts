/*
 * Reduces an onboarding record to lists of the values that a decision rests on, leaving out the
 * rest of the record. declaredCompany and declaredOwners gather what the client stated, and
 * reviewedValues adds statuses, approvals, risk and screening to them. platformAccess passes
 * reviewedValues as dependsOn when it checks that a record hasn't changed since it was shown.
 * Values have no names in the result, only positions, so both versions must come from the same
 * function.
 */
import type {
  OnboardingCompany,
  OnboardingRecord,
  OnboardingShareholder,
} from '@app/domain/onboarding/onboarding.record';

/**
 * The const assertions keep the literal names, which valuesOf needs to check them as keys of the
 * record; plain strings would not compile there.
 */
const companyFields = [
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
const ownerFields = [
  ...(['id', 'ownerType', 'firstName', 'lastName', 'dateOfBirth', 'nationality', 'email', 'countryCode'] as const),
  ...(['telephone', 'address', 'bvnNumber', 'percentOwnershipInCompany', 'isControllingOfficer'] as const),
  ...(['businessName', 'businessRegistrationNumber', 'businessEntityType', 'ownershipTopology'] as const),
];

const valuesOf = <T extends object>(record: T, fields: readonly (keyof T)[]) => fields.map((field) => record[field]);
/**
 * A document without a status counts as PENDING, so writing that default into the record later
 * changes nothing here. A record without documents gives an empty list.
 */
const documentValues = (documents: OnboardingRecord['companyDocuments'] = []) =>
  documents.map(({ id, link, status = 'PENDING' }) => [id, link, status]);
/**
 * The flags become booleans, so that a missing flag and a false one give the same value. The
 * statuses stay as they are, undefined included.
 */
const screeningValues = ({ amlCheck = {}, fraudCheck = {} }: Pick<OnboardingCompany, 'amlCheck' | 'fraudCheck'>) => [
  ...[amlCheck.status, !!amlCheck.matchesPepEnrties, !!amlCheck.matchesSanctionEntries],
  ...[!!amlCheck.matchesAdverseMediaEntries, fraudCheck.nationalDBStatus, fraudCheck.onlineDataStatus],
];

/** What a company has declared about itself, with its documents. Its details are approved only as shown on screen. */
export const declaredCompany = ({ company = {}, companyDocuments }: OnboardingRecord): unknown[] => [
  ...valuesOf(company, companyFields),
  documentValues(companyDocuments),
];

export const declaredOwner = (owner: Partial<OnboardingShareholder>): unknown[] => [
  ...valuesOf(owner, ownerFields),
  documentValues(owner.verification?.documents),
];

export const declaredOwners = ({ shareholders = [] }: OnboardingRecord): unknown[] => [shareholders.map(declaredOwner)];

/** Everything that matters for letting a company in or keeping it out. */
export const reviewedValues = (record: OnboardingRecord): unknown[] => {
  const { status, isUBOCheck, company = {}, shareholders = [] } = record;
  const { isCompanyDetailsApproved, isIndividualProfile, complianceWatchlist, riskInfo } = company;
  return [
    ...[status, !!isUBOCheck, !!isCompanyDetailsApproved, !!isIndividualProfile, !!complianceWatchlist],
    ...[company.status, riskInfo?.finalRisk, screeningValues(company), declaredCompany(record), declaredOwners(record)],
    shareholders.map((owner) => [owner.status, !!owner.isUBOApproved, owner.kycStatus, screeningValues(owner)]),
  ];
};
