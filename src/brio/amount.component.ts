/*
 * Splits a formatted amount into its whole part and its decimals, so that the template can give
 * the decimals a lighter weight. The direction decides both the sign and the colour, while the
 * size picks the classes of the amount and of the currency code. The text is never parsed as a
 * number.
 */
import { Component, booleanAttribute, computed, input } from '@angular/core';

/**
 * The keys are also the allowed values of the size input, and codeClasses needs the same ones.
 */
const sizeClasses = {
  sm: 'text-sm text-ink-soft',
  md: 'font-bold',
  lg: 'text-2xl font-black',
  headline: 'text-3xl font-black',
};
const codeClasses = {
  sm: 'text-[0.9em] md:min-w-[2em]',
  md: 'text-[0.8em] md:min-w-[2em]',
  lg: 'text-base',
  headline: 'text-xl',
};

/**
 * Shows an amount that is already formatted, with the decimals of a column aligned.
 * A `direction` adds the sign; `struckThrough` is for money that was returned.
 */
@Component({
  selector: 'br-amount',
  host: { class: 'inline-block text-right whitespace-nowrap', '[class]': 'classes()' },
  template: `
    @if (struckThrough()) {
      <s class="decoration-1"
        >{{ parts().whole }}<span class="font-normal">{{ parts().decimals }}</span></s
      >
    } @else {
      {{ parts().whole
      }}<span class="font-normal" [class.text-ink-soft]="direction() !== 'in'">{{ parts().decimals }}</span>
    }
    @if (code(); as code) {
      &ngsp;<span class="inline-block text-left font-normal text-ink-soft" [class]="codeClasses[size()]">{{
        code
      }}</span>
    }
  `,
})
export class BrioAmountComponent {
  readonly text = input.required<string | null | undefined>();
  readonly code = input<string | null>();
  readonly direction = input<'in' | 'out' | null>();
  readonly struckThrough = input(false, { transform: booleanAttribute });
  readonly size = input<keyof typeof sizeClasses>('md');

  protected readonly codeClasses = codeClasses;
  /**
   * Struck through wins over the direction, and the small size keeps its own soft colour whatever
   * the tone.
   */
  protected readonly classes = computed(() => {
    const tone = this.struckThrough() ? 'text-ink-faint' : this.direction() === 'in' ? 'text-success' : '';
    return `${sizeClasses[this.size()]} ${this.size() === 'sm' ? '' : tone}`;
  });
  /**
   * For 12,500.00 the lazy first group stops at 12,500 and leaves .00 to the second. A text
   * without decimals goes into the first group as a whole. Since the pattern matches every string,
   * the non-null assertion holds. A leading sign is removed before the direction's sign is added.
   */
  protected readonly parts = computed(() => {
    const direction = this.direction();
    const text = this.text() || '-';
    const [, whole, decimals = ''] = /^(.*?)(\.\d+)?$/s.exec(text)!;
    if (!direction || text === '-') return { whole, decimals };
    return { whole: (direction === 'in' ? '+' : '−') + whole.replace(/^[-−+]\s*/, ''), decimals };
  });
}
