import { Injector, runInInjectionContext, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, of } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { lastReference } from './last.reference';

it('begins with the last one of each account, and keeps what was made of it for that account', () => {
  const account = signal<Recipient | undefined>(undefined);
  const getLastReference = (reference: string) =>
    reference === 'Slow' ? NEVER : of({ customReferenceLabel: `Last to ${reference}` });
  TestBed.configureTestingModule({
    providers: [
      { provide: WalletService, useValue: { getLastReference } },
      { provide: LoaderService, useValue: { setBusy: vi.fn(), unsetBusy: vi.fn() } },
    ],
  });
  const field = runInInjectionContext(TestBed.inject(Injector), () => lastReference(account));
  const choose = (reference?: string) => {
    account.set(reference ? ({ reference } as Recipient) : undefined);
    TestBed.tick();
    return field();
  };
  expect([choose('Oakline'), choose(), choose('Oakline')]).toEqual(['Last to Oakline', '', 'Last to Oakline']);
  for (const typed of ['INV-7', '']) {
    field.set(typed);
    expect([choose(), choose('Oakline')]).toEqual([typed, typed]);
  }
  field.set('INV-8');
  expect([choose('Slow'), choose('Tallow')]).toEqual(['INV-8', 'Last to Tallow']);
});
