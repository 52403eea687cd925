/*
 * Describes the three kinds of movement as data, so that one list, one panel and one export can
 * serve them all. Each entry names the fields to show, fetches its rows through the vendor service
 * and unwraps the response into a plain array. Its columns are either a field name or a function
 * of the movement, and `rowsOf` applies them to produce the cells.
 */
import { endOfDay, format, startOfDay } from 'date-fns';
import { type Observable, map } from 'rxjs';

import { type Column, cellOf } from '@app/domain/exports/csv.columns';
import type { AdminVendorService } from '@app/domain/banks/vendors.service';

/** A movement as the partner reports it. */
export type Movement = Record<string, string | number | null | undefined>;

/**
 * A new kind of movement needs only another object of this shape in `statements`; the tabs are
 * built from that list.
 */
export interface Statement {
  heading: string;
  /** What the entries are called in an empty list. */
  itemLabel: string;
  /** Name of the downloaded file, without the period. */
  fileName: string;
  /** The partner's field names for the date, party, reference and fee, which differ between the statements. */
  date: string;
  party: string;
  reference: string;
  fee: string;
  /** How the period is sent in a request. */
  period: (from: Date, to: Date) => { from: string; to: string };
  list: (vendors: AdminVendorService, filter: object) => Observable<Movement[]>;
  /** Parameters that make a request return all entries of the period. */
  allEntries: object;
  /**
   * Pairs of a header and a source for the cell, in the order of the exported file.
   */
  columns: Column[];
}

/**
 * Lookup is case-sensitive, which is why 'bank_transfer' is listed in two spellings.
 */
const paymentModes: Record<string, string> = {
  mvisa: 'mVisa',
  'mvisa-qr': 'mVisa-QR',
  bank_transfer: 'Bank Transfer',
  Bank_transfer: 'Bank Transfer',
  account: 'Account',
  card: 'Card',
};
/**
 * A type without an entry is returned unchanged.
 */
export const paymentMode = (type: string): string => paymentModes[type] ?? type;

/**
 * Covers whole days in the browser's time zone, sent as UTC: at UTC+1, a period starting on the
 * 5th begins at 23:00 UTC on the 4th.
 */
const timePeriod = (from: Date, to: Date) => ({
  from: startOfDay(from).toISOString(),
  to: endOfDay(to).toISOString(),
});
/**
 * Sends local calendar days without a time, so no shift to UTC can move them to a neighbouring
 * day.
 */
const dayPeriod = (from: Date, to: Date) => ({ from: format(from, 'yyyy-MM-dd'), to: format(to, 'yyyy-MM-dd') });

/**
 * Gives '1500 NGN' for an amount of 1500 in NGN. A missing part leaves its side of the space
 * empty.
 */
const money = (field: string) => (movement: Movement) => `${movement[field] ?? ''} ${movement['currency'] ?? ''}`;
const status = ({ status }: Movement) => `${status ?? ''}`.toUpperCase();
const time = (field: string) => (movement: Movement) => {
  // A missing value becomes NaN and so an invalid date; null passed directly would give the start
  // of 1970.
  const date = new Date(movement[field] ?? NaN);
  // Checked first because `format` throws on an invalid date, and one bad entry would then stop
  // the whole export.
  return isNaN(date.getTime()) ? '' : format(date, 'E - MMM dd yyyy HH:mm:ss');
};

/**
 * These names double as the headers of the exported file. 'fullname' is the exception in the
 * mapping below: the header stays, but the value is read from 'full_name'.
 */
const fundingFields = [
  ...['id', 'account_number', 'bank_code', 'fullname', 'date_created', 'currency', 'debit_currency', 'amount', 'fee'],
  ...['status', 'reference', 'meta', 'narration', 'requester_business_name', 'requester_contact_person', 'approver'],
  ...['complete_message', 'requires_approval', 'is_approved', 'bank_name', 'initiated_by', 'initiated_by_id'],
];

/**
 * The order is that of the tabs. The `date`, `party`, `reference` and `fee` of an entry must be
 * field names in its own rows, as the table reads them directly.
 */
export const statements: Statement[] = [
  {
    heading: 'Transactions',
    itemLabel: 'transactions',
    fileName: 'Flutterwave Transactions Statement',
    date: 'created',
    party: 'custname',
    reference: 'txref',
    fee: 'appfee',
    period: dayPeriod,
    list: (vendors, filter) =>
      vendors.listTransactions(filter).pipe(
        map(({ transactions }) => {
          // The rows arrive either as the array itself or one level deeper under the same name. If
          // neither is there, the result is an empty list.
          const list = Array.isArray(transactions) ? transactions : transactions?.transactions;
          return (list ?? []) as Movement[];
        }),
      ),
    allEntries: { download: true },
    columns: [
      ['Unique Reference', 'orderref'],
      ['Payment Mode', ({ paymenttype }) => paymentMode(paymenttype)],
      ['Transaction Reference', 'txref'],
      ['Amount', money('amount')],
      ['Fees', money('appfee')],
      ['Description', 'narration'],
      ['Status', status],
      ['Type', () => 'Credit'],
      ['Date & Time', time('created')],
      ['Customer Name', 'custname'],
      ['Customer Email', 'custemail'],
      ['Customer Phone', 'custphone'],
      ['Merchant Business Name', 'acctbusinessname'],
      ['Merchant Contact Person', 'acctcontactperson'],
    ],
  },
  {
    heading: 'Transfers',
    itemLabel: 'transfers',
    fileName: 'Flutterwave Transfers Statement',
    date: 'date_created',
    party: 'fullname',
    reference: 'reference',
    fee: 'fee',
    period: timePeriod,
    list: (vendors, filter) =>
      vendors.listTransfers(filter).pipe(map(({ transfers }) => (transfers ?? []) as Movement[])),
    allEntries: { page_size: 99999999, page: 1 },
    columns: [
      ['Unique Reference', 'reference'],
      ['Amount', money('amount')],
      ['Fee', money('fee')],
      ['Balance Debited', ({ debit_currency, currency }) => `${debit_currency || currency} Wallet`],
      ['Status', status],
      ['Type', () => 'Debit'],
      ['Date & Time', time('date_created')],
      ['Account Number', 'account_number'],
      ['Bank Name', 'bank_name'],
      ['Recipient Name', ({ fullname }) => `${fullname ?? ''}`.replace(',', ' ')],
      ['Description', 'narration'],
    ],
  },
  {
    heading: 'Funding history',
    itemLabel: 'funding',
    fileName: 'Flutterwave Funding History Statement',
    date: 'date_created',
    party: 'full_name',
    reference: 'reference',
    fee: 'fee',
    period: timePeriod,
    list: (vendors, filter) =>
      vendors.listFundingHistory(filter).pipe(map(({ funding_history }) => (funding_history ?? []) as Movement[])),
    allEntries: { page_size: 99999999, page: 1 },
    columns: fundingFields.map((field): Column => [field, field === 'fullname' ? 'full_name' : field]),
  },
];

/**
 * Gives one row per movement, with cells in the order of `columns`. Headers aren't included, so
 * callers take them from the same `columns` to keep both aligned.
 */
export const rowsOf = ({ columns }: Statement, movements: readonly Movement[]) =>
  movements.map((movement) => columns.map((column) => cellOf(movement, column)));
