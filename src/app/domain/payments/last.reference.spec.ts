/*
 * Checks how the reference field of a payment fills itself in as accounts are selected, left and
 * selected again. Each test replaces the wallet service with a stub whose answers depend on the
 * reference asked for, creates the field in an injection context and waits after every selection
 * before it reads the text. The long test is one continuous story: the account signal and the
 * typed texts carry over from step to step, so its steps can't be reordered.
 */
import { Injector, runInInjectionContext, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, of, throwError } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { referenceProblem } from '@app/domain/order-steps/recipient.rules';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { lastReference } from './last.reference';

/** Lets a lookup start and finish. */
async function settle() {
  // The tick runs the pending effects, which is what starts the lookup of the resource. The
  // timeout then lets its promises finish. Without both, a test would read the field too early.
  TestBed.tick();
  await new Promise((resolve) => setTimeout(resolve));
}

it('starts with the last reference of each account, and keeps what the user typed for that account', async () => {
  const account = signal<Recipient | undefined>(undefined);
  // One lookup never answers and one fails. Any other reference gets an immediate answer that
  // contains its own name.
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
  /** Returns the text after each selection. */
  const select = async (...references: (string | undefined)[]) => {
    const texts: string[] = [];
    for (const reference of references) {
      account.set(reference ? ({ reference } as Recipient) : undefined);
      await settle();
      texts.push(field());
    }
    return texts;
  };
  const none = undefined;
  expect(await select('Oakline', none, 'Oakline')).toEqual(['Last to Oakline', '', 'Last to Oakline']);
  // Oakline is still selected here, so the text belongs to it and stays while no account is
  // selected. An emptied field counts as typed too: the suggestion must not come back.
  for (const typed of ['INV-7', '']) {
    field.set(typed);
    const texts = [typed, typed, 'Last to Tallow', '', typed];
    expect(await select(none, 'Oakline', 'Tallow', none, 'Oakline')).toEqual(texts);
  }
  // With no answer the field is empty, but it can still be typed in. INV-8 is set while Oakline is
  // selected and INV-9 while the slow or failing account is, so each comes back with its own
  // account.
  for (const next of ['Slow', 'Lost']) {
    field.set('INV-8');
    expect(await select(next)).toEqual(['']);
    field.set('INV-9');
    expect(await select(none, next, 'Tallow', 'Oakline')).toEqual(['INV-9', 'INV-9', 'Last to Tallow', 'INV-8']);
  }

  // A new field has no typed texts and no account selected before, so INV-10 has no owner and fits
  // whichever account comes next.
  await select(none);
  field = runInInjectionContext(TestBed.inject(Injector), () => lastReference(account));
  field.set('INV-10');
  expect(await select('Oakline', none, 'Tallow')).toEqual(['INV-10', 'INV-10', 'INV-10']);
  // Tallow is selected now and gets INV-11 as its own. Oakline still falls back to INV-10, which
  // has no owner.
  field.set('INV-11');
  expect(await select('Oakline', 'Tallow', none)).toEqual(['INV-10', 'INV-11', 'INV-11']);
  // Typed with no account selected, the newer text comes before Tallow's own INV-11 and wins, even
  // when it's empty.
  for (const typed of ['INV-12', '']) {
    field.set(typed);
    expect(await select('Tallow', none)).toEqual([typed, typed]);
  }
});

it("doesn't suggest a reference that this payment would refuse", async () => {
  const getLastReference = () => of({ customReferenceLabel: 'RE 2026-114' });
  TestBed.configureTestingModule({ providers: [{ provide: WalletService, useValue: { getLastReference } }] });
  const account = () => ({ reference: 'Oakline' }) as Recipient;
  // Passing undefined makes the default check apply, which accepts any reference. The second field
  // uses the real rule, which refuses this one.
  const [free, strict] = [undefined, referenceProblem].map((problem) =>
    runInInjectionContext(TestBed.inject(Injector), () => lastReference(account, problem)),
  );
  await settle();
  expect([free(), strict()]).toEqual(['RE 2026-114', '']);
});
