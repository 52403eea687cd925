/*
 * Creates sample data for the banks and payment partners that the platform works with: its own
 * accounts, withdrawals that clients have requested, and the records two partners would return.
 * Accounts and withdrawals are tied to the currencies, wallets and recipients passed in, so those
 * must exist first. Most values follow from an index, which keeps them the same on each run, while
 * the partners' dates are counted back from now.
 */
import type { WithdrawalRequest } from '../../src/app/domain/banks/bank-request-card/bank-request-card.component';
import type { PartnerAccount } from '../../src/app/domain/banks/vendors.service';
import type { BankingCircleAccount, BankingCircleTransaction } from '../../src/app/domain/people/operator.records';
import type { FlutterwaveBanks } from '../../src/app/domain/wallets/recipient';
import type { BankTransaction } from '../../src/app/domain/wallets/wallet';

import { clearbankIban } from './banks';
import type { Money } from './money';

/**
 * Balance and transactions are kept with the account itself. New accounts start without
 * transactions, whatever their balance.
 */
export interface StoredAccount extends PartnerAccount {
  balance: number;
  transactions: BankTransaction[];
}

/**
 * Currency, use, digits and balance. The digits end up in the reference and the IBAN, so they must
 * be different for each account and always two characters long.
 */
const platformAccounts: [string, string, string, number][] = [
  ['GBP', 'Operating', '01', 482_310.55],
  ['GBP', 'Safeguarding', '02', 3_918_204.1],
  ['GBP', 'Fees', '03', 61_877.42],
  ['GBP', 'Card settlement', '07', 240_150],
  ['EUR', 'Operating', '11', 1_204_566.08],
  ['EUR', 'Safeguarding', '12', 2_870_041.6],
  ['USD', 'Operating', '21', 905_412.33],
  ['USD', 'Safeguarding', '22', 4_120_900],
  ['CHF', 'Operating', '51', 88_400],
  ['PLN', 'Operating', '31', 310_220.9],
  ['SEK', 'Operating', '41', 512_003.75],
  ['CAD', 'Operating', '61', 74_118.2],
];

/** Banks that Flutterwave reaches, by country. */
export const flutterwaveBanks: Record<string, FlutterwaveBanks['Banks']> = {
  NG: [
    { Name: 'Zenith Bank', Code: '057' },
    { Name: 'Access Bank', Code: '044' },
    { Name: 'Guaranty Trust Bank', Code: '058' },
    { Name: 'Sterling Bank', Code: '232' },
  ],
  KE: [
    { Name: 'Equity Bank', Code: '68' },
    { Name: 'KCB Bank', Code: '01' },
  ],
  GH: [
    { Name: 'GCB Bank', Code: 'GH040100' },
    { Name: 'Ecobank Ghana', Code: 'GH130100' },
  ],
  UG: [{ Name: 'Stanbic Bank Uganda', Code: '040147' }],
  ZA: [
    { Name: 'Standard Bank', Code: '051001' },
    { Name: 'Nedbank', Code: '198765' },
  ],
};

/** The platform's accounts at its banks, and what clients want to withdraw from theirs. */
export function createPartners({ currencies, wallets, recipients }: Money) {
  const accounts = platformAccounts.map(([code, use, digits, balance], index): StoredAccount => {
    // Each code in the table needs a currency in the money passed in; without one, reading its id
    // below throws an error.
    const currency = currencies.find(({ currencyName }) => currencyName === code)!;
    // Ids run from 8001 in the order of the table, so a new row belongs at the end if existing ids
    // are to stay the same. Only accounts in GBP have an account number and sort code.
    return {
      id: 8_001 + index,
      name: `${use} ${code}`,
      accountReference: `CLR-ADM-00${digits}`,
      iban: clearbankIban(`04051110000${digits}0`),
      ...(code === 'GBP' && { accountNumber: `100000${digits}`, sortCode: '04-05-11' }),
      currency,
      currencyId: currency.id,
      provider: 'Clearbank',
      isAdmin: true,
      isMCCY: use === 'Safeguarding',
      status: 'ACTIVE',
      balance,
      transactions: [],
    };
  });
  // At least one GBP wallet must have an account, because its first account is read below without
  // a check.
  const wallet = wallets.find(
    ({ currency, walletAccounts }) => currency.currencyName === 'GBP' && walletAccounts?.length,
  )!;
  const userRecord = { company: { companyName: 'Northgate Trading', reference: 'C-48231' } };
  // All withdrawals share this one object, so a change to it shows in each of them.
  const account = {
    ...wallet.walletAccounts![0].virtualAccount,
    userRecordId: 101,
    userRecord,
  } as WithdrawalRequest['account'];
  const payees = recipients.filter(({ currency }) => currency?.currencyName === 'GBP');
  // One withdrawal is made for each state, and the amounts below are matched by position, so both
  // lists need the same length.
  const states = ['requested', 'requested', 'requested', 'disputed', 'processing', 'completed', 'rejected'] as const;
  // References go up in steps of seven, from WR-7410 to WR-7452. Recipients are reused in turn
  // when there are fewer than seven; without any in GBP, the recipient would be undefined.
  const withdrawals = states.map((state, index): WithdrawalRequest => ({
    id: 9_301 + index,
    state,
    reference: `WR-${7_410 + index * 7}`,
    amount: [1_250, 480.5, 3_100, 9_800, 640, 2_000, 75][index],
    currency: wallet.currency,
    account,
    recipient: payees[index % payees.length],
    audits: [],
  }));
  return {
    accounts,
    withdrawals,
    /** Statements of multi-currency accounts, which the bank generates on request. */
    statements: [] as { iban: string; key: string }[],
    /** Payment notices that operators have entered. */
    paymentNotices: [] as { metadata: { transactionId: string } }[],
    /** Differences between the platform's books and the banks'. */
    differences: [] as string[],
    bankingCircle: createBankingCircle(),
    flutterwave: createFlutterwave(),
  };
}

