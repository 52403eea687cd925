import { type Signal, computed, inject, signal } from '@angular/core';

import { messageOf } from '@app/core/requests/failure';
import { CompanyUnderReview } from './company.under.review';

/** A control that saves each change by itself. */
export interface SavedValue<T> {
  /** What was picked, until the back end has answered; then what holds. */
  readonly value: Signal<T>;
  readonly busy: Signal<boolean>;
  /** Why the last change was not taken. */
  readonly refusal: Signal<string>;
  set(value: T): Promise<void>;
}

/** Changes go one after the other, so that the one picked last is the one that holds. */
export function savedValue<T>(held: Signal<T>, save: (value: T, companyId: number) => Promise<unknown>): SavedValue<T> {
  const review = inject(CompanyUnderReview);
  const picked = signal<{ value: T } | null>(null);
  const refusal = signal('');
  let last: Promise<void> = Promise.resolve();
  return {
    value: computed(() => {
      const change = picked();
      return change ? change.value : held();
    }),
    busy: computed(() => !!picked()),
    refusal: refusal.asReadonly(),
    set(value) {
      const change = { value };
      const companyId = review.record()!.companyId;
      picked.set(change);
      refusal.set('');
      last = last.then(async () => {
        try {
          await save(value, companyId);
        } catch (failure) {
          if (review.isOpen(companyId)) refusal.set(messageOf(failure));
          review.readBack(companyId, failure);
        } finally {
          if (picked() === change) picked.set(null);
        }
      });
      return last;
    },
  };
}
