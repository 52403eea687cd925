/*
 * Sets the dashboard's header and gives the whole page to the rates table, which loads its own
 * data, so nothing is passed down to it.
 */
import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { CurrencyRatesTableComponent } from './currency-rates-table.component';

/** Custom rates that replace the market's. */
@Component({
  selector: 'app-exchange-rates',
  imports: [CurrencyRatesTableComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: '<app-currency-rates-table />',
})
export class ExchangeRatesComponent {
  constructor() {
    inject(TitleService).setDashboardHeader('Admin - Custom Rates');
  }
}
