/*
 * Keeps a telephone number as one text and derives the rest from it: `dialCode` and `number` are
 * cut out of `value`, and `selectedCountry` follows them. Edits go the other way: typing, pasting
 * or choosing a country ends in `enterNumber`, which joins code and number again. An effect then
 * writes the grouped number to the field. A number typed with its dial code is also held as raw
 * text until it is finished. Grouping and removal of the leading 0 need a module that loads later;
 * until then, digits are accepted ungrouped.
 */
import { Component, ElementRef, computed, effect, input, linkedSignal, model, signal, viewChild } from '@angular/core';
import type { ValidationErrors } from '@angular/forms';
import { MaskitoDirective } from '@maskito/angular';
import { MaskitoOptions, maskitoTransform } from '@maskito/core';

import { lazy } from './lazy';
import { BrioControl, provideControl } from './control';
import { BrioFieldComponent } from './field.component';
import { BrioSelectComponent } from './select.component';

/** A country's name and its dial code with the plus sign. */
export interface BrioCountry {
  name: string;
  /**
   * The plus sign is required: the dial code is recognised by it in `value`, and `withoutTrunk`
   * cuts off the first character.
   */
  code: string;
  /** Another name, which is searched but not shown. */
  alias?: string;
}

const digitsOnly: MaskitoOptions = { mask: /^\+?[\d ]*$/ };

function digitsOf(text: string): string {
  return text.replace(/\D/g, '');
}

/** A telephone number. Its value is one text: the dial code, a hyphen and the national number, `+44-7700900123`. */
@Component({
  selector: 'br-telephone',
  imports: [BrioFieldComponent, BrioSelectComponent, MaskitoDirective],
  providers: [provideControl(() => BrioTelephoneComponent)],
  host: { class: 'block' },
  template: `
    <br-field [control]="this">
      <ng-content select="[labelSide]" ngProjectAs="[labelSide]" />
      <div
        class="flex h-control items-center rounded-md border text-control has-[>input:focus]:outline-2 has-[>input:focus]:-outline-offset-1 has-[>input:focus]:outline-focus"
        [class]="frameClasses()"
        (focusout)="leaveField($event)"
      >
        <br-select
          borderless
          hideLabel
          searchable
          class="ml-2 w-20 shrink-0"
          label="Country code"
          [placeholder]="dialCode() || 'Code'"
          [options]="options()"
          [disabled]="isDisabled()"
          [compareWith]="isSameCountry"
          [value]="selectedCountry()"
          (valueChange)="selectCountry($event)"
        >
          <ng-template #chosen let-option>{{ option.detail }}</ng-template>
        </br-select>
        <input
          #field
          type="tel"
          autocomplete="tel-national"
          class="h-full w-full min-w-0 rounded-md bg-transparent pr-3 pl-2 outline-none placeholder:text-ink-faint disabled:cursor-not-allowed"
          [id]="id"
          [maskito]="mask()"
          [disabled]="isDisabled()"
          [required]="required()"
          [placeholder]="placeholder()"
          [attr.aria-describedby]="id + '-message'"
          [attr.aria-invalid]="hasError() || null"
          (focus)="loadFormat()"
          (input)="type(field.value)"
          (change)="finishTyping()"
          (keydown.enter)="finishTyping()"
          (paste)="paste($event)"
        />
      </div>
    </br-field>
  `,
})
export class BrioTelephoneComponent extends BrioControl<string> {
  readonly value = model('');
  readonly countries = input.required<readonly BrioCountry[]>();
  /** The name of the country to start with. An existing number keeps its own. */
  readonly country = input<string>();
  readonly placeholder = input('');

  protected readonly options = computed(() =>
    this.countries().map((country) => ({ ...country, detail: country.code, value: country })),
  );
  /**
   * Compares by content, so a selection still matches after the host passes a new array. The code
   * alone isn't enough, as countries can share one.
   */
  protected readonly isSameCountry = (a: BrioCountry, b: BrioCountry) => a.name === b.name && a.code === b.code;
  protected readonly mask = computed(
    () => this.formatModule()?.telephoneMask(this.selectedCountry()?.code ?? '') ?? digitsOnly,
  );
  /**
   * The hyphen marks the end of the code: `+44-7911123456` gives `+44`, and a text without a
   * hyphen gives an empty code.
   */
  protected readonly dialCode = computed(() => this.value()?.match(/^\+[\d ]+(?=-)/)?.[0] ?? '');
  private readonly number = computed(() =>
    this.dialCode() ? digitsOf(this.value().slice(this.dialCode().length)) : '',
  );
  /** A number typed with its dial code. It stays as typed until the user leaves the field, so that it can be corrected. */
  private readonly typedWithCode = linkedSignal({ source: this.value, computation: () => '' });
  /** Country-specific number formats. They need a lot of code, which is loaded after the field. */
  private readonly formatModule = signal<typeof import('./telephone-format') | undefined>(undefined);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  /** Several countries share a dial code, so the selected one is kept as long as the code is the same. */
  protected readonly selectedCountry = linkedSignal<
    { countries: readonly BrioCountry[]; name?: string; code: string; number: string },
    BrioCountry | undefined
  >({
    source: computed(() => ({
      countries: this.countries(),
      name: this.country(),
      code: this.dialCode(),
      number: this.number(),
    })),
    // A changed default country counts only while there is no number. Without a code, the
    // selection stays, so clearing the field doesn't reset it. With a code, the previous country
    // wins if it matches: `+1` keeps the United States even if Canada is listed first. An unlisted
    // code selects nothing.
    computation: ({ countries, name, code, number }, previous) => {
      const defaultCountry = name ? countries.find((country) => country.name === name) : countries[0];
      if (previous && previous.source.name !== name && !number) return defaultCountry;
      if (!code) return previous?.value ?? defaultCountry;
      return previous?.value?.code === code ? previous.value : countries.find((country) => country.code === code);
    },
  });

