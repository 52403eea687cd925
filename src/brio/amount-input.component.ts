import { Component, booleanAttribute, computed, input, model } from '@angular/core';
import { MaskitoDirective } from '@maskito/angular';
import { maskitoTransform } from '@maskito/core';

import { amountMask } from './amount-mask';
import { BrioControl, provideControl } from './control';
import { BrioMessageComponent } from './message.component';

/**
 * The large field for an amount, with room for the choice of its currency: `<button currency>`.
 * Its value is the text as it stands there, with commas between thousands: `12,500.00`.
 */
@Component({
  selector: 'br-amount-input',
  imports: [BrioMessageComponent, MaskitoDirective],
  providers: [provideControl(() => BrioAmountInputComponent)],
  host: { class: 'block' },
  template: `
    <div
      class="flex items-end gap-4 rounded-lg border px-4 pt-3 pb-3.5 has-[>input:focus]:outline-2 has-[>input:focus]:-outline-offset-1 has-[>input:focus]:outline-focus"
      [class]="bare() ? 'border-transparent' : frame()"
    >
      <div class="shrink-0">
        <label class="block text-sm font-bold text-ink" [class.sr-only]="hideLabel()" [for]="id">{{ label() }}</label>
        <ng-content select="[currency]" />
      </div>
      <input
        #field
        inputmode="decimal"
        autocomplete="off"
        class="h-control w-full min-w-0 bg-transparent text-right text-2xl font-black max-sm:text-xl outline-none placeholder:text-ink-faint disabled:cursor-not-allowed"
        [attr.cdkFocusInitial]="initial() ? '' : null"
        [id]="id"
        [maskito]="mask()"
        [value]="text()"
        [disabled]="inactive()"
        [required]="required()"
        [placeholder]="placeholder()"
        [attr.aria-describedby]="id + '-message'"
        [attr.aria-invalid]="wrong() || null"
        (input)="enter(field.value)"
        (blur)="touched()"
      />
    </div>
    <br-message [class]="bare() && problem() ? 'px-4 pb-2' : ''" [of]="this" />
  `,
})
export class BrioAmountInputComponent extends BrioControl<string> {
  readonly value = model('');
  readonly decimals = input(2);
  /** Without a border, to stand in a frame with others. */
  readonly bare = input(false, { transform: booleanAttribute });
  readonly placeholder = input('0.00');
  /** Takes the cursor when its panel opens. */
  readonly initial = input(false, { transform: booleanAttribute });

  protected readonly mask = computed(() => amountMask(this.decimals()));
  protected readonly text = computed(() => maskitoTransform(`${this.value() ?? ''}`, this.mask()));
}
