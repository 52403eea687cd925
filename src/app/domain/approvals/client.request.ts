import type { Amount } from '@app/core/format/amount';
import type { UserRecord } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';

/** The back end may use other types too. */
export enum EClientRequestType {
  WALLET_WITHDRAWAL = 'WALLET_WITHDRAWAL',
  TRANSFER_TO_WALLET = 'TRANSFER_TO_WALLET',
}

export enum EClientRequestStatus {
  /** Awaiting a decision. */
  REQUESTED = 'REQUESTED',
  APPROVED = 'APPROVED',
  REJECTED = 'REJECTED',
  QUEUED = 'QUEUED',
}

/** Whether the requested operation is still to be carried out. After approval, it may be queued first. */
const isOutstandingByStatus = {
  REQUESTED: true,
  QUEUED: true,
  APPROVED: false,
  REJECTED: false,
} satisfies Record<EClientRequestStatus, boolean>;

export const outstandingStatuses = Object.values(EClientRequestStatus).filter(
  (status) => isOutstandingByStatus[status],
);
/** Unknown statuses count as still to come. */
export const isOutstanding = ({ status }: Pick<ClientRequest, 'status'>): boolean =>
  isOutstandingByStatus[status] ?? true;

/** The bank account a payment goes to. */
interface RequestedAccount {
  isSelfAccount?: boolean | null;
  id?: number | string;
  currency?: Partial<Currency>;
  bankCountryCode?: string | null;
  bankName?: string | null;
  accountNumber?: string | null;
  /** The bank code. */
  nationalId?: string | null;
  beneficiaryEntityType?: string | null;
  beneficiaryCompanyName?: string | null;
  beneficiaryFirstName?: string | null;
  beneficiaryLastName?: string | null;
  representativeName?: string | null;
}

/** The operation as the member submitted it. Only payments to a bank account are sure to have all their fields. */
export interface RequestedOperation {
  amount?: Amount;
  account?: RequestedAccount;
  fromWallet?: { id?: number; balance?: Amount; customReferenceLabel?: string | null; currency: Currency };
  /** The business that receives a transfer. */
  toCompany?: { companyName?: string };
  customReferenceLabel?: string | null;
  /** For conversions: the order, the quote it was booked at, and the amount received. */
  orderId?: number | string;
  lfxToken?: string;
  targetAmount?: Amount;
  /** For a new wallet. */
  currencyId?: number;
}

/** An operation requested by a team member, which the back end holds until a second member has decided. */
export interface ClientRequest {
  id: number | string;
  /** An `EClientRequestType`, or another type from the back end. */
  action: string;
  status: EClientRequestStatus;
  requestPayload: RequestedOperation;
  requestor?: Pick<UserRecord, 'id' | 'companyId' | 'profile'>;
  createdAt?: string;
}
