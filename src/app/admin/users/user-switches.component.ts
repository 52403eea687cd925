import { Component, input, output } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { BrioSwitchComponent } from '@brio/switch.component';
import { type Approval, approvalSaves, approvals, isOn } from './user.approvals';

/** What operators have approved of a client and how it is treated, each to be taken back. */
@Component({
  selector: 'app-admin-user-switches',
  imports: [BrioSwitchComponent],
  host: { class: 'flex flex-col items-start gap-4' },
  template: `
    @for (approval of approvals; track approval.field) {
      <br-switch
        stated
        [label]="approval.label"
        [checked]="isOn(user(), approval)"
        [busy]="saves.saving() === approval.field"
        [disabled]="!saves.may(approval)"
        (checkedChange)="toggle(approval, $event)"
      />
    }
  `,
})
export class AdminUserSwitchesComponent {
  readonly user = input.required<UserRecord>();
  readonly changed = output<UserRecord>();
  readonly onReload = output<boolean>();

  protected readonly saves = approvalSaves();
  protected readonly approvals = approvals;
  protected readonly isOn = isOn;

  protected async toggle(approval: Approval, isApproved: boolean): Promise<void> {
    const saved = await this.saves.save(this.user(), approval, isApproved);
    if (!saved) return;
    this.changed.emit(saved);
    if (approval.reloads) this.onReload.emit(true);
  }
}
