import { WritableSignal, inject, signal } from '@angular/core';
import { finalize, map, of, tap } from 'rxjs';

import { autoFill } from '@app/core/forms/auto.fill';
import { LoaderService } from '@app/core/notices/loader.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { WalletService } from '@app/domain/wallets/wallet.service';

/** Names the reference in a confirmation, so that nobody sends a prefilled one without reading it. */
export function withReference(reference?: string | null): string {
  return reference?.trim() ? `, with the reference “${reference.trim()}”` : '';
}

/**
 * The reference of a payment, prefilled with the last one sent to the selected account. What the user types belongs to the
 * account selected at that time; text typed before any was selected stays. Read the reference on submit: the user hasn't seen a
 * suggestion that arrives later. One that has a problem in this kind of payment isn't suggested.
 */
export function lastReference(
  account: () => Recipient | undefined,
  problemOf: (reference: string) => string = () => '',
): WritableSignal<string> & { restore: (text: string, accountReference?: string) => void } {
  const wallets = inject(WalletService);
  const loader = inject(LoaderService);
  const field = signal('');
  /** The account that the text belongs to. Its edited text stays, even if the user looks at another way to pay in between. */
  let textOwner: string | undefined;
  /** The text as typed before any account was selected. */
  let earlyText = '';
  /** Whether an empty field means no reference, rather than that the last one is unknown. */
  let isEmptyIntended = false;
  autoFill(
    () => account()?.reference,
    (accountReference) => {
      if (textOwner === accountReference && (field() || isEmptyIntended)) return of({});
      [textOwner, earlyText, isEmptyIntended] = [accountReference, field(), !!field()];
      if (earlyText) return of({});
      loader.setBusy();
      return wallets.getLastReference(accountReference).pipe(
        tap(() => (isEmptyIntended = true)),
        map(({ customReferenceLabel: last }) => ({ text: last && !problemOf(`${last}`) ? last : '' })),
        finalize(() => loader.unsetBusy()),
      );
    },
    {
      read: () => ({ text: field() }),
      write: ({ text }) => {
        if (text !== undefined) field.set(`${text}`);
        const selected = account()?.reference;
        // A reference that was cleared with its account is looked up again.
        if (!selected && text !== undefined) textOwner = undefined;
        // Text typed for another account is cleared before the lookup, which may be slow or fail.
        if (selected && textOwner && textOwner !== selected && field() !== earlyText) field.set('');
      },
    },
  );
  /** Continues with the text that another form had for the account. */
  const restore = (text: string, accountReference?: string) => {
    [textOwner, isEmptyIntended] = [accountReference, true];
    field.set(text);
  };
  return Object.assign(field, { restore });
}
