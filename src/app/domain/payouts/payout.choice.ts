import { townFieldOf } from '@app/core/session/address';
import type { UserRecord } from '@app/core/session/user.record';
import type { CountryPair } from '@app/core/state/config.state';
import type { EscrowPayer } from '@app/domain/orders/order';
import { bankListOf } from './payout.modes';

const noPayer: EscrowPayer = {
  enabled: false,
  payerAddress: '',
  payerCity: '',
  payerPostcode: '',
  payerCountry: '',
  payerCompanyName: '',
  payerIdentificationType: '',
  payerIdentificationValue: '',
  payer_state_or_province: '',
};

/** How an operator wants a payout to be made. Bank codes stay as they are in the lists, as some begin with a zero. */
export interface PayoutChoice {
  paymentMode: string;
  flutterwaveBankCode: number | string;
  fcmbBankCode: number | string;
  /** Name of the selected bank. */
  bank: string;
  /** The account that the bank was selected for (`accountKeyOf`). */
  accountKey?: string;
  /** One of `BankNames`, or a typed name. */
  sourceBank: string;
  isOther: boolean;
  sendPurpose: boolean;
  currencyCloudWTR: EscrowPayer;
}

export const NO_BANK = -1;
export const noBank = { flutterwaveBankCode: NO_BANK, fcmbBankCode: NO_BANK, bank: '' };

/** A manual payout, until the operator selects something else. */
export const newPayoutChoice = (): PayoutChoice => ({
  paymentMode: 'manual',
  ...noBank,
  sourceBank: '',
  isOther: false,
  sendPurpose: true,
  currencyCloudWTR: noPayer,
});

/** The choice as it's sent: without what was entered or filled in for another payment mode. */
export function sentChoice(choice: PayoutChoice, defaultPayer = noPayer): PayoutChoice {
  const { paymentMode, sourceBank, currencyCloudWTR } = choice;
  return {
    ...choice,
    ...(paymentMode !== 'flutterwave' && { flutterwaveBankCode: NO_BANK }),
    ...(paymentMode !== 'fcmb' && { fcmbBankCode: NO_BANK }),
    sourceBank: paymentMode === 'manual' ? sourceBank : '',
    currencyCloudWTR: paymentMode === 'escrow' ? currencyCloudWTR : defaultPayer,
  };
}

export function payerOf({ company }: Partial<UserRecord>, countries: readonly CountryPair[]): EscrowPayer {
  const address = company?.address?.[0];
  const { addressLine1 = '', zipcode = '' } = address ?? {};
  const town = address?.[townFieldOf(address)] ?? '';
  return {
    enabled: true,
    payerCompanyName: company?.companyName ?? '',
    payerAddress: addressLine1,
    payerCity: town,
    payerPostcode: zipcode,
    payerStateOrProvince: town,
    payerIdentificationType: 'incorporation_number',
    payerIdentificationValue: company?.companyNumber ?? '',
    payerCountry: countries.find(([name]) => name === company?.country)?.[1] ?? '',
  };
}

/** Names the bank in the confirmation, if it was selected from the partner's list. */
export function atBank({ paymentMode, bank }: PayoutChoice, currency: string): string {
  return bankListOf(paymentMode, currency) && bank ? ` at ${bank}` : '';
}

/** What is still missing before the payout can be sent. */
export function missingField(choice: PayoutChoice, currency: string): 'source' | 'bank' | null {
  const { paymentMode, sourceBank, flutterwaveBankCode, fcmbBankCode } = choice;
  if (paymentMode === 'manual' && !sourceBank.trim()) return 'source';
  const list = bankListOf(paymentMode, currency);
  const code = list === 'fcmb' ? fcmbBankCode : flutterwaveBankCode;
  return list && code === NO_BANK ? 'bank' : null;
}
