/** Notes for clients on the accounts that a partner holds, by kind and currency. The last match counts. */
export interface AccountNote {
  /**
   * Must equal the account's `provider`, including upper and lower case: "clearbank" would not
   * find the notes of "Clearbank".
   */
  vendor: string;
  /**
   * Must equal the account's `accountMode`.
   */
  local_or_global: 'LOCAL' | 'INTERNATIONAL';
  /**
   * The currency's name, such as "GBP", not its id.
   */
  currency: string;
  message_top: string;
  message_bottom: string;
  bank_address: string;
}

/**
 * The "LOCAL" kind is listed for GBP alone, so a local account in EUR has no notes, while an
 * international one has them in both GBP and EUR.
 */
export const accountAdditionalDetails: AccountNote[] = [
  {
    vendor: 'Clearbank',
    local_or_global: 'LOCAL',
    currency: 'GBP',
    message_top: 'For payments from banks in the United Kingdom.',
    message_bottom: 'Payments arrive within minutes, on any day.',
    bank_address: '4th Floor, Prologis House, 1 Monkspath Hall Road, Solihull, B90 4FY',
  },
  {
    vendor: 'Clearbank',
    local_or_global: 'INTERNATIONAL',
    currency: 'GBP',
    message_top: 'For payments from any country.',
    message_bottom: 'Payments arrive within one to three working days.',
    bank_address: '4th Floor, Prologis House, 1 Monkspath Hall Road, Solihull, B90 4FY',
  },
  {
    vendor: 'Clearbank',
    local_or_global: 'INTERNATIONAL',
    currency: 'EUR',
    message_top: 'For payments from any country.',
    message_bottom: 'Payments arrive within one to three working days.',
    bank_address: '4th Floor, Prologis House, 1 Monkspath Hall Road, Solihull, B90 4FY',
  },
];
