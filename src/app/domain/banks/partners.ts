import type { CompanySettings } from '@app/core/session/user.record';

/** A bank or payment company through which the platform's money moves. */
export interface BankingPartner {
  /** ID in records, such as the mode of a payout or the source of a rate. Currencies list their vendors in lower case. */
  code: string;
  name: string;
  /** Converts orders, and sells currencies to the platform in advance. */
  converts?: true;
  /** Accounts it can open for clients: their currencies, the client's flag for them, and the provider name for requesting one. */
  accounts?: { currencies: readonly string[]; flag: keyof CompanySettings; provider: string };
  /** The label under which operators enable its accounts for a client. */
  accountsLabel?: string;
  /** Offered as a vendor for every currency, even one that doesn't list it yet. */
  isVendor?: true;
  /** Whether it's offered as a regular vendor for payouts in this currency. */
  pays?: (currency: string) => boolean;
  /** Whether operators can choose it for payouts in this currency although it isn't one of the regular vendors. */
  isPayoutMode?: (currency: string) => boolean;
  /**
   * Set if its payouts wait for approval: the vendor name they wait under, or `null` if that isn't known yet. Until it is, the
   * partner isn't offered for payouts.
   */
  queue?: string | null;
  /** Its name in payment notifications. */
  notificationName?: string;
  /** Set if its quotes have an ID. `seconds` is how long they're valid, or `null` if each response says how long. */
  quote?: { seconds: number | null };
}

const codesIn = (codes: string) => codes.split(' ');
const bankingCircleCurrencies = codesIn(
  'USD GBP EUR CHF CZK DKK NOK PLN RON SEK HUF SGD AED AUD CAD CNH HKD HRK ILS JPY MXN NZD SAR TRY ZAR',
);
const clearbankCurrencies = codesIn('USD GBP EUR CHF CZK DKK HUF NOK PLN RON SEK CAD MXN');
const flutterwaveCurrencies = codesIn('EUR GBP KES NGN UGX ZAR USD');
const currenciesWithoutCab = codesIn('BGN BHD HRK IDR ILS MYR OMR PHP RON RUB UGX');

/** All lists of partners are built from this one, in this order. To add a partner, add a line here. */
export const partners: readonly BankingPartner[] = [
  { code: 'currencyCloud', name: 'Currency Cloud', converts: true, isVendor: true },
  {
    code: 'clearbank',
    name: 'Clearbank',
    converts: true,
    accounts: { currencies: clearbankCurrencies, flag: 'eligibleForClearbankMCCY', provider: 'Clearbank' },
    accountsLabel: 'Clearbank multi-currency',
    isVendor: true,
    isPayoutMode: (currency) => clearbankCurrencies.includes(currency),
    queue: 'Clearbank',
    notificationName: 'Clearbank',
  },
  { code: 'sucden', name: 'Sucden', converts: true },
  { code: 'swerve', name: 'Swerve', pays: (currency) => ['NGN', 'USD'].includes(currency) },
  {
    code: 'bankingCircle',
    name: 'Banking Circle',
    converts: true,
    accounts: { currencies: bankingCircleCurrencies, flag: 'eligibleForBankingCircle', provider: 'Bankingcircle' },
    accountsLabel: 'Banking Circle',
    isVendor: true,
    pays: (currency) => bankingCircleCurrencies.includes(currency),
    queue: 'Banking Circle',
    notificationName: 'BankingCircle',
    quote: { seconds: null },
  },
  { code: 'corpay', name: 'Corpay', converts: true, quote: { seconds: 8 } },
  {
    code: 'cab',
    name: 'CAB',
    pays: (currency) => !currenciesWithoutCab.includes(currency),
    queue: 'CAB',
    notificationName: 'CAB',
  },
  {
    code: 'flutterwave',
    name: 'Flutterwave',
    isVendor: true,
    isPayoutMode: (currency) => flutterwaveCurrencies.includes(currency),
  },
  { code: 'fcmb-v2', name: 'FCMB', pays: (currency) => currency === 'NGN' },
  {
    code: 'cfsb',
    name: 'CFSB',
    accounts: { currencies: ['USD'], flag: 'eligibleForCFSB', provider: 'CFSB' },
    accountsLabel: 'CFSB',
    queue: null,
    notificationName: 'CFSB',
  },
  {
    code: 'providus',
    name: 'Providus',
    accounts: { currencies: ['NGN'], flag: 'eligibleForProvidus', provider: 'Providus' },
    pays: (currency) => currency === 'NGN',
  },
  { code: 'emq', name: 'EMQ', pays: (currency) => currency === 'USD', queue: 'emq' },
];

/** Finds a partner by its code, ignoring case. */
export const partnerOf = (code: string): BankingPartner | undefined =>
  partners.find((partner) => partner.code.toLowerCase() === code.toLowerCase());

/** Returns a partner's display name, or the code itself if it's unknown. */
export const partnerName = (code: string): string => partnerOf(code)?.name ?? code;

/** Currencies in which a partner can open accounts for clients. */
export const accountCurrencies = (code: string): readonly string[] => partnerOf(code)?.accounts?.currencies ?? [];
