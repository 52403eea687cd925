import { Component, booleanAttribute, input, signal } from '@angular/core';

import { BrioButtonComponent } from './button.component';
import { BrioFrame } from './frame';

/**
 * Asks for confirmation before an action. The button repeats the verb, and the cancel button says what stays as it is.
 * The dialog closes with `true` when the action has ended. It stays open, for another attempt, if the action fails or returns
 * `false`; the action itself reports why.
 */
@Component({
  selector: 'br-confirmation',
  imports: [BrioButtonComponent],
  host: { class: 'flex max-h-[inherit] flex-col rounded-xl low:overflow-y-auto bg-raised p-6 shadow-panel' },
  template: `
    <h2 class="text-xl font-black wrap-break-word" [id]="headingId">{{ heading() }}</h2>
    <div
      class="mt-2 min-h-0 flex-1 overflow-y-auto text-ink-soft low:flex-none low:overflow-visible"
      [id]="headingId + '-text'"
    >
      {{ text() }}<ng-content />
    </div>
    <div class="mt-6 flex flex-wrap justify-end gap-3">
      <br-button variant="secondary" [disabled]="isBusy()" [label]="cancelLabel()" (onClick)="leave()" />
      <br-button
        [variant]="danger() ? 'danger' : 'primary'"
        [busy]="isBusy()"
        [label]="confirmLabel()"
        (onClick)="confirm()"
      />
    </div>
  `,
})
export class BrioConfirmationComponent extends BrioFrame {
  readonly text = input('');
  readonly confirmLabel = input.required<string>();
  readonly cancelLabel = input.required<string>();
  readonly danger = input(false, { transform: booleanAttribute });
  readonly action = input.required<() => Promise<unknown>>();

  private readonly running = signal(false);

  constructor() {
    super();
    if (this.layer) this.layer.config.ariaDescribedBy = `${this.headingId}-text`;
  }

  protected override isBusy(): boolean {
    return this.busy() || this.running();
  }

  protected async confirm(): Promise<void> {
    if (this.isBusy()) return;
    this.running.set(true);
    try {
      if ((await this.action()()) !== false) this.layer?.close(true);
    } finally {
      this.running.set(false);
    }
  }
}
