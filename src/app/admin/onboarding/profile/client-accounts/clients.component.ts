/*
 * Connects the filter bar, the table and the page controls to one OnboardedClientFilter, which
 * holds the filters and loads the pages. Rows take a detour: the filter object dispatches them to
 * the store, and the table gets them from there, so changes that other code makes in the store
 * show up too.
 */
import { Component, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { TitleService } from '@app/core/pages/title.service';
import { getItems } from '@app/domain/people/clients.state';
import { ClientFiltersComponent } from './client-filters.component';
import { ClientsListComponent } from './clients-list.component';
import { OnboardedClientFilter } from './onboarded.client.filter';

/** The client list with its filters. */
@Component({
  selector: 'app-clients',
  imports: [ClientFiltersComponent, ClientsListComponent, ListPagesComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <app-client-filters [onboardedClientFilter]="list" />
    <app-clients-list
      [users]="filteredUsers()"
      [allowedTableFields]="list.allowedTableFields()"
      [loading]="list.loading()"
      [failed]="list.failure()"
      [filtered]="list.isFiltered()"
      (retry)="list.load()"
      (clearFilters)="list.clearFilters()"
      (leaving)="list.saveState()"
    />
    <app-list-pages class="border-t border-line px-gutter py-3" label="clients" [list]="list" />
  `,
})
export class ClientsComponent {
  /**
   * Created in a field initializer because its constructor calls inject, which needs Angular's
   * injection context. Constructing it also starts the first load, with the saved filters and page
   * if there are any.
   */
  protected readonly list = new OnboardedClientFilter();
  private readonly items = inject(Store).selectSignal(getItems);
  /** `null` until the list has loaded, as the store may still contain rows of another screen. */
  protected readonly filteredUsers = computed(() => (this.list.rows() ? this.items() : null));

  constructor() {
    const titles = inject(TitleService);
    titles.set('Client Accounts');
    titles.setDashboardHeader('Client Accounts');
  }
}
