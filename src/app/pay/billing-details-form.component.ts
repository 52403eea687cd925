/*
 * Collects the payer's billing address, phone and email, and emits them once the form is valid. It
 * can be used before the list of countries arrives: an effect fills in what is already known, and
 * does so again when the countries come in, because country names and dial codes can't be looked
 * up earlier. A submit made before then is remembered, and the same effect repeats it. Inside the
 * form, a phone number is dial code, hyphen and number; what is emitted is the number alone.
 */
import { Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { Store } from '@ngrx/store';

import { countryOption } from '@app/core/countries/country.names';
import { notBlank } from '@app/core/forms/not.blank';
import { REGEX_PATTERN } from '@app/core/forms/patterns';
import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import { getCountries } from '@app/core/state/interface.selector';
import type { PayerBillingDetails, PayerContact } from '@app/domain/payment-links/payment.link';
import { RegistrationService } from '@app/domain/people/registration.service';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';
import { PayerButtonComponent } from './payer-button.component';
import { codeOfCountry, countryOfCode } from './payer.country';

const requiredText = (maxLength: number, ...validators: ReturnType<typeof Validators.pattern>[]) =>
  new FormControl('', { nonNullable: true, validators: [notBlank, Validators.maxLength(maxLength), ...validators] });

/** The billing address, as registered with the bank that issued the payer's card. */
@Component({
  selector: 'v-billing-details-form',
  imports: [
    BrioInputComponent,
    BrioSelectComponent,
    PayerButtonComponent,
    ReactiveFormsModule,
    TelephoneInputComponent,
  ],
  host: { class: 'contents' },
  template: `
    <div>
      <h1 class="text-2xl font-black">Billing details</h1>
      <p class="mt-1 text-ink-soft">As registered with the bank that issued your card.</p>
    </div>
    <form class="contents" [formGroup]="form" (ngSubmit)="onSubmit()">
      <br-input formControlName="billingStreet" label="Street" autocomplete="address-line1" [error]="errors" />
      <div class="grid grid-cols-[1fr_8rem] gap-4">
        <br-input formControlName="billingCity" label="City" autocomplete="address-level2" [error]="errors" />
        <br-input formControlName="billingZipCode" label="Postcode" autocomplete="postal-code" [error]="errors" />
      </div>
      <br-select
        formControlName="billingCountry"
        label="Country"
        [options]="countries()"
        [error]="isSubmitPending() ? undefined : errors"
      />
      <v-telephone-input formControlName="billingPhone" label="Phone" [country]="countryName()" [error]="errors" />
      <br-input
        formControlName="billingEmail"
        label="Email address"
        type="email"
        autocomplete="email"
        [error]="errors"
      />
      <v-payer-button label="Continue to card" [blocked]="isBlocked()" [busy]="busy()" />
    </form>
  `,
})
export class BillingDetailsFormComponent {
  readonly otpDetails = input<PayerContact>();
  readonly email = input('');
  /** The billing details of an earlier attempt. */
  readonly billingDetailsInput = input<PayerBillingDetails>();
  readonly busy = input(false);
  readonly isBlocked = input(false);
  readonly billingDetailsEmitter = output<PayerBillingDetails>();

  protected readonly errors = {
    required: 'Your card’s bank asks for this.',
    maxlength: 'This is too long.',
    pattern: 'Enter an email address.',
    number: 'Enter your phone number.',
  };
  /**
   * The phone's value looks like '44-7700900123', and its validator wants something after the
   * first hyphen. Both '44-' and '' give the number error, since '' and undefined are falsy.
   */
  protected readonly form = new FormGroup({
    billingStreet: requiredText(50),
    billingCity: requiredText(100),
    billingZipCode: requiredText(20),
    billingCountry: requiredText(2),
    billingPhone: requiredText(30, ({ value }) => (`${value}`.split('-')[1] ? null : { number: true })),
    billingEmail: requiredText(100, Validators.pattern(REGEX_PATTERN.EMAIL)),
  });

  /**
   * A plain field rather than a signal: the effect writes it before calling onSubmit(), which
   * decides by it whether a submit has to wait.
   */
  private hasCountries = false;
  /** A form that is submitted before the countries have loaded is submitted again then. */
  protected readonly isSubmitPending = signal(false);
  private readonly countryRows = inject(Store).selectSignal(getCountries);
  protected readonly countries = computed(() => this.countryRows().map(([name, code]) => countryOption(name, code)));
  private readonly selectedCountry = toSignal(this.form.controls.billingCountry.valueChanges, { initialValue: '' });
  /** The phone's dial code follows the selected country. */
  protected readonly countryName = computed(() => {
    const name = this.countries().find(({ value }) => value === this.selectedCountry())?.name ?? '';
    return codeOfCountry(name) ? name : undefined;
  });

  constructor() {
    inject(RegistrationService).getCountryISOCodes();
    effect(() => {
      this.hasCountries = !!this.countries().length;
      // The countries, read above, are the effect's one dependency. The inputs and the pending
      // flag are read untracked, so a change of those doesn't fill in the form again.
      untracked(() => {
        this.prefill();
        // Comes after prefill(), which may just have supplied the country that the form lacked.
        // The repeated onSubmit() clears the pending flag, as hasCountries is true by now.
        if (this.hasCountries && this.isSubmitPending()) this.onSubmit();
      });
    });
  }

  get allowContinue(): boolean {
    return this.form.valid;
  }

  protected onSubmit(): void {
    // Set before the validity check, because a form that still lacks its country is invalid and
    // returns there. While the flag is set, the template shows no error for the country.
    this.isSubmitPending.set(!this.hasCountries);
    if (!this.allowContinue || this.busy()) return;
    const { billingPhone, billingEmail, ...address } = this.form.getRawValue();
    this.billingDetailsEmitter.emit({
      ...address,
      billingPhone: billingPhone.split('-')[1],
      billingEmail: billingEmail.toLowerCase(),
    });
  }

  /** Runs at the start, and again when the countries have loaded. What the payer has typed by then is kept. */
  private prefill(): void {
    const entries = Object.entries(this.knownDetails()) as [keyof PayerBillingDetails, string][];
    for (const [name, value] of entries) {
      const control = this.form.controls[name];
      // setValue() leaves a control pristine, so a value filled in here can be replaced by the
      // second run, whereas one that the payer typed can't.
      if (control.pristine) control.setValue(value);
    }
  }

  private knownDetails(): Partial<PayerBillingDetails> {
    const nameOf = (code: string) => this.countries().find(({ value }) => value === code)?.name ?? '';
    const earlierDetails = this.billingDetailsInput();
    if (earlierDetails) {
      const code = codeOfCountry(nameOf(earlierDetails.billingCountry));
      // Details are emitted without the dial code, so it is derived from the country again: if
      // that country's code is 44, '7700900123' becomes '44-7700900123'. This needs the loaded
      // countries, which is one reason for the second run.
      return { ...earlierDetails, billingPhone: `${code}-${earlierDetails.billingPhone}` };
    }
    // Without an earlier attempt, the phone contact supplies the number and suggests the country.
    // If there is no contact either, the phone becomes '-', which the validator rejects.
    const { countryCode = '', telephone = '' } = this.otpDetails() ?? {};
    const phoneCountry = countryOfCode(countryCode);
    return {
      billingCountry: this.countries().find(({ name }) => name === phoneCountry)?.value ?? '',
      billingPhone: `${countryCode}-${telephone}`,
      billingEmail: this.email(),
    };
  }
}
