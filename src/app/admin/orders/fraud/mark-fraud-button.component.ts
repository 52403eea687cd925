import { Component, inject, input, output } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { FraudMark } from '@app/domain/orders/order.service';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { BrioButtonComponent } from '@brio/button.component';

/** Leads to the panel that marks an order or a request as fraud, or removes the mark that it has. */
@Component({
  selector: 'app-mark-fraud-button',
  imports: [BrioButtonComponent],
  host: { class: 'inline-flex empty:hidden' },
  template: `
    @if (mayMark) {
      <br-button
        icon="gpp_maybe"
        [variant]="fraudOrders() ? 'secondary' : 'quiet-danger'"
        [label]="fraudOrders() ? 'Remove fraud mark' : 'Mark as fraud'"
        (onClick)="toggleModal()"
      />
    }
  `,
})
export class MarkFraudButtonComponent {
  readonly reference = input.required<string>();
  readonly fraudOrders = input<FraudMark | null>();
  /** The mark has changed: who shows it loads it again. */
  readonly onChanged = output();

  private readonly panels = inject(OperationsModalService);
  protected readonly mayMark = inject(AppDataService).checkIfPermissionExist(CorePermission.markAsFraud);

  toggleModal(): void {
    this.panels.showFraudSidePanel({
      reference: this.reference(),
      modalType: this.fraudOrders() ? 'revert-order-fraud' : 'mark-order-fraud',
      changed: () => this.onChanged.emit(),
    });
  }
}
