import type { ChangedField } from '@app/core/helpers/deep.compare';

/** What a change to a company owner's record concerns. Such changes are requests that operators have to approve. */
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
  /** The owner concerned, if not the user. */
  uboId?: number | string;
}

export interface ProfileChangeRequest {
  action: FieldChange[];
  userRecordId: number;
  status?: EProfileActionStatus;
}

/** An operator's decision on a whole change request. */
export interface ChangeDecision {
  isAllApproved: boolean;
  isAllRejected: boolean;
  userRecordId: number;
  /** The changes as shown to the operator. */
  data: FieldChange[];
}

/** An operator's decision on one field of a change request. */
export interface FieldDecision extends ChangeDecision {
  action: EProfileActionStatus;
  field: string;
}
