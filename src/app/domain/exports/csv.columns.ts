/*
 * Defines the columns of the CSV exports, one list per report, and turns a record and a column
 * into a cell. A column names a path or a function of the record, and small helpers build the
 * functions for dates, joined fields and quoted text. The order of a list is the order of the
 * cells in a line, so moving an entry changes the file that users receive. A path that leads
 * through a missing record gives an empty cell, whereas functions have to deal with missing values
 * themselves.
 */
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { Cell } from '@app/core/format/csv.writer';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { OrderUtils, topUpProfit } from '@app/domain/orders/order.utils';

/** A column's header and value: the path of a field, a function of the record, or nothing. */
export type Column = [header: string, value?: string | ((record: any) => Cell)];

/** Returns the field at a path such as "company.email", or `undefined` if a record on the way is missing. */
const valueAt = (record: any, path: string) => path.split('.').reduce((value, key) => value?.[key], record);

/**
 * A column without a value gives `undefined`, which is written as an empty cell. Headers such as
 * "MTM USD Rate" thus keep their place in every line.
 */
export function cellOf(record: unknown, [, value]: Column): Cell {
  return typeof value === 'string' ? valueAt(record, value) : value?.(record);
}

/**
 * Leaves the quoting to the writer, which also quotes a missing value: an absent company name
 * becomes `""` and not an empty cell.
 */
const quoted = (path: string) => (record: unknown) => ({ quoted: valueAt(record, path) });
/**
 * Zero and `false` count as present, so an amount of 0 is kept where a check for truthiness would
 * drop it.
 */
const isPresent = (value: unknown) => value !== null && value !== undefined && value !== '';
/**
 * Leaves out missing parts along with their separator: "GBP" and "USD" joined by "/" give
 * "GBP/USD", but "GBP" alone gives "GBP". With no parts at all, the result is an empty string.
 */
const joined =
  (separator: string, ...paths: string[]) =>
  (record: unknown) =>
    paths
      .map((path) => valueAt(record, path))
      .filter(isPresent)
      .join(separator);

function dateAt(path: string, format: (date: Date) => string) {
  return (record: unknown) => {
    // `NaN` replaces a missing date because `new Date(null)` would be a valid date in 1970. It
    // makes the date invalid, and that ends as an empty string, as does text that can't be parsed.
    const date = new Date(valueAt(record, path) ?? NaN);
    return isNaN(date.getTime()) ? '' : format(date);
  };
}
/** "Tue Mar 05 2024", in local time. */
const day = (path: string) => dateAt(path, (date) => date.toDateString());
/** " 05 Mar 2024 14:33:00 GMT" */
const utc = (path: string) => dateAt(path, (date) => date.toUTCString().split(',')[1]);

/**
 * Two columns share the header "Credits": the first is in the credited currency, the second in
 * USD. A `globalAmount` of 0 is shown as "0 USD".
 */
export const credits: Column[] = [
  ['Order Reference', 'order.reference'],
  ['User', joined(' ', 'order.userRecord.profile.firstName', 'order.userRecord.profile.lastName')],
  ['Credits', joined(' ', 'nativeAmount', 'currency.currencyName')],
  ['Credits', ({ globalAmount }) => (isPresent(globalAmount) ? `${globalAmount} USD` : '')],
  ['Status', ({ status }) => status?.toUpperCase()],
  ['Credited on', day('createdAt')],
];

export const recipients: Column[] = [
  ['Representative Name', 'representativeName'],
  ['Account Number', 'accountNumber'],
  ['Bank Code', 'nationalId'],
  ['Bank Name', 'bankName'],
  ['Country', 'country'],
  ['Currency', 'currency.currencyName'],
];

export const wallets: Column[] = [
  ['Currency', 'currency.currencyName'],
  ['Country', 'currency.countryName'],
  ['Balance', 'balance'],
  ['Locked Balance', 'lockedBalance'],
];

/**
 * The reference takes precedence over the type: "EN-7" with `wallet_deduction` gives "EN-OUT", and
 * with any other type "EN-IN". The prefix may stand anywhere in the reference. Without one,
 * everything except `wallet_to_account` counts as a top-up, even a request with no type.
 */
