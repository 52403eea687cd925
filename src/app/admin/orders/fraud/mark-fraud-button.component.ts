import { Component, computed, input, output } from '@angular/core';

import type { FraudMark } from '@app/domain/orders/order.service';
import { BrioButtonComponent } from '@brio/button.component';
import { fraudMarking } from './fraud.marking';

/** Button that marks an order as fraud or removes its mark, for places without a menu. */
@Component({
  selector: 'app-mark-fraud-button',
  imports: [BrioButtonComponent],
  host: { class: 'inline-flex empty:hidden' },
  template: `
    @if (menuEntry(); as entry) {
      <br-button
        [variant]="entry.danger ? 'quiet-danger' : 'secondary'"
        [icon]="entry.icon"
        [label]="entry.title"
        (onClick)="entry.action()"
      />
    }
  `,
})
export class MarkFraudButtonComponent {
  readonly reference = input.required<string>();
  readonly fraudOrders = input<FraudMark | null>();
  /** Emits when the mark has changed; the host reloads it. */
  readonly onChanged = output();

  private readonly menuEntryOf = fraudMarking();
  protected readonly menuEntry = computed(() =>
    this.menuEntryOf(this.reference(), this.fraudOrders(), () => this.onChanged.emit()),
  );
}
