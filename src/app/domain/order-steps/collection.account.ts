import { bankCodeName } from '@app/core/format/bank.text';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { AccountLine } from '@app/domain/wallets/account.lines';

type CollectionAccount = Partial<Recipient>;

/** Uses the holder's address if the bank's is missing. */
function fieldsOf(account: CollectionAccount) {
  return {
    'Account number': account.accountNumber,
    'Account name': account.beneficiaryCompanyName,
    'Bank name': account.bankName,
    'Routing Code': account.nationalId,
    Address: account.bankAddress || account.beneficiaryAddress,
    City: account.bankCity || account.beneficiaryCity,
    'Post Code': account.bankPostcode || account.beneficiaryPostcode,
    Country: account.bankCountryCode || account.beneficiaryCountryCode,
  };
}

/** The platform's account for an order, with the local name of the bank code, and the address in one line. */
export function linesOf(account: CollectionAccount): AccountLine[] {
  const { 'Routing Code': code, Address: street, City, 'Post Code': postcode, Country, ...rest } = fieldsOf(account);
  const Address = [street, City, postcode, Country].filter(Boolean).join(', ');
  const lines = { ...rest, [bankCodeName(account)]: code, Address };
  return Object.entries(lines).map(([label, value]) => ({ label, value: value ?? '' }));
}

/** The account details as text to paste elsewhere. */
export function accountText(account: CollectionAccount): string {
  const lines = Object.entries(fieldsOf(account)).map(([label, value]) => `    ${label}: ${value ?? ''},`);
  return `\n${lines.join('\n')}\n    `;
}
