import { endOfDay, startOfDay, subDays, subMonths } from 'date-fns';

import type { ParamMap } from '@angular/router';

const all = 'all';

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

/** What an operator has chosen above the list. */
export interface UserChoices {
  search: string;
  onboardingState: string | null;
  riskState: string | null;
  priorityState: string | null;
  from: Date | null;
  to: Date | null;
}

export const noChoices: UserChoices = {
  search: '',
  onboardingState: null,
  riskState: null,
  priorityState: null,
  from: null,
  to: null,
};

const labels: Record<string, string> = { verified: 'verified', unverified: 'unverified' };
const deals = ['traded', 'completed_exchange_now', 'completed_exchange_later'];

/** What the dashboard's charts narrow the list to by its address. All that is recognised counts together. */
export function filtersIn(query: ParamMap): Record<string, unknown> {
  const [kyc, docsCount, filter] = ['kyc_status', 'docs_count', 'filter'].map((name) => query.get(name) ?? '');
  return {
    ...(['Complete', 'Pending'].includes(kyc) && { isKYCDone: kyc === 'Complete' ? 1 : 0, kycStatus: true }),
    ...(docsCount && { docsCount }),
    ...(labels[filter] && { label: labels[filter] }),
    ...(deals.includes(filter) && { extraFilters: filter }),
    ...([...Object.keys(labels), ...deals, 'onboarded'].includes(filter) && { conversionStatus: true }),
  };
}

/** From which day on; a month ago is the last day of a shorter month. */
export function startIn(query: ParamMap, today = new Date()): Date | null {
  const starts: Record<string, Date> = { 0: today, 7: subDays(today, 7), 30: subMonths(today, 1) };
  const start = starts[query.get('duration') ?? ''];
  return start ? startOfDay(start) : null;
}

/** The question to the back end, in the names that it knows from both of its lists. */
export function usersQuery(choices: UserChoices, filters: object, isNewOnboarding: boolean): Record<string, unknown> {
  const { search, onboardingState, riskState, priorityState, from, to } = choices;
  return {
    ...filters,
    showNewOnboarding: isNewOnboarding,
    onboardingState: onboardingState ?? all,
    riskState: riskState ?? all,
    priorityState: priorityState ?? all,
    dateFrom: startOfDay(from ?? new Date(2015, 0, 1)).getTime(),
    dateTo: endOfDay(to ?? new Date()).getTime(),
    ...(search && { search, searchQuery: search }),
  };
}
