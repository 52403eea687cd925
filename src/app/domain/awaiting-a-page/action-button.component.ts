/*
 * Shows a button whose colours, icon and aria-pressed follow isActive. A click only emits onClick,
 * so the host has to change isActive itself.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

/** A tile-shaped button with an icon above its label. */
@Component({
  selector: 'app-action-button',
  host: { class: 'inline-block' },
  template: `
    <button
      type="button"
      class="flex min-h-20 min-w-24 flex-col items-center justify-center gap-2 rounded-md border px-3 py-2 text-sm font-bold transition-colors duration-quick"
      [class]="isActive() ? 'border-brand bg-brand-soft text-brand-strong' : 'border-line bg-raised hover:bg-sunken'"
      [attr.aria-pressed]="isActive()"
      (click)="onClick.emit()"
    >
      @if (isActive() ? iconActive() || icon() : icon(); as iconUrl) {
        <img alt="" class="size-6" [src]="iconUrl" />
      }
      {{ label() }}
    </button>
  `,
})
export class ActionButtonComponent {
  readonly label = input.required<string>();
  readonly isActive = input(false, { transform: booleanAttribute });
  readonly icon = input<string>();
  /**
   * Replaces the icon while the button is active. If it's missing or empty, the plain icon stays;
   * with neither, no image is rendered.
   */
  readonly iconActive = input<string>();
  readonly onClick = output<void>();
}