/**
 * These constants are set only when the module has loaded this far, so createPartners, which needs
 * them, can't be called before that.
 */
const DAY = 24 * 60 * 60 * 1000;
const daysAgo = (days: number) => new Date(Date.now() - days * DAY).toISOString();
const companyNames = [
  'Harbour Print Ltd',
  'Kestrel Retail Group',
  'Dunmore Logistics',
  'Amber & Reed',
  'Oakline Studio',
];

function createBankingCircle() {
  const accounts = ['EUR', 'GBP', 'USD', 'DKK'].map((currency, index): BankingCircleAccount => ({
    currency,
    accountId: `BC-${4_100 + index}`,
    accountDescription: `Client money ${currency}`,
    iban: `DK50004004401162${40 + index}`,
    status: 'Open',
    balance: [812_440.5, 340_118.2, 1_204_000, 96_310][index],
  }));
  // Every third transaction, starting with the first, is outgoing, which gives 8 outgoing and 16
  // incoming. The company is then the creditor, and otherwise the debtor. They are 0.8 days apart,
  // newest first, and only the newest is pending.
  const transactions = Array.from({ length: 24 }, (_, index): BankingCircleTransaction => {
    const amount = { amount: 1_200 + index * 316.4, currency: accounts[index % 4].currency };
    const name = companyNames[index % companyNames.length];
    return {
      classification: index % 3 ? 'Incoming' : 'Outgoing',
      transactionReference: `BCT-${70_210 + index}`,
      processedTimestamp: daysAgo(index * 0.8),
      status: index ? 'Processed' : 'Pending',
      debtorInformation: { debtorName: index % 3 ? name : 'Lumra', debitAmount: amount },
      creditorInformation: { creditorName: index % 3 ? 'Lumra' : name, creditAmount: amount },
    };
  });
  return { accounts, transactions };
}

/** Each entry serves as a record of every kind, so it has the field names that the partner uses for each of them. */
function createFlutterwave() {
  // Names and statuses both repeat after five entries, so a company has the same status
  // throughout: the third is always pending and the fifth always failed. Adding a name or a status
  // would break that pairing. Every fourth entry, starting with the first, is in KES and the
  // others are in NGN.
  return Array.from({ length: 36 }, (_, index) => {
    const name = companyNames[index % companyNames.length];
    const reference = `FLW-${31_000 + index}`;
    return {
      id: 600 + index,
      reference,
      txref: reference,
      orderref: `URF_${91_000 + index}`,
      narration: `Invoice ${2_040 + index}`,
      created: daysAgo(index),
      date_created: daysAgo(index),
      fullname: name,
      full_name: name,
      custname: name,
      custemail: 'accounts@harbour.example',
      amount: 250_000 + index * 12_500,
      fee: 45,
      appfee: 3_500,
      currency: index % 4 ? 'NGN' : 'KES',
      status: ['SUCCESSFUL', 'SUCCESSFUL', 'PENDING', 'SUCCESSFUL', 'FAILED'][index % 5],
      paymenttype: index % 2 ? 'card' : 'bank_transfer',
      account_number: `00${81_200_400 + index}`,
      bank_name: 'Zenith Bank',
      acctbusinessname: 'Lumra',
      acctcontactperson: 'Rana Khoury',
    };
  });
}
