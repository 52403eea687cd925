import type { Amount } from '@app/core/format/amount';
import type { UserRecord } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';

/** The back end may hold other kinds too. */
export enum EClientRequestType {
  WALLET_WITHDRAWAL = 'WALLET_WITHDRAWAL',
  TRANSFER_TO_WALLET = 'TRANSFER_TO_WALLET',
}

export enum EClientRequestStatus {
  /** Waits for a decision. */
  REQUESTED = 'REQUESTED',
  APPROVED = 'APPROVED',
  REJECTED = 'REJECTED',
  QUEUED = 'QUEUED',
}

/** Whether what was asked for is still to come. Once it is approved, it may wait in a queue. */
const toCome = {
  REQUESTED: true,
  QUEUED: true,
  APPROVED: false,
  REJECTED: false,
} satisfies Record<EClientRequestStatus, boolean>;

export const statusesToCome = Object.values(EClientRequestStatus).filter((status) => toCome[status]);
/** What becomes of a status that nobody knows, nobody knows either. */
export const isToCome = ({ status }: Pick<ClientRequest, 'status'>): boolean => toCome[status] ?? true;

/** The bank account that a payment goes to. */
interface HeldAccount {
  isSelfAccount?: boolean | null;
  id?: number | string;
  currency?: Partial<Currency>;
  bankCountryCode?: string | null;
  bankName?: string | null;
  accountNumber?: string | null;
  /** The code of the bank. */
  nationalId?: string | null;
  beneficiaryEntityType?: string | null;
  beneficiaryCompanyName?: string | null;
  beneficiaryFirstName?: string | null;
  beneficiaryLastName?: string | null;
  representativeName?: string | null;
}

/** What was asked for, as the member sent it. Only a payment to a bank account surely has all its fields. */
export interface HeldOperation {
  /** A number, or an amount as it is written. */
  amount?: Amount;
  account?: HeldAccount;
  fromWallet?: { id?: number; balance?: Amount; customReferenceLabel?: string | null; currency: Currency };
  /** The business that receives a transfer. */
  toCompany?: { companyName?: string };
  customReferenceLabel?: string | null;
  /** Of a conversion: its order, the quote that this was booked on, and what it gives. */
  orderId?: number | string;
  lfxToken?: string;
  targetAmount?: Amount;
  /** Of a new wallet. */
  currencyId?: number;
}

/** What a team member has asked for, and the back end holds until a second one has decided. */
export interface ClientRequest {
  id: number | string;
  /** A kind of `EClientRequestType`, or another one of the back end. */
  action: string;
  status: EClientRequestStatus;
  requestPayload: HeldOperation;
  requestor?: Pick<UserRecord, 'id' | 'companyId' | 'profile'>;
  createdAt?: string;
}
