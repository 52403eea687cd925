import { EClientStatus } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import { EOnboardingV3State } from '@app/domain/onboarding/older.onboarding';
import { baseScores, hasScore, manualScores, olderRisk, readScores } from '../clients/details/risk-matrix/risk.scores';

export interface CardBadge {
  name: string;
  classes: string;
}

/** Shared by the rows and their headings, so that the columns line up whatever they contain. */
export const columnClasses =
  'lg:grid lg:grid-cols-[minmax(0,5fr)_minmax(0,4fr)_5rem_5.5rem_5rem_4.5rem_minmax(0,4fr)_4rem_1.25rem]';

export function profileStatus(status?: string): CardBadge {
  if (status === EClientStatus.ACTIVE) return { name: 'Active', classes: 'max-lg:hidden' };
  if (status === EClientStatus.INACTIVE) return { name: 'Archived', classes: 'font-bold text-error' };
  return { name: 'Inactive', classes: 'font-bold text-warning' };
}

/** Older records have the risk in lower case, with spaces. */
export function riskBadge(risk?: string | null): CardBadge | undefined {
  const name = (risk ?? '').toLowerCase().replaceAll('_', ' ');
  const riskClasses: Record<string, string> = {
    low: 'br-badge-success',
    medium: 'br-badge-warning',
    high: 'br-badge-error',
    'very high': 'br-badge-error',
    'out of risk appetite': 'br-badge-error',
  };
  const text = name === 'out of risk appetite' ? 'Out of appetite' : name.charAt(0).toUpperCase() + name.slice(1);
  return riskClasses[name] ? { name: text, classes: riskClasses[name] } : undefined;
}

/** Stands for a client without a single score. */
export const NO_SCORE = 'NA';

/** Returns the final score, marked as partial if any of the five base scores is missing. */
export function riskScore(text?: string | null): string {
  const scores = readScores(text);
  if (!scores || !manualScores.some(hasScore(scores))) return NO_SCORE;
  const isComplete = baseScores.every(hasScore(scores));
  return `${olderRisk(scores).final} ${isComplete ? '' : '(Partial)'}`;
}

/** The client has completed their part in these states; the rest is up to operators. */
const completedStates: string[] = [EOnboardingV3State.USER_COMPLETED, EOnboardingV3State.ADMIN_APPROVED, 'complete'];
const hasCompletedOnboarding = ({ onboardingData }: UserRecord) =>
  !!onboardingData?.showNewOnboarding && completedStates.includes(onboardingData.onboardingState ?? '');

export function getToolTip(client: UserRecord, badge: 'onboarding' | 'kyc' | 'profile' | 'risk'): string {
  const { company } = client;
  if (badge === 'onboarding') return hasCompletedOnboarding(client) ? 'Onboarding Complete' : 'Onboarding Pending';
  if (badge === 'kyc') return company?.isKYBDone ? 'KYC Complete' : 'KYC Pending';
  if (badge === 'profile') return `Profile ${profileStatus(company?.status).name}`;
  return `Risk: ${company?.risk ?? ''} | Score: ${riskScore(company?.riskScores)}`;
}

/** Whether KYC is complete and, in the new onboarding, the client's own part too. */
export function showActiveStripColor(client: UserRecord): boolean {
  return !!client.company?.isKYBDone && (!client.onboardingData?.showNewOnboarding || hasCompletedOnboarding(client));
}
