import { WritableSignal, inject, signal } from '@angular/core';
import { finalize, map, of } from 'rxjs';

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
  let hasLooked = false;
  filled(
    () => account()?.reference,
    (reference) => {
      if (field() && !hasLooked) return of({});
      hasLooked = true;
      loader.setBusy();
      return wallets.getLastReference(reference).pipe(
        map(({ customReferenceLabel }) => ({ text: customReferenceLabel ?? '' })),
        finalize(() => loader.unsetBusy()),
      );
    },
    {
      read: () => ({ text: field() }),
      write: ({ text }) => text !== undefined && field.set(`${text}`),
    },
  );
  return field;
}
