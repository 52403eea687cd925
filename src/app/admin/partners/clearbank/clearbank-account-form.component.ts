/*
 * One form serves three cases: adding a platform account, editing one, and renaming a client's
 * account. `ngOnInit` fills the controls and picks the rules for the case at hand, and
 * `submitDetails` gathers the values and leaves the choice of request to `save`. After success it
 * tells the opener and closes the panel, while a failure leaves the panel open with the entries
 * intact.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, OnInit, computed, inject, input, output, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';
import { any, object, string } from 'zod';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { FormHandler } from '@app/core/forms/form.handler';
import { accountNumberText } from '@app/core/format/bank.text';
import { onlyChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { CLEARBANK_SUPPORTED_CURRENCY } from '@app/domain/banks/clearbank.utils';
import { AdminVendorService, type PartnerAccount } from '@app/domain/banks/vendors.service';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyCodeOption } from '@app/domain/currencies/currency.option';
import { AdminService } from '@app/domain/people/admin.service';
import type { PlatformAccount } from '@app/domain/people/operator.records';
import { validIban } from '@app/domain/recipients/iban';
import { WalletService } from '@app/domain/wallets/wallet.service';

/**
 * A text among numeric ids: `submitDetails` tells a real account from this choice by the type of
 * the value.
 */
const NEW_ACCOUNT = 'newAccount';
/**
 * These names must exist both on the account and as controls of the form, as `ngOnInit` copies one
 * to the other by name.
 */
const textFields = ['accountReference', 'iban', 'accountNumber', 'sortCode', 'name'] as const;

