import { WritableSignal, inject, signal } from '@angular/core';
import { finalize, map, of, tap } from 'rxjs';

import { filled } from '@app/core/forms/filled';
import { LoaderService } from '@app/core/notices/loader.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { WalletService } from '@app/domain/wallets/wallet.service';

/** How a question names it, so that nobody sends one along that was filled in and not read. */
export function withReference(reference?: string | null): string {
  return reference?.trim() ? `, with the reference “${reference.trim()}”` : '';
}

/**
 * A payment's reference, which begins with what was last written to the chosen account. What is typed belongs to the account
 * that is chosen by then; a text that was typed before any was chosen stays. The payment takes it at the press: what arrives
 * later has not been read by anybody. One that was written for another kind of payment, and has a `problem` in this one, is
 * not offered.
 */
export function lastReference(
  account: () => Recipient | undefined,
  problem: (reference: string) => string = () => '',
): WritableSignal<string> {
  const wallets = inject(WalletService);
  const loader = inject(LoaderService);
  const field = signal('');
  /** Whose it is. What was made of it stays, also when another way to pay is looked at meanwhile. */
  let owner: string | undefined;
  /** As it was typed before any account was chosen. */
  let early = '';
  /** An empty field means no reference, and not that the last one is unknown. */
  let isKnown = false;
  filled(
    () => account()?.reference,
    (reference) => {
      if (owner === reference && (field() || isKnown)) return of({});
      [owner, early, isKnown] = [reference, field(), !!field()];
      if (early) return of({});
      loader.setBusy();
      return wallets.getLastReference(reference).pipe(
        tap(() => (isKnown = true)),
        map(({ customReferenceLabel: last }) => ({ text: last && !problem(`${last}`) ? last : '' })),
        finalize(() => loader.unsetBusy()),
      );
    },
    {
      read: () => ({ text: field() }),
      write: ({ text }) => {
        if (text !== undefined) field.set(`${text}`);
        const chosen = account()?.reference;
        // Taken away with its account, it is looked up anew.
        if (!chosen && text !== undefined) owner = undefined;
        // Typed for another one, it goes before the look-up, which may be slow or fail.
        if (chosen && owner && owner !== chosen && field() !== early) field.set('');
      },
    },
  );
  return field;
}
