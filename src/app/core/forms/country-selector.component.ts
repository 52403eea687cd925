/*
 * Wraps the select in a form control whose options are the names of all countries that aren't
 * hidden. The host's country name and the user's choice meet in one writable signal, from which
 * the select gets its selection. A choice is first announced to the host and then entered into the
 * control.
 */
import { Component, computed, input, linkedSignal, output } from '@angular/core';

import { BrioControl, provideControl } from '@brio/control';
import { BrioSelectComponent } from '@brio/select.component';
import { COUNTRY_DATA } from '@app/core/countries/country.data';
import { countryOption } from '@app/core/countries/country.names';

/**
 * Built once, when the module loads. The set drops repeated names and also serves as the look-up
 * for selectedCountry.
 */
const names = new Set(COUNTRY_DATA.filter(({ isHidden }) => !isHidden).map(({ name }) => name));
const countries = [...names].map((name) => countryOption(name, name));

/** A country picker. Its value is the country's name. */
@Component({
  selector: 'v-country-selector',
  imports: [BrioSelectComponent],
  providers: [provideControl(() => CountrySelectorComponent)],
  host: { class: 'block', '(focusout)': 'leave($event)' },
  template: `
    <br-select
      [label]="label()"
      [hint]="hint()"
      [error]="shownError()"
      [state]="hasError() ? 'ERROR' : 'DEFAULT'"
      [placeholder]="placeholder()"
      [required]="required()"
      [disabled]="isDisabled()"
      [options]="countries"
      [value]="selectedCountry()"
      (valueChange)="selectCountry($event)"
    />
  `,
})
export class CountrySelectorComponent extends BrioControl<string> {
  readonly countryName = input('United Kingdom');
  readonly placeholder = input('Select a Country');
  readonly onCountrySelected = output<string>();

  /** Set by the host, the form or the user. An empty name from the host changes nothing. */
  readonly value = linkedSignal<string, string>({
    source: this.countryName,
    // After "France", an empty name keeps "France". Without an earlier value, it gives an empty
    // text.
    computation: (name, previous) => name || previous?.value || '',
  });
  /**
   * A name that isn't among the options shows as no selection, while the value itself keeps it.
   */
  protected readonly selectedCountry = computed(() => (names.has(this.value()) ? this.value() : null));
  protected readonly countries = countries;

  protected selectCountry(name: string): void {
    this.onCountrySelected.emit(name);
    this.enter(name);
  }
}
