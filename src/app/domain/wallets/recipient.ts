import type { UserRecord } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';

export type EntityType = 'company' | 'individual';
/** What the platform's own account takes: conversions, or money for wallets. */
export type FundType = 'exchange' | 'wallets';
/** Where the payments may come from that an account takes. */
export type IncomingCapability = 'all' | 'local' | 'international';

interface Owned {
  userRecord?: Partial<UserRecord>;
  userRecordId?: UserRecord['id'];
}

/**
 * Whose account it is. Each request about one is answered for one's own company, unless it names the client for whom an
 * operator acts: there it would find nothing, and do harm elsewhere.
 */
export type AccountOwner = 'own' | 'platform' | { client: UserRecord['id'] | string };

/** For an operator, whose an order, a request or a bank account is. */
export const ofClient = ({ userRecord, userRecordId }: Owned): AccountOwner => ({
  client: (userRecord?.id ?? userRecordId)!,
});

/** For lists that clients see for themselves, and operators for the client on show. */
export const ownerOf = (client?: UserRecord): AccountOwner => (client ? { client: client.id } : 'own');

/** The user for whom an operator asks; nobody, where it is one's own account. */
export const clientIdOf = (owner: AccountOwner) => (typeof owner === 'object' ? owner.client : undefined);

/** A bank account that money is sent to: a recipient's, the client's own, or one of the platform's. */
export interface Recipient {
  id: number | string;
  reference?: string;
  companyId?: number;
  /** Whose recipient it is, in lists of operators. */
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
  /** What the look-up of the bank has said of it; it travels back as it came. */
  paymentCapabilities?: unknown;
  /** The name of the country. */
  country?: string | null;
  /** Null for a virtual account, which nobody has to approve. */
  isSelfAccount?: boolean | null;
  isDefault?: boolean | null;
  isVerified?: boolean | null;
  isValidated?: boolean | null;
  /** The bank that holds a virtual account, and the name that the account goes by. */
  provider?: string;
  name?: string | null;
  adminVerified?: 'pending' | 'approved' | 'rejected' | null;
  /** The narration of a payment into it. */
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

/** An account to save. The back end takes the currency by its code. */
export interface RecipientDraft extends Omit<Recipient, 'id' | 'currency'> {
  id?: Recipient['id'];
  currency: string;
  /** It is one of the platform's own. */
  isAdminAccount?: boolean;
  /** The client for whom an operator acts. */
  modalContextUserId?: string;
  skipValidation?: boolean;
}

export interface FlutterwaveBanks {
  country: string;
  Banks: { Name: string; Code: string }[];
}
