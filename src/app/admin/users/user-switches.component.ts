import { Component, DestroyRef, inject, input, output } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { EditPanelComponent } from '../clients/details/edit-panel.component';
import { SwitchRowComponent } from '../clients/information-card/switch-row.component';
import { type Approval, approvalSaves, approvals, isOn } from './user.approvals';

/** Switches for a client's approvals and settings. */
@Component({
  selector: 'app-admin-user-switches',
  imports: [EditPanelComponent, SwitchRowComponent],
  host: { class: 'block' },
  template: `
    <app-edit-panel heading="Approvals and onboarding">
      @for (approval of approvals; track approval.field) {
        <app-switch-row
          [label]="approval.label"
          [checked]="isOn(user(), approval)"
          [busy]="saves.saving() === approval.field"
          [disabled]="!saves.may(approval)"
          (checkedChange)="toggle(approval, $event)"
        />
      }
    </app-edit-panel>
  `,
})
export class AdminUserSwitchesComponent {
  readonly user = input.required<UserRecord>();
  readonly changed = output<UserRecord>();
  readonly onReload = output<boolean>();

  private readonly page = inject(DestroyRef);
  protected readonly saves = approvalSaves();
  protected readonly approvals = approvals;
  protected readonly isOn = isOn;

  protected async toggle(approval: Approval, isApproved: boolean): Promise<void> {
    const saved = await this.saves.save(this.user, approval, isApproved);
    if (!saved || this.page.destroyed) return;
    this.changed.emit(saved);
    if (approval.reloads) this.onReload.emit(true);
  }
}
