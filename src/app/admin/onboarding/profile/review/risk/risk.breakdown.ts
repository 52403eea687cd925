import type { ERiskTypeV4 } from '@app/core/session/company';
import type { CalculatedRisk, CompanyRisk, ShareholderRisk } from '@app/domain/onboarding/onboarding.checks';
import { EShareholderStatus, type OnboardingRecord } from '@app/domain/onboarding/onboarding.record';

const HIGHEST = 600;

/** Converts a score of 0 to 600 to percent. Higher scores result in more than 100. */
export const getPercentage = (score = 0): number => Math.round((score * 100) / HIGHEST);

interface Factor<Risk> {
  id: string;
  label: string;
  of: (risk: Risk) => number | string | boolean | undefined;
}

export const companyRisks: Factor<CompanyRisk>[] = [
  { id: 'registeredCountryScore', label: 'Country of incorporation', of: (risk) => risk.registeredCountryScore ?? 0 },
  { id: 'operatingCountryScore', label: 'Country of operation', of: (risk) => risk.operatingCountryScore ?? 0 },
  { id: 'industryScore', label: 'Industry', of: (risk) => risk.industryScore ?? 0 },
  { id: 'useCaseOrProductScore', label: 'Intended use case', of: (risk) => risk.useCaseOrProductScore ?? 0 },
  {
    id: 'maxTransactionVolumeScore',
    label: 'Monthly Transaction Value',
    of: (risk) => risk.maxTransactionVolumeScore ?? 0,
  },
  { id: 'risk', label: 'Risk', of: (risk) => risk.risk ?? 'LOW' },
];

type OwnerRisk = ShareholderRisk & { residentialCountryScore?: number };
export const uboRisk: Factor<OwnerRisk>[] = [
  { id: 'nationalityScore', label: 'Nationality', of: (risk) => risk.nationalityScore ?? 0 },
  {
    id: 'residentialCountrycore',
    label: 'Country of Residence',
    of: (risk) => risk.residentialCountrycore ?? risk.residentialCountryScore ?? 0,
  },
  { id: 'pepScore', label: 'PEP', of: (risk) => risk.pepScore ?? 0 },
  { id: 'sanctionScore', label: 'Sanctions', of: (risk) => risk.sanctionScore ?? 0 },
  { id: 'adverseMediaScore', label: 'Adverse Media', of: (risk) => risk.adverseMediaScore ?? 0 },
  { id: 'isMLRORequired', label: 'MLO Review Required', of: (risk) => !!risk.isMLRORequired },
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
  const legacyRisk = legacy && { risk: legacy.risk, riskScore: parsed(legacy.riskScore) };
  if (version !== 'V4') return { legacyRisk, shareholders: [], finalRiskScorePercent: 0 };
  const riskInfo = calculated ? calculated.company.riskInfo : company?.riskInfo;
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
function parsed(text?: string): unknown {
  try {
    return text ? JSON.parse(text) : undefined;
  } catch {
    return undefined;
  }
}
