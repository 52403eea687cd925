import { Directive, TemplateRef, booleanAttribute, computed, contentChild, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';

import { WrittenFields, isFilled } from './written';

/**
 * One tab of `br-tabs`. What it holds stands in an `<ng-template>`, drawn only while the tab is open, or while a text that
 * was typed there waits.
 */
@Directive({ selector: 'br-tab' })
export class BrioTabDirective {
  readonly heading = input.required<string>();
  /** By what the tab is known to its host; without one, by its heading. */
  readonly id = input<string | number>();
  readonly badge = input<string | number | null>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** Keeps its content as it is while another one is open: half-typed edits are not lost. */
  readonly keep = input(false, { transform: booleanAttribute });

  readonly content = contentChild(TemplateRef, { descendants: false });
  readonly key = computed(() => this.id() ?? this.heading());

  readonly fields = new WrittenFields();
  /** It opens with a text that has waited there. */
  readonly openedAgain = new Subject<void>();

  /** What was sent has left its field, or has taken it along. */
  hasText(): boolean {
    return [...this.fields].some((field) => field.isConnected && isFilled(field));
  }
}

/** A list beside a text that has waited in its tab is read anew all the same. To be called in its constructor. */
export function onTabOpenedAgain(read: () => unknown): void {
  inject(BrioTabDirective, { optional: true })
    ?.openedAgain.pipe(takeUntilDestroyed())
    .subscribe(() => read());
}
