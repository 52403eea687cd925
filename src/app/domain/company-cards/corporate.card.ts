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

/** What a card may spend in one channel. */
export interface CardLimit {
  type: ECorporateCardTransactionMode;
  dailyLimit: number | string;
  weeklyLimit: number | string;
  monthlyLimit: number | string;
}

/** An address as the card processor keeps it. */
export interface CardAddress extends Omit<Address, 'type' | 'addressType'> {
  /** Where cards are delivered, or where their holder lives. */
  addressCategory: 'DA' | 'HA';
}

/** What a card may be used for, each with a switch of its own. */
export type CardUse = 'online' | 'contactless' | 'atm' | 'abroad';

/** A card of a client company. Its number, expiry date, security code and PIN are asked for apart. */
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
  /** The reference of the person who uses it. */
  associatedUserReference?: string;
  addressData?: CardAddress[];
  isDeleted?: boolean;
  limits?: CardLimit[];
  maxTransactionAmount?: string;
  allowAutoConvert?: boolean;
  settings?: Partial<Record<CardUse, boolean>>;
}

type PostalAddress = Omit<CardAddress, 'addressCategory'>;

/** A card that is wanted: for someone the company knows, or for a person described in full. */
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

/** What the card processor keeps about the holder of a card. */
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

/** Who uses a card. */
export interface CardUser {
  reference?: string;
  firstName?: string;
  lastName?: string;
  email?: string;
  countryCode?: string;
  telephone?: string;
  address: Address[];
}

/** What a card has spent so far. */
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

/** Amounts are texts: a sign, then the digits in hundredths. */
export interface CardTransaction {
  /** The processor's name of the message; others may come. */
  transactionState: ECartaISOServiceName | (string & {});
  cardholderBillingAmount?: string | null;
  transactionAmount: string;
  currency: { currencyName: string };
  reference?: string;
  createdAt?: string;
  merchantName?: string;
  /** Where it was, and what is sold there. */
  merchantPlace?: string;
  merchantCategory?: string;
}