function requestType({ reference, type }: { reference?: string; type?: string }): string {
  const exchange = ['EN-', 'EL-'].find((prefix) => reference?.includes(prefix));
  if (exchange) return exchange + (type === 'wallet_deduction' ? 'OUT' : 'IN');
  return type === 'wallet_to_account' ? 'Withdrawal' : 'Topup';
}

export const requests: Column[] = [
  ['Order Reference', 'reference'],
  ['Type', requestType],
  ['User Reference', 'userRecord.company.reference'],
  ['Company Name', quoted('userRecord.company.companyName')],
  ['Amount', 'amount'],
  ['Currency', 'currency.currencyName'],
  ['State', 'state'],
  ['Date & Time', day('createdAt')],
];

/**
 * The category and the last login show "-" if they're missing, while other columns stay empty. For
 * the last login this relies on `day` returning an empty string, which is falsy.
 */
export const profiles: Column[] = [
  ['Reference', 'company.reference'],
  ['Email', 'company.email'],
  ['First Name', 'profile.firstName'],
  ['Last Name', 'profile.lastName'],
  ['Country Code', 'company.countryCode'],
  ['Telephone', 'company.telephone'],
  ['Company Name', quoted('company.companyName')],
  ['Company Number', 'company.companyNumber'],
  ['Company Category', ({ company }) => ({ quoted: company?.companyCategory || '-' })],
  ['Country', 'company.country'],
  ['Risk', 'company.risk'],
  ['Status', 'company.status'],
  ['KYC', 'company.isKYBDone'],
  ['IP Address', 'profile.sourceIp'],
  ['Browser', 'profile.browser'],
  ['Registered', day('profile.createdAt')],
  ['Last Login', (user) => day('profile.lastLoginAt')(user) || '-'],
];

/**
 * Both bank reports put their counterparty columns between these and `transactionEnd`. Any code
 * other than `CRDT`, even a missing one, is listed as "Debit".
 */
const transactionStart: Column[] = [
  ['Date', day('transactionTime')],
  ['Type', ({ debitCreditCode }) => (debitCreditCode === 'CRDT' ? 'Credit' : 'Debit')],
  ['Reference', 'transactionReference'],
];
const transactionEnd: Column[] = [
  ['From - Currency', 'amount.currency'],
  ['Amount', 'amount.instructedAmount'],
  ['Status', 'status'],
];

export const bankTransactions: Column[] = [
  ...transactionStart,
  ['Counterparty', 'counterpartAccount.identification.accountName'],
  ...transactionEnd,
];

export const bankTransactionsWithCounterparty: Column[] = [
  ...transactionStart,
  ['Counterparty Account Name', 'counterpartAccount.identification.accountName'],
  ['Counterparty Account Number', 'counterpartAccount.identification.accountNumber'],
  ['IBAN', 'counterpartAccount.identification.iban'],
  ['Sort Code', 'counterpartAccount.identification.sortCode'],
  ...transactionEnd,
];

/**
 * The order rate is only formatted if there is one, and the profit stays empty until the order has
 * an `executedRate`. The last three columns are headers without values.
 */
export const exchangeNowOrders: Column[] = [
  ['Client ID', 'userRecord.company.reference'],
  ['Client Name', 'userRecord.company.companyName'],
  ['Trade Date', utc('createdAt')],
  ['Order Type', () => 'Exch Now'],
  ['Order Ref #', 'reference'],
  ['Symbol', joined('/', 'currencyFrom.currencyName', 'currencyTo.currencyName')],
  ['Amt1', fxAmount],
  ['CCY1', 'currencyFrom.currencyName'],
  ['Amt2', 'amountTo'],
  ['CCY2', 'currencyTo.currencyName'],
  ['Order Rate', (order) => order.rate && OrderUtils.getRate(order)],
  ['Deal Rate', 'executedRate'],
  ['Deal Source Code', 'vendor'],
  ['PnL', (order) => (order.executedRate ? OrderUtils.getProfit(order) : '')],
  ['MTM USD Rate'],
  ['PnL USD'],
  ['Real Revenue'],
];

/**
 * `day` uses the local time zone, so an order placed close to midnight can show another date here
 * than in `exchangeNowOrders`, which uses UTC.
 */
