/*
 * Shows one bank account in a dialog panel, with buttons for paying and a menu for changing it.
 * Nearly everything is computed from the account input, so a new account refreshes the name,
 * status, rows and entries together. BeneficiaryActions decides which entries exist, from the
 * owner and viewing rights it reads through a callback. The panel closes itself before a change
 * entry runs, and also when the wallet modal service asks for it.
 */
import type { AccountOwner } from '@app/domain/wallets/recipient';
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter } from 'rxjs';

import { bankCodeName } from '@app/core/format/bank.text';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { SWITCHED_OFF } from '@app/domain/payments/payment.stops';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent } from '@brio/menu.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import type { BeneficiaryAccount } from '@app/platform/beneficiaries/classic/account.rules';
import { approvalOf, nameOf } from './account.approval';
import { BeneficiaryActions } from './beneficiary.actions';

/** A bank account's details and actions. */
@Component({
  selector: 'view-beneficiary',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioPanelComponent,
    BrioTooltipDirective,
    DetailRowsComponent,
  ],
  template: `
    <br-panel [heading]="name()">
      @if (changeEntries().length) {
        <button
          panelTools
          type="button"
          brButton
          variant="icon"
          [brTooltip]="'More for ' + name()"
          [brMenu]="changeEntries()"
        >
          <br-icon name="more_vert" />
        </button>
      }
      @if (approval().notice; as notice) {
        <br-banner [kind]="approval().kind" [text]="notice" />
      }
      @if (isSwitchedOff()) {
        <br-banner [text]="'Payments to bank accounts: ' + SWITCHED_OFF" />
      }
      <app-detail-rows [rows]="details()" />
      @for (section of moreDetails(); track section.heading) {
        <section>
          <h3 class="mt-2 mb-1 text-base font-bold">{{ section.heading }}</h3>
          <app-detail-rows [rows]="section.rows" />
        </section>
      }
      <ng-container panelFooter>
        @for (entry of paymentEntries().toReversed(); track entry.title) {
          <br-button
            [variant]="$last ? 'primary' : 'secondary'"
            [label]="entry.title"
            [disabled]="entry.disabled"
            (onClick)="entry.action()"
          />
        }
      </ng-container>
    </br-panel>
  `,
})
export class ViewBeneficiaryComponent {
  readonly account = input.required<BeneficiaryAccount>();
  readonly owner = input.required<AccountOwner>();
  /**
   * Editing is on unless the caller binds false, so a view-only caller must say so.
   */
  readonly allowEdit = input(true);
  /** Whether an operator is viewing a client's account. */
  readonly isAdmin = input(false);

  private readonly panel = inject(DialogRef);
  /**
   * Inputs have no values yet while fields are initialised, and reading a required one then
   * throws. The callback puts the reads off until an entry is asked for, and gives the current
   * values each time.
   */
  protected readonly actions = new BeneficiaryActions(() => ({
    owner: this.owner(),
    allowEdit: this.allowEdit(),
    isAdmin: this.isAdmin(),
  }));

  protected readonly name = computed(() => nameOf(this.account()));
  /**
   * The template draws these in reverse, from a copy, so the cached array keeps its order. The
   * first entry becomes the last button and the primary one: [A, B] is drawn as B, then A in the
   * primary style.
   */
  protected readonly paymentEntries = computed(() => this.actions.paymentEntries(this.account()));
  protected readonly SWITCHED_OFF = SWITCHED_OFF;
  /**
   * Recognised by the entry's text being this very constant, so the entries must use it unaltered.
   * One match is enough, and the banner appears once however many entries are switched off.
   */
  protected readonly isSwitchedOff = computed(() => this.paymentEntries().some(({ text }) => text === SWITCHED_OFF));
  protected readonly approval = computed(() => approvalOf(this.account()));
  /** Editing and deleting close this panel first, as its details would then be out of date. */
  protected readonly changeEntries = computed(() =>
    this.actions.changeEntries(this.account()).map((entry) => ({
      ...entry,
      // Replaces just the action; the title and other properties of the entry are kept by the
      // spread above.
      action: () => {
        this.panel.close();
        entry.action();
      },
    })),
  );
  /**
   * These six rows are always present, with an empty value where the account lacks one, unlike the
   * sections below, which leave gaps out. The label of the bank code depends on the account.
   */
  protected readonly details = computed(() => {
    const { accountNumber, bankName, country, currency, nationalId } = this.account();
    return [
      { key: 'Status', value: this.approval().text },
      { key: 'Currency', value: currency?.currencyName ?? '' },
      { key: 'Account number', value: accountNumber ?? '', isCopyable: true },
      { key: bankCodeName(this.account()), value: nationalId ?? '', isCopyable: true },
      { key: 'Bank', value: bankName ?? '' },
      { key: 'Country', value: country ?? '' },
    ];
  });
  protected readonly moreDetails = computed(() => {
    const account = this.account();
    // Null, undefined and empty values yield an empty array, which flatMap drops, so no row
    // appears with a label alone.
    const rowsOf = (fields: Record<string, string | null | undefined>) =>
      Object.entries(fields).flatMap(([key, value]) => (value ? [{ key, value }] : []));
    // Sections left without rows are removed, heading included. An account with a city but no
    // other address or intermediary fields gives one Address section with a single City row. The
    // template tracks sections by heading, so headings must stay unique.
    return [
      {
        heading: 'Address',
        rows: rowsOf({
          Street: account.beneficiaryAddress,
          City: account.beneficiaryCity,
          Postcode: account.beneficiaryPostcode,
          'State or province': account.beneficiaryStateOrProvince,
          Email: account.beneficiaryEmail,
        }),
      },
      {
        heading: 'Intermediary bank',
        rows: rowsOf({
          Bank: account.ffcBankName,
          Address: account.ffcBankAddress,
          'Routing number': account.ffcRoutingNumber,
          'Account number': account.ffcAccountNumber,
        }),
      },
    ].filter((section) => section.rows.length);
  });

  constructor() {
    // Falsy emissions are ignored. takeUntilDestroyed without an argument needs an injection
    // context, hence the constructor, and it ends the subscription with the component, so a
    // destroyed panel no longer reacts.
    inject(WalletModalService)
      .closeParentModal.pipe(filter(Boolean), takeUntilDestroyed())
      .subscribe(() => this.panel.close());
  }
}
