/*
 * Shows or collects a card's billing address and hands it to the parent through `submitEvent`. An
 * effect refills the form whenever the card or the action changes. On submission, "show" emits at
 * once without an address, while the other actions clean the phone number and validate first.
 * "update" also sends the address to the back end and, if that succeeds, to the store, before the
 * event is emitted. `busy` is shared with the parent and blocks submissions while it's set.
 */
import { Component, DestroyRef, effect, inject, input, model, output, untracked, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, FormGroupDirective, ReactiveFormsModule, Validators } from '@angular/forms';
import { Store } from '@ngrx/store';
import { catchError, firstValueFrom, map, of } from 'rxjs';

import { countryOption } from '@app/core/countries/country.names';
import { notBlank } from '@app/core/forms/not.blank';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { isSame } from '@app/core/helpers/changes';
import { connectionErrorOr, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { billingOf } from '@app/domain/cards/saved.cards.feature';
import { updateSavedCard } from '@app/domain/cards/saved.cards.action';
import type { CardBillingDetails, CardChange, SavedCard } from '@app/domain/wallets/saved.card.record';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';

/**
 * Being non-nullable, the controls hold strings, so `details` needs no null checks.
 */
const textField = (maxLength: number, ...validators: ReturnType<typeof Validators.pattern>[]) =>
  new FormControl('', { nonNullable: true, validators: [notBlank, Validators.maxLength(maxLength), ...validators] });

/** A form for the billing address that the card's bank has on record. */
@Component({
  selector: 'v-capture-billing-details',
  imports: [BrioInputComponent, BrioSelectComponent, ReactiveFormsModule],
  template: `
    <form id="fund-card" class="flex flex-col gap-5" [formGroup]="billingForm" (ngSubmit)="captureDetails()">
      <h3 class="font-bold">Billing address</h3>
      <br-input formControlName="street" label="Street" autocomplete="address-line1" [error]="errors" />
      <div class="grid gap-5 sm:grid-cols-2">
        <br-input formControlName="city" label="City" autocomplete="address-level2" [error]="errors" />
        <br-input formControlName="zipCode" label="Postcode" autocomplete="postal-code" [error]="errors" />
      </div>
      <br-select formControlName="countryCodeIso2" label="Country" [options]="countries()" [error]="errors" />
      <br-input
        formControlName="phone"
        label="Phone"
        hint="Digits only, with the country code."
        inputmode="tel"
        [error]="errors"
        (focusout)="preProcessPhoneNumber()"
      />
      <br-input formControlName="email" label="Email" type="email" autocomplete="email" [error]="errors" />
    </form>
  `,
})
export class CaptureBillingDetailsComponent {
  readonly action = input<'create' | 'show' | 'update'>('create');
  readonly card = input<SavedCard>();
  readonly request = input.required<TransferRequest>();
  readonly busy = model(false);
  /**
   * `billingDetails` is null for "show", where the address wasn't edited.
   */
  readonly submitEvent = output<{ billingDetails: CardBillingDetails | null; card?: SavedCard }>();

  private readonly store = inject(Store);
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly addressUpdate = onceOnly();
  private readonly formDirective = viewChild.required(FormGroupDirective);

  protected readonly errors = {
    required: 'Your card’s bank asks for this.',
    maxlength: 'This is too long.',
    pattern: 'Enter 7 to 20 digits.',
    email: 'Enter an email address.',
  };
  /**
   * A failed request leaves the list empty after a notice. Without `catchError`, reading the
   * signal would throw and break the template.
   */
  protected readonly countries = toSignal(
    inject(OnboardingService)
      .getOfficialCountries()
      .pipe(
        map((countries) => countries.map(([name, code]) => countryOption(name, code))),
        catchError((failure) => {
          this.toaster.error(messageOf(failure));
          return of([]);
        }),
      ),
    { initialValue: [] },
  );
  /**
   * The phone pattern accepts bare digits only, so `preProcessPhoneNumber` and `fill` strip
   * everything else first. The other fields are kept as typed.
   */
  protected readonly billingForm = new FormGroup({
    street: textField(50),
    city: textField(100),
    zipCode: textField(100),
    countryCodeIso2: textField(2),
    phone: textField(20, Validators.pattern(/^\d{7,20}$/)),
    email: textField(50, Validators.email),
  });

  constructor() {
    // Only the two inputs may trigger a refill, which replaces whatever has been typed. `fill`
    // also reads the `formDirective` signal, and `untracked` keeps that from becoming a
    // dependency.
    effect(() => {
      const [card, action] = [this.card(), this.action()];
      untracked(() => this.fill(card, action === 'show'));
    });
  }

  /**
   * "+44 1234-567" becomes "441234567", which has 9 digits and passes the pattern. This runs when
   * the field loses focus and again on submission, as pressing Enter submits while the field still
   * has the focus.
   */
  protected preProcessPhoneNumber(): void {
    const { phone } = this.billingForm.controls;
    phone.setValue(phone.value.replace(/\D/g, ''));
  }

  protected async captureDetails(): Promise<void> {
    // Read once, before any waiting, so the event carries the card that was updated even if the
    // input changes meanwhile.
    const card = this.card();
    if (this.busy()) return;
    if (this.action() === 'show') return this.submitEvent.emit({ billingDetails: null, card });
    // Has to come before the validity check, since setting the value validates the field again.
    this.preProcessPhoneNumber();
    this.billingForm.markAllAsTouched();
    if (this.billingForm.invalid) return this.toaster.warning('Invalid billing address');
    const billingDetails = this.details();
    // `update` catches its own failures, so the event follows either way. An "update" without a
    // card only emits the address, as "create" does.
    if (this.action() === 'update' && card) await this.update(card, billingDetails);
    // The component may be gone after the wait, and emitting from a destroyed component's output
    // throws.
    if (!this.destroyRef.destroyed) this.submitEvent.emit({ billingDetails, card });
  }

  /**
   * A missing card or field becomes an empty string, so no value of a previous card stays behind.
   * Resetting also clears the touched state, and `resetForm` the submitted state, so a refilled
   * form doesn't start out with errors from the last attempt.
   */
  private fill(card: SavedCard | undefined, isReadOnly: boolean): void {
    const address = {
      street: card?.billingStreet ?? '',
      city: card?.billingCity ?? '',
      zipCode: card?.billingZipCode ?? '',
      countryCodeIso2: card?.billingCountryCodeIso2 ?? '',
      phone: card?.billingPhone?.replace(/\D/g, '') ?? '',
      email: card?.billingEmail ?? '',
    };
    // Before the first rendering, the directive can't be reset yet, only the form itself.
    if (this.formDirective().submitted) this.formDirective().resetForm(address);
    else this.billingForm.reset(address);
    if (isReadOnly) this.billingForm.disable();
    else this.billingForm.enable();
  }

  /**
   * Translates the form's field names into those of the request. `getRawValue` would include
   * disabled fields too.
   */
  private details(): CardBillingDetails {
    const { street, city, zipCode, countryCodeIso2, phone, email } = this.billingForm.getRawValue();
    return {
      billing_street: street,
      billing_city: city,
      billing_zipcode: zipCode,
      billing_country_code_iso2: countryCodeIso2,
      billing_phone: phone,
      billing_email: email,
    };
  }

  /** The payment can continue with the new address even if the acquirer didn't store it. */
  private async update({ id, cardTransactionId }: SavedCard, billing: CardBillingDetails): Promise<void> {
    this.busy.set(true);
    try {
      const change: CardChange = {
        billing,
        originalTransactionId: cardTransactionId,
        merchantOrderId: this.request().reference,
      };
      // `success` decides between the two notices, and only a success reaches the store.
      const { success, message } = await this.addressUpdate.run<{ success: boolean; message?: string }>({
        record: ['saved card', id],
        send: () => this.wallets.updateAcquiredSavedCard(id, change),
        resultIfDoneByAnyone: async () => {
          const { savedCards } = await firstValueFrom(this.wallets.getAcquiredSavedCards());
          // `billingOf` gives the stored card the same field names as `billing`, with empty
          // strings for missing values, so that the two can be compared.
          const isSaved = savedCards.some((card) => card.id === id && isSame(billingOf(card), billing));
          // This result has no message, so the standard success text is shown. `undefined` means
          // that the list doesn't show the new address.
          return isSaved ? { success: true } : undefined;
        },
      });
      if (success) {
        this.store.dispatch(updateSavedCard({ id, billingDetails: billing }));
        this.toaster.success(message ?? 'Your card’s billing address has been updated.');
      } else this.toaster.error(message ?? 'Failed to update card. Please try again.');
    } catch (failure) {
      // The failure isn't thrown again, which lets `captureDetails` go on to emit the address.
      this.toaster.error(connectionErrorOr(failure, 'Failed to update card. Please try again.'));
    } finally {
      // Setting a model also emits, which throws once the component is destroyed.
      if (!this.destroyRef.destroyed) this.busy.set(false);
    }
  }
}