export const orders: Column[] = [
  ['Order Reference', 'reference'],
  ['User Reference', 'userRecord.company.reference'],
  ['Company Name', 'userRecord.company.companyName'],
  ['From - Amount', fxAmount],
  ['From - Currency', 'currencyFrom.currencyName'],
  ['To - Amount', 'amountTo'],
  ['To - Currency', 'currencyTo.currencyName'],
  ['Spread', 'spread'],
  ['Transaction State', 'transactionState'],
  ['Date & Time', day('createdAt')],
];

/**
 * Without a recipient the account number is "NA", but a recipient that lacks a number leaves the
 * cell empty.
 */
export const withdrawals: Column[] = [
  ['Reference', 'reference'],
  ['Date', day('createdAt')],
  ['Amount', 'amount'],
  ['Status', 'state'],
  ['From - IBAN', 'account.iban'],
  ['To - Account Name', ({ recipient }) => AccountUtils.getTitle(recipient)],
  ['To - Account Number', ({ recipient }) => (recipient ? recipient.accountNumber : 'NA')],
];

/**
 * Computes a profit only if all three operands are present, because arithmetic would read `null`
 * as 0 and turn `undefined` into `NaN`. A deal rate of 1.25, a sell rate of 1.5 and an amount of
 * 1000 give 250.
 */
function profitCell(topUp: Parameters<typeof topUpProfit>[0]): Cell {
  const isKnown = [topUp.sellRate, topUp.dealRate, topUp.topUpAmountFrom].every(isPresent);
  return isKnown ? topUpProfit(topUp) : '';
}

/** Two headers are misspelt, because that's how users of these files know them. */
export const liquidityTopUps: Column[] = [
  ['Lquidity Provider', 'provider.providerName'],
  ['Deal Code Refernce #', 'reference'],
  ['Trade Reference #', 'tradeReference'],
  ['Date', utc('createdAt')],
  ['CCY1', 'currencyFrom.currencyName'],
  ['Amt1', 'topUpAmountFrom'],
  ['CCY2', 'currencyTo.currencyName'],
  ['Amt2', 'topUpAmount'],
  ['Deal Rate', 'dealRate'],
  ['Allocation', 'allocation'],
  ['Sell Rate', 'sellRate'],
  ['PnL', profitCell],
  ['MTM USD Rate'],
  ['MTM Date'],
  ['PnL USD'],
  ['EOD Liquidity Balance', 'remainingAmount'],
];

/**
 * Unlike a plain path, this empties every falsy value, so a count of 0 isn't shown.
 */
const filled = (path: string) => (record: unknown) => valueAt(record, path) || '';

export const referrals: Column[] = [
  ['Created At', filled('createdAt')],
  ['Updated At', filled('updatedAt')],
  ['Referee Email', filled('referee.email')],
  ['Referrer Email', filled('referrer.email')],
  ['Name', filled('name')],
  ['Status', filled('status')],
  ['Aggregate Transactions', filled('aggregateTransactions')],
  ['Aggregate Earnings', filled('aggregateEarnings')],
  ['Referred At', filled('referredAt')],
  ['Onboarded At', filled('onboardedAt')],
];

/**
 * If the details are missing altogether, each of these cells is still written, as an empty pair of
 * quotes.
 */
const enquiry = (name: string) => quoted(`websiteNotificationDetails.${name}`);

/** Strangers write these, so every field is quoted. */
export const websiteNotifications: Column[] = [
  ['Type', quoted('type')],
  ['Contact Name', enquiry('fullName')],
  ['Business Name', enquiry('businessName')],
  ['Business Email', enquiry('email')],
  ['Mobile', enquiry('phone')],
  ['IP Address', enquiry('sourceIP')],
  ['Amt 1', enquiry('amountOne')],
  ['CCY 1', enquiry('labelOne')],
  ['Amt 2', enquiry('amountTwo')],
  ['CCY 2', enquiry('labelTwo')],
  ['Subject', enquiry('subject')],
  ['Message', enquiry('message')],
];

/**
 * The timestamp is passed on as it was received, without the conversion that `day` or `utc` would
 * make.
 */
export const auditLogs: Column[] = [
  ['Timestamp', 'createdAt'],
  ['User', 'reference'],
  ['Action', 'subType'],
  ['Object', 'metadata'],
];

/** The first columns of every report on companies' wallets. */
export const walletCompany: Column[] = [
  ['Email', 'email'],
  ['Company', quoted('companyName')],
  ['Country', 'country'],
];
