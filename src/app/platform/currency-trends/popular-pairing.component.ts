import { Component } from '@angular/core';

import { PairsList } from '@app/domain/currencies/pairs.list';
import { PairRowComponent } from './pair-row.component';

/** The pairs that are popular among clients. */
@Component({
  selector: 'v-popular-pairing',
  imports: [PairRowComponent],
  host: { class: 'block' },
  template: `
    <h2 class="flex min-h-8 items-center text-lg font-black">Popular pairs</h2>
    <ul class="-mx-3 mt-2 empty:hidden">
      @for (pair of currencyPairs(); track pair.id) {
        <li class="flex">
          <app-pair-row [pair]="pair" [isSelected]="activeTrend()?.id === pair.id" (selected)="selected(pair)" />
        </li>
      }
    </ul>
  `,
})
export class PopularPairingComponent extends PairsList {}
