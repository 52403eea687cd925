/*
 * Shows one account as rows of label and value, with a button to edit it for operators who have
 * the permission. The heading and the rows are computed from the `account` input, and missing
 * values become empty text, which is left to the rows component to display. Editing happens
 * elsewhere: this panel closes and hands the account to the shared recipient panel.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { bankCodeName } from '@app/core/format/bank.text';
import { amountText, readAmount } from '@app/core/format/amount';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { RecipientModalService } from '@app/domain/recipients/recipient.modal.service';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import type { Recipient } from '@app/domain/wallets/recipient';
import { fundTypes } from './fund.types';

/**
 * Keyed by the values of `incoming_capability`, so a new value there needs a text here.
 */
const origins = { all: 'Everywhere', local: 'The same country', international: 'Abroad' };

/** The details of one of the platform's accounts. */
@Component({
  selector: 'app-lumra-account-option',
  imports: [BrioButtonComponent, BrioPanelComponent, DetailRowsComponent],
  template: `
    <br-panel [heading]="setAccountName() || 'Escrow account'">
      <app-detail-rows [rows]="rows()" />
      <br-button panelFooter variant="secondary" label="Close" (onClick)="close()" />
      @if (lumraAccountWrite) {
        <br-button panelFooter icon="edit" label="Edit account" (onClick)="editAccount()" />
      }
    </br-panel>
  `,
})
export class LumraAccountOptionComponent {
  readonly account = input.required<Recipient>();

  private readonly panel = inject(DialogRef);
  private readonly recipients = inject(RecipientModalService);
  protected readonly lumraAccountWrite = inject(AppDataService).checkIfPermissionExist(
    CorePermission.lumraAccountsWrite,
  );

  protected readonly setAccountName = computed(() => {
    const account = this.account();
    // An account with a provider goes by its own name, others by what `getTitle` returns. If the
    // result is empty, the template falls back to "Escrow account".
    return account.provider ? account.name : AccountUtils.getTitle(account);
  });
  protected readonly rows = computed(() => {
    const account = this.account();
    const { currency, rangeMinimumAmount: minimum, rangeMaximumAmount: maximum } = account;
    // A limit of 0 or less gives empty text, so 0 isn't shown as if it were a real maximum; 50 is
    // formatted with the currency's name.
    const limitText = (amount: typeof minimum) =>
      readAmount(amount) > 0 ? amountText(amount, currency?.currencyName) : '';
    // `isAccountActive` must be exactly false for "Inactive"; an account without the field counts
    // as active.
    return [
      { key: 'Currency', value: currency?.currencyName ?? '' },
      { key: 'Bank', value: account.bankName ?? '' },
      { key: 'Account number', value: account.accountNumber ?? '', isCopyable: true },
      { key: bankCodeName(account), value: account.nationalId ?? '', isCopyable: true },
      { key: 'Takes money for', value: fundTypes.find(({ value }) => value === account.fundType)?.name ?? '' },
      { key: 'Takes payments from', value: account.incoming_capability ? origins[account.incoming_capability] : '' },
      { key: 'Smallest payment', value: limitText(minimum) },
      { key: 'Largest payment', value: limitText(maximum) },
      { key: 'Status', value: account.isAccountActive === false ? 'Inactive' : 'Active' },
    ];
  });

  protected close(): void {
    this.panel.close();
  }

  protected editAccount(): void {
    // Closes first, so the details from before the edit don't stay open behind the editor.
    this.close();
    this.recipients.show({ inEditMode: true, account: this.account(), owner: 'platform', entityName: 'account' });
  }
}
