/*
 * Renders a native checkbox with the role of a switch, and adds a busy state and a visible word to
 * what it inherits from `BrioToggle`, such as the value, the label and the change handling. A
 * click first passes `ignoreWhileBusy`; if that lets it through, the browser fires `change` and
 * `handleChange` receives the checkbox.
 */
import { Component, booleanAttribute, input } from '@angular/core';

import { provideControl } from './control';
import { BrioMessageComponent } from './message.component';
import { BrioRingComponent } from './ring.component';
import { BrioToggle } from './toggle';

/**
 * A choice that takes effect immediately. While `busy`, it shows a spinner and ignores clicks. With `showState`, a word shows the
 * current state, for those who only look.
 */
@Component({
  selector: 'br-switch',
  imports: [BrioMessageComponent, BrioRingComponent],
  providers: [provideControl(() => BrioSwitchComponent)],
  host: { class: 'inline-block' },
  template: `
    <label class="br-choice" [class.text-ink-faint]="isDisabled()">
      <span class="relative inline-flex h-[1lh] w-9 shrink-0 items-center">
        <input
          #box
          type="checkbox"
          role="switch"
          class="peer h-5 w-full appearance-none rounded-full bg-line-strong transition-colors duration-quick checked:bg-brand enabled:hover:bg-ink-soft enabled:checked:hover:bg-brand-strong disabled:bg-line disabled:checked:bg-brand disabled:checked:opacity-60"
          [id]="id"
          [checked]="value()"
          [disabled]="isDisabled()"
          [attr.aria-busy]="busy() || null"
          [attr.aria-describedby]="id + '-message'"
          (click)="ignoreWhileBusy($event)"
          (change)="handleChange(box)"
          (blur)="touched()"
        />
        <span
          class="pointer-events-none absolute left-0.5 inline-flex size-4 items-center justify-center rounded-full bg-raised text-brand transition-transform duration-quick peer-checked:translate-x-4"
        >
          @if (busy()) {
            <br-ring class="size-2.5! border-[1.5px]!" />
          }
        </span>
      </span>
      <span [class.sr-only]="hideLabel()">{{ label() }}<ng-content /></span>
      @if (showState()) {
        <span aria-hidden="true" class="min-w-6 text-ink-soft">{{ value() ? 'On' : 'Off' }}</span>
      }
    </label>
    <br-message [control]="this" />
  `,
})
export class BrioSwitchComponent extends BrioToggle {
  /**
   * Unlike disabling, this leaves the checkbox focusable, so the focus isn't lost while a change
   * is being saved.
   */
  readonly busy = input(false, { transform: booleanAttribute });
  /**
   * The word is hidden from screen readers, which already get the state from the switch role.
   */
  readonly showState = input(false, { transform: booleanAttribute });

  /**
   * Cancelling the click makes the browser restore the previous checked state and fire no
   * `change`, so a busy switch that is on stays on and `handleChange` doesn't run. This has to
   * happen on `click`, since `change` can't be cancelled. It also covers the Space key and clicks
   * on the label, as both result in a click on the checkbox.
   */
  protected ignoreWhileBusy(event: Event): void {
    if (this.busy()) event.preventDefault();
  }
}
