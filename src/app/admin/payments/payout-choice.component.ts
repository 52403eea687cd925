/*
 * Lets an operator set how a payout is made, and keeps every selection in one `choice` object that
 * is shared with the host through a two-way binding. Handlers merge their fields into that object,
 * and the computed signals derive from it which bank list applies, which bank to preselect and
 * which warnings to show. Bank lists live in the store: the resource here only fetches a missing
 * one and dispatches it, after which the signals pick it up. A selected bank is saved with a key
 * of its account, which decides whether it may be used again.
 */
import type { AccountControls } from '@app/domain/recipients/recipient.modal.service';
import { Component, computed, inject, input, model } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Store, createFeatureSelector } from '@ngrx/store';
import { tap } from 'rxjs';

import { AccountDetailComponent, accountKeyOf } from '@app/admin/accounts/account-detail.component';
import { readAmount } from '@app/core/format/amount';
import type { UserRecord } from '@app/core/session/user.record';
import { getCountries } from '@app/core/state/interface.selector';
import { AdminVendorService } from '@app/domain/banks/vendors.service';
import { BankNames } from '@app/domain/payouts/bank.names';
import { type PayoutChoice, missingField, noBank, payerOf } from '@app/domain/payouts/payout.choice';
import { bankListOf, payoutModes } from '@app/domain/payouts/payout.modes';
import { RegistrationService } from '@app/domain/people/registration.service';
import { SetFlutterWaveBankList } from '@app/domain/wallets/recipients.action';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { RecipientsState } from '@app/domain/wallets/recipients.state';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';

const getConfig = createFeatureSelector<RecipientsState>('config');

/**
 * The recipient of a payout, and how it's paid: through which vendor, and from which of our banks. The host resets the
 * choice for each record, and puts in our `[balance]`, further fields, and the `[outcome]` of the choice.
 */
