/** An account number for display only, with an IBAN in groups of four: what is copied or sent has no spaces. */
export function accountNumberText(number: string | null | undefined): string {
  const compact = (number ?? '').replace(/\s/g, '').toUpperCase();
  const isIban = /^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/.test(compact);
  return isIban ? compact.replace(/.{4}(?=.)/g, '$& ') : (number ?? '');
}

interface Bank {
  nationalId?: string | null;
  bankCountryCode?: string | null;
  currency?: { currencyName?: string; nationalId?: string } | null;
}

/** The name of a bank's code: "Sort Code" for six British digits, otherwise what the currency's home country calls it. */
export function bankCodeName({ nationalId, bankCountryCode, currency }: Bank): string {
  const country = bankCountryCode ?? (currency?.currencyName === 'GBP' ? 'GB' : '');
  const isSortCode = country === 'GB' && /^(\d\d-?){3}$/.test(nationalId ?? '');
  return isSortCode ? 'Sort Code' : currency?.nationalId || 'Bank code';
}

/** Formats a detail of a bank account by its name: a British sort code becomes "20-32-53". */
export function bankText(name: string, value: string): string {
  if (/sort/i.test(name) && /^\d{6}$/.test(value)) return value.replace(/\d\d(?=\d)/g, '$&-');
  return /iban|account n/i.test(name) ? accountNumberText(value) : value;
}
