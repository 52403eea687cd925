import { type Signal, computed, inject, signal } from '@angular/core';

import { isSame } from '@app/core/helpers/changes';
import { refusals } from '@app/core/notices/refusals';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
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

/**
 * Changes go one after the other, so that the one picked last is the one that holds. None replaces what a colleague has
 * put there meanwhile; nor, with `restsOn`, what has changed in the rest of the record.
 */
export function savedValue<T>(
  of: (record: OnboardingRecord) => T,
  save: (value: T, companyId: Seen<number>) => Promise<unknown>,
  restsOn: (record: OnboardingRecord) => readonly unknown[] = () => [],
): SavedValue<T> {
  const review = inject(CompanyUnderReview);
  const refuse = refusals();
  const picked = signal<{ value: T } | null>(null);
  const refusal = signal('');
  const held = computed(() => of(review.record() ?? ({} as OnboardingRecord)));
  /** Whether what was picked holds already, by an earlier press or a colleague's. */
  const isThere = (failure: unknown, wanted: readonly unknown[]) =>
    failure instanceof ConflictError && isSame([held(), ...restsOn(review.record()!)], wanted);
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
      const asked = review.record()!;
      const { companyId } = asked;
      picked.set(change);
      refusal.set('');
      last = last.then(async () => {
        // One's own last change is none of a colleague's.
        const shown = review.isOpen(companyId) ? review.record()! : asked;
        try {
          const id = await review.ensureUnchanged(companyId, {
            shown,
            of: (record) => record,
            on: (record) => [of(record), ...restsOn(record)],
          });
          await save(value, id);
        } catch (failure) {
          if (!review.isOpen(companyId) || !isThere(failure, [value, ...restsOn(shown)]))
            refuse(
              messageOf(failure),
              asked.company?.name ?? 'Client',
              (text) => refusal.set(text),
              review.isOpen(companyId),
            );
          review.readBack(companyId, failure);
        } finally {
          if (picked() === change) picked.set(null);
        }
      });
      return last;
    },
  };
}
