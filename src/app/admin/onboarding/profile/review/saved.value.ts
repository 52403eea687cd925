import { type Signal, computed, inject, signal } from '@angular/core';

import { isSame } from '@app/core/helpers/changes';
import { errorReporter } from '@app/core/notices/error.reporter';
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
  readonly error: Signal<string>;
  set(value: T): Promise<void>;
}

/**
 * Changes are saved one after the other, so that the last selection wins. A change is refused if a colleague has changed the
 * value in the meantime or, with `dependsOn`, the other parts of the record that it's based on.
 */
export function savedValue<T>(
  readValue: (record: OnboardingRecord) => T,
  save: (value: T, companyId: Seen<number>) => Promise<unknown>,
  dependsOn: (record: OnboardingRecord) => readonly unknown[] = () => [],
): SavedValue<T> {
  const review = inject(CompanyUnderReview);
  const reportError = errorReporter();
  const selected = signal<{ value: T } | null>(null);
  const error = signal('');
  const storedValue = computed(() => readValue(review.record() ?? ({} as OnboardingRecord)));
  /** Whether the record already has the selected value, through an earlier click or a colleague. */
  const isAlreadySaved = (failure: unknown, expected: readonly unknown[]) =>
    failure instanceof ConflictError && isSame([storedValue(), ...dependsOn(review.record()!)], expected);
  let lastSave: Promise<void> = Promise.resolve();
  return {
    value: computed(() => {
      const change = selected();
      return change ? change.value : storedValue();
    }),
    busy: computed(() => !!selected()),
    error: error.asReadonly(),
    set(value) {
      const change = { value };
      const recordAtClick = review.record()!;
      const { companyId } = recordAtClick;
      selected.set(change);
      error.set('');
      lastSave = lastSave.then(async () => {
        // Uses the latest record, so that the user's own last change isn't mistaken for a colleague's.
        const shown = review.isOpen(companyId) ? review.record()! : recordAtClick;
        try {
          const id = await review.ensureUnchanged(companyId, {
            shown,
            selectPart: (record) => record,
            dependsOn: (record) => [readValue(record), ...dependsOn(record)],
          });
          await save(value, id);
        } catch (failure) {
          if (!review.isOpen(companyId) || !isAlreadySaved(failure, [value, ...dependsOn(shown)]))
            reportError(
              messageOf(failure),
              recordAtClick.company?.name ?? 'Client',
              (text) => error.set(text),
              review.isOpen(companyId),
            );
          review.reloadIfResponseLost(companyId, failure);
        } finally {
          if (selected() === change) selected.set(null);
        }
      });
      return lastSave;
    },
  };
}
