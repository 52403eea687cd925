/*
 * Renders the shared account list with only entityName bound, so the list's other inputs keep
 * their defaults, and sets the page title once, on creation.
 */
import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { AccountListComponent } from './account-list.component';

/** The client company's own bank accounts. */
@Component({
  selector: 'v-my-bank-accounts',
  imports: [AccountListComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: '<v-account-list entityName="account" />',
})
export class MyBankAccountsComponent {
  constructor() {
    inject(TitleService).set('My accounts');
  }
}
