/*
 * Collects the details of a company and its first user in a dialog and saves both in one request.
 * The chosen country decides whether the company number is required, and the typed password feeds
 * the checklist below its field. A submit goes through `saving`, then marks the panel as done,
 * tells the opener to refresh and closes the dialog. After a failure the dialog stays open with
 * the values as typed.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, inject, output, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { ChecklistComponent } from '@app/core/forms/checklist.component';
import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { CustomFormValidators } from '@app/core/forms/custom.form.validators';
import { FormUtils } from '@app/core/forms/form.utils';
import { notBlank } from '@app/core/forms/not.blank';
import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';

const { minLength, maxLength } = Validators;
/**
 * Compared with the value of the country control, so an entry has to be spelled exactly as the
 * country selector gives it.
 */
const requiredCompanyNumberForCountries = ['Nigeria'];

/**
 * The keys match the names of the form controls, which lets `errorOf` use one name to find both
 * the control and its label.
 */
const formLabels = {
  companyName: 'Company name',
  country: 'Country',
  firstName: 'First name',
  lastName: 'Last name',
  phoneNumber: 'Phone number',
  email: 'Email',
  password: 'Password',
  companyNumber: 'Company number',
};
type Field = keyof typeof formLabels;

/**
 * Makes a text control that starts as an empty string and returns to it on reset, so its value is
 * never null. The parameter type is borrowed from `Validators.compose`, which allows null entries,
 * and the filter drops those.
 */
const textControl = (...validators: Parameters<typeof Validators.compose>[0] & object) =>
  new FormControl('', { nonNullable: true, validators: validators.filter((validator) => !!validator) });

