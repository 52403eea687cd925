import { type Signal, computed, inject, signal } from '@angular/core';

import { isSame } from '@app/core/helpers/changes';
import { refusals } from '@app/core/notices/refusals';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { CompanyUnderReview } from './company.under.review';

/** The value of a control that saves each change on its own. */
export interface SavedValue<T> {
  /** The selected value until it's saved or refused, then the one in the record. */
  readonly value: Signal<T>;
  readonly busy: Signal<boolean>;
  /** Why the last change wasn't saved. */
  readonly refusal: Signal<string>;
  set(value: T): Promise<void>;
}

/**
 * Changes are saved one after the other, so that the last selection wins. A change is refused if a colleague has changed the
 * value in the meantime or, with `restsOn`, the other parts of the record that it's based on.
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
  /** Whether the record already has the selected value, through an earlier click or a colleague. */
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
        // Uses the latest record, so that the user's own last change isn't mistaken for a colleague's.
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
