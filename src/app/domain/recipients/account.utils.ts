/*
 * Selects accounts that can take a payment, converts virtual accounts and works out the names to
 * display. None of the functions changes its input, and the filters can be chained, for example by
 * type and then by amount. The type filters share activeOf, and nameOnPayments compares titles
 * made by getTitle.
 */
import { type Amount, readAmount } from '@app/core/format/amount';
import type { FundType, Recipient } from '@app/domain/wallets/recipient';
import type { BankAccount } from '@app/domain/wallets/wallet';

/** Which payments one of the platform's own accounts takes. */
export type CollectionAccount = Pick<
  Recipient,
  | 'fundType'
  | 'isAccountActive'
  | 'smartWalletEnabled'
  | 'incoming_capability'
  | 'rangeMinimumAmount'
  | 'rangeMaximumAmount'
>;

type Holder = Pick<
  Recipient,
  | 'beneficiaryEntityType'
  | 'beneficiaryCompanyName'
  | 'beneficiaryFirstName'
  | 'beneficiaryLastName'
  | 'representativeName'
>;

/**
 * A missing list gives an empty one. An account whose active flag isn't set counts as inactive.
 */
const activeOf = <T extends CollectionAccount>(accounts: T[] | null | undefined, fundType: FundType): T[] =>
  (accounts ?? []).filter((account) => account.fundType === fundType && account.isAccountActive);

/** Filters, converts and names bank accounts. */
export const AccountUtils = {
  filterByFundTypeExchange: <T extends CollectionAccount>(accounts: T[]) => activeOf(accounts, 'exchange'),

  // Smart-wallet accounts have this fund type too, so they are included here.
  filterByFundTypeWallet: <T extends CollectionAccount>(accounts: T[]) => activeOf(accounts, 'wallets'),

  // An account without a stated capability is left out, as the empty fallback is in neither
  // accepted value.
  filterByFundTypeSmartWallet: <T extends CollectionAccount>(accounts?: T[] | null) =>
    activeOf(accounts, 'wallets').filter(
      ({ smartWalletEnabled, incoming_capability }) =>
        smartWalletEnabled && ['all', 'local'].includes(incoming_capability ?? ''),
    ),

  /** The accounts whose range includes this amount, or all of them if none does. */
  filterByAmount<T extends CollectionAccount>(accounts: T[], payment: Amount): T[] {
    const amount = readAmount(payment);
    // Both ends belong to the range, so 100 fits 0 to 100 as well as 100 to 900. A maximum that
    // reads as 0 becomes Infinity: with a minimum of 100, the amount 500 passes as 500 >= 100 and
    // 500 <= Infinity.
    const matching = accounts.filter(({ rangeMinimumAmount, rangeMaximumAmount }) => {
      const maximum = readAmount(rangeMaximumAmount) || Infinity;
      return amount >= (readAmount(rangeMinimumAmount) || 0) && amount <= maximum;
    });
    // Without a match this is the caller's own array and not a copy.
    return matching.length ? matching : accounts;
  },

  /** Converts a virtual account to the shape of a recipient's account. */
  convertVirtualAccountToRealAccount: ({
    accountReference,
    name,
    iban,
    userRecord,
  }: Pick<BankAccount, 'accountReference' | 'name' | 'iban' | 'userRecord'>): Recipient => ({
    id: accountReference,
    representativeName: name || userRecord?.company?.companyName,
    bankName: 'Clearbank',
    accountNumber: iban,
    currency: { countryName: 'United Kingdom' },
    country: null,
    isSelfAccount: null,
    isDefault: null,
    nationalId: null,
    isVerified: null,
    isValidated: null,
    beneficiaryEntityType: null,
    beneficiaryFirstName: null,
    beneficiaryLastName: null,
    beneficiaryEmail: null,
    beneficiaryCity: null,
    beneficiaryAddress: null,
    beneficiaryPostcode: null,
    beneficiaryCountryCode: null,
    beneficiaryCompanyName: null,
    customLabel: null,
    rangeMinimumAmount: null,
    rangeMaximumAmount: null,
    currencyId: null,
    ccValidationId: null,
    customReferenceLabel: null,
  }),

  /** The display name of an account. */
  getTitle(account?: Holder | null): string {
    // A company without a company name falls through to the representative's name at the end.
    if (account?.beneficiaryEntityType === 'company' && account.beneficiaryCompanyName)
      return account.beneficiaryCompanyName;
    // A missing first or last name leaves no extra space. With neither, the title is empty, and
    // the representative's name isn't used.
    if (account?.beneficiaryEntityType === 'individual')
      return [account.beneficiaryFirstName, account.beneficiaryLastName].filter(Boolean).join(' ');
    return account?.representativeName ?? '';
  },

  /** The name on payments, which only changes if the holder's name does. */
  nameOnPayments(saved: Holder, current: Holder): string | null | undefined {
    // The representative's name is blanked so that only the holder's own fields are compared;
    // otherwise a difference in it alone could pass for a new holder name.
    const [savedTitle, title] = [saved, current].map((holder) =>
      AccountUtils.getTitle({ ...holder, representativeName: '' }),
    );
    // If 'Acme' was saved with the payment name 'Acme Ltd', that name stays while the company is
    // still 'Acme'. Once the company becomes 'Northgate', the result is 'Northgate'.
    return savedTitle === title ? saved.representativeName : title;
  },
};
