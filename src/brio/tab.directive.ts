import { Directive, TemplateRef, booleanAttribute, computed, contentChild, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';

import { TypedFields, isFilled } from './typed-fields';

/**
 * One tab of `br-tabs`. Its content is in an `<ng-template>`, rendered while the tab is open. It is also kept while another tab
 * is open if it contains typed text, or with `keep`.
 */
@Directive({ selector: 'br-tab' })
export class BrioTabDirective {
  readonly heading = input.required<string>();
  /** Identifies the tab to its host. Defaults to the heading. */
  readonly id = input<string | number>();
  readonly badge = input<string | number | null>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** Keeps the content as it is while another tab is open, so that unfinished edits aren't lost. */
  readonly keep = input(false, { transform: booleanAttribute });

  readonly content = contentChild(TemplateRef, { descendants: false });
  readonly key = computed(() => this.id() ?? this.heading());

  readonly typedFields = new TypedFields();
  /** Emits when the tab opens again after its typed text was kept. */
  readonly openedAgain = new Subject<void>();

  /** Whether typed text is still there. Sending it clears or removes the field. */
  hasText(): boolean {
    return [...this.typedFields].some((field) => field.isConnected && isFilled(field));
  }
}

/**
 * Calls `read` when a tab opens again that has kept a typed text, so that a list beside the text is still reloaded. Call it in
 * the list's constructor.
 */
export function onTabOpenedAgain(read: () => unknown): void {
  inject(BrioTabDirective, { optional: true })
    ?.openedAgain.pipe(takeUntilDestroyed())
    .subscribe(() => read());
}
