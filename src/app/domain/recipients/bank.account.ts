import type { Currency } from '@app/domain/currencies/currency';

/** A bank account that money is sent to: a recipient's, the client's own, or one of the platform's. */
export interface IBankAccount {
  id: number | string;
  currency?: Partial<Currency>;
  currencyId?: number | null;
  accountNumber?: string | null;
  bankName?: string | null;
  /** The bank's code in its country. */
  nationalId?: string | null;
  /** The account format that the number and the code follow. */
  ccValidationId?: number | string | null;
  /** The name of the country. */
  country?: string | null;
  /** Null for a virtual account, which nobody has to approve. */
  isSelfAccount?: boolean | null;
  /** "approved" once operators have approved it. */
  adminVerified?: string | null;
  representativeName?: string | null;
  beneficiaryEntityType?: string | null;
  beneficiaryCompanyName?: string | null;
  beneficiaryFirstName?: string | null;
  beneficiaryLastName?: string | null;
  beneficiaryEmail?: string | null;
  beneficiaryAddress?: string | null;
  beneficiaryCity?: string | null;
  beneficiaryPostcode?: string | null;
  beneficiaryStateOrProvince?: string | null;
  beneficiaryCountryCode?: string | null;
  /** The intermediary bank that passes payments on. */
  ffcBankName?: string | null;
  ffcBankAddress?: string | null;
  ffcAccountNumber?: string | null;
  ffcRoutingNumber?: string | null;
  ffcBeneficiaryCountryCode?: string | null;
  /** The narration of a payment into it. */
  customLabel?: string | null;
  customReferenceLabel?: string | null;
  rangeMinimumAmount?: number | string | null;
  rangeMaximumAmount?: number | string | null;
  [field: string]: any;
}
