/*
 * Creates sample wallet transfer requests in various states, plus the recipients and card records
 * that go with them. createClientTransfers looks up the client and currency of each row, and gives
 * outgoing requests a payee that belongs to the client's company. The payees from
 * createNigerianPayees need to be among the recipients by then, unless there is another one in
 * NGN. createWithdrawals afterwards picks the card withdrawals from the finished requests and
 * writes each amount in hundredths after a D, so 420 becomes D42000.
 */
import { ECartaISOServiceName, ECorporateCardTransactionMode } from '../../src/app/domain/company-cards/lumra.cards';
import type { Recipient } from '../../src/app/domain/wallets/recipient';
import type { TransferRequest, TransferState, TransferType } from '../../src/app/domain/wallets/transfer.request';

import type { CardPayment } from './cards';
import type { Money } from './money';
import type { Person } from './people';

/**
 * In milliseconds.
 */
const HOUR = 60 * 60 * 1000;

/** Index of the business, type, state, amount, currency, hours ago. */
const sampleRequests: [number, TransferType, TransferState, number, string, number][] = [
  [0, 'iban_to_wallet', 'requested', 12_400, 'GBP', 0.3],
  [2, 'account_to_wallet', 'requested', 4_980.5, 'EUR', 1.2],
  [5, 'bank_account_to_wallet', 'requested', 61_000, 'USD', 2.7],
  [6, 'iban_to_wallet', 'disputed', 2_150, 'EUR', 9],
  [8, 'card_to_wallet', 'completed', 300, 'GBP', 21],
  [1, 'wallet_to_account', 'requested', 8_725.4, 'GBP', 0.5],
  [3, 'wallet_to_account', 'requested', 32_000, 'EUR', 1.9],
  [7, 'wallet_to_account', 'disputed', 1_204.75, 'USD', 6],
  [10, 'card_withdrawal', 'requested', 420, 'GBP', 7],
  [11, 'wallet_to_account', 'refunded', 5_600, 'EUR', 30],
  [13, 'freeze', 'requested', 15_000, 'GBP', 4],
  [14, 'freeze', 'completed', 2_300, 'EUR', 50],
  // The next three have payouts in the queues.
  [16, 'wallet_to_account', 'requested', 5_310.2, 'GBP', 26],
  [18, 'wallet_to_account', 'requested', 19_480, 'EUR', 31],
  [19, 'wallet_to_account', 'requested', 2_975, 'USD', 35],
  [21, 'wallet_to_account', 'requested', 1_850_000, 'NGN', 3],
];

/** A recipient in a country where a partner has its own bank codes. */
export function createNigerianPayees({ currencies }: Pick<Money, 'currencies'>): Recipient[] {
  // NGN must be among the currencies, or reading its id below throws.
  const currency = currencies.find(({ currencyName }) => currencyName === 'NGN')!;
  const name = { beneficiaryCompanyName: 'Ikeja Cold Stores', representativeName: 'Ikeja Cold Stores' };
  // Company 2022 is the generated client with index 21, the same one that requests the NGN payout
  // in the table above. When findPayee comes to that request, it can therefore use this recipient
  // as it is, without a copy.
  return [
    {
      id: 1961,
      reference: 'R-63961',
      beneficiaryEntityType: 'company',
      ...name,
      companyId: 2022,
      country: 'Nigeria',
      beneficiaryCountryCode: 'NG',
      bankCountryCode: 'NG',
      currency,
      currencyId: currency.id,
      accountNumber: '0123456789',
      nationalId: 'GTBINGLA',
      bankName: 'GUARANTY TRUST BANK PLC',
      isSelfAccount: false,
      isVerified: true,
      adminVerified: 'approved',
    },
  ];
}

/**
 * Every card_to_wallet request refers to this one object, so a change made through one of them
 * would show in all.
 */
const cardTopUpRequest = {
  bin: '411111',
  hashedCardNumber: '411111******1111',
  cardHolder: 'Rosa Lindqvist',
  cvvResult: 'M',
  postcodeResult: 'M',
  addressResult: 'NC',
};

/** Transfer requests of the generated clients, and their recipients. */
export function createClientTransfers(people: Person[], { currencies, recipients }: Money) {
  // Collects only the copies that findPayee makes. Recipients that are used as they are must
  // already be stored.
  const accounts: Recipient[] = [];
  const requests = sampleRequests.map(([clientIndex, type, state, amount, code, hours], index): TransferRequest => {
    // Throws if the client with this index hasn't been generated, since record ids are expected to
    // run from 1001 without gaps.
    const { record } = people.find(({ record }) => record.id === 1001 + clientIndex)!;
    const currency = currencies.find(({ currencyName }) => currencyName === code)!;
    // Called only for requests that pay out, so the other types add no recipients.
    const findPayee = () => {
      // Takes the first recipient in the currency that isn't a self account. There must be one for
      // each currency that is paid out.
      const recipient = recipients.find(
        (recipient) => recipient.currencyId === currency.id && !recipient.isSelfAccount,
      )!;
      // A recipient of the client's own company is used directly. Copying it would list the same
      // payee twice.
      if (recipient.companyId === record.companyId) return recipient;
      // A copy with its own id, reference and company, so the payee appears among this client's
      // recipients and the original owner keeps theirs. For the request at index 5, the id is 1986
      // and the reference R-63986.
      const copy = { ...recipient, id: 1981 + index, reference: `R-${63_981 + index}`, companyId: record.companyId };
      accounts.push(copy);
      return copy;
    };
    // The type and state decide the optional parts. A refunded request has one refund over the
    // full amount, and wallet_to_account and card_withdrawal have a payee. Only account_to_wallet
    // and bank_account_to_wallet come with a transaction, so a deposit of the type iban_to_wallet
    // has none.
    return {
      id: 41_001 + index,
      reference: `TO-${52_310 + index * 7}`,
      type,
      state,
      amount,
      currency,
      currencyId: currency.id,
      walletId: 9101 + index,
      wallet: { id: 9101 + index },
      companyId: record.companyId,
      userRecordId: record.id,
      userRecord: record,
      ...(state === 'refunded' && { refunds: [{ amount, currency }] }),
      account: ['wallet_to_account', 'card_withdrawal'].includes(type) ? findPayee() : undefined,
      transaction: type === 'account_to_wallet' || type === 'bank_account_to_wallet' ? { amount } : undefined,
      ...(type === 'card_to_wallet' && { cardTopUpRequest }),
      createdAt: new Date(Date.now() - hours * HOUR).toISOString(),
    };
  });
  // The caller has to store the accounts as well, or the requests would refer to recipients that
  // no list contains.
  return { requests, accounts };
}

/** Cash withdrawals as the card processor records them. */
export const createWithdrawals = (requests: TransferRequest[]): CardPayment[] =>
  requests
    .filter(({ type }) => type === 'card_withdrawal')
    .map(({ reference, amount, currency, createdAt }) => ({
      card: '',
      reference,
      mode: ECorporateCardTransactionMode.ATM,
      billed: Number(amount),
      transactionState: ECartaISOServiceName.ONLINE_AUTHORIZATION,
      transactionAmount: `D${Math.round(Number(amount) * 100)}`,
      currency,
      createdAt,
      merchantName: 'Alder Bank',
      merchantPlace: 'Leeds',
    }));
