import type { Edited } from '@app/core/requests/seen';
import type { Address } from '@app/core/session/address';
import type { EClientStatus, ERiskType } from '@app/core/session/company';
import type { OnboardingDocumentType, SubmittedDocument } from '@app/domain/documents/document';
import type { EBusinessEntityType } from './business.entity.type';
import type { AmlCheck, CompanyRisk, FraudCheck, ShareholderRisk } from './onboarding.checks';
import type { EQuestionType } from './onboarding.question';
import type { EOwnershipTopology, EShareholderType } from './supplementary.user';

export enum EOnboardingStatusV4 {
  IN_PROGRESS = 'IN_PROGRESS',
  USER_COMPLETED = 'USER_COMPLETED',
  APPROVED = 'APPROVED',
  REJECTED = 'REJECTED',
}

/** Where an applicant stands with the account managers. */
export enum EOnboardingAMStatus {
  WAITING_FOR_INFORMATION_FROM_CLIENT = 'WAITING_FOR_INFORMATION_FROM_CLIENT',
  WAITING_FOR_ACCOUNT_MANAGER_REVIEW = 'WAITING_FOR_ACCOUNT_MANAGER_REVIEW',
  WAITING_FOR_ACCOUNT_MANAGER_FOLLOWUP = 'WAITING_FOR_ACCOUNT_MANAGER_FOLLOWUP',
  PASSED_TO_COMPLIANCE = 'PASSED_TO_COMPLIANCE',
}

/** Where an applicant stands with compliance. */
export enum EOnboardingCMStatus {
  WAITING_FOR_COMPLIANCE_REVIEW = 'WAITING_FOR_COMPLIANCE_REVIEW',
  COMPLIANCE_REVIEW_IN_PROGRESS = 'COMPLIANCE_REVIEW_IN_PROGRESS',
  HIGH_RISK_MLRO_REVIEW_NEEDED = 'HIGH_RISK_MLRO_REVIEW_NEEDED',
  MLRO_REVIEW_NEEDED = 'MLRO_REVIEW_NEEDED',
  COMPLIANCE_PROFILE_REVIEW_COMPLETED = 'COMPLIANCE_PROFILE_REVIEW_COMPLETED',
  PASSED_TO_AM_FOR_FURTHER_INFORMATION = 'PASSED_TO_AM_FOR_FURTHER_INFORMATION',
}

/** The parts of a record that a list can ask for. */
export enum EOnboardingDataProjection {
  COMPANY = 'COMPANY',
  STATUS = 'STATUS',
  CM_STATUS = 'CM_STATUS',
  AM_STATUS = 'AM_STATUS',
  SHAREHOLDERS = 'SHAREHOLDERS',
  BUSINESS_QUESTIONNAIRE = 'BUSINESS_QUESTIONNAIRE',
  VERSION = 'VERSION',
}

/** The sections of an onboarding. */
export enum EOnboardingState {
  SIGNUP_VERIFICATION = 'SIGNUP_VERIFICATION',
  BUSINESS_INFORMATION = 'BUSINESS_INFORMATION',
  BUSINESS_QUESTIONNAIRE = 'BUSINESS_QUESTIONNAIRE',
  /** The questionnaire, as the back end names it. */
  RISK_ASSESSMENT = 'RISK_ASSESSMENT',
  COMPANY_DOCUMENTS = 'COMPANY_DOCUMENTS',
  SHAREHOLDER_INFORMATION = 'SHAREHOLDER_INFORMATION',
  SHAREHOLDER_VERIFICATION = 'SHAREHOLDER_VERIFICATION',
  PRICING = 'PRICING',
}

export enum EShareholderStatus {
  /** Takes part in the verification. */
  ACTIVE = 'ACTIVE',
  ARCHIVED = 'ARCHIVED',
}

export enum EShareholderKYCStatus {
  PENDING = 'PENDING',
  IN_PROGRESS = 'IN_PROGRESS',
  APPROVED = 'APPROVED',
}

/** What a batch entry does with its record. */
export enum EPostActionRq {
  ADD = 'ADD',
  UPDATE = 'UPDATE',
  DELETE = 'DELETE',
}

export enum EShareVerificationLinkMode {
  EMAIL = 'EMAIL',
  SMS = 'SMS',
}

/** What a company means to use; shown and sent as it stands. */
export enum EProduct {
  COLLECT = 'Collect',
  CONVERT = 'Convert',
  PAY = 'Pay',
  HOLD = 'Hold',
  API = 'API',
}

/** A company as its onboarding knows it. */
export interface OnboardingCompany {
  /** The same as in the client's own record. */
  reference?: string;
  name?: string;
  tradingName?: string;
  email?: string;
  identificationNumber?: string | null;
  type?: EBusinessEntityType;
  category?: string;
  subCategory?: string;
  taxIdOrEin?: string;
  website?: string;
  licensedCountry?: string;
  description?: string;
  country?: string;
  incorporationDate?: string | null;
  /** Where it is registered, and where it operates; their `type` tells which. */
  addresses?: Address[];
  status?: EClientStatus;
  riskInfo?: CompanyRisk;
  /** From an earlier onboarding; the scores as JSON. */
  legacyRiskInfo?: { risk?: ERiskType; riskScore?: string };
  fraudCheck?: FraudCheck;
  amlCheck?: AmlCheck;
  isIndividualProfile?: boolean;
  isCompanyDetailsApproved?: boolean;
  complianceWatchlist?: boolean;
  isDemoConducted?: boolean;
}

