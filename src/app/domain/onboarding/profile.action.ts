import type { ChangedField } from '@app/core/helpers/deep.compare';

/** Changes to a company owner's record are requests that operators approve. */
export enum EProfileActionType {
  USER_DETAILS = 'userDetails',
  COMPANY_ADDRESS = 'companyAddress',
  COMPANY_OPERATING_ADDRESS = 'companyOperatingAddress',
  COMPANY_DETAILS = 'companyDetails',
  UBO_DETAILS = 'uboDetails',
  ONBOARDING_QUESTIONS = 'questions',
}

export enum EProfileActionStatus {
  PENDING = 'pending',
  APPROVED = 'approved',
  REJECTED = 'rejected',
}

export interface FieldChange extends ChangedField {
  status?: EProfileActionStatus;
  type?: EProfileActionType;
  /** The owner that it concerns, where it is not the user. */
  uboId?: number | string;
}

export interface ProfileChangeRequest {
  action: FieldChange[];
  userRecordId: number;
  status?: EProfileActionStatus;
}

/** What operators say to a request, as a whole. */
export interface ChangeDecision {
  isAllApproved: boolean;
  isAllRejected: boolean;
  userRecordId: number;
  /** The changes as they stood then. */
  data: FieldChange[];
}

/** The same for one of its fields. */
export interface FieldDecision extends ChangeDecision {
  action: EProfileActionStatus;
  field: string;
}
