/*
 * Builds the money side of the sandbox: currencies, wallets, recipients, a payment history and the
 * collections that hold later activity. Compact tuples at module level are expanded into full
 * records, and createMoney runs the steps in order of dependence: wallets and recipients look up
 * their currency by code, the ledger needs both, and the transfer requests are built from the
 * ledger. Ids, references and ledger amounts come from positions and arithmetic instead of chance,
 * so they repeat from run to run, while ledger dates are counted back from now. Each call to
 * createMoney returns new collections.
 */
import type { Currency } from '../../src/app/domain/currencies/currency';
import type { SavedCard } from '../../src/app/domain/wallets/saved.card.record';
import { type Wallet, type WalletAccount, WalletType } from '../../src/app/domain/wallets/wallet';

import type { FraudMark } from '../../src/app/domain/orders/order.service';
import type { BankAccountTransfer, BusinessUser } from '../../src/app/domain/wallets/wallet.payments';
import type { Recipient } from '../../src/app/domain/wallets/recipient';
import type { TransferType } from '../../src/app/domain/wallets/transfer.request';
import { accountFormats, clearbankIban, findBank } from './banks';
import { createOrders, createTransfers } from './transfers';

/** Id (the application knows some of them), code, country, symbol, units per US dollar. */
const currencyList: [number, string, string, string, number][] = [
  [3, 'GBP', 'United Kingdom', '£', 0.7486],
  [2, 'EUR', 'Eurozone', '€', 0.8715],
  [1, 'USD', 'United States', '$', 1],
  [4, 'PLN', 'Poland', 'zł', 3.702],
  [5, 'CHF', 'Switzerland', 'Fr', 0.8021],
  [20, 'AED', 'United Arab Emirates', 'AE', 3.6725],
  [7, 'SEK', 'Sweden', 'kr', 9.512],
  [8, 'CAD', 'Canada', 'C$', 1.3718],
  [9, 'NOK', 'Norway', 'kr', 10.114],
  [10, 'DKK', 'Denmark', 'kr', 6.507],
  [11, 'CZK', 'Czech Republic', 'Kč', 21.34],
  [12, 'HUF', 'Hungary', 'Ft', 341.2],
  [13, 'RON', 'Romania', 'lei', 4.412],
  [14, 'NZD', 'New Zealand', 'NZ$', 1.683],
  [15, 'SGD', 'Singapore', 'S$', 1.289],
  [16, 'HKD', 'Hong Kong', 'HK$', 7.814],
  [17, 'AUD', 'Australia', 'A$', 1.521],
  [18, 'JPY', 'Japan', '¥', 149.6],
  [19, 'ZAR', 'South Africa', 'R', 17.42],
  [6, 'NGN', 'Nigeria', '₦', 1468],
  [21, 'KES', 'Kenya', 'KSh', 129.2],
  [22, 'INR', 'India', '₹', 87.9],
  [23, 'XAF', 'Central Africa', 'FCFA', 571.6],
  [24, 'XOF', 'West Africa', 'CFA', 571.6],
  [25, 'TZS', 'Tanzania', 'TSh', 2468],
  [26, 'UGX', 'Uganda', 'USh', 3590],
];
/**
 * These get isDecimal false in createCurrencies. The codes must match those in currencyList
 * exactly, as an unmatched one has no effect.
 */
const withoutCents = ['JPY', 'HUF', 'XAF', 'XOF', 'UGX'];
/**
 * Currencies that can be paid out but not paid in.
 */
const withoutPayIn = ['KES', 'INR'];
/** The name of the bank code, by currency. */
const bankCodeNames: Record<string, string> = {
  GBP: 'Sort Code',
  USD: 'Routing Number',
  AUD: 'BSB Code',
  INR: 'IFSC Code',
};

/**
 * Rates by currency code. As each is a number of units per dollar, a cross rate is the target's
 * units divided by the source's: GBP to EUR is 0.8715 / 0.7486, or about 1.164.
 */
export const unitsPerDollar = Object.fromEntries(currencyList.map(([, code, , , units]) => [code, units]));

/**
 * The list's order sets the priority, while the ids are written out: NGN has id 6 but priority 20.
 * Reordering the list therefore changes the priorities and leaves references to ids intact.
 */
