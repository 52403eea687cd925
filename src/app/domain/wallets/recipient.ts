import type { UserRecord } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';

export type EntityType = 'company' | 'individual';
/** What the platform's own account receives: conversions, or money for wallets. */
export type FundType = 'exchange' | 'wallets';
/** Where payments to an account may come from. */
export type IncomingCapability = 'all' | 'local' | 'international';

interface Owned {
  userRecord?: Partial<UserRecord>;
  userRecordId?: UserRecord['id'];
}

/**
 * The owner of an account. The back end applies each account request to the caller's own company, unless the request names the
 * client for whom an operator acts. Without the client, it would find nothing or change the wrong account.
 */
export type AccountOwner = 'own' | 'platform' | { client: UserRecord['id'] | string };

/** For operators: the owner of an order, a request or a bank account. */
export const ofClient = ({ userRecord, userRecordId }: Owned): AccountOwner => ({
  client: (userRecord?.id ?? userRecordId)!,
});

/** For lists that clients open for themselves, and operators for the current client. */
export const ownerOf = (client?: UserRecord): AccountOwner => (client ? { client: client.id } : 'own');

/** The client for whom an operator sends a request; `undefined` for the caller's own or the platform's accounts. */
export const clientIdOf = (owner: AccountOwner) => (typeof owner === 'object' ? owner.client : undefined);

/** A bank account that money is sent to: a recipient's, the client's own, or one of the platform's. */
export interface Recipient {
  id: number | string;
  reference?: string;
  companyId?: number;
  /** The client whose recipient this is, in operators' lists. */
  userRecord?: Partial<UserRecord>;
  currency?: Partial<Currency>;
  currencyId?: number | null;
  accountNumber?: string | null;
  /** The bank's code in its country. */
  nationalId?: string | null;
  /** The account format that the number and the code follow. */
  ccValidationId?: number | string | null;
  /** Whether the bank is in the currency's home country. */
  paymentMode?: 'LOCAL' | 'INTERNATIONAL' | null;
  /** What the bank lookup returned. It's sent back unchanged. */
  paymentCapabilities?: unknown;
  /** Name of the country. */
  country?: string | null;
  /** `null` for a virtual account, which needs no approval. */
  isSelfAccount?: boolean | null;
  isDefault?: boolean | null;
  isVerified?: boolean | null;
  isValidated?: boolean | null;
  /** The bank that holds a virtual account, and the account's name. */
  provider?: string;
  name?: string | null;
  adminVerified?: 'pending' | 'approved' | 'rejected' | null;
  /** The narration for payments into this account. */
  customLabel?: string | null;
  customReferenceLabel?: string | null;

  representativeName?: string | null;
  beneficiaryEntityType?: EntityType | null;
  beneficiaryCompanyName?: string | null;
  beneficiaryFirstName?: string | null;
  beneficiaryLastName?: string | null;
  beneficiaryEmail?: string | null;
  beneficiaryAddress?: string | null;
  beneficiaryAddressSecondary?: string | null;
  beneficiaryCity?: string | null;
  beneficiaryPostcode?: string | null;
  beneficiaryStateOrProvince?: string | null;
  beneficiaryCountryCode?: string | null;

  bankName?: string | null;
  bankAddress?: string | null;
  bankCity?: string | null;
  bankPostcode?: string | null;
  bankStateOrProvince?: string | null;
  bankCountryCode?: string | null;
  /** The intermediary bank that passes payments on. */
  ffcBankName?: string | null;
  ffcBankAddress?: string | null;
  ffcAccountNumber?: string | null;
  ffcRoutingNumber?: string | null;
  ffcBeneficiaryCountryCode?: string | null;

  /** How clients use one of the platform's own accounts. */
  fundType?: FundType | null;
  isAccountActive?: boolean;
  smartWalletEnabled?: boolean;
  incoming_capability?: IncomingCapability;
  rangeMinimumAmount?: number | string | null;
  /** 0 for no maximum. */
  rangeMaximumAmount?: number | string | null;
}

/** An account to save. The back end expects the currency's code. */
export interface RecipientDraft extends Omit<Recipient, 'id' | 'currency'> {
  id?: Recipient['id'];
  currency: string;
  /** Whether this is one of the platform's own accounts. */
  isAdminAccount?: boolean;
  /** The client for whom an operator acts. */
  modalContextUserId?: string;
  skipValidation?: boolean;
}

export interface FlutterwaveBanks {
  country: string;
  Banks: { Name: string; Code: string }[];
}
