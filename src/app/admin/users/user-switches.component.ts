/*
 * Shows one row per approval and saves each flip of a switch through that approval's own saver.
 * The panel doesn't alter the client it was given: a finished save is emitted through `changed`,
 * and the parent has to pass the new record back in as `user`. Approvals marked `reloadsList` also
 * ask for the list to be reloaded.
 */
import { Component, DestroyRef, inject, input, output } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { EditPanelComponent } from '../clients/details/edit-panel.component';
import { SwitchRowComponent } from '../clients/information-card/switch-row.component';
import { approvalSaver, approvals, isOn } from './user.approvals';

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
          [busy]="!!approval.saver.saving()"
          [disabled]="!approval.saver.canChange(approval)"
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
  /** Each switch has its own saver, so that the others can be changed while it's being saved. */
  protected readonly approvals = approvals.map((approval) => ({ ...approval, saver: approvalSaver() }));
  protected readonly isOn = isOn;

  protected async toggle(approval: (typeof this.approvals)[number], isApproved: boolean): Promise<void> {
    // The signal itself is passed, not its value, so that the saver can read the client again once
    // the request is done.
    const saved = await approval.saver.save(this.user, approval, isApproved);
    // Emitting from an output after its component is destroyed throws an error, and the save may
    // outlast the panel.
    if (!saved || this.destroyRef.destroyed) return;
    // After a colleague's change this is the current client rather than the one asked for, so the
    // switch shows the real state.
    this.changed.emit(saved);
    if (approval.reloadsList) this.onReload.emit(true);
  }
}
