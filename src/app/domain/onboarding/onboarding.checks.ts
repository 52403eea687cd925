import type { ERiskType, ERiskTypeV4 } from '@app/core/session/company';

export enum ECompanyCheckType {
  AML = 'AML',
  FRAUD = 'FRAUD',
}

export enum EShareholderCheckType {
  AML = 'AML',
  FRAUD = 'FRAUD',
  KYC = 'KYC',
}

/** What an operator makes of a source of fraud data. */
export const fraudVerdicts = ['REJECT', 'MANUAL_REVIEW', 'ESCALATE_TO_COMPLIANCE', 'APPROVE'] as const;
export type FraudVerdict = (typeof fraudVerdicts)[number];

/** How far operators are with what a screening has found. */
export enum EOnboardingAMLStatusV4 {
  PENDING = 'PENDING',
  IN_REVIEW = 'IN_REVIEW',
  CLEAR = 'CLEAR',
  MATCH = 'MATCH',
}

export interface FraudCheck {
  nationalDBStatus?: FraudVerdict;
  onlineDataStatus?: FraudVerdict;
  /** As the sources answer. */
  nationalDBResult?: unknown;
  onlineDataResult?: unknown;
}

/** What screening against lists has found. */
export interface AmlMatches {
  matchesPepEnrties?: boolean;
  matchesSanctionEntries?: boolean;
  matchesAdverseMediaEntries?: boolean;
}

export interface AmlCheck extends AmlMatches {
  status?: string;
  /** As the screening service answers. */
  result?: unknown;
}

/** Stored results of the checks that were asked for. */
export interface Checks {
  amlCheck?: AmlCheck;
  fraudCheck?: FraudCheck;
  kycCheck?: { result?: unknown };
}

export interface CompanyRisk {
  /** Set by an operator. */
  finalRisk?: ERiskTypeV4;
  computedRisk?: ERiskTypeV4;
  finalRiskScore?: number;
  registeredCountryScore?: number;
  operatingCountryScore?: number;
  industryScore?: number;
  useCaseOrProductScore?: number;
  maxTransactionVolumeScore?: number;
  risk?: ERiskTypeV4;
}

export interface ShareholderRisk {
  risk?: ERiskType;
  finalRiskScore?: number;
  nationalityScore?: number;
  residentialCountrycore?: number;
  pepScore?: number;
  sanctionScore?: number;
  adverseMediaScore?: number;
  isMLRORequired?: boolean;
}

/** What a new calculation has found. */
export interface CalculatedRisk {
  company: { companyId: number; riskInfo?: CompanyRisk };
  shareholders: { shareholderId: number | string; riskInfo?: ShareholderRisk }[];
}
