/*
 * Defines a ledger line as it's edited, with its validation, its exchange rate, its conversion
 * into the record to be posted and the balances per currency. createLine builds the form group and
 * keeps dependent fields in step: a new register clears the account, and a new amount recalculates
 * the rate. Amounts stay as typed text in the form, and amountOf turns them into numbers wherever
 * they're calculated with or posted.
 */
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

/**
 * Derived from LedgerLine, so a field added there is required in the form group's type too.
 */
export type LineGroup = FormGroup<{ [K in keyof LedgerLine]: FormControl<LedgerLine[K]> }>;

const blankLine: LedgerLine = {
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

const amountOf = (text: string | null) => (text ? readTypedAmount(text) : undefined);
/**
 * Empty text counts as 0 and fails: "1" passes, "0.5" doesn't.
 */
const isAtLeastOne = (text: unknown) => (amountOf(text as string) ?? 0) >= 1;
const TOO_SMALL = 'Enter at least 1.';
/**
 * Zod skips an object's refinements when its fields have failed already. With this they run
 * anyway, so a line without a register also reports its missing currency at the same time.
 */
const always = { when: () => true };

/**
 * Currency and source amount may be empty as far as their own fields go; the refinements on the
 * whole object decide when they're required. The source currency and amount are needed only with
 * conversion on, but a source amount that is filled in must be at least 1 either way.
 */
const lineSchema = object({
  isConversionRequired: nullable(coerce.boolean()),
  transactionType: string({ error: 'Choose debit or credit.' }),
  register: string({ error: 'Choose a register.' }),
  currency: nullable(string()),
  amount: any().refine(isAtLeastOne, TOO_SMALL),
  account: any().refine(Boolean, 'Choose an account.'),
  sourceCurrency: nullable(string()),
  sourceAmount: any().refine((text) => !text || isAtLeastOne(text), TOO_SMALL),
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
    error: TOO_SMALL,
  });

/** Returns a new line, or a copy of another one. */
export function createLine(original: LedgerLine = blankLine): LineGroup {
  // The clone keeps a copied line from sharing its account object with the original.
  const group = FormHandler.formControlsV2(structuredClone(original)) as unknown as LineGroup;
  group.setValidators(FormHandler.validate(lineSchema));
  // Setting validators doesn't run them. Without this call, a blank line would count as valid
  // until its first edit.
  group.updateValueAndValidity();
  const { account, amount, sourceAmount, fxRate, register } = group.controls;
  // Each register has its own accounts.
  register.valueChanges.subscribe(() => account.setValue(null));
  // At this moment the group's own value hasn't been updated yet, as a control emits before its
  // parent does. getRawValue reads the controls directly and so includes the new amount.
  merge(amount.valueChanges, sourceAmount.valueChanges).subscribe(() => fxRate.setValue(fxRateOf(group.getRawValue())));
  return group;
}

/** Units of the line's currency per unit of the source currency. */
export function fxRateOf({ amount, sourceAmount }: Pick<LedgerLine, 'amount' | 'sourceAmount'>): LedgerRate {
  // An amount of 150 from a source amount of 100 gives 1.5. If the division yields nothing usable
  // or 0, the rate is NO_RATE.
  return divide(amountOf(amount), amountOf(sourceAmount)) || NO_RATE;
}

/** If the conversion was switched off, its amount and rate stay in the form only, in case it's switched on again. */
export function recordOf(line: LedgerLine, operatorUserId: number): LedgerEntryRecord {
  // Expects a line that has passed validation, since the assertions below don't check anything at
  // runtime.
  return {
    isConversionRequired: line.isConversionRequired,
    transactionType: line.transactionType!,
    currency: line.currency!,
    register: line.register!,
    amount: amountOf(line.amount)!,
    sequenceNum: null,
    accountCode: null,
    sourceAccountId: null,
    groupTxnId: null,
    conditions: null,
    fxRate: line.isConversionRequired ? line.fxRate : NO_RATE,
    marketFxRate: line.marketFxRate,
    usdEquivalentFxRate: line.usdEquivalentFxRate,
    sourceCurrency: line.sourceCurrency,
    sourceAmount: (line.isConversionRequired && amountOf(line.sourceAmount)) || null,
    otherInfo: null,
    account: line.account!,
    operatorUserId,
  };
}

export interface Balance {
  currency: string;
  debits: number;
  credits: number;
  difference: number;
}

export function balancesOf(lines: readonly LedgerLine[]): Balance[] {
  // Lines without a currency, a side or a non-zero amount are left out, so a half-filled line
  // doesn't affect the balances.
  const countedLines = lines.filter(
    ({ currency, transactionType, amount }) => currency && transactionType && amountOf(amount),
  );
  return [...Map.groupBy(countedLines, ({ currency }) => currency!)].map(([currency, currencyLines]) => {
    const sum = (type: LedgerLine['transactionType']) =>
      currencyLines
        .filter((line) => line.transactionType === type)
        .reduce((total, { amount }) => add(total, amountOf(amount)), 0);
    const [debits, credits] = [sum('DEBIT'), sum('CREDIT')];
    // The difference has no sign: USD debits of 100 and 40 against a credit of 90 give 140, 90 and
    // 50, and swapping the sides would give 50 as well.
    return { currency, debits, credits, difference: Math.abs(subtract(debits, credits)) };
  });
}
