import { computed, inject, linkedSignal } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { catchError, firstValueFrom, map, of, throwError } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { ConflictError, isNotFound } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { AdminService } from '@app/domain/people/admin.service';
import type { Recipient } from '@app/domain/wallets/recipient';
import { DeleteRecipient, UpdateRecipient } from '@app/domain/wallets/recipients.action';
import { DELETED, awaitsReview, changesOf, warningOf } from './recipient.changes';

/** The page shows this error next to the account. */
export class RecipientChanged extends ConflictError {}

/**
 * The current state of the account that a payout goes to. The client can change it at any time, so only what the operator has
 * seen here is paid. Loads nothing without an ID.
 */
export function checkedRecipient(id: () => Recipient['id'] | undefined) {
  const admin = inject(AdminService);
  /** `null` if the recipient was deleted. */
  const read = (accountId: Recipient['id']) =>
    admin.getAccountDetails(accountId).pipe(
      map(({ account }): Recipient | null => account),
      catchError((failure) => (isNotFound(failure) ? of(null) : throwError(() => failure))),
    );
  const response = rxResource({ params: id, stream: ({ params }) => read(params) });
  const account = computed(() => (response.hasValue() ? response.value() : null));
  const changes = linkedSignal<unknown, string[]>({ source: id, computation: () => [] });
  // Operators have seen their own edits, so these aren't listed as changes.
  inject(Actions)
    .pipe(ofType(UpdateRecipient, DeleteRecipient), takeUntilDestroyed())
    .subscribe(() => {
      changes.set([]);
      response.reload();
    });

  const recheck = async (): Promise<Seen<Recipient>> => {
    const [accountId, shown] = [id(), account()];
    if (!accountId || !shown) throw new RecipientChanged('recipient');
    const changesSinceShown = (current: Recipient) => (current === shown ? [] : changesOf(shown, current));
    const seen = await ensureUnchanged<Recipient, Recipient>(shown, {
      recordLabel: 'recipient',
      shown,
      read: async () => (await firstValueFrom(read(accountId))) ?? undefined,
      dependsOn: (current) => [changesSinceShown(current), current.adminVerified],
      show: (current) => {
        if (isSameId(accountId, id())) {
          changes.set(current ? changesSinceShown(current) : []);
          response.set(current ?? null);
        }
        if (!current) throw new RecipientChanged('recipient', DELETED);
        throw new RecipientChanged(
          'recipient',
          warningOf(changesSinceShown(current), awaitsReview(current)) || undefined,
        );
      },
    });
    changes.set([]);
    return seen;
  };

  return {
    account,
    /** What the last check found changed. */
    changes: changes.asReadonly(),
    /** The account didn't load, but may do so next time. */
    failed: computed(() => !!response.error()),
    /** The account was deleted, so retrying won't find it. */
    isDeleted: computed(() => response.hasValue() && !response.value()),
    loading: response.isLoading,
    reload: () => response.reload(),
    awaitsReview: computed(() => awaitsReview(account())),
    /** Reads the account again and returns it. If it has changed or is gone, updates `account` and `changes`, then rejects. */
    recheck,
    async isUnchanged(): Promise<boolean> {
      try {
        await recheck();
        return true;
      } catch (failure) {
        if (failure instanceof RecipientChanged) return false;
        throw failure;
      }
    },
  };
}
