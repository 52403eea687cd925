import { computed, inject, linkedSignal } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { firstValueFrom, map } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { AdminService } from '@app/domain/people/admin.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { DeleteRecipient, UpdateRecipient } from '@app/domain/wallets/recipients.action';
import { awaitsReview, changesOf } from './recipient.changes';

/**
 * The account that a payout goes to, as it is now. Only what the operator has seen here is paid: the client can change
 * the account at any time. Nothing is loaded without an id.
 */
export function checkedRecipient(id: () => Recipient['id'] | undefined) {
  const admin = inject(AdminService);
  const read = (asked: Recipient['id']) => admin.getAccountDetails(asked).pipe(map(({ account }) => account));
  const held = rxResource({ params: id, stream: ({ params }) => read(params) });
  const account = computed(() => (held.hasValue() ? held.value() : null));
  const changes = linkedSignal<unknown, string[]>({ source: id, computation: () => [] });
  // An edit by the operator is shown, and so it is checked.
  inject(Actions)
    .pipe(ofType(UpdateRecipient, DeleteRecipient), takeUntilDestroyed())
    .subscribe(() => {
      changes.set([]);
      held.reload();
    });

  return {
    account,
    /** What the last look has found changed. */
    changes: changes.asReadonly(),
    failed: computed(() => !!held.error()),
    loading: held.isLoading,
    reload: () => held.reload(),
    awaitsReview: computed(() => awaitsReview(account())),
    /** Looks again, and shows what has changed since. */
    async isStillTheSame(): Promise<boolean> {
      const [asked, shown] = [id(), account()];
      if (!asked || !shown) return false;
      const current = await firstValueFrom(read(asked));
      if (!isSameId(asked, id())) return false;
      changes.set(changesOf(shown, current));
      held.set(current);
      return !changes().length && current.adminVerified === shown.adminVerified;
    },
  };
}