/** Adds an account of the platform, or edits one. Of a client's account, only the name can be edited. */
@Component({
  selector: 'app-clearbank-account-form',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent, BrioSelectComponent, ReactiveFormsModule],
  template: `
    <form [formGroup]="form" (ngSubmit)="submitDetails()">
      <br-panel [heading]="account() ? 'Edit account' : 'Add account'" [busy]="action.busy()" [done]="isDone()">
        <br-input formControlName="name" autocomplete="off" label="Account name" />
        @if (isPlatformAccount()) {
          <br-select formControlName="currencyName" label="Currency" [options]="clearbankCurrencies()" />
          @if (!account()) {
            <br-select formControlName="realAccountId" label="Real account" [options]="realAccounts()" />
          }
          <br-input formControlName="accountReference" autocomplete="off" label="Reference" />
          <br-input optional formControlName="iban" autocomplete="off" label="IBAN" />
          <div class="grid items-start gap-5 md:grid-cols-2">
            <br-input optional formControlName="sortCode" autocomplete="off" label="Sort Code" />
            <br-input optional formControlName="accountNumber" autocomplete="off" label="Account number" />
          </div>
        }
        <ng-container panelFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="action.busy()" (onClick)="panel.close()" />
          <br-button type="submit" [label]="account() ? 'Save account' : 'Add account'" [busy]="action.busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class ClearbankAccountFormComponent implements OnInit {
  /** `undefined` to add a new account. */
  readonly account = input<PartnerAccount>();
  readonly saved = output<void>();

  protected readonly panel = inject(DialogRef);
  private readonly admin = inject(AdminService);
  private readonly wallets = inject(WalletService);
  private readonly vendors = inject(AdminVendorService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  private readonly adding = onceOnly();
  protected readonly action = oneAtATime();
  protected readonly isDone = signal(false);
  /**
   * A new account counts as the platform's, since this form can't add one for a client. It decides
   * which fields are shown and whether a reference is required.
   */
  protected readonly isPlatformAccount = computed(() => !this.account() || !!this.account()!.isAdmin);

  /**
   * Follows the store, so the options fill in by themselves if the currencies arrive after the
   * form opens.
   */
  protected readonly clearbankCurrencies = computed(() =>
    this.currencies()
      .filter(({ currencyName }) => CLEARBANK_SUPPORTED_CURRENCY.includes(currencyName))
      .map(currencyCodeOption),
  );
  private readonly mccyAccounts = signal<readonly PartnerAccount[]>([]);
  /**
   * "New account" is present from the start, so the form's default value has a matching option
   * before the real accounts load, or if they fail to.
   */
  protected readonly realAccounts = computed(() => [
    { name: 'New account', value: NEW_ACCOUNT },
    ...this.mccyAccounts().map(({ id, name, iban, accountReference }) => ({
      name: name || accountReference,
      value: id,
      detail: accountNumberText(iban),
    })),
  ]);

  protected readonly form = FormHandler.formControlsV2({
    accountReference: '',
    iban: '',
    accountNumber: '',
    sortCode: '',
    name: '',
    currencyName: 'GBP',
    realAccountId: NEW_ACCOUNT as number | string,
  });

  ngOnInit(): void {
    const account = this.account();
    if (account) {
      // Missing details become empty text, which is what the inputs hold when nothing is typed.
      for (const field of textFields) this.form.controls[field].setValue(account[field] ?? '');
      this.form.controls.currencyName.setValue(account.currency.currencyName);
    } else void this.loadRealAccounts();
    // A client's account has no reference field on screen. Requiring it there could block the form
    // with an error that the user can't see, so any value passes.
    const reference = this.isPlatformAccount() ? string().trim().min(1, 'Enter the reference.') : any();
    const schema = object({ name: string().trim().min(1, 'Enter a name.'), accountReference: reference });
    this.form.setValidators(FormHandler.validate(schema));
    this.form.controls.iban.addValidators(validIban(() => true));
    // Setting validators doesn't run them. Without this, the form would keep its earlier status
    // until the next change, and `submitDetails` relies on that status.
    this.form.updateValueAndValidity();
  }

  protected async submitDetails(): Promise<void> {
    if (this.form.invalid) return;
    // `realAccountId` is split off because it isn't a detail of the account itself. It goes back
    // in only if it names a real one.
    const { realAccountId, ...details } = this.form.getRawValue() as PlatformAccount & { realAccountId: unknown };
    // Choosing id 7 for a new account sends `realAccountId: 7`. "New account" is text, so the
    // field is left out, as it is for every edit.
    const hasRealAccount = !this.account() && typeof realAccountId === 'number';
    await this.action.run(async () => {
      this.loader.setBusy();
      try {
        await this.save(hasRealAccount ? { ...details, realAccountId } : details);
        // The panel may have been closed while the request was running. Emitting from a destroyed
        // component throws in Angular, and the `catch` below would then report a successful save
        // as failed.
        if (!this.destroyRef.destroyed) this.saved.emit();
        this.isDone.set(true);
        this.panel.close();
        this.toaster.success(this.account() ? 'Account saved' : 'Account added');
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  /**
   * Creates the account, updates the platform's, or renames the client's. It handles no errors
   * itself: a rejected promise reaches the `catch` in `submitDetails`.
   */
  private save(details: PlatformAccount): Promise<unknown> {
    const account = this.account();
    // A function rather than a list, so nothing is requested until `onceOnly` calls it. It asks
    // for accounts in the currency being added.
    const listAccounts = async () =>
      (await firstValueFrom(this.admin.listAdminVirtualAccounts(details.currencyName))).accounts;
    if (!account)
      return this.adding.run<object>({
        actionKey: ['add a platform account', details],
        send: async () => (await firstValueFrom(this.admin.createAdminVirtualAccount(details))) as object,
        existing: listAccounts,
        sent: details,
        identifyBy: 'id',
        message: 'Account added',
      });
    const { id, isAdmin } = account;
    // The account holds a currency object and the form a currency code. Copying the code to the
    // top level lets the two be compared field by field.
    const stored = { ...account, currencyName: account.currency.currencyName } as PlatformAccount;
    // The form's details are laid over the stored account, so a field that the form lacks is equal
    // on both sides and can't count as a change. For a client's account only the name is passed
    // on, whatever else the form holds.
    return isAdmin
      ? firstValueFrom(this.admin.updateAdminVirtualAccount(id, onlyChanges(stored, { ...stored, ...details })))
      : this.wallets.editVirtualAccount(id, details.name);
  }

  /**
   * Called only when adding, as the choice of a real account isn't offered for an edit. A failure
   * shows a message and leaves the form usable with "New account".
   */
  private async loadRealAccounts(): Promise<void> {
    try {
      this.mccyAccounts.set((await firstValueFrom(this.vendors.listMCCYAccounts('Clearbank'))).accounts);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }
}