/** Creates a client company with its first user. */
@Component({
  selector: 'app-add-client-users-modal',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    ChecklistComponent,
    CountrySelectorComponent,
    ReactiveFormsModule,
    TelephoneInputComponent,
  ],
  template: `
    <form [formGroup]="addApplicantForm" (ngSubmit)="onSubmit()">
      <br-panel heading="Add applicant" [busy]="saving.busy()" [done]="isDone()">
        <h3 class="font-bold">Company</h3>
        <br-input
          required
          formControlName="companyName"
          [label]="labels.companyName"
          [error]="errorOf('companyName')"
        />
        <v-country-selector required formControlName="country" [label]="labels.country" [error]="errorOf('country')" />
        <br-input
          formControlName="companyNumber"
          [label]="labels.companyNumber"
          [optional]="!needsCompanyNumber()"
          [required]="needsCompanyNumber()"
          [error]="errorOf('companyNumber')"
        />
        <h3 class="mt-2 font-bold">First user</h3>
        <div class="grid gap-5 sm:grid-cols-2">
          <br-input required formControlName="firstName" [label]="labels.firstName" [error]="errorOf('firstName')" />
          <br-input required formControlName="lastName" [label]="labels.lastName" [error]="errorOf('lastName')" />
        </div>
        <v-telephone-input
          formControlName="phoneNumber"
          [label]="labels.phoneNumber"
          [country]="country()"
          [error]="errorOf('phoneNumber')"
        />
        <br-input
          required
          type="email"
          autocomplete="off"
          formControlName="email"
          [label]="labels.email"
          [error]="errorOf('email')"
        />
        <div>
          <br-input
            required
            type="password"
            autocomplete="new-password"
            formControlName="password"
            [label]="labels.password"
            [error]="errorOf('password')"
          />
          <app-checklist class="mt-3" [checks]="passwordValidity(password())" />
        </div>
        <ng-container panelFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="closeModal()" />
          <br-button type="submit" label="Add applicant" [busy]="saving.busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class AddClientUsersModalComponent {
  /**
   * Emits `true` after a successful save, and nothing when the dialog is cancelled.
   */
  readonly refreshApplicants = output<boolean>();

  /**
   * The company number starts without `notBlank`, which fits the default country. `minLength`
   * accepts an empty value, so the field may stay empty, but a single character is an error.
   */
  readonly addApplicantForm = FormUtils.createTypedFormGroup({
    companyName: textControl(notBlank, minLength(2), maxLength(255)),
    country: new FormControl('United Kingdom', { nonNullable: true, validators: notBlank }),
    firstName: textControl(notBlank, minLength(2), maxLength(255)),
    lastName: textControl(notBlank, minLength(2)),
    phoneNumber: textControl(notBlank, CustomFormValidators.validatePhone),
    email: textControl(notBlank, CustomFormValidators.validateEmail),
    password: textControl(notBlank, CustomFormValidators.validatePassword),
    companyNumber: textControl(minLength(2), maxLength(255)),
  });

  private readonly admin = inject(AdminService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panel = inject(DialogRef);
  /**
   * Asked after the save whether the dialog still exists.
   */
  private readonly destroyRef = inject(DestroyRef);
  protected readonly saving = onceOnly();
  protected readonly isDone = signal(false);
  /**
   * Mirrors whether `notBlank` is on the company number, so the template marks the field as
   * required or optional in step with its validation.
   */
  protected readonly needsCompanyNumber = signal(false);
  /**
   * Templates can reach class members but not constants of the module.
   */
  protected readonly labels = formLabels;

  private readonly controls = this.addApplicantForm.controls;
  /**
   * `valueChanges` doesn't emit the value a control starts with, so the initial value repeats the
   * default of the form above. Change the two together, or the telephone field starts with a
   * different country from the one selected.
   */
  protected readonly country = toSignal(this.controls.country.valueChanges, { initialValue: 'United Kingdom' });
  /**
   * Gives the checklist the password as it is typed, starting from the empty default.
   */
  protected readonly password = toSignal(this.controls.password.valueChanges, { initialValue: '' });

  constructor() {
    const { country, companyNumber } = this.controls;
    // `takeUntilDestroyed()` without an argument needs an injection context, so this subscription
    // is made in the constructor.
    country.valueChanges.pipe(takeUntilDestroyed()).subscribe((name) => {
      this.needsCompanyNumber.set(requiredCompanyNumberForCountries.includes(name));
      // Validators are added and removed by reference, so both calls must pass the same `notBlank`
      // function. Adding it twice has no effect, so switching between countries that need the
      // number doesn't stack it up.
      if (this.needsCompanyNumber()) companyNumber.addValidators(notBlank);
      else companyNumber.removeValidators(notBlank);
      // Changing validators doesn't check the value again by itself. Without this call, choosing
      // Nigeria with an empty company number would leave the form valid until that field was next
      // edited.
      companyNumber.updateValueAndValidity();
    });
  }

  /**
   * Turns an empty message into null, so the field gets either a real message or no error at all.
   */
  protected errorOf(name: Field): string | null {
    return FormUtils.getErrorMessage(this.controls[name], formLabels[name]) || null;
  }

  /**
   * The key of each condition is the text shown in the checklist, and its regex decides whether
   * the line is ticked. An empty password is tested like any other.
   */
  protected passwordValidity(password: string): { text: string; met: boolean }[] {
    return Object.entries(CustomFormValidators.PASSWORD_CONDITIONS).map(([text, { regex }]) => ({
      text,
      met: regex.test(password),
    }));
  }

  async onSubmit(): Promise<void> {
    // Enter submits the form as well as the button, so validity is checked here before anything is
    // sent.
    if (this.addApplicantForm.invalid) return;
    const { phoneNumber, ...values } = this.addApplicantForm.getRawValue();
    // The telephone value holds the country code and the number, joined by a hyphen: "44-1234567"
    // becomes `countryCode` "44" and `telephone` "1234567".
    const [countryCode, telephone] = phoneNumber.split('-');
    const { country, companyName, firstName, lastName, email, password, companyNumber } = values;
    // `companyNumber` is left out here and added when the request is built.
    const details = { country, companyName, firstName, lastName, email, password };
    this.loader.setBusy();
    try {
      // The email identifies the attempt, so changing another field and submitting again still
      // counts as the same action.
      await this.saving.run({
        actionKey: ['add an applicant', email],
        // `firstValueFrom` turns the observable into a promise, so a failed request rejects and
        // ends up in the `catch` below. The response itself isn't used, so an empty object stands
        // in for it.
        send: async () => {
          await firstValueFrom(this.admin.saveClientUser({ ...details, companyNumber, countryCode, telephone }));
          return {};
        },
        // Searches the users for the same email. `query` is spread last, so its keys win over any
        // of the same name in `page`.
        existing: () => {
          const query = { searchQuery: email, label: 'all-users', listAll: false };
          return fetchAllRows((page) => this.admin.getUsers({ ...page, ...query }));
        },
        sent: { profile: { email, firstName, lastName } },
        message: 'The applicant was added.',
      });
      this.isDone.set(true);
      // Emitting from an output of a destroyed component throws. If the dialog went away during
      // the save, that error would land in the `catch` and show a warning although the applicant
      // was added.
      if (!this.destroyRef.destroyed) this.refreshApplicants.emit(true);
      this.closeModal();
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    } finally {
      // Runs after success and failure alike, so each `setBusy` is matched by one `unsetBusy`.
      this.loader.unsetBusy();
    }
  }

  /**
   * Closes without a result. Whoever opened the dialog learns of a new applicant through
   * `refreshApplicants`.
   */
  closeModal(): void {
    this.panel.close();
  }
}