function createCurrencies(): Currency[] {
  // Limits are set in dollars and converted, then rounded up to whole units. The minimum of 10
  // dollars is 7.486 in GBP and becomes 8; in PLN, 37.02 becomes 38.
  return currencyList.map(([id, currencyName, countryName, currencySymbol, units], index) => ({
    id,
    currencyName,
    countryName,
    currencySymbol,
    referencePrefix: currencyName.slice(0, 2),
    nationalId: bankCodeNames[currencyName] ?? 'SWIFT / BIC',
    isPayinEnabled: !withoutPayIn.includes(currencyName),
    isPayoutEnabled: true,
    isDecimal: !withoutCents.includes(currencyName),
    isCardSupported: ['GBP', 'EUR', 'USD'].includes(currencyName),
    minimumTransactionAmount: Math.ceil(10 * units),
    maximumTransactionAmount: Math.ceil(1_000_000 * units),
    dailyLimit: Math.ceil(2_000_000 * units),
    spreadRatePercent: 0.45,
    spreadRatePercentForMarketplace: 0.25,
    spreadRatePercentForWeekend: 0.6,
    tradeLockedPercent: currencyName === 'NOK' ? 0 : 10,
    offerLockedPercent: currencyName === 'NOK' ? 0 : 5,
    priority: index + 1,
    vendors: ['GBP', 'EUR'].includes(currencyName) ? ['clearbank', 'bankingcircle'] : ['currencycloud'],
  }));
}

/** Currency, name, balance, uses, last digits of the account. */
type WalletSketch = [string, string, string, string, string?];
/**
 * The position gives the wallet its id, here 701 to 714, and the id in turn feeds its reference
 * and ledger amounts, so a new sketch belongs at the end. Uses are words in one string. A sketch
 * with 'local' or 'global' needs the last digits too, as the account numbers are built from them.
 * One wallet per currency is marked default.
 */
const northgateWalletSketches: WalletSketch[] = [
  ['GBP', 'Main account', '62480.35', 'default local global', '4471'],
  ['GBP', 'Payroll', '21600.00', 'local', '4498'],
  ['GBP', 'Supplier deposits', '14139.65', 'global', '7203'],
  ['GBP', 'Tax reserve', '12000.00', ''],
  ['GBP', 'Card spending', '9730.20', ''],
  ['GBP', 'FX balance', '8500.00', 'fx'],
  ['EUR', 'Main account', '81214.75', 'default global', '0130'],
  ['EUR', 'Suppliers', '15000.00', ''],
  ['USD', 'Main account', '41900.00', 'default global', '8845'],
  ['PLN', 'Main account', '212380.40', 'default local', '2274'],
  ['CHF', 'Main account', '18025.10', 'default'],
  ['AED', 'Main account', '73500.00', 'default'],
  ['SEK', 'Main account', '9640.00', 'default'],
  ['CAD', 'Main account', '0.00', 'default'],
];

/**
 * Ids 751 to 754. None has a local or global use, so these wallets get no bank accounts.
 */
const brightwaterWalletSketches: WalletSketch[] = [
  ['EUR', 'Main account', '64300.00', 'default'],
  ['GBP', 'Main account', '48120.50', 'default'],
  ['USD', 'Main account', '27500.00', 'default'],
  ['NGN', 'Main account', '9500000.00', 'default'],
];

/**
 * Also decides which recipients count as the company's own accounts: createRecipients compares
 * names with it exactly, so the two matching payees must be spelled the same.
 */
const accountHolder = 'Northgate Trading';

/** Accounts bear the name of their holder, as payers are asked for it. */
function bankAccounts(label: string, uses: string, digits = ''): WalletAccount[] {
  // The main account bears the holder's name alone; another wallet adds its label, as in the
  // holder's name followed by "Payroll".
  const name = label === 'Main account' ? accountHolder : `${accountHolder} ${label}`;
  const shared = { name, provider: 'Clearbank' };
  const accounts: WalletAccount[] = [];
  // The fixed 2079 and four digits make an eight-digit account number: 4471 gives 20794471. The
  // digits alone serve as the id.
  if (uses.includes('local'))
    accounts.push({
      virtualAccount: {
        ...shared,
        id: Number(digits),
        accountMode: 'LOCAL',
        accountNumber: `2079${digits}`,
        sortCode: '04-06-05',
      },
    });
  // The IBAN is made from the same sort code, without dashes, and the same account number as the
  // local form. The id is one higher, so a wallet with both uses has 4471 and 4472. Digits of
  // different wallets should therefore not be consecutive.
  if (uses.includes('global'))
    accounts.push({
      virtualAccount: {
        ...shared,
        id: Number(digits) + 1,
        accountMode: 'INTERNATIONAL',
        iban: clearbankIban(`0406052079${digits}`),
        sortCode: 'CLRBGB22',
      },
    });
  // Empty for a wallet without either use; with both, the local account comes first.
  return accounts;
}

