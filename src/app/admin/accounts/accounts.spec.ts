/*
 * Tests how bank transactions and counterparties are labelled, and which bank code the account
 * detail component emits as its recipient changes. The label tests call pure functions with a
 * table of inputs. The component test runs as one sequence on a single fixture, so each step
 * depends on the recipient and the bank list left by the previous ones.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import type { Recipient } from '@app/domain/wallets/recipient';
import { SetFlutterWaveBankList } from '@app/domain/wallets/recipients.action';
import { AccountDetailComponent } from './account-detail.component';
import { type AnyBankTransaction, getCounterpartDetails, getTransactionType } from './bank.transaction';

// The cases fix the order of the rules: a payment method wins over the reference 'EN1'. Lower-case
// 'en-1' is no known prefix, so the direction decides. In the last case a currency is set but
// `reference` is missing, so the result is 'NA' in spite of the other fields.
it.each<[AnyBankTransaction, string]>([
  [{ requestedPaymentMethod: 'Wire Payment', reference: 'EN1', currency: 'GBP' }, 'Pay out'],
  [{ requestedPaymentMethod: 'Card' }, 'Wallet Topup'],
  [{ currency: 'GBP', reference: 'EN-1', transactionReference: 'WR-1' }, 'Exchange Now'],
  [{ transactionReference: 'FR-1' }, 'Frozen'],
  [{ transactionReference: 'en-1', debitCreditCode: 'CRDT' }, 'Pay in'],
  [{ transactionReference: 'XX-1' }, 'NA'],
  [{ currency: 'GBP', transactionReference: 'EN-1', debitCreditCode: 'DBIT' }, 'NA'],
])('labels the bank transaction %o as %s', (transaction, type) => {
  expect(getTransactionType(transaction)).toBe(type);
});

// An account number without a sort code isn't shown by itself: the first identifier counts, or
// '-NA-' if the list is empty.
it.each([
  [{ accountNumber: '12345678', sortCode: '123456' }, '12345678, 12-34-56'],
  [{ accountNumber: '12345678', accountIdentifiers: [{ identifier: 'GB29' }] }, 'GB29'],
  [{ accountNumber: '12345678', accountIdentifiers: [] }, '-NA-'],
  [undefined, '-NA-'],
])('shows the account %o as %s', (identification, text) => {
  expect(getCounterpartDetails(identification)).toBe(text);
});

it("doesn't keep the previous recipient's bank for the next payout", async () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  const account = (id: number, bankName?: string) =>
    ({ id, bankName, beneficiaryCountryCode: 'NG', representativeName: 'Ada' }) as Recipient;
  const fixture = TestBed.createComponent(AccountDetailComponent);
  const emittedCodes: unknown[] = [];
  fixture.componentInstance.onBankChange.subscribe((code) => emittedCodes.push(code));
  const show = async (shown: Recipient) => {
    // Emptied before each step, so that a step sees only its own codes.
    emittedCodes.length = 0;
    fixture.componentRef.setInput('account', shown);
    await fixture.whenStable();
    return [...emittedCodes];
  };
  fixture.componentRef.setInput('isFlutterwave', true);
  // The bank list hasn't been loaded yet, so there is no code to emit.
  expect(await show(account(1, 'GT BANK PLC'))).toEqual([]);
  // The first bank has no name, which the matching has to survive. The other two differ only in
  // '(Savings)', so a match on the beginning of the name could pick the wrong one.
  const Banks = [
    { Code: '000' } as { Name: string; Code: string },
    { Name: 'GT Bank', Code: '058' },
    { Name: 'GT Bank (Savings)', Code: '063' },
  ];
  TestBed.inject(Store).dispatch(SetFlutterWaveBankList({ country: 'NG', Banks }));
  await fixture.whenStable();
  // The recipient is the same as before: the arrival of the list alone has to trigger the code.
  expect(emittedCodes).toEqual(['058']);
  expect(await show(account(1, 'GT BANK PLC'))).toEqual(['058']);
  expect(await show(account(1, 'GT BANK (SAVINGS) PLC'))).toEqual(['063']);
  // The account has moved to another bank. Its code counts, as the name may not have been corrected yet.
  const movedAccount = { ...account(1, 'GT BANK PLC'), nationalId: '000' };
  expect(await show(movedAccount)).toEqual(['000']);
  // A recipient without a bank emits -1, which replaces the code '000' of the previous one.
  expect(await show(account(2))).toEqual([-1]);
});
