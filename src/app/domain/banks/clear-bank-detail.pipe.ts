import { Pipe, PipeTransform } from '@angular/core';

interface BankTransaction {
  counterpartAccount?: { identification?: { accountName?: string } } | null;
  currency?: string;
  ultimateRemitter?: { payerName?: string } | null;
  ultimateBeneficiary?: { payeeName?: string } | null;
}

/** Who stands on the other side of a bank transaction: the name, or all that is known. */
@Pipe({ name: 'clearBankDetail' })
export class ClearBankDetailPipe implements PipeTransform {
  transform(item: BankTransaction | null | undefined, filterType: 'descriptor' | 'counterpartDetails'): any {
    if (!item) return item;
    const [descriptor, counterpartDetails] = counterpartOf(item);
    return { descriptor, counterpartDetails }[filterType];
  }
}

function counterpartOf(item: BankTransaction): [name: string | undefined, details: unknown] {
  const { counterpartAccount, currency, ultimateRemitter, ultimateBeneficiary } = item;
  if (counterpartAccount) return [counterpartAccount.identification?.accountName, counterpartAccount.identification];
  if (currency === 'GBP' && ultimateRemitter) return [ultimateRemitter.payerName, ultimateRemitter];
  if (ultimateBeneficiary) return [ultimateBeneficiary.payeeName, ultimateBeneficiary];
  return ['-NA-', '-NA-'];
}
