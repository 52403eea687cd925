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

/** An operator's decision on a source of fraud data. */
export const fraudDecisions = ['REJECT', 'MANUAL_REVIEW', 'ESCALATE_TO_COMPLIANCE', 'APPROVE'] as const;
export type FraudDecision = (typeof fraudDecisions)[number];

/** How far operators are with reviewing the results of a screening. */
export enum EOnboardingAMLStatusV4 {
  PENDING = 'PENDING',
  IN_REVIEW = 'IN_REVIEW',
  CLEAR = 'CLEAR',
  MATCH = 'MATCH',
}

export interface FraudCheck {
  nationalDBStatus?: FraudDecision;
  onlineDataStatus?: FraudDecision;
  /** Raw responses of the sources. */
  nationalDBResult?: unknown;
  onlineDataResult?: unknown;
}

/** What a screening against lists has matched. */
export interface AmlMatches {
  matchesPepEnrties?: boolean;
  matchesSanctionEntries?: boolean;
  matchesAdverseMediaEntries?: boolean;
}

export interface AmlCheck extends AmlMatches {
  status?: string;
  /** Raw response of the screening service. */
  result?: unknown;
}

/** Stored results of the requested checks. */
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

/** Result of a new risk calculation. */
export interface CalculatedRisk {
  company: { companyId: number; riskInfo?: CompanyRisk };
  shareholders: { shareholderId: number | string; riskInfo?: ShareholderRisk }[];
}
