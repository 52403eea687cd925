import { Component, computed, input, output } from '@angular/core';

import type { FraudMark } from '@app/domain/orders/order.service';
import { BrioButtonComponent } from '@brio/button.component';
import { fraudMarking } from './fraud.marking';

/** Marks an order as fraud, or removes the mark that it has, where no menu does. */
@Component({
  selector: 'app-mark-fraud-button',
  imports: [BrioButtonComponent],
  host: { class: 'inline-flex empty:hidden' },
  template: `
    @if (marking(); as marking) {
      <br-button
        [variant]="marking.danger ? 'quiet-danger' : 'secondary'"
        [icon]="marking.icon"
        [label]="marking.title"
        (onClick)="marking.action()"
      />
    }
  `,
})
export class MarkFraudButtonComponent {
  readonly reference = input.required<string>();
  readonly fraudOrders = input<FraudMark | null>();
  /** The mark has changed: who shows it loads it again. */
  readonly onChanged = output();

  private readonly entryOf = fraudMarking();
  protected readonly marking = computed(() =>
    this.entryOf(this.reference(), this.fraudOrders(), () => this.onChanged.emit()),
  );
}
