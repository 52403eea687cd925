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
 * A payment's reference, which begins with what was last written to the chosen account. A text that was typed before any
 * account was chosen stays. The payment takes it at the press: what arrives later has not been read by anybody.
 */
export function lastReference(account: () => Recipient | undefined): WritableSignal<string> {
  const wallets = inject(WalletService);
  const loader = inject(LoaderService);
  const field = signal('');
  /** Whose reference it began with. What was made of that stays, also when another way to pay is looked at meanwhile. */
  let lookedFor: string | undefined;
  filled(
    () => account()?.reference,
    (reference) => {
      if (lookedFor === reference || (field() && !lookedFor)) return of({});
      if (!field()) lookedFor = undefined;
      loader.setBusy();
      return wallets.getLastReference(reference).pipe(
        tap(() => (lookedFor = reference)),
        map(({ customReferenceLabel }) => ({ text: customReferenceLabel ?? '' })),
        finalize(() => loader.unsetBusy()),
      );
    },
    {
      read: () => ({ text: field() }),
      write: ({ text }) => {
        if (text === undefined) return;
        field.set(`${text}`);
        // Taken away with its account, it is looked up anew.
        if (!account()) lookedFor = undefined;
      },
    },
  );
  return field;
}
