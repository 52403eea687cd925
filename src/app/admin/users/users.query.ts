import { endOfDay, startOfDay, subDays, subMonths } from 'date-fns';

import type { ParamMap } from '@angular/router';

import { clientTabs } from '../onboarding/profile/client-accounts/admin-users-control.component';
import { today } from '@brio/now';

const ALL = 'all';
const ALL_USERS = 'all-users';

/** The groups of the other list of clients, with all clients first. */
export const groups = [
  ...clientTabs.filter(({ value }) => value === ALL_USERS),
  ...clientTabs.filter(({ value }) => value !== ALL_USERS),
];

export const onboardingStates = Object.entries({
  email_verification: 'Email Verification',
  company_details: 'Company Details',
  business_details: 'Business Details',
  personal_details: 'Personal Details',
  kyb_verification: 'Kyb Verification',
  shufti_verification: 'Kyc Verification',
  complete: 'Complete',
}).map(([value, name]) => ({ name, value }));
export const riskStates = Object.entries({
  low: 'Low',
  medium: 'Medium',
  high: 'High',
  'out of risk appetite': 'Out of appetite',
}).map(([value, name]) => ({ name, value }));
export const priorityStates = ['P1', 'P2', 'P3'].map((value) => ({ name: value, value }));
export const kycStates = ['Complete', 'Pending'].map((value) => ({ name: value, value }));
export const documentCounts = Object.entries({
  moreThanSixDocuments: '6 or more',
  threeToSixDocuments: '3 to 6',
  atleastThreeDocs: '1 to 3',
  noDocs: 'None',
}).map(([value, name]) => ({ name, value }));
export const tradeStates = Object.entries({
  traded: 'Any',
  completed_exchange_now: 'Exchange Now complete',
  completed_exchange_later: 'Exchange Later complete',
}).map(([value, name]) => ({ name, value }));

/** The filters of the list, set above it or by a link from a dashboard chart. */
export interface UserFilters {
  search: string;
  group: string;
  onboardingState: string | null;
  riskState: string | null;
  priorityState: string | null;
  kyc: string | null;
  documentCount: string | null;
  tradeState: string | null;
  /** Whether a chart has selected clients by their progress towards the first trade. */
  isConversion: boolean;
  from: Date | null;
  to: Date | null;
}

export const noFilters: UserFilters = {
  search: '',
  group: ALL_USERS,
  onboardingState: null,
  riskState: null,
  priorityState: null,
  kyc: null,
  documentCount: null,
  tradeState: null,
  isConversion: false,
  from: null,
  to: null,
};

/** Returns the filters found in the address, which all apply together. */
export function filtersIn(query: ParamMap): UserFilters {
  const knownValue = (options: { value: string }[], name: string) =>
    options.find(({ value }) => value === query.get(name))?.value ?? null;
  const filter = query.get('filter') ?? '';
  const traded = knownValue(tradeStates, 'filter');
  return {
    ...noFilters,
    group: filter === 'verified' ? filter : ALL_USERS,
    onboardingState: query.get('onboardingState'),
    kyc: filter === 'unverified' ? 'Pending' : knownValue(kycStates, 'kyc_status'),
    documentCount: query.get('docs_count'),
    tradeState: traded,
    isConversion: !!traded || ['onboarded', 'verified', 'unverified'].includes(filter),
    from: startDateIn(query),
  };
}

/** Returns the first day of the period. If the previous month is too short, "a month ago" is its last day. */
export function startDateIn(query: ParamMap, day = today()): Date | null {
  const starts: Record<string, Date> = { 0: day, 7: subDays(day, 7), 30: subMonths(day, 1) };
  const start = starts[query.get('duration') ?? ''];
  return start ? startOfDay(start) : null;
}

/** Returns the parameters of the request, under the names that the back end knows from both lists of clients. */
export function usersQuery(filters: UserFilters, isNewOnboarding: boolean): Record<string, unknown> {
  const { search, group, onboardingState, riskState, priorityState, kyc, documentCount, from, to } = filters;
  return {
    ...(group !== ALL_USERS && { label: group }),
    ...(kyc && { isKYCDone: kyc === 'Complete' ? 1 : 0, kycStatus: true }),
    ...(documentCount && { docsCount: documentCount }),
    ...(filters.tradeState && { extraFilters: filters.tradeState }),
    ...(filters.isConversion && { conversionStatus: true }),
    showNewOnboarding: isNewOnboarding,
    onboardingState: onboardingState ?? ALL,
    riskState: riskState ?? ALL,
    priorityState: priorityState ?? ALL,
    dateFrom: startOfDay(from ?? new Date(2015, 0, 1)).getTime(),
    dateTo: endOfDay(to ?? today()).getTime(),
    ...(search && { search, searchQuery: search }),
  };
}
