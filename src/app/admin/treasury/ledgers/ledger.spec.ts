/*
 * Pins down when a ledger line can be posted, how it becomes a record, how lines balance per
 * currency, and which parameters a search sends. The line tests vary one valid sample, and the
 * search tests read the request that the HTTP testing backend caught.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { NO_RATE, RegisterParam } from './ledger';
import { type LedgerLine, balancesOf, fxRateOf, createLine, recordOf } from './ledger.line';
import { type LedgerQuery, LedgerService } from './ledger.service';

/**
 * A valid line that the tests change one part at a time. Its amount is text with a thousands
 * separator, which the record must turn into 1000.1.
 */
const line: LedgerLine = {
  isConversionRequired: false,
  transactionType: 'DEBIT',
  currency: 'GBP',
  register: RegisterParam.OpAc,
  amount: '1,000.10',
  fxRate: NO_RATE,
  marketFxRate: NO_RATE,
  usdEquivalentFxRate: 1.33,
  sourceCurrency: null,
  sourceAmount: null,
  account: { id: 1, name: 'Lumra Operating' },
};

describe('a ledger line', () => {
  // The lower limit lies above 0.5 and is at most 1. A source amount of 0.5 fails even with the
  // conversion off, and switching the conversion on without a source fails too.
  it.each([
    [{}, true],
    [{ amount: '0.5' }, false],
    [{ amount: '1' }, true],
    [{ account: null }, false],
    [{ sourceAmount: '0.5' }, false],
    [{ isConversionRequired: true }, false],
    [{ isConversionRequired: true, sourceCurrency: 'EUR', sourceAmount: '1,166.00' }, true],
  ])('with %o can be posted: %s', (change, isValid) => {
    expect(createLine({ ...line, ...change }).valid).toBe(isValid);
  });

  it('is copied with its current values', () => {
    const first = createLine(line);
    const copy = createLine(first.getRawValue());
    // Changes the original after copying, so the copy matches the sample only if it shares no
    // state with it.
    first.patchValue({ amount: '5', account: null });
    expect(copy.getRawValue()).toEqual(line);
  });

  it('has an exact rate, or none', () => {
    // Plain division gives 2.9999999999999996 here, so this fails unless the rate is corrected for
    // floating-point error.
    expect(fxRateOf({ amount: '0.3', sourceAmount: '0.1' })).toBe(3);
    expect(fxRateOf({ amount: '150', sourceAmount: null })).toBe(NO_RATE);
    expect(recordOf(line, 9001)).toMatchObject({ amount: 1000.1, fxRate: NO_RATE, operatorUserId: 9001 });
  });

  it.each([
    [true, { sourceAmount: 1166, fxRate: 0.86 }],
    [false, { sourceAmount: null, fxRate: NO_RATE }],
  ])('is posted with its conversion only if that is switched on: %s', (isConversionRequired, expected) => {
    // The source fields stay filled in both cases, so the second one proves that they are dropped
    // when the conversion is off.
    const converted = { ...line, isConversionRequired, sourceCurrency: 'EUR', sourceAmount: '1,166.00', fxRate: 0.86 };
    expect(recordOf(converted, 9001)).toMatchObject(expected);
  });

  it('balances with the others in its currency', () => {
    const credits = ['0.10', '1000'].map((amount): LedgerLine => ({ ...line, transactionType: 'CREDIT', amount }));
    expect(balancesOf([line, ...credits])).toEqual([
      { currency: 'GBP', debits: 1000.1, credits: 1000.1, difference: 0 },
    ]);
    // A lone debit and a lone credit both give a positive difference, so it has no sign. GBP comes
    // before EUR, as in the lines.
    expect(balancesOf([line, { ...credits[0], currency: 'EUR' }]).map(({ difference }) => difference)).toEqual([
      1000.1, 0.1,
    ]);
  });
});

describe('a ledger search', () => {
  it.each([
    [{ take: 10, skip: 0, userId: '' }, 'take=10'],
    [{ take: 10, skip: 20, chainCode: 'a', groupTxnId: 'b', register: 'wlt' }, 'take=10&chainCode=a&skip=20'],
    [{ take: 10, groupTxnId: 'b', currency: 'GBP' }, 'take=10&groupTxnId=b'],
    [{ register: 'wlt', currency: 'GBP', skip: 10, userId: '5' }, 'register=wlt&currency=GBP&userId=5&skip=10'],
  ])('for %o sends %s', (query: LedgerQuery, expected) => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    TestBed.inject(LedgerService).getLedgerDetails(query).subscribe();
    const { request } = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/ledger/search'));
    expect(request.params.toString()).toBe(expected);
  });
});
