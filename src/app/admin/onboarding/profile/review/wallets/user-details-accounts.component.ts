import { Component, input, signal } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { openSlices } from '@app/core/state/feature';
import { BankAccountsComponent } from '@app/domain/accounts/bank-accounts/bank-accounts.component';
import { provideBankAccounts } from '@app/domain/accounts/bank-accounts/bank-accounts.effects';
import { CorporateCardComponent } from '@app/domain/company-cards/v4/corporate-card.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { mayChangeCompany } from '../company.under.review';
import { UserDetailsWalletsComponent } from './user-details-wallets.component';

/** Where the client has its money, and what can spend it. */
@Component({
  selector: 'v-user-details-accounts',
  imports: [BankAccountsComponent, BrioPillsComponent, CorporateCardComponent, UserDetailsWalletsComponent],
  host: { class: 'block' },
  template: `
    <br-pills class="mb-4" label="Accounts" [options]="kinds" [(value)]="kind" />
    @switch (kind()) {
      @case ('wallets') {
        <v-user-details-wallets [user]="user()" />
      }
      @case ('bank') {
        <app-bank-accounts isAdmin class="-mx-gutter" [overrideUser]="user()" [allowEdit]="mayChange" />
      }
      @case ('cards') {
        <v-corporate-card class="-mx-gutter" [isAdmin]="true" [overrideUser]="user()" />
      }
    }
  `,
})
export class UserDetailsAccountsComponent {
  readonly user = input.required<UserRecord>();

  protected readonly mayChange = mayChangeCompany();
  protected readonly kind = signal('wallets');
  protected readonly kinds = [
    { name: 'Wallets', value: 'wallets' },
    { name: 'Bank accounts', value: 'bank' },
    { name: 'Cards', value: 'cards' },
  ];

  constructor() {
    openSlices(...provideBankAccounts());
  }
}
