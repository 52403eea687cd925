/*
 * Turns the page, search text and filters of the applicant list into the parameters of one
 * request. It also holds the status options, which serve both as choices in the filters and as the
 * names that a search can match. A search wins over filters, and if its text is the name of a
 * status, the value of that status is sent in its place.
 */
import { Utils } from '@app/core/helpers/utils';
import {
  EOnboardingAMStatus,
  EOnboardingCMStatus,
  EOnboardingDataProjection,
  EOnboardingStatusV4,
} from '@app/domain/onboarding/onboarding.record';
import type { BrioDateRange } from '@brio/date-range.component';

const am = EOnboardingAMStatus;
const cm = EOnboardingCMStatus;

export const onboardingStatusOptions = [
  { name: 'In Progress', value: EOnboardingStatusV4.IN_PROGRESS },
  { name: 'User Completed', value: EOnboardingStatusV4.USER_COMPLETED },
  { name: 'Approved', value: EOnboardingStatusV4.APPROVED },
  { name: 'Rejected', value: EOnboardingStatusV4.REJECTED },
];
export const amStatusOptions = [
  { name: 'Waiting for information from client', value: am.WAITING_FOR_INFORMATION_FROM_CLIENT },
  { name: 'Waiting for account manager review', value: am.WAITING_FOR_ACCOUNT_MANAGER_REVIEW },
  { name: 'Waiting for account manager followup', value: am.WAITING_FOR_ACCOUNT_MANAGER_FOLLOWUP },
  { name: 'Passed to compliance', value: am.PASSED_TO_COMPLIANCE },
];
export const cmStatusOptions = [
  { name: 'Waiting for compliance review', value: cm.WAITING_FOR_COMPLIANCE_REVIEW },
  { name: 'Compliance review in progress', value: cm.COMPLIANCE_REVIEW_IN_PROGRESS },
  { name: 'High risk MLRO review needed', value: cm.HIGH_RISK_MLRO_REVIEW_NEEDED },
  { name: 'MLRO Review needed', value: cm.MLRO_REVIEW_NEEDED },
  { name: 'Compliance profile review completed', value: cm.COMPLIANCE_PROFILE_REVIEW_COMPLETED },
  { name: 'Passed to AM for further information', value: cm.PASSED_TO_AM_FOR_FURTHER_INFORMATION },
];

/**
 * The names of the three status lists become parameter names in the request, so renaming one here
 * changes what is sent.
 */
export interface ApplicantFilters {
  status: string[];
  cmStatus: string[];
  amStatus: string[];
  added: BrioDateRange;
}

/**
 * `ApplicantList` compares its filters with this very object to tell whether any are set. Reset to
 * this constant, as an equal copy would count as filtered, and don't change it in place.
 */
export const noFilters: ApplicantFilters = { status: [], cmStatus: [], amStatus: [], added: { from: null, to: null } };

const { COMPANY, STATUS, CM_STATUS, AM_STATUS, SHAREHOLDERS, BUSINESS_QUESTIONNAIRE, VERSION } =
  EOnboardingDataProjection;
/**
 * The same for each request, so it is turned into a string once, when the module loads.
 */
const projection = JSON.stringify([
  ...[COMPANY, STATUS, CM_STATUS, AM_STATUS],
  ...[SHAREHOLDERS, BUSINESS_QUESTIONNAIRE, VERSION],
]);

/** Builds the query for the back end. Filters and a search are never combined. */
export function prepareFilterParams(
  { page, customPageSize: limit }: { page: number; customPageSize: number },
  search: string,
  { added, ...statuses }: ApplicantFilters,
): Record<string, string | number> {
  // Pages count from 1 and `skip` counts rows: page 3 with a limit of 10 skips 20.
  const query = { skip: (page - 1) * limit, limit, projection };
  // "approved" is sent as the value of the Approved status, while text that matches no name is
  // sent as typed.
  if (search) return { ...query, search: statusByName(search) ?? search };
  // Empty lists are dropped, so a status without a selection isn't sent as "[]". Date limits that
  // are null are left out below in the same way.
  const selected = Object.entries(statuses).filter(([, values]) => values.length);
  return {
    ...query,
    ...Object.fromEntries(selected.map(([name, values]) => [name, JSON.stringify(values)])),
    ...(added.from && { addedFromDate: Utils.formatDateToYYYYMMDD(added.from) }),
    ...(added.to && { addedToDate: Utils.formatDateToYYYYMMDD(added.to) }),
  };
}

/** Lets operators search for the name of a status, to find the companies that have it. */
function statusByName(search: string): string | undefined {
  // Spaces around the text and its case don't matter, but the whole name has to match: "approve"
  // finds nothing. If a name occurred in two lists, the earlier list would win.
  const text = search.trim().toLowerCase();
  return [...onboardingStatusOptions, ...amStatusOptions, ...cmStatusOptions].find(
    ({ name }) => name.toLowerCase() === text,
  )?.value;
}
