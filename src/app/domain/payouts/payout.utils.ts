export interface PayoutVendor {
  label: string;
  /** The payment mode that chooses it. */
  code: string;
}

const bankingCircle =
  'CZK RON ZAR ILS PLN TRY HUF NOK HRK DKK SEK CHF EUR MXN AUD CAD JPY NZD SGD CNH AED HKD SAR USD GBP'.split(' ');
const notByCab = 'BGN BHD HRK IDR ILS MYR OMR PHP RON RUB UGX'.split(' ');

/** Who can carry which currencies, in the order in which they are offered. */
const vendors: (PayoutVendor & { carries: (currency: string) => boolean })[] = [
  { label: 'Swerve', code: 'swerve', carries: (currency) => ['NGN', 'USD'].includes(currency) },
  { label: 'Banking Circle', code: 'bankingCircle', carries: (currency) => bankingCircle.includes(currency) },
  { label: 'CAB', code: 'cab', carries: (currency) => !notByCab.includes(currency) },
  { label: 'FCMB', code: 'fcmb-v2', carries: (currency) => currency === 'NGN' },
  { label: 'Providus', code: 'providus', carries: (currency) => currency === 'NGN' },
  { label: 'EMQ', code: 'emq', carries: (currency) => currency === 'USD' },
];

export const PayoutUtils = {
  /** Any amount is carried today. */
  getSupportedVendors(_amount: number, currency: string): PayoutVendor[] {
    return vendors.filter(({ carries }) => carries(currency)).map(({ label, code }) => ({ label, code }));
  },
};
