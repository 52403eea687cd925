import type { Address } from '@app/core/session/address';
import type {
  ECartaCardStatus,
  ECartaCustomerFamilyStatus,
  ECartaCustomerGender,
  ECartaCustomerTitle,
  ECartaISOServiceName,
  ECorporateCardTransactionMode,
  ECorporateCardType,
} from './lumra.cards';

/** A card's spending limits in one channel. */
export interface CardLimit {
  type: ECorporateCardTransactionMode;
  dailyLimit: number | string;
  weeklyLimit: number | string;
  monthlyLimit: number | string;
}

/** An address as the card processor stores it. */
export interface CardAddress extends Omit<Address, 'type' | 'addressType'> {
  /** `DA` is the delivery address, `HA` the holder's home address. */
  addressCategory: 'DA' | 'HA';
}

/** Uses of a card that can be switched on and off. */
export type CardUse = 'online' | 'contactless' | 'atm' | 'abroad';

/** A card of a client company. Its number, expiry date, security code and PIN are requested separately. */
export interface CorporateCard {
  id: number | string;
  reference: string;
  companyId?: number;
  currencyId?: number;
  status: ECartaCardStatus;
  cardType: ECorporateCardType;
  lastFourDigits: string;
  cardHolderFirstName?: string;
  cardHolderLastName?: string;
  /** The name printed on the card. */
  cardHolderEmbossedName?: string;
  cardHolderTitle?: ECartaCustomerTitle;
  cardHolderGender?: ECartaCustomerGender;
  cardHolderFamilyStatus?: ECartaCustomerFamilyStatus;
  /** Reference of the card's user. */
  associatedUserReference?: string;
  addressData?: CardAddress[];
  isDeleted?: boolean;
  limits?: CardLimit[];
  maxTransactionAmount?: string;
  allowAutoConvert?: boolean;
  settings?: Partial<Record<CardUse, boolean>>;
}

type PostalAddress = Omit<CardAddress, 'addressCategory'>;

/** The order of a card, either for a person known to the company or for one described in full. */
export interface CardOrder {
  type: ECorporateCardType;
  currencyId: number;
  isShareholder: boolean;
  cardFee?: number;
  cardUserId?: number | string;
  deliveryAddress?: PostalAddress;
  billingAddress?: PostalAddress;
  cardUser?: {
    firstName: string;
    lastName: string;
    email1: string;
    phoneNumber1: string;
    country: string;
    nationalityCode: string;
    dateOfBirth: string;
    title: ECartaCustomerTitle;
    gender: ECartaCustomerGender;
    familyStatus: ECartaCustomerFamilyStatus;
    addressData: CardAddress[];
  };
}

/** What the card processor stores about a cardholder. */
export interface CustomerProfile {
  title?: ECartaCustomerTitle;
  gender?: ECartaCustomerGender;
  familyStatus?: ECartaCustomerFamilyStatus;
  addressData?: CardAddress[];
}

export interface CardSecrets {
  pin: string;
  cvc: string;
  expiryDate: string;
  cardNumber: string;
}

export interface CardUser {
  reference?: string;
  firstName?: string;
  lastName?: string;
  email?: string;
  countryCode?: string;
  telephone?: string;
  address: Address[];
}

/** How much a card has been used: amounts here, numbers of payments in `CardVelocity`. */
export interface CardSpending {
  todayUsage: number;
  weeklyUsage: number;
  monthlyUsage: number;
}

export interface CardVelocity extends CardSpending {
  todayVelocity: number;
  weeklyVelocity: number;
  monthlyVelocity: number;
}

export interface CardTransactionSummary {
  todaySpend: number;
  todayLimit: number;
  weeklySpend: number;
  weeklyLimit: number;
  monthlySpend: number;
  monthlyLimit: number;
}

/** Amounts are strings in the processor's format, which `parseTransactionAmount` reads. */
export interface CardTransaction {
  /** The processor's name for the message, which may be missing from `ECartaISOServiceName`. */
  transactionState: ECartaISOServiceName | (string & {});
  cardholderBillingAmount?: string | null;
  transactionAmount: string;
  currency: { currencyName: string };
  reference?: string;
  createdAt?: string;
  merchantName?: string;
  /** Where the merchant is. `merchantCategory` is what it sells. */
  merchantPlace?: string;
  merchantCategory?: string;
}
