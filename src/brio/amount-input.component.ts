import { Component, booleanAttribute, computed, effect, input, linkedSignal, model, untracked } from '@angular/core';
import type { ValidationErrors, Validator } from '@angular/forms';
import { MaskitoDirective } from '@maskito/angular';

import { amountMask, withCommas } from './amount-mask';
import { BrioControl, provideControl, provideValidator } from './control';
import { readFigure, writeFigure } from './figure';
import { BrioMessageComponent } from './message.component';
import { isNegative, plainAmount } from './plain-amount';

/**
 * The large field for an amount, with room for a currency selector: `<button currency>`.
 * Its value is a text with commas between the thousands: `12,500.00`. If the typed text is not an amount, or has more decimals
 * than the currency, it stays in the field with an error message, and the value is empty.
 */
@Component({
  selector: 'br-amount-input',
  imports: [BrioMessageComponent, MaskitoDirective],
  providers: [provideControl(() => BrioAmountInputComponent), provideValidator(() => BrioAmountInputComponent)],
  host: { class: 'block' },
  template: `
    <div
      #box
      class="flex items-end gap-4 rounded-lg border px-4 pt-3 pb-3.5 has-[>input:focus]:outline-2 has-[>input:focus]:-outline-offset-1 has-[>input:focus]:outline-focus"
      [class]="borderless() ? 'border-transparent' : frameClasses()"
    >
      <div class="shrink-0">
        <label class="block text-sm font-bold text-ink" [class.sr-only]="hideLabel()" [for]="inputId() || id">{{
          label()
        }}</label>
        <ng-content select="[currency]" />
      </div>
      <input
        #field
        inputmode="decimal"
        autocomplete="off"
        class="h-control w-full min-w-0 bg-transparent text-right text-2xl font-black max-sm:text-xl outline-none placeholder:text-ink-faint disabled:cursor-not-allowed"
        [attr.cdkFocusInitial]="initialFocus() ? '' : null"
        [class.text-error]="borderless() && hasError()"
        [id]="inputId() || id"
        [maskito]="mask()"
        [value]="text()"
        [disabled]="isDisabled()"
        [required]="required()"
        [placeholder]="placeholder() ?? (decimals() === 0 ? '0' : '0.00')"
        [attr.aria-describedby]="id + '-message'"
        [attr.aria-invalid]="hasError() || null"
        (input)="type(field.value)"
        (paste)="paste($event)"
        (blur)="leaveFor($event.relatedTarget, box)"
      />
    </div>
    <br-message [class]="borderless() && shownError() ? 'px-4 pb-2' : ''" [control]="this" />
  `,
})
export class BrioAmountInputComponent extends BrioControl<string> implements Validator {
  readonly value = model('');
  /** The currency's number of decimals, or "any" for a rate, which also has no commas. */
  readonly decimals = input.required<number | 'any'>();
  /** Hides the border, for a field inside a shared frame. */
  readonly borderless = input(false, { transform: booleanAttribute });
  readonly placeholder = input<string>();
  /** Replaces the generated id, for hosts that need to find the field. */
  readonly inputId = input('');
  /** Takes the focus when its panel opens. */
  readonly initialFocus = input(false, { transform: booleanAttribute });

  private readonly isRate = computed(() => this.decimals() === 'any');
  private readonly commaMask = amountMask();
  protected readonly mask = computed(() => (this.isRate() ? null : this.commaMask));
  /** The text in the field: the value, or what the user is typing. */
  protected readonly text = linkedSignal<string, string>({
    source: this.value,
    // The host may hand back the same amount in another format. The user's text then stays.
    computation: (value, previous) =>
      previous && this.isSameAmount(previous.value, value) ? previous.value : this.format(value),
  });
  /** Why a pasted text was rejected. Reset when the value changes or the user types. */
  private readonly pasteError = linkedSignal({ source: this.value, computation: () => '' });
  private readonly fault = computed(() => this.pasteError() || this.read(this.text()).fault);

  constructor() {
    super();
    // A change of currency can make the amount invalid, or valid again.
    effect(() => {
      const { value, fault } = this.read(this.text());
      const isValid = !fault && value !== null;
      untracked(() => isValid === !this.value() && this.text() && this.type(this.text()));
    });
  }

  override writeValue(value: string): void {
    super.writeValue(value);
    this.text.set(this.format(value));
  }

  validate(): ValidationErrors | null {
    return this.findErrors();
  }

  protected override findErrors(): ValidationErrors | null {
    return this.fault() ? { unreadable: this.fault() } : null;
  }

  /** An amount of 0 counts as empty. */
  protected override isEmpty(): boolean {
    return !Number(plainAmount(this.value()));
  }

  /** Going on to the currency selector doesn't count as leaving the field. */
  protected leaveFor(next: EventTarget | null, box: HTMLElement): void {
    if (!box.contains(next as Node | null)) this.touched();
  }

  /** Rejects a pasted text that isn't an amount, instead of keeping only its first digits. */
  protected paste(event: ClipboardEvent): void {
    const text = event.clipboardData?.getData('text').trim() ?? '';
    if (!readFigure(text, Infinity).fault || isNegative(text)) return;
    event.preventDefault();
    this.type('');
    this.pasteError.set(`“${text.slice(0, 40)}” is not an amount.`);
    // Makes the form validate again, now that there is an error message.
    this.notifyForm('');
    this.touched();
  }

  protected type(text: string): void {
    this.pasteError.set('');
    const { value, fault } = this.read(text);
    this.value.set(fault || value === null ? '' : this.isRate() ? writeFigure(value) : text);
    this.text.set(text);
    this.notifyForm(this.value());
  }

  private read(text: string): ReturnType<typeof readFigure> {
    const decimals = this.decimals();
    return readFigure(text, decimals === 'any' ? 'rate' : decimals);
  }

  private isSameAmount(text: string, value: string): boolean {
    const plain = plainAmount(`${value ?? ''}`);
    return !!plain && untracked(() => this.read(text).value) === Number(plain);
  }

  private format(value: string): string {
    const text = `${value ?? ''}`;
    return untracked(() => {
      const decimals = this.decimals();
      if (decimals === 'any') return plainAmount(text) ?? '';
      const formatted = withCommas(text, decimals);
      const [, cents] = formatted.split('.');
      return cents ? formatted + '0'.repeat(Math.max(0, decimals - cents.length)) : formatted;
    });
  }
}