/**
 * Turns one company's sketches into wallets numbered from firstId. References continue from the
 * id, 53 apart: 701 gives W-20401, 702 gives W-20454 and 751 gives W-23051. The ranges of two
 * companies must not overlap, or ids and references would repeat.
 */
function createWallets(
  currencies: Currency[],
  owner: Pick<Wallet, 'companyId' | 'userRecordId'>,
  firstId: number,
  sketches: WalletSketch[],
): Wallet[] {
  return sketches.map(([code, label, balance, uses, digits], index) => {
    // The code must be in currencyList. The assertion only quiets the type checker, and a missing
    // currency would throw when its id is read below.
    const currency = currencies.find(({ currencyName }) => currencyName === code)!;
    // Both balances start equal and stay text. The FX type needs uses to be exactly 'fx', while
    // the default flag looks for its word anywhere in the string.
    return {
      id: firstId + index,
      reference: `W-${20_401 + (firstId - 701 + index) * 53}`,
      ...owner,
      balance,
      ledgerBalance: balance,
      currency,
      currencyId: currency.id,
      customReferenceLabel: label,
      type: uses === 'fx' ? WalletType.FX_BALANCE : WalletType.STANDARD,
      isDefault: uses.includes('default'),
      isArchived: false,
      walletAccounts: bankAccounts(label, uses, digits),
      smartWalletRef: uses.includes('local') ? undefined : `SW-${71_200 + index * 13}`,
    };
  });
}

/** Name, country, country code, currency, account number, bank code. */
const payees: [string, string, string, string, string, string][] = [
  ['Oakline Packaging GmbH', 'Germany', 'DE', 'EUR', 'DE89370400440532013000', 'RHHADEFF'],
  ['Tallow & Finch Studio', 'United Kingdom', 'GB', 'GBP', '31926819', '204417'],
  ['Nordheim Textiles AB', 'Sweden', 'SE', 'SEK', 'SE4550000000058398257466', 'MALASESS'],
  ['Kestrel Retail Group', 'United Kingdom', 'GB', 'GBP', '70872490', '309821'],
  ['Marlow Freight Sp. z o.o.', 'Poland', 'PL', 'PLN', 'PL61109010140000071219812874', 'WISLPLPW'],
  ['Atelier Bonnard', 'France', 'FR', 'EUR', 'FR7630006000011234567890189', 'CRLOFRPP'],
  ['Harbour & Pine Inc.', 'United States', 'US', 'USD', '000123456789', '021407912'],
  ['Alpenglas AG', 'Switzerland', 'CH', 'CHF', 'CH9300762011623852957', 'GOTTCHZZ'],
  ['Dunmore Logistics', 'Ireland', 'IE', 'EUR', 'IE29AIBK93115212345678', 'LIFFIE2D'],
  ['Sahar Foods LLC', 'United Arab Emirates', 'AE', 'AED', 'AE070331234567890123456', 'GULFAEAD'],
  ['Northgate Trading', 'United Kingdom', 'GB', 'GBP', '55779911', '204471'],
  ['Northgate Trading', 'Germany', 'DE', 'EUR', 'DE02120300000000202051', 'RHHADEFF'],
  ['Amelia Hart', 'United Kingdom', 'GB', 'GBP', '28840137', '601264'],
  ['Pennine Print Works', 'United Kingdom', 'GB', 'GBP', '41170026', '203355'],
  ['Severn Valley Dairy', 'United Kingdom', 'GB', 'GBP', '60331874', '302190'],
  ['Quayside Storage', 'United Kingdom', 'GB', 'GBP', '19005532', '600871'],
];
/**
 * Names here are split at the space into first and last name, so each should have exactly two
 * parts; a third would be dropped.
 */
const individuals = ['Amelia Hart'];
/**
 * Their adminVerified is 'pending' instead of 'approved'. isVerified is true for them all the
 * same.
 */
const unreviewedPayees = ['Quayside Storage', 'Dunmore Logistics'];

/**
 * Numbers the payees from 901 in list order, all for company 501. The first two are also copied by
 * createBrightwatersPayees, so the start of the list shouldn't be reordered lightly.
 */
