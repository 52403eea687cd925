import type { Address } from '@app/core/session/address';
import type { AnyRecord } from '@app/core/requests/answers';

export enum EOnboardingStatusV4 {
  IN_PROGRESS = 'IN_PROGRESS',
  USER_COMPLETED = 'USER_COMPLETED',
  APPROVED = 'APPROVED',
  REJECTED = 'REJECTED',
}

export enum EDocumentStatus {
  APPROVED = 'APPROVED',
  PENDING = 'PENDING',
  DISAPPROVED = 'DISAPPROVED',
}

/** What a batch entry does with its record. */
export enum EPostActionRq {
  ADD = 'ADD',
  UPDATE = 'UPDATE',
  DELETE = 'DELETE',
}

export enum ECompanyCheckType {
  AML = 'AML',
  FRAUD = 'FRAUD',
}

export enum EShareholderCheckType {
  AML = 'AML',
  FRAUD = 'FRAUD',
  KYC = 'KYC',
}

export enum EShareVerificationLinkMode {
  EMAIL = 'EMAIL',
  SMS = 'SMS',
}

export enum EProduct {
  COLLECT = 'COLLECT',
  CONVERT = 'CONVERT',
  HOLD = 'HOLD',
  PAY = 'PAY',
  API = 'API',
}

export interface BatchEntry {
  action: EPostActionRq;
  data: AnyRecord;
  reason?: string;
}

/** An edit of one company's onboarding record; it carries only the sections it edits. */
export interface CompanyUpdateBatch {
  company?: AnyRecord;
  companyDocuments?: BatchEntry[];
  shareholders?: BatchEntry[];
  shareholderDocuments?: BatchEntry[];
  companyAddresses?: BatchEntry[];
  selectedProducts?: EProduct[];
  subscription?: { planId: string };
  riskAssessment?: QuestionAnswer[];
}

export interface OnboardingShareholder extends AnyRecord {
  ownerType?: string;
  address?: Address;
  verification?: { documents?: AnyRecord[]; [field: string]: any };
}

/** How far a company has come in one section of its onboarding. */
export interface OnboardingProgress {
  state: string;
  /** From 0 to 100. */
  percentageCompleted: number;
  lastUpdatedAt?: string;
}

export interface QuestionAnswer {
  questionId: number | string;
  answer: unknown;
}

export interface OnboardingRecord {
  id: number | string;
  companyId: number;
  status?: EOnboardingStatusV4;
  amStatus?: string;
  cmStatus?: string;
  version?: string;
  isUBOCheck?: boolean;
  company?: AnyRecord;
  /** Newest last. */
  companyDocuments?: AnyRecord[];
  shareholders?: OnboardingShareholder[];
  selectedProducts?: EProduct[];
  riskAssessment?: QuestionAnswer[];
  progress?: OnboardingProgress[];
  [field: string]: any;
}

export interface OnboardingAnswer {
  onboardingData: OnboardingRecord;
  message?: string;
}

/** The record behind a shareholder's verification link. */
export interface ShareholderData {
  shareholder: OnboardingShareholder & { kycStatus?: string; bvnNumber?: string };
  companyId: number;
}
