/*
 * Lets an operator pick a client and shows that client's OTC settings underneath. The choice is
 * not kept here: it is dispatched to the store as the active user, and client() reads it back from
 * there. If the store already holds an active user, the settings appear without a pick.
 */
import { Component, computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';

import { setActiveUserObject } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioSelectComponent } from '@brio/select.component';
import { OtcClientSettingsComponent } from '../app/admin/treasury/otc-deals/otc-client-settings.component';
import { findOnPage } from '@app/core/lists/by.id';

/** What the treasury adds to the client review. */
@Component({
  selector: 'sheet-treasury',
  imports: [BrioSelectComponent, OtcClientSettingsComponent],
  template: `
    <div class="flex min-h-dvh max-w-160 flex-col gap-6 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">A client of the treasury</h1>
      <br-select
        label="Client"
        [options]="options()"
        [loading]="clients.isLoading()"
        [value]="client()?.id"
        (valueChange)="selectClient($event)"
      />
      @if (client()) {
        <v-otc-client-settings />
      }
    </div>
  `,
})
export class TreasurySectionComponent {
  private readonly admin = inject(AdminService);
  private readonly store = inject(Store);
  protected readonly client = this.store.selectSignal(getActiveUserObject);
  /**
   * The stream depends on no signal, so the full list is requested once on creation.
   */
  protected readonly clients = rxResource({ stream: () => this.admin.getUsers({ listAll: true }) });
  /**
   * Empty while the list is loading; the value of each option is the user id that selectClient
   * receives.
   */
  protected readonly options = computed(() =>
    [...(this.clients.value()?.items ?? [])].map(({ id, company, profile }) => ({
      name: `${company?.companyName}`,
      detail: profile?.fullName,
      value: id,
    })),
  );

  /**
   * The select hands over only an id, so the whole user is looked up in the list already loaded,
   * without another request.
   */
  protected selectClient(id: number): void {
    this.store.dispatch(setActiveUserObject({ user: findOnPage(this.clients.value()?.items ?? [], id) }));
  }
}