function createRecipients(currencies: Currency[]): Recipient[] {
  return payees.map(([name, country, countryCode, code, accountNumber, nationalId], index) => {
    const currency = currencies.find(({ currencyName }) => currencyName === code)!;
    const beneficiaryEntityType = individuals.includes(name) ? 'individual' : 'company';
    // May find no bank. Spreading undefined adds no fields and the optional reads below give
    // undefined, so the recipient is still created.
    const bank = findBank(countryCode, nationalId);
    // For a company the empty array leaves both names undefined, and that is what makes
    // beneficiaryCompanyName take the name below. For an individual it is null.
    const [beneficiaryFirstName, beneficiaryLastName] = individuals.includes(name) ? name.split(' ') : [];
    return {
      id: 901 + index,
      reference: `R-${61_200 + index * 7}`,
      companyId: 501,
      isSelfAccount: name === accountHolder,
      beneficiaryEntityType,
      beneficiaryCompanyName: beneficiaryFirstName ? null : name,
      beneficiaryFirstName,
      beneficiaryLastName,
      representativeName: name,
      beneficiaryCountryCode: countryCode,
      country,
      currency,
      currencyId: currency.id,
      accountNumber,
      nationalId,
      ...bank,
      paymentMode: 'LOCAL',
      bankCountryCode: countryCode,
      bankAddress: bank?.beneficiaryAddress,
      bankCity: bank?.beneficiaryCity,
      bankPostcode: bank?.beneficiaryPostcode,
      ccValidationId: accountFormats(code, countryCode).find(({ entityType }) => entityType === beneficiaryEntityType)
        ?.id,
      isVerified: true,
      adminVerified: unreviewedPayees.includes(name) ? 'pending' : 'approved',
      customReferenceLabel: `Invoice ${20_587 + index * 12}`,
    };
  });
}

/** Two of Northgate's recipients are also Brightwater's. */
export const createBrightwatersPayees = ({ recipients }: Pick<Money, 'recipients'>): Recipient[] =>
  recipients.slice(0, 2).map((recipient, index) => ({
    ...recipient,
    id: 1971 + index,
    reference: `R-${63_971 + index}`,
    companyId: 611,
  }));

/** A movement of money in a wallet. Incoming amounts are positive. A payment's state is in its order or request. */
export interface LedgerEntry {
  /**
   * Wallet id times 100 plus the payment's index, such as 70100. With at most 18 payments a
   * wallet, the ranges don't meet.
   */
  id: number;
  walletId: number;
  companyId?: number;
  reference: string;
  type: TransferType | 'between_wallets' | 'conversion';
  counterparty?: string | null;
  label?: string | null;
  /**
   * Signed text with two decimals; createLedger gives outgoing payments a minus.
   */
  amount: string;
  /**
   * The wallet's balance just after this movement.
   */
  balance: string;
  currencyName: string;
  createdAt: string;
}

/** Half a year of payments, the same in every sandbox. */
function createLedger(wallets: Wallet[], recipients: Recipient[]): LedgerEntry[] {
  // Works backwards from each wallet's current balance, newest payment first, so that the history
  // ends at the balance the wallet shows.
  const entries: LedgerEntry[] = [];
  // Payments of a wallet lie 9 days apart. An offset of under 5 days, taken from the wallet id,
  // keeps wallets from sharing dates: wallet 701 starts 4.37 days ago.
  const DAY = 24 * 60 * 60 * 1000;
  for (const wallet of wallets) {
    // Matching on currency keeps a wallet from paying someone in another one. Without a match the
    // loop below doesn't run, which also avoids a remainder by zero.
    const counterparties = recipients.filter(({ currencyId }) => currencyId === wallet.currencyId);
    let balance = Number(wallet.balance);
    // Stops early once the earlier balance would be zero or less, so no entry shows such a
    // balance. A wallet that is empty today gets no history.
    for (let index = 0; index < 18 && balance > 0 && counterparties.length; index++) {
      // Shifts the pattern, so that wallets don't all start with the same payment.
      const patternIndex = index + wallet.id - wallets[0].id;
      const isIncoming = patternIndex % 3 === 1;
      // Spreads amounts between 20.00 and 4,810.00 without randomness. Wallet 701 at index 0:
      // 33,837,971 leaves 307,901 after division by 479,001, which gives 3,099.01.
      const amount = ((wallet.id * 48_271 + index * 104_729) % 479_001) / 100 + 20;
      const counterparty = counterparties[patternIndex % counterparties.length];
      entries.push({
        id: wallet.id * 100 + index,
        walletId: wallet.id,
        companyId: 501,
        reference: `TO-${wallet.id}${String(index).padStart(3, '0')}`,
        type: isIncoming ? 'account_to_wallet' : 'wallet_to_account',
        counterparty: counterparty.representativeName,
        label: counterparty.customReferenceLabel,
        amount: (isIncoming ? amount : -amount).toFixed(2),
        balance: balance.toFixed(2),
        currencyName: wallet.currency.currencyName,
        createdAt: new Date(Date.now() - (index * 9 + ((wallet.id * 0.37) % 5)) * DAY).toISOString(),
      });
      // Undoes the payment to reach the balance before it, hence the reversed signs. Wallet 701
      // shows 62,480.35 after paying out 3,099.01, so the next older entry shows 65,579.36.
      balance += isIncoming ? -amount : amount;
    }
  }
  // Merges the wallets' histories, newest first. Comparing text works because ISO dates in UTC
  // sort in order of time.
  return entries.sort((a, b) => b.createdAt.localeCompare(a.createdAt));
}

