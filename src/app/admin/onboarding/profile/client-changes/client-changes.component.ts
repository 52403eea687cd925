/*
 * Lists the clients' change requests page by page, filtered by a status and a search text that are
 * both kept in signals. Each load reads the two signals at that moment, so the controls first
 * store their value and then restart the list. The pills reload at once, while typing waits for a
 * pause. Opening a row shows the request in a panel, and a decision reported by that panel loads
 * the list again.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { type Badges, badgeOf } from '@app/core/helpers/status.badge';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { RowsPage } from '@app/core/lists/rows.page';
import { TitleService } from '@app/core/pages/title.service';
import { EProfileActionStatus } from '@app/domain/onboarding/profile.action';
import { AdminService, type ClientChange } from '@app/domain/people/admin.service';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { ClientStripComponent } from '../client-accounts/client-strip.component';
import { breakWord } from './break.word';

/**
 * Typing has to pause this long before a search starts: three quick keystrokes cause one request,
 * 500 ms after the last.
 */
const DEBOUNCE_MS = 500;
const { PENDING, APPROVED, REJECTED } = EProfileActionStatus;

/** Profile changes requested by clients, for operators to decide on. */
@Component({
  selector: 'app-client-changes',
  imports: [
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioStateComponent,
    BrioTableComponent,
    ClientStripComponent,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = list.rows();
    <div class="flex flex-wrap items-center gap-3 px-gutter py-3">
      <br-input
        class="w-full max-w-64"
        hideLabel
        type="search"
        label="Search changes"
        placeholder="Search changes"
        [value]="searchQuery()"
        (valueChange)="onSearchInput($event)"
      />
      <br-pills
        class="mr-auto"
        label="State"
        [options]="labels"
        [value]="status()"
        (onChange)="filterChange($event.value)"
      />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="list.show(1)" />
    </div>
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Changes"
      [rows]="rows"
      [loading]="list.loading()"
      [failed]="list.failure()"
      [filtered]="!!searchQuery()"
      (retry)="list.load()"
      (clearFilters)="onSearchInput('')"
      (opened)="selectUser($event)"
    >
      <ng-template brColumn="Client" phone="title" [of]="rows" let-row>
        <span class="relative"
          ><app-client-strip [client]="row" /><b>{{ row.company?.companyName || '-' }}</b></span
        >
      </ng-template>
      <ng-template brColumn="Requested by" phone="note" [of]="rows" let-row>{{
        row.profile?.fullName || '-'
      }}</ng-template>
      <ng-template brColumn="Changes" phone="note" [of]="rows" let-row>
        <span class="inline-block first-letter:uppercase">{{ fieldsOf(row) }}</span>
      </ng-template>
      <ng-template brColumn="State" phone="end" [of]="rows" let-row>
        @let badge = badgeOf(badges, stateOf(row));
        <span class="br-badge" [class]="'br-badge-' + badge[1]">{{ badge[0] }}</span>
      </ng-template>
      <br-state
        whenEmpty
        icon="fact_check"
        heading="Nothing to review"
        text="When a client requests a change to the profile, it appears here."
      />
    </br-table>
    <app-list-pages class="border-t border-line px-gutter py-3" label="changes" [list]="list" />
  `,
})
export class ClientChangesComponent {
  private readonly admin = inject(AdminService);
  private readonly panels = inject(PanelService);

  /**
   * Holds the value of a pill, not its name. It equals the first pill's value, so the page starts
   * with pending requests.
   */
  protected readonly status = signal('pending');
  protected readonly searchQuery = signal('');
  /**
   * "Pending" becomes `{ name: 'Pending', value: 'pending' }`. The lowercase value is what goes
   * into the query, "all" included.
   */
  protected readonly labels = ['Pending', 'Approved', 'Rejected', 'All'].map((name) => ({
    name,
    value: name.toLowerCase(),
  }));
  /**
   * Templates reach only members of the class, so the imported function needs a field.
   */
  protected readonly badgeOf = badgeOf;
  /**
   * Each pair holds the badge's text and the end of its CSS class: an approved request shows
   * "Approved" with `br-badge-success`.
   */
  protected readonly badges = {
    pending: ['Pending', 'warning'],
    approved: ['Approved', 'success'],
    rejected: ['Rejected', 'error'],
  } satisfies Badges<EProfileActionStatus>;
  /**
   * The query is built anew for each load, so going to another page or retrying uses the filters
   * as they are then.
   */
  protected readonly list = new RowsPage<ClientChange>(({ customPageSize, page }) => {
    const query = { customPageSize, page, listAll: false, status: this.status(), searchQuery: this.searchQuery() };
    return firstValueFrom(this.admin.getProfileChanges(query));
  });
  /**
   * The search still waiting to start. It's undefined until the first input, which `clearTimeout`
   * accepts.
   */
  private searchTimer?: ReturnType<typeof setTimeout>;

  constructor() {
    const titles = inject(TitleService);
    titles.set('Client Changes');
    titles.setDashboardHeader('Client Accounts');
    // Without this, a search typed just before leaving would still reload the list of a destroyed
    // component.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.searchTimer));
    // Field initializers run before the constructor's body, so the filters read by this first load
    // are already set.
    void this.list.load();
  }

  /** If the request has no status of its own, it's derived from its fields. */
  protected stateOf({ status, action = [] }: ClientChange): string | undefined {
    // The order of the array decides if the fields differ: with one rejected and one pending field
    // the result is PENDING, so a request counts as open while any field is. Without fields, or if
    // none has one of these states, the result is `undefined`.
    return status ?? [PENDING, APPROVED, REJECTED].find((state) => action.some((field) => field.status === state));
  }

  protected fieldsOf({ action = [] }: ClientChange): string {
    // Fields named "companyName" and "email" give "company name, email". The template's CSS
    // capitalizes the first letter.
    return action.map(({ field }) => breakWord(field).toLowerCase()).join(', ');
  }

  protected onSearchInput(text: string): void {
    // The text is stored at once, so the input and the table's `filtered` state follow it without
    // delay; only the request waits. Clearing the filters takes the same path with an empty text.
    this.searchQuery.set(text);
    clearTimeout(this.searchTimer);
    this.searchTimer = setTimeout(() => void this.list.restart(), DEBOUNCE_MS);
  }

  protected filterChange(status: string): void {
    // Has to come before the restart, as the list reads the status while building its query.
    this.status.set(status);
    void this.list.restart();
  }

  protected selectUser(request: ClientChange): void {
    // The panel's code is imported only when a request is opened. After a decision the list uses
    // `load`, as a retry does, and not `restart`, because the filters haven't changed.
    this.panels.open(() => lazy(import('./client-change.component')).then((m) => m.ClientChangeComponent), {
      inputs: { request },
      outputs: { decided: () => void this.list.load() },
    });
  }
}
