import { Component, booleanAttribute, computed, input } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';

import { BrioButtonComponent } from './button.component';
import type { IconName } from './icon-names';
import { BrioIconComponent } from './icon.component';

/** An input that isn't bound has the type `any`. */
type IsBound<T> = 0 extends 1 & T ? false : true;

/**
 * Nothing "yet" is only true of an unfiltered list. So a heading with "yet" requires `filtered`, which says whether something
 * narrows the list. With `whenEmpty`, the table already requires it.
 */
type Heading<Text, Filtered, WhenEmpty> = true extends IsBound<Filtered> | IsBound<WhenEmpty>
  ? Text
  : Text extends `${string} yet${string}`
    ? never
    : Text;

type Kind = 'empty' | 'unmatched' | 'failed';
const kinds: Record<Kind, { icon: IconName; tone: string; action?: string; actionIcon?: IconName }> = {
  empty: { icon: 'info', tone: 'text-ink-faint' },
  unmatched: { icon: 'search', tone: 'text-ink-faint', action: 'Clear filters' },
  failed: { icon: 'error', tone: 'text-error', action: 'Try again', actionIcon: 'refresh' },
};

/**
 * Shown if a list, card or panel has nothing to show: there is nothing yet (with the first step as content), nothing matches, or
 * it did not load. With a listener to `action`, it has the button "Clear filters" or "Try again".
 */
@Component({
  selector: 'br-state',
  imports: [BrioButtonComponent, BrioIconComponent],
  host: { class: 'flex min-h-64 flex-col items-center justify-center gap-1 px-6 py-8 text-center' },
  template: `
    <br-icon class="size-7!" [class]="style().tone" [name]="(!filtered() && icon()) || style().icon" />
    <div [attr.role]="kind() === 'failed' ? 'alert' : 'status'">
      <p
        data-heading
        class="mx-auto mt-2 w-fit text-lg font-bold"
        [attr.role]="isPage() ? 'heading' : null"
        [attr.aria-level]="isPage() ? 1 : null"
      >
        {{ message().heading }}
      </p>
      @if (message().text; as text) {
        <p class="mx-auto max-w-sm text-balance text-ink-soft">{{ text }}</p>
      }
    </div>
    <div class="mt-4 flex flex-wrap justify-center gap-3 empty:hidden">
      @if (actions.observed && style().action; as action) {
        <br-button
          variant="secondary"
          [label]="action"
          [icon]="style().actionIcon"
          [busy]="busy()"
          (onClick)="actions.next()"
        />
      }
      <ng-content />
    </div>
  `,
})
export class BrioStateComponent<Text extends string, Filtered, WhenEmpty> {
  readonly kind = input<Kind>('empty');
  readonly heading = input.required<Heading<Text, Filtered, WhenEmpty>>();
  /** Whether filters or a search are set, so that an empty list means no match. */
  readonly filtered = input<Filtered>();
  /** Marks what a table shows if it has no rows. */
  readonly whenEmpty = input<WhenEmpty>();
  readonly text = input<string | null>();
  readonly icon = input<IconName>();
  /** Whether the page has nothing else to show, so that this is its heading. */
  readonly isPage = input(false, { transform: booleanAttribute });
  readonly busy = input(false, { transform: booleanAttribute });

  protected readonly actions = new Subject<void>();
  readonly action = outputFromObservable(this.actions);

  protected readonly style = computed(() => kinds[this.filtered() ? 'unmatched' : this.kind()]);
  protected readonly message = computed(() => {
    const heading: string = this.heading();
    if (!this.filtered()) return { heading, text: this.text() };
    return { heading: heading.replace(/ yet$/, ' match'), text: 'Try other words or fewer filters.' };
  });
}
