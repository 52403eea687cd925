import type { EditWithout } from '@app/core/requests/seen';
import type { Address } from '@app/core/session/address';
import type { EClientStatus, ERiskType } from '@app/core/session/company';
import type { OnboardingDocumentType, SubmittedDocument } from '@app/domain/documents/document';
import type { EBusinessEntityType } from './business.entity.type';
import type { AmlCheck, CompanyRisk, FraudCheck, ShareholderRisk } from './onboarding.checks';
import type { EQuestionType } from './onboarding.question';
import type { EOwnershipTopology, EShareholderType } from './shareholder.type';

export enum EOnboardingStatusV4 {
  IN_PROGRESS = 'IN_PROGRESS',
  USER_COMPLETED = 'USER_COMPLETED',
  APPROVED = 'APPROVED',
  REJECTED = 'REJECTED',
}

/** An applicant's status with the account managers. */
export enum EOnboardingAMStatus {
  WAITING_FOR_INFORMATION_FROM_CLIENT = 'WAITING_FOR_INFORMATION_FROM_CLIENT',
  WAITING_FOR_ACCOUNT_MANAGER_REVIEW = 'WAITING_FOR_ACCOUNT_MANAGER_REVIEW',
  WAITING_FOR_ACCOUNT_MANAGER_FOLLOWUP = 'WAITING_FOR_ACCOUNT_MANAGER_FOLLOWUP',
  PASSED_TO_COMPLIANCE = 'PASSED_TO_COMPLIANCE',
}

/** An applicant's status with compliance. */
export enum EOnboardingCMStatus {
  WAITING_FOR_COMPLIANCE_REVIEW = 'WAITING_FOR_COMPLIANCE_REVIEW',
  COMPLIANCE_REVIEW_IN_PROGRESS = 'COMPLIANCE_REVIEW_IN_PROGRESS',
  HIGH_RISK_MLRO_REVIEW_NEEDED = 'HIGH_RISK_MLRO_REVIEW_NEEDED',
  MLRO_REVIEW_NEEDED = 'MLRO_REVIEW_NEEDED',
  COMPLIANCE_PROFILE_REVIEW_COMPLETED = 'COMPLIANCE_PROFILE_REVIEW_COMPLETED',
  PASSED_TO_AM_FOR_FURTHER_INFORMATION = 'PASSED_TO_AM_FOR_FURTHER_INFORMATION',
}

/** Parts of a record that a list can request. */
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
  /** The back end's name for the questionnaire. */
  RISK_ASSESSMENT = 'RISK_ASSESSMENT',
  COMPANY_DOCUMENTS = 'COMPANY_DOCUMENTS',
  SHAREHOLDER_INFORMATION = 'SHAREHOLDER_INFORMATION',
  SHAREHOLDER_VERIFICATION = 'SHAREHOLDER_VERIFICATION',
  PRICING = 'PRICING',
}

export enum EShareholderStatus {
  /** Can be subject to verification, unlike archived owners. */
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

/** Products that a company plans to use, displayed and sent as written here. */
export enum EProduct {
  COLLECT = 'Collect',
  CONVERT = 'Convert',
  PAY = 'Pay',
  HOLD = 'Hold',
  API = 'API',
}

/** A company, as stored in its onboarding record. */
export interface OnboardingCompany {
  /** Same as in the client's own record. */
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
  /** Where the company is registered and where it operates, told apart by `type`. */
  addresses?: Address[];
  status?: EClientStatus;
  riskInfo?: CompanyRisk;
  /** From an earlier onboarding, with the scores as JSON. */
  legacyRiskInfo?: { risk?: ERiskType; riskScore?: string };
  fraudCheck?: FraudCheck;
  amlCheck?: AmlCheck;
  isIndividualProfile?: boolean;
  isCompanyDetailsApproved?: boolean;
  complianceWatchlist?: boolean;
  isDemoConducted?: boolean;
}

/** What a company states about itself, without the fields that operators decide. */
export type CompanyIdentity = EditWithout<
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

/** An owner of a company: a person or another company. */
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
  /** Controls the company, however small their share. */
  isControllingOfficer?: boolean;
  /** Opens the page where owners prove their identity. */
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
  /** The fields to change. `id` identifies an existing record. */
  data: Partial<T>;
  reason?: string;
}

/** A shareholder's document, as sent in an edit. */
export type ShareholderDocument = SubmittedDocument & { shareholderId: number | string };

/** An edit of a company's onboarding record, with only the edited sections. */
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

/** A company's progress in one section of its onboarding. */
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
  /** A list for questions that take several answers. */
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
  /** The operator's reason for rejecting the company. */
  rejectReason?: string;
  version?: string;
  isUBOCheck?: boolean;
  company?: OnboardingCompany;
  /** Oldest first. */
  companyDocuments?: SubmittedDocument[];
  shareholders?: OnboardingShareholder[];
  selectedProducts?: EProduct[];
  subscription?: { planId: string };
  riskAssessment?: QuestionAnswer[];
  progress?: OnboardingProgress[];
}

export interface OnboardingResponse {
  onboardingData: OnboardingRecord;
  message?: string;
}

/** The record behind a shareholder's verification link. */
export interface ShareholderData {
  shareholder: OnboardingShareholder;
  company?: { name?: string };
  companyId: number;
}

/** The document types requested from a company or a shareholder. */
export interface DocumentsToSubmit {
  documentsToSubmit?: OnboardingDocumentType[];
  requiredDocumentTitles: string[];
  /** One document from each of these categories is enough. */
  requiredDocumentCategories: string[];
}

export interface DocumentsToSubmitResponse {
  company: DocumentsToSubmit;
  shareholders: (DocumentsToSubmit & { shareholderId: number | string | null; shareholderType?: EShareholderType })[];
}
