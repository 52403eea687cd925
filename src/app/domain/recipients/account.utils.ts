import { type Amount, readAmount } from '@app/core/format/amount';

/** One of the platform's own accounts that receive clients' money. */
export interface CollectionAccount {
  fundType?: string;
  isAccountActive?: boolean;
  smartWalletEnabled?: boolean;
  incoming_capability?: string;
  rangeMinimumAmount?: Amount;
  /** 0 for no maximum. */
  rangeMaximumAmount?: Amount;
}

interface Holder {
  beneficiaryEntityType?: string | null;
  beneficiaryCompanyName?: string | null;
  beneficiaryFirstName?: string | null;
  beneficiaryLastName?: string | null;
  representativeName?: string | null;
}

/** An account that a banking partner holds in a client's name. */
export interface VirtualAccount {
  accountReference: string;
  name?: string | null;
  iban?: string | null;
  userRecord?: { company?: { companyName?: string } };
}

const activeOf = <T extends CollectionAccount>(accounts: T[] | null | undefined, fundType: string): T[] =>
  (accounts ?? []).filter((account) => account.fundType === fundType && account.isAccountActive);

/** Picks, converts and names bank accounts. */
export const AccountUtils = {
  filterByFundTypeExchange: <T extends CollectionAccount>(accounts: T[]) => activeOf(accounts, 'exchange'),

  filterByFundTypeWallet: <T extends CollectionAccount>(accounts: T[]) => activeOf(accounts, 'wallets'),

  filterByFundTypeSmartWallet: <T extends CollectionAccount>(accounts?: T[] | null) =>
    activeOf(accounts, 'wallets').filter(
      ({ smartWalletEnabled, incoming_capability }) =>
        smartWalletEnabled && ['all', 'local'].includes(incoming_capability ?? ''),
    ),

  /** The accounts meant for this amount, or all of them when none is. */
  filterByAmount<T extends CollectionAccount>(accounts: T[], payment: Amount): T[] {
    const amount = readAmount(payment);
    const matching = accounts.filter(({ rangeMinimumAmount, rangeMaximumAmount }) => {
      const maximum = readAmount(rangeMaximumAmount) || Infinity;
      return amount >= (readAmount(rangeMinimumAmount) || 0) && amount <= maximum;
    });
    return matching.length ? matching : accounts;
  },

  /** Gives a virtual account the shape of a recipient's account. */
  convertVirtualAccountToRealAccount: ({ accountReference, name, iban, userRecord }: VirtualAccount) => ({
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

  /** The name under which an account is shown. */
  getTitle(account?: Holder | null): string {
    if (account?.beneficiaryEntityType === 'company' && account.beneficiaryCompanyName)
      return account.beneficiaryCompanyName;
    if (account?.beneficiaryEntityType === 'individual')
      return [account.beneficiaryFirstName, account.beneficiaryLastName].filter(Boolean).join(' ');
    return account?.representativeName ?? '';
  },
};
