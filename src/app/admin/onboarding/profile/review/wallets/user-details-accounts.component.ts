/*
 * Shows one client's wallets, bank accounts or cards, one kind at a time. The pills write the
 * chosen value to `kind`, and the switch in the template creates only the matching child, so
 * changing pills destroys the previous view and builds the next one afresh. The client comes in
 * through `user` and is handed on to whichever child is shown.
 */
import { Component, inject, input, signal } from '@angular/core';
import { RouterLink } from '@angular/router';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';
import { openSlices } from '@app/core/state/feature';
import { BankAccountsComponent } from '@app/domain/accounts/bank-accounts/bank-accounts.component';
import { provideBankAccounts } from '@app/domain/accounts/bank-accounts/bank-accounts.effects';
import { CorporateCardComponent } from '@app/domain/company-cards/v4/corporate-card.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { canChangeCompany } from '../company.under.review';
import { UserDetailsWalletsComponent } from './user-details-wallets.component';

/** The client's wallets, bank accounts and cards. */
@Component({
  selector: 'v-user-details-accounts',
  imports: [BankAccountsComponent, BrioPillsComponent, CorporateCardComponent, RouterLink, UserDetailsWalletsComponent],
  host: { class: 'block' },
  template: `
    <br-pills class="mb-4" label="Accounts" [options]="kinds" [(value)]="kind" />
    @switch (kind()) {
      @case ('wallets') {
        <v-user-details-wallets [user]="user()" />
      }
      @case ('bank') {
        <app-bank-accounts isAdmin class="-mx-gutter" [overrideUser]="user()" [allowEdit]="canChange" />
        @if (canSeeRecipients) {
          <p class="mt-4 text-sm text-ink-soft">
            The accounts that this client pays are under
            <a class="br-link" routerLink="/admin/transactions/beneficiaries">Beneficiaries</a>.
          </p>
        }
      }
      @case ('cards') {
        <v-corporate-card class="-mx-gutter" [isAdmin]="true" [overrideUser]="user()" />
      }
    }
  `,
})
export class UserDetailsAccountsComponent {
  readonly user = input.required<UserRecord>();

  protected readonly canChange = canChangeCompany();
  protected readonly canSeeRecipients = inject(AppDataService).checkIfPermissionExist(
    CorePermission.showBeneficiaryReview,
  );
  /**
   * Has to equal one of the values in `kinds` and one of the cases in the template. With any other
   * value nothing would appear below the pills.
   */
  protected readonly kind = signal('wallets');
  protected readonly kinds = [
    { name: 'Wallets', value: 'wallets' },
    { name: 'Bank accounts', value: 'bank' },
    { name: 'Cards', value: 'cards' },
  ];

  /**
   * The state for bank accounts is opened here, before the template can create
   * `app-bank-accounts`, and even if the operator never leaves the wallets. Opening it later would
   * let that child start without its slices.
   */
  constructor() {
    openSlices(...provideBankAccounts());
  }
}
