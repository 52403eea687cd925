/*
 * Lets one choose a client and shows either the controls or the pricing of that client. The choice
 * reaches the widgets through the store: an effect writes the list, the id and the chosen client
 * there. The details widget gets only permissions as input, while the pricing widget gets the
 * client that is read back from the store.
 */
import { Component, computed, effect, inject, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Store, provideState } from '@ngrx/store';

import { openSlices } from '@app/core/state/feature';
import { AdminService } from '@app/domain/people/admin.service';
import { setActiveUser, setActiveUserObject, setUsers } from '@app/domain/people/clients.action';
import { adminClientsReducer } from '@app/domain/people/clients.reducer';
import { ADMIN_CLIENTS_FEATURE, getActiveUserObject } from '@app/domain/people/clients.state';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSelectComponent } from '@brio/select.component';
import { ClientDetailsComponent } from '../app/admin/clients/details/client-details.component';
import { allProfilePermissions } from '../app/admin/clients/details/profile.permissions';
import { UserDetailsPricingComponent } from '../app/admin/onboarding/profile/review/pricing/user-details-pricing.component';

/** The settings of an established client, as operators see them in the review panel. */
@Component({
  selector: 'sheet-client-details',
  imports: [BrioPillsComponent, BrioSelectComponent, ClientDetailsComponent, UserDetailsPricingComponent],
  template: `
    <div class="flex min-h-dvh flex-col gap-6 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">Client details</h1>
      <br-select
        class="max-w-100"
        label="Client"
        [options]="options()"
        [loading]="clients.isLoading()"
        [value]="id()"
        (valueChange)="id.set($event)"
      />
      <br-pills label="Tab" [options]="tabs" [value]="tab()" (valueChange)="tab.set($event!)" />
      @if (tab() === 'Controls') {
        <app-client-details [permissions]="permissions" />
      } @else {
        @for (user of activeUsers(); track user.id) {
          <v-user-details-pricing [user]="user" />
        }
      }
    </div>
  `,
})
export class ClientDetailsSectionComponent {
  protected readonly permissions = allProfilePermissions;
  /**
   * The template compares the tab with the text "Controls", and anything else shows the pricing.
   * Renaming that tab means changing the comparison and the initial value too.
   */
  protected readonly tabs = ['Controls', 'Pricing'].map((name) => ({ name, value: name }));
  protected readonly tab = linkedSignal(() => 'Controls');
  private readonly admin = inject(AdminService);
  private readonly store = inject(Store);
  protected readonly clients = rxResource({ stream: () => this.admin.getUsers({ listAll: true }) });
  /**
   * Empty until the clients have arrived, so the select and the id below can be read at any time.
   */
  protected readonly options = computed(() =>
    [...(this.clients.value()?.items ?? [])].map(({ id, company, profile }) => ({
      name: `${company?.companyName}`,
      detail: profile?.fullName,
      value: id,
    })),
  );
  /**
   * Prefers Northgate Trading and otherwise takes the first client; without clients it is
   * undefined. A choice in the select overwrites this value, but lasts only until the options
   * change, for instance when the list is loaded again.
   */
  protected readonly id = linkedSignal(
    () => (this.options().find(({ name }) => name === 'Northgate Trading') ?? this.options()[0])?.value,
  );
  private readonly user = this.store.selectSignal(getActiveUserObject);
  /**
   * Turns whatever the store holds into a list: nothing becomes [], and one client becomes
   * [client]. As the template tracks by id, choosing another client builds a new pricing widget
   * instead of reusing the old one.
   */
  protected readonly activeUsers = computed(() => [this.user() ?? []].flat());

  constructor() {
    // Comes before the effect, whose actions are meant for the reducer of this slice.
    openSlices(provideState(ADMIN_CLIENTS_FEATURE, adminClientsReducer));
    // Runs again when the clients arrive or another id is chosen. Before the clients arrive, it
    // writes an empty list and no active client. It reads only the resource and the id, not the
    // store, so its own actions don't make it run again.
    effect(() => {
      const users = [...(this.clients.value()?.items ?? [])];
      const user = users.find(({ id }) => id === this.id());
      this.store.dispatch(setUsers({ users }));
      this.store.dispatch(setActiveUser({ id: user?.id }));
      this.store.dispatch(setActiveUserObject({ user }));
    });
  }
}
