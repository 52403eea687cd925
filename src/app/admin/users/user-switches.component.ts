import { Component, DestroyRef, inject, input, output } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { EditPanelComponent } from '../clients/details/edit-panel.component';
import { SwitchRowComponent } from '../clients/information-card/switch-row.component';
import { type Approval, approvalSaver, approvals, isOn } from './user.approvals';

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
          [busy]="saver.saving() === approval.field"
          [disabled]="!saver.canChange(approval)"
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

  private readonly destroyRef = inject(DestroyRef);
  protected readonly saver = approvalSaver();
  protected readonly approvals = approvals;
  protected readonly isOn = isOn;

  protected async toggle(approval: Approval, isApproved: boolean): Promise<void> {
    const saved = await this.saver.save(this.user, approval, isApproved);
    if (!saved || this.destroyRef.destroyed) return;
    this.changed.emit(saved);
    if (approval.reloadsList) this.onReload.emit(true);
  }
}
