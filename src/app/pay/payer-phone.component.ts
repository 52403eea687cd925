/*
 * Lets a payer enter a phone number as a country and a national number, and gives the form one
 * text such as +44-7700900318. `writeValue` takes such a text apart when the form sets it;
 * `selectCountry` and `type` put it together again and pass it on through `enter`. The country and
 * the typed text are kept apart, so either can change without the other being lost.
 */
import { Component, computed, model, signal } from '@angular/core';

import { COUNTRY_DATA } from '@app/core/countries/country.data';
import { BrioControl, provideControl } from '@brio/control';
import { BrioFieldComponent } from '@brio/field.component';
import { BrioIconComponent } from '@brio/icon.component';
import { codeOfCountry, countryOfCode, homeCountry } from './payer.country';

const digitsOf = (text: string) => text.replace(/\D/g, '');

/**
 * The phone number of a payer. The countries are in a native select, so nothing has to be loaded first. The value has the same
 * format as that of `v-telephone-input`.
 */
@Component({
  selector: 'v-payer-phone',
  imports: [BrioFieldComponent, BrioIconComponent],
  providers: [provideControl(() => PayerPhoneComponent)],
  host: { class: 'block' },
  template: `
    <br-field [control]="this">
      <div
        class="flex h-control items-center rounded-md border text-control has-[>input:focus]:outline-2 has-[>input:focus]:-outline-offset-1 has-[>input:focus]:outline-focus"
        [class]="frameClasses()"
      >
        <span
          class="relative ml-1 flex h-control-sm w-20 shrink-0 items-center justify-between rounded-md pr-1 pl-2 has-focus-visible:outline-2 has-focus-visible:outline-focus"
        >
          <span aria-hidden="true">{{ code() }}</span>
          <br-icon class="text-ink-soft" name="arrow_drop_down" />
          <select
            #list
            class="absolute inset-0 w-full cursor-pointer opacity-0"
            aria-label="Country code"
            autocomplete="tel-country-code"
            [disabled]="isDisabled()"
            (change)="selectCountry(list.value)"
          >
            @for (country of countries; track country.name) {
              <option [value]="country.name" [selected]="country.name === countryName()">
                {{ country.name }} ({{ country.code }})
              </option>
            }
          </select>
        </span>
        <input
          #field
          type="tel"
          autocomplete="tel-national"
          class="h-full w-full min-w-0 rounded-md bg-transparent pr-3 pl-2 outline-none disabled:cursor-not-allowed"
          [id]="id"
          [value]="fieldText()"
          [disabled]="isDisabled()"
          [attr.aria-describedby]="id + '-message'"
          [attr.aria-invalid]="hasError() || null"
          (input)="type(field.value)"
          (blur)="touched()"
        />
      </div>
    </br-field>
  `,
})
export class PayerPhoneComponent extends BrioControl<string> {
  readonly value = model('');

  protected readonly countries = COUNTRY_DATA.filter(({ isHidden }) => !isHidden);
  /**
   * Keeps the name, not the dial code, because several countries can share a code and the select
   * has to show the chosen one.
   */
  protected readonly countryName = signal(homeCountry());
  protected readonly code = computed(() => codeOfCountry(this.countryName()));
  /**
   * The text as typed, spaces included, so that `selectCountry` can build the value again.
   */
  private number = '';
  /** The text that the form has put into the field. What the payer types isn't written back. */
  protected readonly fieldText = signal('');

  override writeValue(value: string): void {
    super.writeValue(value);
    // A null or empty value gives no code and an empty number: the field is cleared and the
    // country stays.
    const [code, number = ''] = value?.split('-') ?? [];
    // An equal code changes nothing, so a payer who chose another country with +1 isn't moved to
    // the United States. An unknown code keeps the current country.
    if (code && code !== this.code()) this.countryName.set(countryOfCode(code) || this.countryName());
    this.number = number;
    this.fieldText.set(number);
  }

  protected selectCountry(name: string): void {
    this.countryName.set(name);
    this.type(this.number);
  }

  /** An international number includes its own dial code. */
  protected type(text: string): void {
    this.number = text;
    // Empty for a national number. Both +44 7700 900318 and 0044 7700 900318 become 447700900318.
    const internationalDigits = /^\s*(\+|00)/.test(text) ? digitsOf(text).replace(/^00/, '') : '';
    const dialCodes = [this.code(), ...this.countries.map(({ code }) => code)].map(digitsOf);
    // Of the dial codes that the number starts with, the longest wins, since a short code can be
    // the start of a longer one.
    const code =
      internationalDigits &&
      dialCodes.filter((dialCode) => internationalDigits.startsWith(dialCode)).sort((a, b) => b.length - a.length)[0];
    // 447700900318 with the code 44 becomes +44-7700900318, whichever country is selected. A
    // national 7700 900318 gets the code of the selected country.
    this.enter(code ? `+${code}-${internationalDigits.slice(code.length)}` : `${this.code()}-${digitsOf(text)}`);
  }
}
