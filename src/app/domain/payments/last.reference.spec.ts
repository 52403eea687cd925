import { Injector, runInInjectionContext, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, of, throwError } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { referenceProblem } from '@app/domain/order-steps/recipient.rules';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { lastReference } from './last.reference';

it('starts with the last reference of each account, and keeps what the user typed for that account', () => {
  const account = signal<Recipient | undefined>(undefined);
  const slowOrFailing = { Slow: NEVER, Lost: throwError(() => new Error()) };
  const getLastReference = (reference: keyof typeof slowOrFailing) =>
    slowOrFailing[reference] ?? of({ customReferenceLabel: `Last to ${reference}` });
  TestBed.configureTestingModule({
    providers: [
      { provide: WalletService, useValue: { getLastReference } },
      { provide: LoaderService, useValue: { setBusy: vi.fn(), unsetBusy: vi.fn() } },
    ],
  });
  let field = runInInjectionContext(TestBed.inject(Injector), () => lastReference(account));
  const selectAccount = (reference?: string) => {
    account.set(reference ? ({ reference } as Recipient) : undefined);
    TestBed.tick();
    return field();
  };
  expect([selectAccount('Oakline'), selectAccount(), selectAccount('Oakline')]).toEqual([
    'Last to Oakline',
    '',
    'Last to Oakline',
  ]);
  for (const typed of ['INV-7', '']) {
    field.set(typed);
    expect([selectAccount(), selectAccount('Oakline')]).toEqual([typed, typed]);
  }
  for (const next of ['Slow', 'Lost']) {
    field.set('INV-8');
    expect(selectAccount(next)).toBe('');
    field.set('INV-9');
    expect([selectAccount(), selectAccount(next), selectAccount('Tallow')]).toEqual([
      'INV-9',
      'INV-9',
      'Last to Tallow',
    ]);
  }

  selectAccount();
  field = runInInjectionContext(TestBed.inject(Injector), () => lastReference(account));
  TestBed.tick();
  field.set('INV-10');
  expect([selectAccount('Oakline'), selectAccount(), selectAccount('Tallow')]).toEqual(['INV-10', 'INV-10', 'INV-10']);
  field.set('INV-11');
  expect(selectAccount('Oakline')).toBe('Last to Oakline');
});

it("doesn't suggest a reference that this payment would refuse", () => {
  const getLastReference = () => of({ customReferenceLabel: 'RE 2026-114' });
  TestBed.configureTestingModule({ providers: [{ provide: WalletService, useValue: { getLastReference } }] });
  const account = () => ({ reference: 'Oakline' }) as Recipient;
  const [free, strict] = [undefined, referenceProblem].map((problem) =>
    runInInjectionContext(TestBed.inject(Injector), () => lastReference(account, problem)),
  );
  TestBed.tick();
  expect([free(), strict()]).toEqual(['RE 2026-114', '']);
});
