/*
 * Computes the classes of a native button or link from its variant, size and state, and sets the
 * matching attributes on the host. The variant supplies the colours, the size supplies height and
 * text, and the two together decide the padding. The variant also decides whether the element is
 * marked as a main button. Creating any such button also creates the FaultyFields service.
 */
import { Directive, booleanAttribute, computed, inject, input } from '@angular/core';

import { FaultyFields } from './faulty-fields';

const disabled = 'cursor-not-allowed bg-sunken text-ink-faint';
const disabledQuiet = 'cursor-not-allowed text-ink-faint';

/**
 * Each variant has one set of classes for the enabled state and one for the disabled state, and
 * only one of them is applied. That way hover colours never reach a disabled button.
 */
const variants = {
  primary: { enabled: 'bg-brand-strong text-on-brand hover:bg-brand', disabled },
  secondary: {
    enabled: 'border border-line bg-raised text-ink hover:border-line-strong hover:bg-sunken/50',
    disabled: 'cursor-not-allowed border border-line bg-sunken/60 text-ink-faint',
  },
  gray: { enabled: 'bg-sunken text-ink hover:bg-line', disabled },
  dark: { enabled: 'bg-ink text-raised hover:bg-ink-soft', disabled },
  danger: { enabled: 'bg-error text-on-brand hover:brightness-90', disabled },
  quiet: { enabled: 'text-ink-soft hover:bg-sunken hover:text-ink', disabled: disabledQuiet },
  'quiet-danger': { enabled: 'text-error hover:bg-error-soft', disabled: disabledQuiet },
  icon: { enabled: 'text-ink-soft hover:bg-sunken hover:text-ink', disabled: `${disabledQuiet} opacity-60` },
};

/**
 * Both sm and small refer to this one object, and textSizeClasses compares by identity. A copy for
 * either name would lose the narrow padding.
 */
const small = { text: 'br-small h-control-sm text-sm', icon: 'br-small size-control-sm' };
const sizes = {
  sm: small,
  small,
  md: { text: 'h-control text-control', icon: 'size-control' },
  lg: { text: 'h-control-lg text-base', icon: 'size-control-lg' },
};

export type ButtonVariant = keyof typeof variants;
export type ButtonSize = keyof typeof sizes;

/** The look of a `br-button` for native elements, such as a link that navigates or a button that opens a menu. */
@Directive({
  selector: 'button[brButton], a[brButton]',
  host: {
    '[class]': 'classes()',
    '[attr.disabled]': 'disabled() ? "" : null',
    '[attr.aria-busy]': 'busy() || null',
    '[attr.data-main]': 'isMain() ? "" : null',
  },
})
export class BrioButtonDirective {
  readonly variant = input<ButtonVariant>('primary');
  readonly size = input<ButtonSize>('md');
  /**
   * Adds the progress cursor and aria-busy. The disabled attribute depends on the disabled input
   * alone.
   */
  readonly busy = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });

  /**
   * An icon button gets a square size and no padding, while the others get a height, a gap and
   * bold text. The disabled taken from the variant is a class string, whereas this.disabled() is
   * the state.
   */
  protected readonly classes = computed(() => {
    const { enabled, disabled } = variants[this.variant()];
    return [
      'relative inline-flex items-center justify-center rounded-md transition-colors duration-quick',
      this.variant() === 'icon'
        ? `shrink-0 ${this.sizeClasses().icon}`
        : `gap-2 font-bold whitespace-nowrap ${this.textSizeClasses()}`,
      this.disabled() ? disabled : enabled,
      this.busy() ? 'cursor-progress' : '',
    ].join(' ');
  });
  /** Whether the button does what the form is for. `FaultyFields` blocks its clicks while a field is invalid. */
  protected readonly isMain = computed(() => ['primary', 'dark', 'danger'].includes(this.variant()));
  private readonly sizeClasses = computed(() => sizes[this.size()]);
  /**
   * Small sizes and both quiet variants get the narrow padding: a quiet button of size md has
   * px-3, a primary one px-4.
   */
  private readonly textSizeClasses = computed(() => {
    const isNarrow = this.sizeClasses() === small || this.variant().startsWith('quiet');
    return `${this.sizeClasses().text} ${isNarrow ? 'px-3' : 'px-4'}`;
  });

  constructor() {
    // Creates the service, which has to watch clicks even if there is no field yet.
    inject(FaultyFields);
  }
}