@Component({
  selector: 'app-payout-choice',
  imports: [
    AccountDetailComponent,
    BrioBannerComponent,
    BrioCheckboxComponent,
    BrioInputComponent,
    BrioSelectComponent,
  ],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <app-account-detail
      [account]="account()"
      [showControls]="showControls()"
      [isFlutterwave]="bankList() === 'flutterwave'"
      [isFCMB]="bankList() === 'fcmb'"
      [previousBank]="previousBank()"
      [lacksBank]="missing() === 'bank'"
      (onBankChange)="changeBank($event)"
    />
    @if (banks.error()) {
      <br-banner
        kind="warning"
        text="The banks to choose from did not load."
        action="Try again"
        (onAction)="banks.reload()"
      />
    } @else if (isUnreachable()) {
      <br-banner
        kind="warning"
        text="Flutterwave can’t reach any bank in this account’s country. Choose another way."
      />
    }
    <div class="grid items-start gap-4 sm:grid-cols-2 lg:grid-cols-4">
      <br-select
        label="Pay through"
        [hint]="bestVendors()"
        [options]="modes()"
        [value]="choice().paymentMode"
        (opened)="registration.getCountryISOCodes()"
        (valueChange)="togglePaymentMode($event)"
      />
      <div class="flex flex-col gap-1.5">
        @if (choice().paymentMode === 'manual') {
          <br-select
            required
            label="Sent from"
            placeholder="Choose a bank"
            [options]="bankNames"
            [error]="missing() === 'source' && !choice().isOther ? 'Choose the bank that the money was sent from.' : ''"
            [value]="choice().isOther ? 'others' : choice().sourceBank || null"
            (valueChange)="onChangeOption($event)"
          />
        }
        <ng-content select="[balance]" />
      </div>
      @if (choice().paymentMode === 'manual') {
        @if (choice().isOther) {
          <br-input
            required
            label="Bank name"
            [error]="missing() === 'source' ? 'Enter the bank that the money was sent from.' : ''"
            [value]="choice().sourceBank"
            (valueChange)="change({ sourceBank: $event ?? '' })"
          />
        }
      }
      <ng-content />
    </div>
    <div class="flex flex-wrap items-center justify-between gap-x-6 gap-y-2">
      <br-checkbox [checked]="choice().sendPurpose" (checkedChange)="change({ sendPurpose: $event })">
        Include the payment purpose
      </br-checkbox>
      <ng-content select="[outcome]" />
    </div>
  `,
})
export class PayoutChoiceComponent {
  /**
   * Each update emits a whole new object to the host, so the selections survive this component
   * being destroyed.
   */
  readonly choice = model.required<PayoutChoice>();
  readonly account = input.required<Recipient | null | undefined>();
  readonly amount = input.required<number | string>();
  /** The currency's code. */
  readonly currency = input.required<string>();
  /**
   * Needed only for escrow, where the payer is derived from it.
   */
  readonly client = input<Partial<UserRecord>>();
  /** If set, the recipient can be edited here. */
  readonly showControls = input<AccountControls | null>();
  /** What was missing when the operator tried to continue. */
  readonly missing = input<ReturnType<typeof missingField>>(null);
  /** The best vendors for this payout, in words. */
  readonly bestVendors = input('');

  private readonly store = inject(Store);
  private readonly vendors = inject(AdminVendorService);
  protected readonly registration = inject(RegistrationService);
  private readonly countries = this.store.selectSignal(getCountries);
  private readonly config = this.store.selectSignal(getConfig);

  protected readonly bankNames = BankNames;
  /**
   * The last argument tells whether any FCMB banks are loaded. The list is rebuilt when the
   * amount, the currency, the store's banks or the countries change.
   */
  protected readonly modes = computed(() =>
    payoutModes(readAmount(this.amount()), this.currency(), !!this.config().fcmbBankList?.length).map((mode) => ({
      ...mode,
      // Escrow needs the code of the payer's country. Opening the list requests missing countries again.
      disabled: mode.value === 'escrow' && !this.countries().length,
    })),
  );
  protected readonly bankList = computed(() => bankListOf(this.choice().paymentMode, this.currency()));
  /**
   * Undefined means that no list is stored for the account's country, while an empty array means
   * that it was loaded and has no banks. The loading and the warning below both depend on this
   * difference.
   */
  private readonly flutterwaveBanks = computed(() => {
    const country = this.account()?.beneficiaryCountryCode;
    return this.config().flutterwaveBankList?.find((entry) => entry.country === country)?.Banks;
  });
  /** Each country's banks are loaded once. */
  protected readonly banks = rxResource({
    // Undefined keeps the resource idle. It gets a country only if the Flutterwave list applies,
    // isn't stored yet and the account has a country. Once the store holds the list, this turns
    // undefined again, which is why a country isn't requested twice. After a failure nothing is
    // stored, so the country stays and "Try again" can reload it.
    params: () =>
      (this.bankList() === 'flutterwave' && !this.flutterwaveBanks() && this.account()?.beneficiaryCountryCode) ||
      undefined,
    // The loaded banks are read from the store, not from this resource's value, so the dispatch is
    // what makes them available.
    stream: ({ params: country }) =>
      this.vendors
        .listFlutterwaveBanks(country)
        .pipe(tap(({ banks }) => this.store.dispatch(SetFlutterWaveBankList({ country, Banks: banks })))),
  });
  /** Stays when the form is shown again, such as after a message to the client, unless the account has changed. */
  protected readonly previousBank = computed(() => {
    const { accountKey, flutterwaveBankCode, fcmbBankCode } = this.choice();
    // A code that was selected for another account must not be preselected for this one.
    if (accountKey !== accountKeyOf(this.account())) return undefined;
    return this.bankList() === 'fcmb' ? fcmbBankCode : flutterwaveBankCode;
  });
  /**
   * An empty list is unreachable, and so is an account without a country, for which nothing can be
   * loaded. A list that is merely still loading is not: it is undefined while the country is set,
   * so the warning doesn't flash up in the meantime.
   */
  protected readonly isUnreachable = computed(
    () =>
      this.bankList() === 'flutterwave' &&
      (this.flutterwaveBanks() ? !this.flutterwaveBanks()?.length : !this.account()?.beneficiaryCountryCode),
  );

  constructor() {
    // Escrow stays disabled until the countries are there, so they are requested as soon as the
    // form is created.
    this.registration.getCountryISOCodes();
  }

  /**
   * Changes everything in one update, so the host never sees the new mode together with another
   * account's bank. For the same account, the selected bank is kept: going from Flutterwave to
   * manual and back still finds 063. The payer is set only for escrow with a known client;
   * otherwise the spread adds nothing and the earlier value stays.
   */
  togglePaymentMode(paymentMode: string): void {
    const client = this.client();
    const isPaidByClient = paymentMode === 'escrow' && client;
    this.change({
      paymentMode,
      ...this.bankReset(),
      ...(isPaidByClient && { currencyCloudWTR: payerOf(client, this.countries()) }),
    });
  }

  onChangeOption(bank: string | null): void {
    const isOther = bank === 'others';
    // Choosing "others" gives `isOther: true` and an empty `sourceBank`, so the text field starts
    // blank and the name of a listed bank isn't taken for a typed one. Clearing the selection also
    // stores an empty string, never null.
    this.change({ isOther, sourceBank: isOther ? '' : (bank ?? '') });
  }

  /**
   * Looks up the name for the code in the list that applies now. A code that isn't in that list is
   * still stored, but with an empty bank name.
   */
  protected changeBank(code: number | string): void {
    const list = this.bankList();
    const bank =
      list === 'fcmb'
        ? this.config().fcmbBankList.find(({ Code }) => Code === code)?.BankName
        : this.flutterwaveBanks()?.find(({ Code }) => Code === code)?.Name;
    // A mode without a bank list has no field for the code, so the choice stays as it is.
    if (!list) return;
    // The order matters: the reset comes first, so that it can't wipe the new code. It compares
    // with the previous key, as the new one is only stored by this same update. For an unchanged
    // account, the code from the other list stays, while `bank` follows the latest selection.
    this.change({
      ...this.bankReset(),
      [list === 'fcmb' ? 'fcmbBankCode' : 'flutterwaveBankCode']: code,
      bank: bank ?? '',
      accountKey: accountKeyOf(this.account()),
    });
  }

  /** Clears the selected banks if they belong to another account. */
  private bankReset(): Partial<PayoutChoice> {
    // An empty object changes nothing when it is spread, so callers can include this
    // unconditionally.
    return this.choice().accountKey === accountKeyOf(this.account()) ? {} : noBank;
  }

  protected change(fields: Partial<PayoutChoice>): void {
    // A shallow merge into a new object: fields that aren't passed keep their value, and the
    // signal notices the change because the reference differs.
    this.choice.update((choice) => ({ ...choice, ...fields }));
  }
}
