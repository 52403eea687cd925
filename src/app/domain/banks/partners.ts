import type { CompanySettings } from '@app/core/session/user.record';

/** A bank or payment company through which the platform's money moves. */
export interface BankingPartner {
  /** In records: the mode of a payout, or who gave a rate. A currency lists its vendors in small letters. */
  code: string;
  /** On screen. */
  name: string;
  /** Gives orders their rates, and sells currencies ahead. */
  converts?: true;
  /** Accounts of a client's own: their currencies, the client's flag for them, and what asks for one. */
  accounts?: { currencies: readonly string[]; flag: keyof CompanySettings; provider: string };
  /** Under this name operators open its accounts to a client. */
  opened?: string;
  /** Every currency can name it as a vendor, whatever it names now. */
  isVendor?: true;
  /** Whether it carries a payout in this currency, as one of its vendors. */
  pays?: (currency: string) => boolean;
  /** Whether operators can choose it for a payout although it is none of those vendors. */
  isPayoutMode?: (currency: string) => boolean;
  /** Its payouts wait for their approval: under this name, or not offered until the name is known. */
  queue?: string | null;
  /** As its notices of payments name it. */
  notice?: string;
  /** Its quotes have a name of their own, and hold so many seconds or say how long. */
  quote?: { seconds: number | null };
}

const all = (codes: string) => codes.split(' ');
const byBankingCircle = all(
  'USD GBP EUR CHF CZK DKK NOK PLN RON SEK HUF SGD AED AUD CAD CNH HKD HRK ILS JPY MXN NZD SAR TRY ZAR',
);
const byClearbank = all('USD GBP EUR CHF CZK DKK HUF NOK PLN RON SEK CAD MXN');
const byFlutterwave = all('EUR GBP KES NGN UGX ZAR USD');
const notByCab = all('BGN BHD HRK IDR ILS MYR OMR PHP RON RUB UGX');

/** Every list of partners reads from here, in this order: a new partner gets its line, and stands in all of them. */
export const partners: readonly BankingPartner[] = [
  { code: 'currencyCloud', name: 'Currency Cloud', converts: true, isVendor: true },
  {
    code: 'clearbank',
    name: 'Clearbank',
    converts: true,
    accounts: { currencies: byClearbank, flag: 'eligibleForClearbankMCCY', provider: 'Clearbank' },
    opened: 'Clearbank multi-currency',
    isVendor: true,
    isPayoutMode: (currency) => byClearbank.includes(currency),
    queue: 'Clearbank',
    notice: 'Clearbank',
  },
  { code: 'sucden', name: 'Sucden', converts: true },
  { code: 'swerve', name: 'Swerve', pays: (currency) => ['NGN', 'USD'].includes(currency) },
  {
    code: 'bankingCircle',
    name: 'Banking Circle',
    converts: true,
    accounts: { currencies: byBankingCircle, flag: 'eligibleForBankingCircle', provider: 'Bankingcircle' },
    opened: 'Banking Circle',
    isVendor: true,
    pays: (currency) => byBankingCircle.includes(currency),
    queue: 'Banking Circle',
    notice: 'BankingCircle',
    quote: { seconds: null },
  },
  { code: 'corpay', name: 'Corpay', converts: true, quote: { seconds: 8 } },
  { code: 'cab', name: 'CAB', pays: (currency) => !notByCab.includes(currency), queue: 'CAB', notice: 'CAB' },
  {
    code: 'flutterwave',
    name: 'Flutterwave',
    isVendor: true,
    isPayoutMode: (currency) => byFlutterwave.includes(currency),
  },
  { code: 'fcmb-v2', name: 'FCMB', pays: (currency) => currency === 'NGN' },
  {
    code: 'cfsb',
    name: 'CFSB',
    accounts: { currencies: ['USD'], flag: 'eligibleForCFSB', provider: 'CFSB' },
    opened: 'CFSB',
    queue: null,
    notice: 'CFSB',
  },
  {
    code: 'providus',
    name: 'Providus',
    accounts: { currencies: ['NGN'], flag: 'eligibleForProvidus', provider: 'Providus' },
    pays: (currency) => currency === 'NGN',
  },
  { code: 'emq', name: 'EMQ', pays: (currency) => currency === 'USD', queue: 'emq' },
];

/** By its code, in whatever letters a record writes it. */
export const partnerOf = (code: string): BankingPartner | undefined =>
  partners.find((partner) => partner.code.toLowerCase() === code.toLowerCase());

/** As people know it, or the code itself where it is new. */
export const partnerName = (code: string): string => partnerOf(code)?.name ?? code;

/** The currencies in which a partner gives accounts of their own. */
export const accountCurrencies = (code: string): readonly string[] => partnerOf(code)?.accounts?.currencies ?? [];