export interface Quote {
  currencyFrom: number;
  currencyTo: number;
  rate: number;
  rateAfterSpread: number;
  expiresAt: number;
}

/** Someone at another company who can receive money. */
const business = (
  id: number,
  companyName: string,
  reference: string,
  firstName: string,
  lastName: string,
): BusinessUser => ({ id, companyId: id, companyName, reference, firstName, lastName });

export function createMoney() {
  const currencies = createCurrencies();
  // The first id must stay 701, as createWallets counts its references from that number.
  const northgateWallets = createWallets(
    currencies,
    { companyId: 501, userRecordId: 101 },
    701,
    northgateWalletSketches,
  );
  // Company 611 is also the first entry in businesses below, so it can be both an owner of wallets
  // and a payee.
  const brightwaterWallets = createWallets(
    currencies,
    { companyId: 611, userRecordId: 104 },
    751,
    brightwaterWalletSketches,
  );
  const wallets = [...northgateWallets, ...brightwaterWallets];
  const recipients = createRecipients(currencies);
  // Limited to the first company's wallets, since createLedger writes company 501 into each entry
  // and the recipients belong to it.
  const ledger = createLedger(northgateWallets, recipients);
  // The sets, maps and accountTransfers start empty and fill up during use. In businesses, two
  // people share company 613: the helper uses one number for person and company, so the second
  // person's id is replaced with 614 afterwards.
  return {
    currencies,
    wallets,
    recipients,
    ledger,
    /** Wallets for which a bank account has been requested. */
    walletsAwaitingAccount: new Set<number>(),
    /** Live quotes by token. */
    quotes: new Map<string, Quote>(),
    orders: createOrders(currencies, recipients),
    /** Requests to add or send money, including completed ones. */
    requests: createTransfers(ledger, wallets, recipients),
    /** Payouts from bank accounts, which operators carry out later. */
    accountTransfers: [] as (BankAccountTransfer & { id: number; createdAt: string })[],
    savedCards: [
      {
        id: 1,
        currencyId: 3,
        companyId: 501,
        cardTransactionId: 'T-550187',
        cardNumber: '4111 •••• •••• 1111',
        billingStreet: '18 Canal Street',
        billingCity: 'Manchester',
        billingZipCode: 'M1 3HE',
        billingCountryCodeIso2: 'GB',
        billingPhone: '+44-2079460218',
        billingEmail: 'mara@northgate.example',
      },
    ] as (SavedCard & { companyId: number })[],
    businesses: [
      business(611, 'Brightwater Foods', 'C-41120', 'Iris', 'Calder'),
      business(612, 'Kestrel Retail Group', 'C-43871', 'Tom', 'Ashby'),
      business(613, 'Dunmore Logistics', 'C-45002', 'Orla', 'Quinn'),
      { ...business(613, 'Dunmore Logistics', 'C-45002', 'Cian', 'Daly'), id: 614 },
    ],
    /** By company id, for companies that have chosen their own. */
    favouriteCurrencies: new Map<number | undefined, string[]>(),
    /** Fraud marks by order reference. */
    frauds: new Map<string, FraudMark>(),
  };
}

/**
 * Derived from the returned object, so a new collection there joins the type by itself. Empty ones
 * need their element type spelled out, as it can't be inferred.
 */
export type Money = ReturnType<typeof createMoney>;
