/** An account number as it is read aloud, an IBAN in groups of four. It is copied and sent without blanks. */
export function accountNumberText(number: string | null | undefined): string {
  const bare = (number ?? '').replace(/\s/g, '').toUpperCase();
  const isIban = /^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/.test(bare);
  return isIban ? bare.replace(/.{4}(?=.)/g, '$& ') : (number ?? '');
}

interface Bank {
  nationalId?: string | null;
  bankCountryCode?: string | null;
  currency?: { currencyName?: string; nationalId?: string } | null;
}

/** What the code of a bank is called: as the home of its currency has it, and "Sort Code" for each British one. */
export function bankCodeName({ nationalId, bankCountryCode, currency }: Bank): string {
  const country = bankCountryCode ?? (currency?.currencyName === 'GBP' ? 'GB' : '');
  const isSortCode = country === 'GB' && /^(\d\d-?){3}$/.test(nationalId ?? '');
  return isSortCode ? 'Sort Code' : currency?.nationalId || 'Bank code';
}

/** A detail of a bank account by its name: a British sort code is "20-32-53". */
export function bankText(name: string, value: string): string {
  if (/sort/i.test(name) && /^\d{6}$/.test(value)) return value.replace(/\d\d(?=\d)/g, '$&-');
  return /iban|account n/i.test(name) ? accountNumberText(value) : value;
}
