/*
 * Switches between the client's recipients and its own accounts. The active tab is kept in the
 * store, not in the component, so the choice outlives this page. Choosing a tab dispatches its
 * page reset and then the tab itself, and the template swaps the list component in response.
 */
import { Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { TitleService } from '@app/core/pages/title.service';
import {
  setActiveTab,
  setMyAccountsPageNumber,
  setMyRecipientsPageNumber,
} from '@app/domain/recipients/beneficiaries.v4.action';
import { getActiveBeneficiaryTab } from '@app/domain/recipients/beneficiaries.v4.feature';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { MyBankAccountsComponent } from './my-bank-accounts.component';
import { RecipientsComponent } from './recipients.component';

/**
 * These ids are both the tab ids in the template and the values kept in the store. Any stored
 * value other than 1 shows the recipients.
 */
const MY_ACCOUNTS = 1;
const RECIPIENTS = 2;

/** The client's recipients, and its own bank accounts. */
@Component({
  selector: 'beneficiaries',
  imports: [BrioTabDirective, BrioTabsComponent, MyBankAccountsComponent, RecipientsComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <br-tabs class="shrink-0 px-gutter pt-2" label="Bank accounts" [active]="tab()" (onSelect)="changeTab($event.id)">
      <br-tab heading="Recipients" [id]="recipients" />
      <br-tab heading="My accounts" [id]="myAccounts" />
    </br-tabs>
    @if (tab() === myAccounts) {
      <v-my-bank-accounts />
    } @else {
      <v-recipients />
    }
  `,
})
export class BeneficiariesComponent {
  private readonly store = inject(Store);
  protected readonly tab = this.store.selectSignal(getActiveBeneficiaryTab);
  protected readonly myAccounts = MY_ACCOUNTS;
  protected readonly recipients = RECIPIENTS;

  constructor() {
    inject(TitleService).setDashboardHeader('Recipients');
  }

  /** Opens the list on its first page. */
  protected changeTab(tab: string | number): void {
    // The tabs are bound to numeric ids, which the strict comparison relies on. Id 1 resets the
    // page of the client's own accounts and id 2 that of the recipients.
    const setPageNumber = tab === MY_ACCOUNTS ? setMyAccountsPageNumber : setMyRecipientsPageNumber;
    // Reset before the tab becomes active, so that the list created for it starts from page 1.
    this.store.dispatch(setPageNumber({ payload: 1 }));
    this.store.dispatch(setActiveTab({ tab: Number(tab) }));
  }
}
