import { Component, booleanAttribute, computed, input } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';

import { BrioButtonComponent } from './button.component';
import type { IconName } from './icon-names';
import { BrioIconComponent } from './icon.component';

type Kind = 'empty' | 'unmatched' | 'failed';
const kinds: Record<Kind, { icon: IconName; tone: string; action?: string; actionIcon?: IconName }> = {
  empty: { icon: 'info', tone: 'text-ink-faint' },
  unmatched: { icon: 'search', tone: 'text-ink-faint', action: 'Clear filters' },
  failed: { icon: 'error', tone: 'text-error', action: 'Try again', actionIcon: 'refresh' },
};

/**
 * What stands where a list, card or panel has nothing to show: nothing is there yet (with the first step as content),
 * nothing matches, or it did not load. Who listens to `action` gets the button "Clear filters" or "Try again".
 */
@Component({
  selector: 'br-state',
  imports: [BrioButtonComponent, BrioIconComponent],
  host: { class: 'flex min-h-64 flex-col items-center justify-center gap-1 px-6 py-8 text-center' },
  template: `
    <br-icon class="size-7!" [class]="look().tone" [name]="icon() ?? look().icon" />
    <div [attr.role]="kind() === 'failed' ? 'alert' : 'status'">
      <p
        data-heading
        class="mx-auto mt-2 w-fit text-lg font-bold"
        [attr.role]="isPage() ? 'heading' : null"
        [attr.aria-level]="isPage() ? 1 : null"
      >
        {{ heading() }}
      </p>
      @if (text(); as text) {
        <p class="mx-auto max-w-sm text-balance text-ink-soft">{{ text }}</p>
      }
    </div>
    <div class="mt-4 flex flex-wrap justify-center gap-3 empty:hidden">
      @if (actions.observed && look().action; as action) {
        <br-button
          variant="secondary"
          [label]="action"
          [icon]="look().actionIcon"
          [busy]="busy()"
          (onClick)="actions.next()"
        />
      }
      <ng-content />
    </div>
  `,
})
export class BrioStateComponent {
  readonly kind = input<Kind>('empty');
  readonly heading = input.required<string>();
  readonly text = input<string | null>();
  readonly icon = input<IconName>();
  /** The whole page has nothing else to show, so that this is its heading. */
  readonly isPage = input(false, { transform: booleanAttribute });
  readonly busy = input(false, { transform: booleanAttribute });

  protected readonly actions = new Subject<void>();
  readonly action = outputFromObservable(this.actions);

  protected readonly look = computed(() => kinds[this.kind()]);
}
