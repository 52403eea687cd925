import {
  Component,
  ElementRef,
  booleanAttribute,
  computed,
  effect,
  input,
  linkedSignal,
  model,
  output,
  viewChildren,
} from '@angular/core';
import type { ValidationErrors, Validator } from '@angular/forms';

import { BrioControl, provideControl, provideValidator } from './control';
import { BrioFieldComponent } from './field.component';

/** A one-time code, with a box for each digit. The focus moves on by itself, and a code can be pasted into any box. */
@Component({
  selector: 'br-otp-input',
  imports: [BrioFieldComponent],
  providers: [provideControl(() => BrioOtpInputComponent), provideValidator(() => BrioOtpInputComponent)],
  host: { class: 'block' },
  template: `
    <br-field [control]="this">
      <ng-content select="[labelSide]" ngProjectAs="[labelSide]" />
      <div
        role="group"
        class="flex gap-2"
        [attr.aria-labelledby]="id + '-label'"
        [attr.aria-describedby]="id + '-message'"
        (paste)="paste($event)"
        (focusout)="leave($event)"
      >
        @for (_ of digits(); track $index) {
          <input
            #box
            class="h-control-lg w-11 min-w-0 rounded-md border text-center text-xl font-black focus:outline-2 focus:-outline-offset-1 focus:outline-focus"
            [class]="frameClasses()"
            [id]="$first ? id : id + '-' + $index"
            [disabled]="isDisabled()"
            [attr.inputmode]="letters() ? 'text' : 'numeric'"
            [attr.autocomplete]="$first ? 'one-time-code' : 'off'"
            [attr.aria-label]="'Digit ' + ($index + 1)"
            [attr.aria-invalid]="hasError() || null"
            (focus)="box.select()"
            (input)="type($index, $event)"
            (keydown)="handleKey($index, $event)"
            (keyup)="handleKeyUp($index)"
          />
        }
      </div>
    </br-field>
  `,
})
export class BrioOtpInputComponent extends BrioControl<string> implements Validator {
  readonly value = model('');
  readonly length = input(6);
  /** Accepts any characters, not just digits. */
  readonly letters = input(false, { transform: booleanAttribute });
  /** Reports the code when the last box is filled, so that overwriting a code isn't interrupted earlier. */
  readonly onComplete = output<string>();

  /** The content of each box. A box cleared in the middle stays empty, which the value alone couldn't express. */
  protected readonly digits = linkedSignal<string, string[]>({
    source: computed(() => this.value() ?? ''),
    computation: (value, previous) =>
      previous?.value.join('') === value
        ? previous.value
        : Array.from({ length: this.length() }, (_, index) => value[index] ?? ''),
  });
  /** The index of the empty box in which a key without a name is being pressed, or -1. */
  private unnamedKeyBox = -1;
  private readonly boxes = viewChildren<ElementRef<HTMLInputElement>>('box');

  constructor() {
    super();
    // A code can be typed and rejected between two renders, which a binding wouldn't notice.
    effect(() => this.boxes().forEach(({ nativeElement: box }, index) => (box.value = this.digits()[index])));
  }

  validate(): ValidationErrors | null {
    return this.findErrors();
  }

  protected override findErrors(): ValidationErrors | null {
    const count = this.length();
    const isIncomplete = this.value() && this.value().length < count;
    const expected = `${count === 6 ? 'six' : count} ${this.letters() ? 'characters' : 'digits'}`;
    return isIncomplete ? { incomplete: `Enter all ${expected}.` } : null;
  }

  protected type(index: number, event: Event): void {
    this.unnamedKeyBox = -1;
    const box = event.target as HTMLInputElement;
    // Autofill from a message replaces the whole text, and has no `data`.
    const typed = this.charactersOf((event as InputEvent).data ?? box.value);
    if (typed || !box.value) this.enterDigits(index, typed);
    box.value = this.digits()[index];
  }

  protected paste(event: ClipboardEvent): void {
    event.preventDefault();
    const code = this.charactersOf(event.clipboardData?.getData('text') ?? '');
    const index = this.boxes().findIndex((box) => box.nativeElement === event.target);
    if (code) this.enterDigits(index, code);
  }

  protected handleKey(index: number, event: KeyboardEvent): void {
    const isEmpty = !this.digits()[index];
    this.unnamedKeyBox = event.key === 'Unidentified' && isEmpty ? index : -1;
    const step = { ArrowLeft: -1, ArrowRight: 1, Backspace: isEmpty ? -1 : 0 }[event.key];
    if (!step) return;
    event.preventDefault();
    if (event.key === 'Backspace') this.deleteDigit(index - 1);
    else this.focusBox(index + step);
  }

  /** Phone keyboards don't name their keys. A key that enters nothing into an empty box is Backspace. */
  protected handleKeyUp(index: number): void {
    if (this.unnamedKeyBox === index) this.deleteDigit(index - 1);
    this.unnamedKeyBox = -1;
  }

  private deleteDigit(index: number): void {
    if (index < 0) return;
    this.fill(index, '');
    this.focusBox(index);
  }

  /** A complete code replaces everything, whichever box it is entered into. */
  private enterDigits(index: number, typed: string): void {
    this.fill(typed.length < this.length() ? index : 0, typed);
  }

  /** Fills the boxes from `index` on, or clears that one box. */
  private fill(index: number, typed: string): void {
    const digits = [...this.digits()];
    digits.splice(index, typed.length || 1, ...(typed || ['']));
    this.digits.set(digits.slice(0, this.length()));
    const code = this.digits().join('');
    this.enter(code);
    const next = index + typed.length;
    if (typed) this.focusBox(Math.min(next, this.length() - 1));
    if (next >= this.length() && code.length === this.length()) this.onComplete.emit(code);
  }

  private focusBox(index: number): void {
    this.boxes()[index]?.nativeElement.focus();
  }

  /** In a whole message, only the digits are the code. */
  private charactersOf(text: string): string {
    const digits = text.replace(/\D/g, '');
    return this.letters() && digits.length !== this.length() ? text.replace(/\s/g, '') : digits;
  }
}
