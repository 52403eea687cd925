/*
 * Picks the other party of a transaction from the fields that are filled, and returns its name or
 * its details as the template asks.
 */
import { Pipe, PipeTransform } from '@angular/core';

import type { BankTransaction } from '@app/domain/wallets/wallet';

type Counterpart = Pick<
  BankTransaction,
  'counterpartAccount' | 'currency' | 'ultimateRemitter' | 'ultimateBeneficiary'
>;

/** The other party of a bank transaction: its name, or all known details. */
@Pipe({ name: 'clearBankDetail' })
export class ClearBankDetailPipe implements PipeTransform {
  transform(item: Counterpart | null | undefined, filterType: 'descriptor' | 'counterpartDetails') {
    // Null and undefined pass through unchanged.
    if (!item) return item;
    const [descriptor, counterpartDetails] = counterpartOf(item);
    return { descriptor, counterpartDetails }[filterType];
  }
}

function counterpartOf(item: Counterpart): [name: string | undefined, details: object | string | undefined] {
  const { counterpartAccount, currency, ultimateRemitter, ultimateBeneficiary } = item;
  // The order decides: a counterpart account wins over both other parties, even if it has no
  // identification.
  if (counterpartAccount) return [counterpartAccount.identification?.accountName, counterpartAccount.identification];
  // In other currencies the remitter is skipped, and the beneficiary is used if there is one.
  if (currency === 'GBP' && ultimateRemitter) return [ultimateRemitter.payerName, ultimateRemitter];
  if (ultimateBeneficiary) return [ultimateBeneficiary.payeeName, ultimateBeneficiary];
  return ['-NA-', '-NA-'];
}
