import { FormControl, FormGroup } from '@angular/forms';
import { merge } from 'rxjs';
import { any, coerce, nullable, object, string } from 'zod';

import { FormHandler } from '@app/core/forms/form.handler';
import { add, readTypedAmount, subtract } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';
import { type LedgerAccount, type LedgerEntryRecord, type LedgerRate, NO_RATE, RegisterParam } from './ledger';

/** A ledger line in the form, with amounts as typed. */
export interface LedgerLine {
  isConversionRequired: boolean | null;
  transactionType: LedgerEntryRecord['transactionType'] | null;
  currency: string | null;
  register: RegisterParam.OpAc | RegisterParam.LiqAc | null;
  amount: string | null;
  fxRate: LedgerRate;
  marketFxRate: LedgerRate;
  usdEquivalentFxRate: LedgerRate;
  sourceCurrency: string | null;
  sourceAmount: string | null;
  account: LedgerAccount | null;
}

export type LineGroup = FormGroup<{ [K in keyof LedgerLine]: FormControl<LedgerLine[K]> }>;

const blank: LedgerLine = {
  isConversionRequired: null,
  transactionType: null,
  currency: null,
  register: null,
  amount: null,
  fxRate: NO_RATE,
  marketFxRate: NO_RATE,
  usdEquivalentFxRate: NO_RATE,
  sourceCurrency: null,
  sourceAmount: null,
  account: null,
};

const typed = (text: string | null) => (text ? readTypedAmount(text) : undefined);
const isEnough = (text: unknown) => (typed(text as string) ?? 0) >= 1;
const LEAST = 'Enter at least 1.';
const always = { when: () => true };

const lineSchema = object({
  isConversionRequired: nullable(coerce.boolean()),
  transactionType: string({ error: 'Choose debit or credit.' }),
  register: string({ error: 'Choose a register.' }),
  currency: nullable(string()),
  amount: any().refine(isEnough, LEAST),
  account: any().refine(Boolean, 'Choose an account.'),
  sourceCurrency: nullable(string()),
  sourceAmount: any().refine((text) => !text || isEnough(text), LEAST),
})
  .refine((line) => !line.isConversionRequired || !!line.sourceCurrency, {
    ...always,
    path: ['sourceAmount'],
    error: 'Choose the currency it was converted from.',
  })
  .refine((line) => !!line.currency, { ...always, path: ['amount'], error: 'Choose a currency.' })
  .refine((line) => !line.isConversionRequired || !!line.sourceAmount, {
    ...always,
    path: ['sourceAmount'],
    error: LEAST,
  });

/** Returns a new line, or a copy of another one. */
export function lineOf(copied: LedgerLine = blank): LineGroup {
  const group = FormHandler.formControlsV2(structuredClone(copied)) as unknown as LineGroup;
  group.setValidators(FormHandler.validate(lineSchema));
  group.updateValueAndValidity();
  const { account, amount, sourceAmount, fxRate, register } = group.controls;
  // Each register has its own accounts.
  register.valueChanges.subscribe(() => account.setValue(null));
  merge(amount.valueChanges, sourceAmount.valueChanges).subscribe(() => fxRate.setValue(fxRateOf(group.getRawValue())));
  return group;
}

/** Units of the line's currency per unit of the source currency. */
export function fxRateOf({ amount, sourceAmount }: Pick<LedgerLine, 'amount' | 'sourceAmount'>): LedgerRate {
  return divide(typed(amount), typed(sourceAmount)) || NO_RATE;
}

export function recordOf(line: LedgerLine, operatorUserId: number): LedgerEntryRecord {
  return {
    isConversionRequired: line.isConversionRequired,
    transactionType: line.transactionType!,
    currency: line.currency!,
    register: line.register!,
    amount: typed(line.amount)!,
    sequenceNum: null,
    accountCode: null,
    sourceAccountId: null,
    groupTxnId: null,
    conditions: null,
    fxRate: line.fxRate,
    marketFxRate: line.marketFxRate,
    usdEquivalentFxRate: line.usdEquivalentFxRate,
    sourceCurrency: line.sourceCurrency,
    sourceAmount: typed(line.sourceAmount) ?? null,
    otherInfo: null,
    account: line.account!,
    operatorUserId,
  };
}

export interface Balance {
  currency: string;
  debits: number;
  credits: number;
  /** The difference between debits and credits. */
  gap: number;
}

export function balancesOf(lines: readonly LedgerLine[]): Balance[] {
  const given = lines.filter(({ currency, transactionType, amount }) => currency && transactionType && typed(amount));
  return [...Map.groupBy(given, ({ currency }) => currency!)].map(([currency, own]) => {
    const sum = (type: LedgerLine['transactionType']) =>
      own.filter((line) => line.transactionType === type).reduce((total, { amount }) => add(total, typed(amount)), 0);
    const [debits, credits] = [sum('DEBIT'), sum('CREDIT')];
    return { currency, debits, credits, gap: Math.abs(subtract(debits, credits)) };
  });
}
