/*
 * Draws the options as native radio inputs hidden inside labels, so the browser handles keys and
 * focus while the label classes show the state. A choice goes from the input's `change` event to
 * `choose`, which updates the model; the new value then restyles the pills and scrolls the
 * selected one into reach. Values are compared with `===` and also serve as the tracking key, so
 * they must be distinct, and objects must be the same instances as in `options`.
 */
import { Component, ElementRef, afterRenderEffect, inject, input, model, output } from '@angular/core';

import { scrollToItem } from './scroll-to-item';
import type { BrioOption } from './select.component';

export interface BrioPill<T = unknown> extends BrioOption<T> {
  /**
   * Zero is shown as a badge; an empty text, null or undefined leaves it out.
   */
  badge?: string | number;
}

/**
 * Shared by all instances so that each gets its own radio name, `br-pills-1`, then `br-pills-2`.
 * With a common name, the browser would treat two rows as one group.
 */
let count = 0;

/** A row of pills to choose one option, such as the filter of a list or the section of a panel. */
@Component({
  selector: 'br-pills',
  host: { class: 'block min-w-0' },
  template: `
    <div
      role="radiogroup"
      class="-m-1 flex gap-1 overflow-x-auto p-1 [scrollbar-width:none]"
      [attr.aria-label]="label()"
    >
      @for (pill of options(); track pill.value) {
        <label
          class="br-small relative inline-flex h-control-sm shrink-0 items-center gap-1.5 rounded-md px-3 text-sm font-bold whitespace-nowrap transition-colors duration-quick has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-focus"
          [class]="pill.disabled ? disabledClasses : pill.value === value() ? selectedClasses : normalClasses"
        >
          <input
            type="radio"
            class="sr-only"
            [name]="name"
            [checked]="pill.value === value()"
            [disabled]="pill.disabled"
            (change)="choose(pill.value)"
          />
          {{ pill.name }}
          @if ((pill.badge ?? '') !== '') {
            <span class="font-normal text-ink-faint">{{ pill.badge }}</span>
          }
        </label>
      }
    </div>
  `,
})
export class BrioPillsComponent<T> {
  readonly label = input.required<string>();
  readonly options = input.required<readonly BrioPill<T>[]>();
  readonly value = model<T>();
  readonly onChange = output<{ value: T }>();

  protected readonly name = `br-pills-${++count}`;
  protected readonly selectedClasses = 'bg-brand-soft text-brand-strong inset-ring inset-ring-brand';
  protected readonly disabledClasses = 'cursor-not-allowed text-ink-faint opacity-60';
  protected readonly normalClasses = 'cursor-pointer text-ink-soft hover:bg-sunken hover:text-ink';

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      // These two reads are what makes the effect run again. It runs after rendering, when
      // `:checked` already matches the new value; with no pill selected, `scrollToItem` gets
      // undefined as its item.
      this.value();
      this.options();
      scrollToItem(host.firstElementChild as HTMLElement, host.querySelector(':checked')?.parentElement);
    });
  }

  protected choose(value: T): void {
    // The model comes first, so that a listener of `onChange` already finds the new value in it. A
    // value set by the parent changes the model without `onChange`.
    this.value.set(value);
    this.onChange.emit({ value });
  }
}
