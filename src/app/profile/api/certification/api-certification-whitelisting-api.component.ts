/*
 * Lists the allowed IP addresses and lets the user add or remove them. The record in apiDetails is
 * the source of the rows, and it also decides whether adding is offered. It is replaced by a load,
 * by the panel that adds an address, or by a removal, so a saved change appears without another
 * load. Both kinds of change go through apiAccess, which asks for a one-time code.
 */
import { Component, computed, inject, signal } from '@angular/core';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { messageOf } from '@app/core/requests/failure';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { ApiAccess } from '@app/core/session/session';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { apiAccess } from './api.access';

/** The IP addresses from which the company's systems may call the platform. */
@Component({
  selector: 'app-api-certification-whitelisting-api',
  imports: [
    BrioButtonComponent,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
  ],
  host: { class: 'block' },
  template: `
    <div class="mb-3 flex flex-wrap items-center justify-between gap-3">
      <p class="max-w-prose text-ink-soft">We only answer calls from these addresses.</p>
      @if (apiDetails(); as details) {
        <br-button icon="add" label="Add address" (onClick)="add()" />
      }
    </div>
    <br-table
      label="Addresses"
      rowKey="index"
      [rows]="rows()"
      [filtered]="false"
      [loading]="loading()"
      [placeholderRows]="3"
      [failed]="failure()"
      (retry)="refresh()"
    >
      <ng-template brColumn="Address" phone="title" [of]="rows()" let-row>
        <span class="font-bold">{{ row.ip }}</span>
      </ng-template>
      <ng-template brRowMenu [of]="rows()" let-row>
        <br-icon-button
          size="sm"
          icon="delete"
          [label]="'Remove ' + row.ip"
          [disabled]="removing.busy()"
          (onClick)="remove(row.ip)"
        />
      </ng-template>
      <br-state
        whenEmpty
        icon="lock"
        heading="No addresses yet"
        [text]="
          apiDetails()
            ? 'Add the address of the system that will call the platform. Until then, no calls are answered.'
            : 'Your company has no access to the API. Ask us to switch it on.'
        "
      />
    </br-table>
  `,
})
export class ApiCertificationWhitelistingApiComponent {
  private readonly session = inject(AuthenticatorService);
  private readonly access = apiAccess();
  private readonly panels = inject(PanelService);
  protected readonly removing = oneAtATime();

  /** The record from the back end. Without it, nothing can be changed. */
  protected readonly apiDetails = signal<ApiAccess | undefined>(undefined);
  /**
   * Starts as true, so that the table begins with its loading state and not with the text for an
   * empty list.
   */
  protected readonly loading = signal(true);
  protected readonly failure = signal('');
  /**
   * Null means that nothing has been loaded yet, an empty array that there are no addresses.
   * During a later refresh the old rows stay visible. The index serves as the row key, because an
   * address can be listed twice: A, B, A gives the keys 0, 1 and 2.
   */
  protected readonly rows = computed(() =>
    this.loading() && !this.apiDetails() ? null : (this.apiDetails()?.ips ?? []).map((ip, index) => ({ ip, index })),
  );

  constructor() {
    void this.refresh();
  }

  protected async refresh(): Promise<void> {
    this.loading.set(true);
    this.failure.set('');
    try {
      // An answer without apiKeyData leaves this undefined: the Add button disappears, and the
      // empty table says that the company has no access.
      this.apiDetails.set((await this.session.getWhitelistingApiDetails()).apiKeyData);
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
    // Reached after a failure too, because the catch above doesn't throw again.
    this.loading.set(false);
  }

  protected add(): void {
    // The panel's code is imported only when the panel is opened.
    const load = () => lazy(import('./edit-whitelisted-ip.component')).then((m) => m.EditWhitelistedIpComponent);
    this.panels.open(load, {
      outputs: { emitUpdateEvent: (saved) => this.apiDetails.set(saved) },
    });
  }

  /** If an address is listed twice, only its first entry is removed. */
  protected remove(ip: string): Promise<void> {
    return this.removing.run(async () => {
      // Applied to the list that save has just fetched, not to the rows on screen. For A, B, A and
      // the address A, indexOf gives 0 and B, A remains. If the address is already gone, indexOf
      // gives -1 and nothing is removed.
      const removeFirst = (ips: string[]) => ips.filter((_, index) => index !== ips.indexOf(ip));
      const saved = await this.access.save(`stop calls from ${ip}`, removeFirst, 'IP address removed');
      // Without a saved record, after a cancel or an error, the rows stay as they are.
      if (saved) this.apiDetails.set(saved);
    });
  }
}
