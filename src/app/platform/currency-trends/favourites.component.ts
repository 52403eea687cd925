/*
 * Lists the favourite pairs, with an edit mode that puts a remove button on each row. The pairs,
 * their total and the handlers for selecting and removing come from `PairsList`, which the popular
 * pairs extend too; this class adds just the editing state. When the total exceeds the rows
 * present, the heading says so, as in "10 of 14".
 */
import { Component, booleanAttribute, input, signal } from '@angular/core';

import { PairsList } from '@app/domain/currencies/pairs.list';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { PairRowComponent } from './pair-row.component';

/** The client's favourite pairs, to show in the chart or to remove. */
@Component({
  selector: 'v-favourites',
  imports: [BrioButtonComponent, BrioIconButtonComponent, PairRowComponent],
  host: { class: 'block' },
  template: `
    <div class="flex min-h-8 items-center gap-2">
      <h2 class="text-lg font-black">Favourites</h2>
      @if (count() > currencyPairs().length) {
        <span class="text-sm text-ink-soft">{{ currencyPairs().length }} of {{ count() }}</span>
      }
      @if (currencyPairs().length) {
        <br-button
          class="ml-auto"
          variant="quiet"
          size="sm"
          [label]="edit() ? 'Done' : 'Edit'"
          (onClick)="edit.set(!edit())"
        />
      }
    </div>
    <ul class="-mx-3 mt-2 empty:hidden">
      @for (pair of currencyPairs(); track pair.id) {
        <li class="flex items-center gap-1">
          <app-pair-row [pair]="pair" [isSelected]="activeTrend()?.id === pair.id" (selected)="selected(pair)" />
          @if (edit()) {
            <br-icon-button
              icon="delete"
              [disabled]="busy()"
              [label]="'Remove ' + nameOfPair(pair) + ' from favourites'"
              (onClick)="remove(pair)"
            />
          }
        </li>
      }
    </ul>
  `,
})
export class FavouritesComponent extends PairsList {
  /**
   * Disables the remove buttons of all rows, not just the one clicked, so no second removal starts
   * from here while it's set.
   */
  readonly busy = input(false, { transform: booleanAttribute });
  /**
   * Stays on after a removal, so several pairs can be removed in a row.
   */
  protected readonly edit = signal(false);
}
