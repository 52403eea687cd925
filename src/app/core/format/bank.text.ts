/** An account number as it is read aloud, an IBAN in groups of four. It is copied and sent without blanks. */
export function accountNumberText(number: string | null | undefined): string {
  const bare = (number ?? '').replace(/\s/g, '').toUpperCase();
  const isIban = /^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/.test(bare);
  return isIban ? bare.replace(/.{4}(?=.)/g, '$& ') : (number ?? '');
}

/** A detail of a bank account by its name: a British sort code is "20-32-53". */
export function bankText(name: string, value: string): string {
  if (/sort/i.test(name) && /^\d{6}$/.test(value)) return value.replace(/\d\d(?=\d)/g, '$&-');
  return /iban|account n/i.test(name) ? accountNumberText(value) : value;
}
