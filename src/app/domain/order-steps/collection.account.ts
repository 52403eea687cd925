import type { Recipient } from '@app/domain/wallets/recipient';
import type { AccountLine } from '@app/domain/wallets/account.details';

type CollectionAccount = Partial<Recipient>;

/** Where the bank's own address is missing, the holder's stands in. */
function fieldsOf(account: CollectionAccount) {
  return {
    'Account number': account.accountNumber,
    'Account name': account.beneficiaryCompanyName,
    'Bank name': account.bankName,
    'Routing Code': account.nationalId,
    Adderes: account.bankAddress || account.beneficiaryAddress,
    City: account.bankCity || account.beneficiaryCity,
    'Post Code': account.bankPostcode || account.beneficiaryPostcode,
    Country: account.bankCountryCode || account.beneficiaryCountryCode,
  };
}

/** The platform's account for an order, with its address in one line. */
export function linesOf(account: CollectionAccount): AccountLine[] {
  const { Adderes: street, City: city, 'Post Code': postcode, Country: country, ...named } = fieldsOf(account);
  const Address = [street, city, postcode, country].filter(Boolean).join(', ');
  return Object.entries({ ...named, Address }).map(([label, value]) => ({ label, value: value ?? '' }));
}

/** The details as one text to paste elsewhere. */
export function accountText(account: CollectionAccount): string {
  const lines = Object.entries(fieldsOf(account)).map(([label, value]) => `    ${label}: ${value ?? ''},`);
  return `\n${lines.join('\n')}\n    `;
}