/** What a company tells of itself. The rest of its record is what operators make of it. */
export type CompanyIdentity = Edited<
  OnboardingCompany,
  | 'status'
  | 'riskInfo'
  | 'legacyRiskInfo'
  | 'fraudCheck'
  | 'amlCheck'
  | 'isIndividualProfile'
  | 'isCompanyDetailsApproved'
  | 'complianceWatchlist'
  | 'isDemoConducted'
>;

/** An owner of a company: a person, or another company. */
export interface OnboardingShareholder {
  id: number | string;
  ownerType?: EShareholderType;
  status?: EShareholderStatus;
  email?: string;
  nationality?: string;
  /** In percent. */
  percentOwnershipInCompany?: number;
  isUBOApproved?: boolean;
  kycStatus?: EShareholderKYCStatus;
  riskInfo?: ShareholderRisk;
  fraudCheck?: FraudCheck;
  amlCheck?: AmlCheck;
  verification?: { documents?: SubmittedDocument[] };

  firstName?: string;
  lastName?: string;
  dateOfBirth?: string;
  countryCode?: string;
  telephone?: string;
  address?: Address;
  /** Controls the company, however little it holds. */
  isControllingOfficer?: boolean;
  /** Opens the page on which they prove who they are. */
  verificationLink?: string;
  /** Nigerian bank verification number. */
  bvnNumber?: string | null;
  ipAddress?: string;

  businessEntityType?: EBusinessEntityType;
  businessName?: string;
  businessRegistrationNumber?: string;
  ownershipTopology?: EOwnershipTopology;
}

export interface BatchEntry<T> {
  action: EPostActionRq;
  /** The fields to change; the `id` names a record that exists. */
  data: Partial<T>;
  reason?: string;
}

/** A document of a shareholder, as an edit names it. */
export type ShareholderDocument = SubmittedDocument & { shareholderId: number | string };

/** An edit of one company's onboarding record; it carries only the sections it edits. */
export interface CompanyUpdateBatch {
  company?: OnboardingCompany;
  companyDocuments?: BatchEntry<SubmittedDocument>[];
  shareholders?: BatchEntry<OnboardingShareholder>[];
  shareholderDocuments?: BatchEntry<ShareholderDocument>[];
  companyAddresses?: BatchEntry<Address>[];
  selectedProducts?: EProduct[];
  subscription?: { planId: string };
  riskAssessment?: QuestionAnswer[];
}

/** How far a company has come in one section of its onboarding. */
export interface OnboardingProgress {
  state: EOnboardingState;
  /** From 0 to 100. */
  percentageCompleted: number;
  lastUpdatedAt?: string;
}

/** A question of the business questionnaire. */
export interface OnboardingQuestion {
  id: number | string;
  title: string;
  type: EQuestionType;
  options?: string[];
  /** The choices as JSON. */
  config?: string | null;
}

export interface QuestionAnswer {
  questionId: number | string;
  /** Several for a question that takes them. */
  answer: string | string[];
}

export interface OnboardingRecord {
  id: number | string;
  companyId: number;
  createdAt?: string;
  modifiedAt?: string;
  modifiedByUserId?: number;
  status?: EOnboardingStatusV4;
  amStatus?: EOnboardingAMStatus;
  cmStatus?: EOnboardingCMStatus;
  /** Why the company was rejected, in the operator's words. */
  rejectReason?: string;
  version?: string;
  isUBOCheck?: boolean;
  company?: OnboardingCompany;
  /** Newest last. */
  companyDocuments?: SubmittedDocument[];
  shareholders?: OnboardingShareholder[];
  selectedProducts?: EProduct[];
  subscription?: { planId: string };
  riskAssessment?: QuestionAnswer[];
  progress?: OnboardingProgress[];
}

export interface OnboardingAnswer {
  onboardingData: OnboardingRecord;
  message?: string;
}

/** The record behind a shareholder's verification link. */
export interface ShareholderData {
  shareholder: OnboardingShareholder;
  company?: { name?: string };
  companyId: number;
}

/** The types that a company or a shareholder is asked for. */
export interface DocumentsToSubmit {
  documentsToSubmit: OnboardingDocumentType[];
  requiredDocumentTitles: string[];
  /** Of each, one document will do. */
  requiredDocumentCategories: string[];
}

export interface DocumentsToSubmitAnswer {
  company: DocumentsToSubmit;
  shareholders: (DocumentsToSubmit & { shareholderId: number | string | null; shareholderType?: EShareholderType })[];
}
