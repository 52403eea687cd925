import { Signal, computed, inject, linkedSignal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { finalize, map } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { WalletService } from '@app/domain/wallets/wallet.service';

/** Names the reference in a confirmation, so that nobody sends a prefilled one without reading it. */
export function withReference(reference?: string | null): string {
  return reference?.trim() ? `, with the reference “${reference.trim()}”` : '';
}

/**
 * The reference of a payment, prefilled with the last one sent to the selected account. What the user types or empties belongs to
 * that account, and is there again when it's selected again. Text typed while none is selected is for whichever is next. Read the
 * reference on submit: the user hasn't seen a suggestion that arrives later. One that has a problem in this kind of payment isn't
 * suggested.
 */
export function lastReference(
  account: () => Recipient | undefined,
  problemOf: (reference: string) => string = () => '',
): Signal<string> & { set: (text: string) => void } {
  const wallets = inject(WalletService);
  const loader = inject(LoaderService);
  const selected = computed(() => account()?.reference);
  /** Its text stays while the user looks at another way to pay. */
  const lastSelected = linkedSignal<string | undefined, string | undefined>({
    source: selected,
    computation: (current, previous) => current ?? previous?.value,
  });
  /** What was typed last for each account, and while none was selected. The latest text comes first. */
  const typedTexts = signal<{ owner?: string; text: string }[]>([]);
  const typed = computed(() => {
    const accountReference = lastSelected();
    return typedTexts().find(({ owner }) => !owner || owner === accountReference);
  });
  const suggestion = rxResource({
    params: () => (typed() ? undefined : selected()),
    stream: ({ params: accountReference }) => {
      loader.setBusy();
      return wallets.getLastReference(accountReference).pipe(
        map(({ customReferenceLabel: last }) => (last && !problemOf(`${last}`) ? `${last}` : '')),
        finalize(() => loader.unsetBusy()),
      );
    },
  });
  return Object.assign(
    computed(() => typed()?.text ?? (suggestion.hasValue() ? suggestion.value() : '')),
    {
      set: (text: string) =>
        typedTexts.update((texts) => [
          { owner: selected(), text },
          ...texts.filter(({ owner }) => owner !== selected()),
        ]),
    },
  );
}
