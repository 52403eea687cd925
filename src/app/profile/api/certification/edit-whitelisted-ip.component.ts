/*
 * Asks for one IP address, checks its form and saves it after a one-time code. A valid entry goes
 * from addIp to save, which emits the saved record to the opener and closes the panel. While that
 * runs, busy blocks the buttons.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, inject, output, signal } from '@angular/core';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import type { ApiAccess } from '@app/core/session/session';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { apiAccess } from './api.access';
import { isIpAddress } from './ip.address';

/** Adds an IP address from which the company may call the platform. */
@Component({
  selector: 'v-edit-whitelisted-ip',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent],
  template: `
    <br-panel heading="Add an address" [busy]="busy()">
      <br-input
        label="IP address"
        hint="The public address of your system, IPv4 or IPv6."
        [error]="problem()"
        [(value)]="iPaddress"
      />
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
        <br-button label="Add address" [busy]="busy()" (onClick)="addIp()" />
      </ng-container>
    </br-panel>
  `,
})
export class EditWhitelistedIpComponent {
  /** The saved record, including the new address. */
  readonly emitUpdateEvent = output<ApiAccess>();

  protected readonly iPaddress = signal('');
  protected readonly problem = signal('');
  private readonly access = apiAccess();
  private readonly dialog = inject(DialogRef);
  private readonly destroyRef = inject(DestroyRef);
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected addIp(): void {
    const ip = this.iPaddress().trim();
    // An empty text means that the address is valid, and it also removes the message of an earlier
    // attempt.
    this.problem.set(isIpAddress(ip) ? '' : 'Invalid IP Address');
    if (!this.problem()) void this.action.run(() => this.save(ip));
  }

  protected close(): void {
    this.dialog.close();
  }

  private async save(ip: string): Promise<void> {
    // The address is appended to the list that save has just fetched, so entries added elsewhere
    // in the meantime are kept.
    const saved = await this.access.save(`allow calls from ${ip}`, (ips) => [...ips, ip], 'IP address added');
    // After a cancel or an error the panel stays open with the typed address, ready for another
    // try.
    if (!saved) return;
    // The panel may be gone by the time the save ends, and emitting from an output of a destroyed
    // component throws.
    if (!this.destroyRef.destroyed) this.emitUpdateEvent.emit(saved);
    this.close();
  }
}
