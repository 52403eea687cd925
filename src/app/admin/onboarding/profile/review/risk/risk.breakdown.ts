/*
 * Turns the risk data of a record or a fresh calculation into the one shape that the risk view
 * shows. riskOf chooses the source and computes the overall percentage, while companyRisks and
 * uboRisk describe the rows of the breakdown and how each reads its value. Nothing here keeps
 * state or changes the record.
 */
import type { ERiskTypeV4 } from '@app/core/session/company';
import type { CalculatedRisk, CompanyRisk, ShareholderRisk } from '@app/domain/onboarding/onboarding.checks';
import { EShareholderStatus, type OnboardingRecord } from '@app/domain/onboarding/onboarding.record';

/**
 * A score of 150 gives 25 percent and 450 gives 75; 700 gives 117, as nothing caps the result.
 */
const MAX_SCORE = 600;

/** Converts a score of 0 to 600 to percent. Higher scores result in more than 100. */
export const getPercentage = (score = 0): number => Math.round((score * 100) / MAX_SCORE);

interface Factor<Risk> {
  id: string;
  label: string;
  /**
   * The factors below replace missing values with a default, so a missing score is displayed as 0
   * and not as a dash.
   */
  valueIn: (risk: Risk) => number | string | boolean | undefined;
}

export const companyRisks: Factor<CompanyRisk>[] = [
  {
    id: 'registeredCountryScore',
    label: 'Country of incorporation',
    valueIn: (risk) => risk.registeredCountryScore ?? 0,
  },
  { id: 'operatingCountryScore', label: 'Country of operation', valueIn: (risk) => risk.operatingCountryScore ?? 0 },
  { id: 'industryScore', label: 'Industry', valueIn: (risk) => risk.industryScore ?? 0 },
  { id: 'useCaseOrProductScore', label: 'Intended use case', valueIn: (risk) => risk.useCaseOrProductScore ?? 0 },
  {
    id: 'maxTransactionVolumeScore',
    label: 'Monthly Transaction Value',
    valueIn: (risk) => risk.maxTransactionVolumeScore ?? 0,
  },
  { id: 'risk', label: 'Risk', valueIn: (risk) => risk.risk ?? 'LOW' },
];

type OwnerRisk = ShareholderRisk & { residentialCountryScore?: number };
export const uboRisk: Factor<OwnerRisk>[] = [
  { id: 'nationalityScore', label: 'Nationality', valueIn: (risk) => risk.nationalityScore ?? 0 },
  {
    id: 'residentialCountrycore',
    label: 'Country of Residence',
    // The score can arrive under either spelling. The first one wins even when it is 0, because
    // only null and undefined fall through to the second.
    valueIn: (risk) => risk.residentialCountrycore ?? risk.residentialCountryScore ?? 0,
  },
  { id: 'pepScore', label: 'PEP', valueIn: (risk) => risk.pepScore ?? 0 },
  { id: 'sanctionScore', label: 'Sanctions', valueIn: (risk) => risk.sanctionScore ?? 0 },
  { id: 'adverseMediaScore', label: 'Adverse Media', valueIn: (risk) => risk.adverseMediaScore ?? 0 },
  { id: 'isMLRORequired', label: 'MLO Review Required', valueIn: (risk) => !!risk.isMLRORequired },
];

export interface RiskState {
  /** `undefined` for companies of the earlier onboarding, and for those that were never scored. */
  riskInfo?: CompanyRisk;
  shareholders: CalculatedRisk['shareholders'];
  currentOverallRisk?: ERiskTypeV4;
  finalAdminRisk?: ERiskTypeV4;
  finalRiskScorePercent: number;
  legacyRisk?: { risk?: string; riskScore?: unknown };
}

/** Returns the risk from the calculation just made for the record, or else from the record itself. */
export function riskOf(record: OnboardingRecord, calculated?: CalculatedRisk | null): RiskState {
  const { company, shareholders = [], version } = record;
  const legacy = company?.legacyRiskInfo;
  const legacyRisk = legacy && { risk: legacy.risk, riskScore: parseScore(legacy.riskScore) };
  // Other versions have no breakdown, so only the legacy risk is filled in, and any calculation is
  // ignored.
  if (version !== 'V4') return { legacyRisk, shareholders: [], finalRiskScorePercent: 0 };
  // A calculation replaces the company's risk as a whole; the two aren't merged, so a field
  // missing from the calculation stays missing.
  const riskInfo = calculated ? calculated.company.riskInfo : company?.riskInfo;
  // Owners taken from the record must be active and have been scored. The list of a calculation is
  // used unfiltered, even when it's empty.
  return {
    legacyRisk,
    riskInfo,
    shareholders:
      calculated?.shareholders ??
      shareholders
        .filter((owner) => owner.riskInfo && owner.status === EShareholderStatus.ACTIVE)
        .map((owner) => ({ shareholderId: owner.id, riskInfo: owner.riskInfo })),
    currentOverallRisk: riskInfo?.computedRisk,
    finalAdminRisk: riskInfo?.finalRisk,
    finalRiskScorePercent: getPercentage(riskInfo?.finalRiskScore),
  };
}

/** Returns `undefined` if the score can't be parsed. */
function parseScore(text?: string): unknown {
  try {
    // The legacy score is stored as JSON text, so "450" becomes the number 450, but it may hold
    // any other JSON value, hence the unknown type. Missing or empty text gives undefined without
    // parsing.
    return text ? JSON.parse(text) : undefined;
  } catch {
    return undefined;
  }
}
