import { Component, booleanAttribute, input, model, viewChild } from '@angular/core';

import { BrioControl, provideControl } from '@brio/control';
import { BrioTelephoneComponent } from '@brio/telephone.component';
import { COUNTRY_DATA } from '@app/core/countries/country.data';
import { countryOption } from '@app/core/countries/country.names';

const countries = COUNTRY_DATA.filter(({ isHidden }) => !isHidden).map(({ name, code }) => ({
  ...countryOption(name, name),
  code,
}));

/** A telephone number with a choice of dial codes. Its value is the dial code, a hyphen and the national number. */
@Component({
  selector: 'v-telephone-input',
  imports: [BrioTelephoneComponent],
  providers: [provideControl(() => TelephoneInputComponent)],
  host: { class: 'block', '(focusout)': 'leave($event)' },
  template: `
    <br-telephone
      [label]="label()"
      [hint]="hint()"
      [error]="shownError()"
      [state]="hasError() ? 'ERROR' : 'DEFAULT'"
      [placeholder]="placeholder()"
      [required]="required()"
      [disabled]="isDisabled()"
      [countries]="countries"
      [country]="country() || 'United Kingdom'"
      [value]="value()"
      (valueChange)="enter($event)"
    />
  `,
})
export class TelephoneInputComponent extends BrioControl<string> {
  readonly value = model('');
  override readonly required = input(true, { transform: booleanAttribute });
  readonly placeholder = input('Enter phone number');
  /** The name of the country whose dial code is selected. */
  readonly country = input<string>();

  protected readonly countries = countries;
  private readonly field = viewChild.required(BrioTelephoneComponent);

  /** Focuses the number, not the dial code before it. */
  override focus(): void {
    this.field().focus();
  }

  /** Ignores anything but a dial code and a number, so a reset doesn't clear the field. */
  override writeValue(value: string | null): void {
    if (value?.split('-').length === 2) this.value.set(value);
  }
}