  constructor() {
    super();
    this.loadFormat();
    effect(() => {
      const field = this.field().nativeElement;
      const text = this.typedWithCode() || maskitoTransform(this.number(), this.mask());
      // While the user is typing, the field already has the same digits and is left alone, so that
      // the caret doesn't jump. Without focus, it is always rewritten, which applies the grouping.
      if (digitsOf(field.value) !== digitsOf(text) || field !== document.activeElement) field.value = text;
    });
  }

  protected override findErrors(): ValidationErrors | null {
    const isUnknown = this.typedWithCode() && !this.readInternational(this.typedWithCode())?.country;
    return isUnknown ? { unreadable: 'No country has this dial code.' } : null;
  }

  /** Called again on focus, in case the first attempt failed. */
  protected loadFormat(): void {
    if (!this.formatModule()) void lazy(import('./telephone-format')).then((module) => this.formatModule.set(module));
  }

  protected selectCountry(country: BrioCountry): void {
    // Has to come first, as `enterNumber` takes the dial code from the selected country.
    this.selectedCountry.set(country);
    this.enterNumber(this.number());
  }

  /**
   * With France listed, `+33612345678` selects it and enters `+33-612345678`, while the field
   * keeps the typed text. Without a dial code, a change of spaces alone enters nothing.
   */
  protected type(text: string): void {
    const international = this.readInternational(text);
    if (international?.country) this.selectedCountry.set(international.country);
    const number = international ? international.number : digitsOf(text);
    if (international || number !== this.number()) this.enterNumber(number);
    // Has to come after `enterNumber`: a new `value` resets this signal, so text set earlier would
    // be lost.
    this.typedWithCode.set(international ? text : '');
  }

  protected paste(event: ClipboardEvent): void {
    const text = event.clipboardData?.getData('text') ?? '';
    // Other text is left to the browser, which inserts it and triggers `input` as usual.
    if (!this.readInternational(text)?.country) return;
    event.preventDefault();
    this.type(text);
    this.finishTyping();
  }

  protected leaveField(event: FocusEvent): void {
    this.finishTyping();
    this.leave(event);
  }

  protected finishTyping(): void {
    // With an unknown dial code, the raw text stays in the field to be corrected.
    if (this.findErrors()) return;
    this.typedWithCode.set('');
    // Turns `02079460958` into `2079460958` for `+44`. Until the format module has loaded, the
    // number stays as it is.
    const number =
      this.formatModule()?.withoutTrunk(this.selectedCountry()?.code ?? '', this.number()) ?? this.number();
    if (number !== this.number()) this.enterNumber(number);
  }

  /** Splits a number with a dial code into its country, if one matches, and the national number. */
  private readInternational(text: string): { country?: BrioCountry; number: string } | undefined {
    if (!/^\s*(\+|00)/.test(text)) return undefined;
    // `(0)` has to go before the other characters do, or its 0 would end up in the number: `0044
    // (0)7911 123456` becomes `447911123456`.
    const digits = digitsOf(text.replace('(0)', '')).replace(/^00/, '');
    // The longest matching code wins. Sorting keeps the order of equal lengths, so the selected
    // country, put first, beats others with the same code.
    const country = [this.selectedCountry(), ...this.countries()]
      .filter((country) => country && digits.startsWith(digitsOf(country.code)))
      .sort((a, b) => b!.code.length - a!.code.length)[0];
    return { country, number: country ? digits.slice(digitsOf(country.code).length) : '' };
  }

  private enterNumber(number: string): void {
    // Without a selected country, the code already in the value is kept, such as an unlisted `+7`.
    this.enter(`${this.selectedCountry()?.code ?? this.dialCode()}-${number}`);
  }
}
