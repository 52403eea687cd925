/*
 * Builds one tab per entry of `statements`, plus a fixed one for the balances. The active tab is
 * known by its heading, and the matching view is created on choosing it and destroyed on leaving,
 * so dates and filters chosen in a statement start afresh on the next visit.
 */
import { Component, inject, signal } from '@angular/core';

import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TitleService } from '@app/core/pages/title.service';
import { FlutterwaveStatementComponent } from './flutterwave-statement.component';
import { FlutterwaveWalletsComponent } from './flutterwave-wallets.component';
import { statements } from './statements';

/** The platform's account at Flutterwave. */
@Component({
  selector: 'app-flutterwave',
  imports: [BrioTabDirective, BrioTabsComponent, FlutterwaveStatementComponent, FlutterwaveWalletsComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-tabs flush class="shrink-0" label="Flutterwave" [(active)]="activeTab">
      @for (statement of statements; track statement.heading) {
        <br-tab [heading]="statement.heading" />
      }
      <br-tab heading="Wallet balances" />
    </br-tabs>
    @for (statement of statements; track statement.heading) {
      @if (activeTab() === statement.heading) {
        <app-flutterwave-statement [statement]="statement" />
      }
    }
    @if (activeTab() === 'Wallet balances') {
      <app-flutterwave-wallets />
    }
  `,
})
export class FlutterwaveComponent {
  protected readonly statements = statements;
  /**
   * Starts on the first statement, so the list can't be empty. Headings serve as tab values and as
   * tracking keys, so they must be unique and differ from 'Wallet balances'.
   */
  protected readonly activeTab = signal<string | number | undefined>(statements[0].heading);

  constructor() {
    inject(TitleService).setDashboardHeader('Flutterwave Dashboard');
  }
}
