/*
 * Lays out an intro page from a single product object: title, headline, questions and start button
 * on one side, sample rows on the other. The parent can project text through introText and further
 * buttons through introTool. The frame doesn't navigate: its button emits an event, and the parent
 * decides what follows. The sample side is hidden from screen readers, so nothing a user needs to
 * know may appear there alone.
 */
import { Component, input, output } from '@angular/core';

import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconComponent } from '@brio/icon.component';
import type { Product } from './products';

/** Describes a product next to a sample of how it looks in use. Other buttons come before the one that starts the product. */
@Component({
  selector: 'app-intro-frame',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioAmountComponent,
    BrioButtonComponent,
    BrioIconComponent,
  ],
  host: { class: 'flex flex-1 max-lg:flex-col' },
  template: `
    <div class="flex flex-1 flex-col justify-center px-gutter py-12">
      <div class="mx-auto w-full max-w-lg">
        <p class="font-bold text-brand">{{ product().title }}</p>
        <h1 class="mt-2 text-3xl font-black text-balance">{{ product().headline }}</h1>
        @if (product().questions.length) {
          <br-accordion class="mt-8">
            @for (question of product().questions; track question.title) {
              <br-accordion-item [heading]="question.title" [open]="$first">
                <p class="text-ink-soft">{{ question.text }}</p>
              </br-accordion-item>
            }
          </br-accordion>
        }
        <ng-content select="[introText]" />
        <div class="mt-8 flex flex-wrap gap-3">
          <ng-content select="[introTool]" />
          <br-button
            size="lg"
            [variant]="isSecondary() ? 'secondary' : 'primary'"
            [label]="product().startLabel"
            (onClick)="skip.emit()"
          />
        </div>
      </div>
    </div>
    <div aria-hidden="true" class="flex flex-1 items-center justify-center bg-surface px-gutter py-12">
      <div class="w-full max-w-md rounded-xl bg-raised p-6 shadow-panel">
        @for (sample of product().samples; track $index) {
          <div class="flex min-h-16 items-center gap-3 border-b border-line last:border-0">
            <span class="flex size-9 items-center justify-center rounded-full bg-brand-soft text-brand-strong">
              <br-icon [name]="sample.icon" />
            </span>
            <span class="min-w-0 flex-1">
              <b class="block truncate">{{ sample.title }}</b>
              <span class="block text-sm text-ink-soft">{{ sample.note }}</span>
            </span>
            <br-amount [text]="sample.amount" [code]="sample.code" [direction]="sample.direction" />
          </div>
        }
      </div>
    </div>
  `,
})
export class IntroFrameComponent {
  /**
   * Without questions the accordion is left out; otherwise its first item starts open. Question
   * titles should be distinct, because the loop tracks items by title. Samples are tracked by
   * index and may repeat.
   */
  readonly product = input.required<Product>();
  /** Whether another button is the primary one. */
  readonly isSecondary = input(false);
  /**
   * Emitted by the start button, whose label comes from the product. A parent has to listen to it,
   * or the button does nothing.
   */
  readonly skip = output<void>();
}
