/*
 * Collects the details of a business and its contact person, and starts a registration with them.
 * A zod schema validates the whole form at once, and signals derived from the form's value drive
 * the country-dependent label, the telephone input and the domain check. Submitting first turns
 * away countries with a high risk score, then reports the first problem or an unpassed captcha,
 * and only then calls the back end. On success the router moves to the page of the returned id; on
 * failure the reason is shown and the captcha starts again.
 */
import { Component, ElementRef, computed, inject, output, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { Router, RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { object, string } from 'zod';

import { FormErrorComponent } from '@app/core/forms/form-error.component';
import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import { COUNTRY_DATA } from '@app/core/countries/country.data';
import { countryOption } from '@app/core/countries/country.names';
import { originSourceOptions } from '@app/domain/onboarding/onboarding.data';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { reasonOf } from '@app/core/requests/failure';
import { FormHandler } from '@app/core/forms/form.handler';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BlockedDomainComponent } from './blocked-domain.component';
import { CaptchaComponent } from './captcha.component';
import { email, telephone, text } from './registration.rules';

/**
 * Hidden countries are left out of the select and of the risk check in onSubmit alike, since both
 * read this list.
 */
const countries = COUNTRY_DATA.filter(({ isHidden }) => !isHidden);
const optionsOf = (names: readonly string[]) => names.map((name) => ({ name, value: name }));

/** Nigerian companies are identified by the number of the Corporate Affairs Commission (CAC). */
const needsCAC = (country: string) => /nigeria/i.test(country);

/**
 * The number may stay empty unless needsCAC matches the country: Ghana with no number passes,
 * Nigeria with none fails, and path assigns that failure to the number's field. moreInfo is
 * nullable because the form starts it at null; refine then rejects null with the message meant for
 * users instead of a type error.
 */
const rules = object({
  firstName: text('First Name'),
  lastName: text('Last Name'),
  country: text('Country'),
  companyName: text('Company Name'),
  companyNumber: string(),
  companyEmail: email('Company Email'),
  companyTelephone: telephone(),
  moreInfo: string().nullable().refine(Boolean, 'Please let us know where you heard about Lumra'),
}).refine(({ country, companyNumber }) => companyNumber || !needsCAC(country), {
  path: ['companyNumber'],
  message: 'CAC Number is required',
});

/** The first view of a registration: the business, and the person registering it. */
@Component({
  selector: 'v-registration',
  imports: [
    BlockedDomainComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioSelectComponent,
    CaptchaComponent,
    FormErrorComponent,
    ReactiveFormsModule,
    RouterLink,
    TelephoneInputComponent,
  ],
  host: { class: 'block' },
  template: `
    <form #formContainer class="flex scroll-mt-8 flex-col gap-5" [formGroup]="form" (ngSubmit)="onSubmit()">
      <div class="grid grid-cols-2 gap-4">
        <br-input label="First name" formControlName="firstName" autocomplete="given-name" required />
        <br-input label="Last name" formControlName="lastName" autocomplete="family-name" required />
      </div>
      <br-select label="Country of the company" formControlName="country" required [options]="countries" />
      <br-input label="Company name" formControlName="companyName" autocomplete="organization" required />
      <br-input
        formControlName="companyNumber"
        [label]="needsCAC() ? 'CAC number' : 'Company number'"
        [optional]="!needsCAC()"
        [required]="needsCAC()"
      />
      <br-input label="Company email" type="email" formControlName="companyEmail" autocomplete="email" required />
      <app-blocked-domain #domain [address]="email()" />
      <v-telephone-input label="Company telephone" formControlName="companyTelephone" [country]="country()" />
      <br-select
        label="Where did you hear about Lumra?"
        placeholder="Choose one"
        formControlName="moreInfo"
        required
        [options]="sources"
        [searchable]="false"
      />
      @if (showHcaptcha()) {
        <app-captcha service="hcaptcha" [(token)]="hcaptcha" />
      }
      <app-form-error [message]="formError()" />
      <br-button
        label="Continue"
        type="submit"
        size="lg"
        class="w-full"
        [busy]="busy()"
        [disabled]="domain.blocked()"
      />
      <p class="text-ink-soft">Already registered? <a routerLink="/auth/login" class="br-link">Sign in</a></p>
    </form>
  `,
})
export class RegistrationComponent {
  readonly onSwitchPage = output<'user-ineligible'>();

  /**
   * The schema validates the group, not single controls, so onSubmit reads the problems from
   * form.errors. The initial country has to be a name in the country data, or the risk check would
   * not find it, and the telephone starts with dial code and hyphen, as its rule expects.
   */
  protected readonly form = new FormGroup(
    FormHandler.formControls({
      firstName: '',
      lastName: '',
      country: 'United Kingdom',
      companyNumber: '',
      moreInfo: null as string | null,
      companyName: '',
      companyEmail: '',
      companyTelephone: '+44-',
    }),
    FormHandler.validate(rules),
  );
  protected readonly countries = countries.map(({ name }) => countryOption(name, name));
  protected readonly sources = optionsOf(originSourceOptions);
  protected readonly formError = signal('');
  /** The token of the passed challenge. */
  protected readonly hcaptcha = signal<string | null>(null);
  protected readonly showHcaptcha = signal(true);

  private readonly session = inject(AuthenticatorService);
  private readonly router = inject(Router);
  private readonly hasLeftPage = watchPageLeave();
  private readonly formContainer = viewChild.required<ElementRef<HTMLElement>>('formContainer');
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  /**
   * valueChanges emits nothing until the first change, so the initial value is given separately.
   * Its type is partial, because disabled controls drop out, hence the empty fallbacks below.
   */
  private readonly value = toSignal(this.form.valueChanges, { initialValue: this.form.value });
  protected readonly country = computed(() => this.value().country ?? '');
  protected readonly email = computed(() => this.value().companyEmail ?? '');
  /**
   * Calls the function that the schema uses too, so the label and the required mark agree with
   * what the validation demands.
   */
  protected readonly needsCAC = computed(() => needsCAC(this.country()));

  protected onSubmit(): void {
    const country = countries.find(({ name }) => name === this.country());
    // The country is judged before the form's problems are looked at, so an ineligible business
    // needn't complete the form, and nothing is sent. A score of 600 already counts; 599 goes on
    // to the next checks.
    if (country && country.riskScore >= 600) return this.onSwitchPage.emit('user-ineligible');
    const [problem] = Object.values(this.form.errors ?? {});
    // A form problem takes precedence over a missing captcha, and an empty message clears the one
    // from the last attempt.
    this.formError.set(problem ?? (this.hcaptcha() === null ? 'Please confirm that you are not a robot.' : ''));
    if (problem) return this.scrollToError();
    if (this.formError()) return;
    void this.action.run(() => this.register());
  }

  private async register(): Promise<void> {
    const payload = { ...this.form.getRawValue(), hcaptcha: this.hcaptcha() };
    try {
      const { id } = await firstValueFrom(this.session.validateEmail(payload));
      // The request goes on if the page is left, so a late answer must not pull the user back into
      // the registration.
      if (!this.hasLeftPage()) await this.router.navigate(['/', 'auth', 'register', id]);
    } catch (failure) {
      this.formError.set(reasonOf(failure));
      this.resetCaptcha();
    }
  }

  private scrollToError(): void {
    this.formContainer().nativeElement.scrollIntoView({ behavior: 'smooth', block: 'start', inline: 'nearest' });
  }

  /** A challenge is valid for one submission. */
  private resetCaptcha(): void {
    this.hcaptcha.set(null);
    // Removing the challenge and showing it again later creates a new component. Both changes in
    // one go would leave the value at true when the template is next checked, and the used
    // challenge would stay.
    this.showHcaptcha.set(false);
    setTimeout(() => this.showHcaptcha.set(true), 100);
  }
}
