import { type WritableSignal, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { onOpenedAgain } from '@app/core/lists/opened.again';
import { onSearch } from '@app/core/lists/on.search';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { CountedPage } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { getAuthData } from '@app/core/session/auth.state';
import type { ActiveCase, CaseRecords } from './active.case';
import type { SupportCase } from './case';
import { CaseManagementService, type CaseQuery } from './case-management.service';
import type { ChangedCase } from './feedback/case.feedback';

const PAGE_SIZE = 10;
const MAX_RESULTS = 50;

/** The filters of a request for cases, without the paging. */
export type CaseFilters = Omit<CaseQuery, 'limit' | 'skip'>;

/** Cases to work through: either a list by status, which loads ten more at its end, or search results. */
export abstract class CaseList<Label extends string = string> {
  protected readonly auth = inject(Store).selectSignal(getAuthData);
  private readonly cases = inject(CaseManagementService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);

  /** The selected status. */
  readonly activeLabel: WritableSignal<Label>;
  /** `null` until the list has loaded. */
  readonly tickets = signal<readonly SupportCase[] | null>(null);
  readonly total = signal(0);
  readonly loading = signal(false);
  readonly failure = signal('');
  private skip = 0;
  private latestRequest = 0;

  readonly searchString = signal('');
  readonly searchVisible = signal(false);
  readonly searchTickets = signal<readonly SupportCase[] | null>(null);
  /** Total number of search results, of which only the first are shown. */
  readonly resultCount = signal(0);
  /** Only the list loads more cases; search results don't. */
  readonly hasMore = computed(() => !this.searchVisible() && (this.tickets()?.length ?? 0) < this.total());

  abstract readonly active: ActiveCase;
  protected readonly records: CaseRecords = {
    find: (id) => [...(this.tickets() ?? []), ...(this.searchTickets() ?? [])].find((ticket) => ticket.id === id),
    change: (changed) => this.change(changed),
  };

  constructor(firstLabel: Label) {
    this.activeLabel = signal(firstLabel);
    onSearch(this.searchString, (text) => {
      if (text.trim()) void this.searchIt();
      else if (this.searchVisible()) void this.closeSearch();
    });
    // Users who have loaded further pages would lose their place.
    onOpenedAgain(() => this.skip || this.refresh());
  }

  protected abstract listFilters(): CaseFilters;
  protected abstract searchFilters(): CaseFilters;

  /** Whether it's known which cases to load. Nothing is requested before that. */
  protected isReady(): boolean {
    return true;
  }

  /** Switches to another status, and opens its first case unless the open case is in the new list too. */
  setLabel(label: Label): Promise<void> {
    this.activeLabel.set(label);
    return this.restart();
  }

  /** Also reloads the open case, which a search alone doesn't touch. */
  refresh(): Promise<void> {
    if (!this.searchVisible()) return this.loadTickets(true);
    void this.active.reload();
    return this.searchIt();
  }

  onScroll(): void {
    if (this.hasMore() && !this.loading()) void this.loadTickets();
  }

  /** Returns to the list as it was. */
  async closeSearch(): Promise<void> {
    this.endSearch();
    if (!this.tickets()) await this.loadTickets(true);
  }

  async searchIt(): Promise<void> {
    this.searchVisible.set(true);
    // That nothing was found only applies to the previous text.
    if (!this.searchTickets()?.length) this.searchTickets.set(null);
    const query = { limit: MAX_RESULTS, skip: 0, ...this.searchFilters(), search: this.searchString() };
    await this.load(query, ({ items, totalCount }) => {
      this.searchTickets.set([...items]);
      this.resultCount.set(totalCount);
    });
  }

  /** Replaces the list, and ends the search. */
  protected restart(): Promise<void> {
    this.tickets.set(null);
    this.endSearch();
    return this.loadTickets(true);
  }

  /** Shows a list that was loaded elsewhere, and drops pending responses for the previous one. */
  protected showTickets(tickets: readonly SupportCase[] | null, total = 0): void {
    this.latestRequest++;
    this.loading.set(false);
    this.failure.set('');
    this.endSearch();
    this.skip = 0;
    this.tickets.set(tickets);
    this.total.set(total);
  }

  private endSearch(): void {
    this.latestRequest++;
    this.loading.set(false);
    this.failure.set('');
    this.searchVisible.set(false);
    this.searchString.set('');
    this.searchTickets.set(null);
  }

  private async loadTickets(isRefresh = false): Promise<void> {
    const skip = isRefresh ? 0 : this.skip + PAGE_SIZE;
    await this.load({ limit: PAGE_SIZE, skip, ...this.listFilters() }, ({ items, totalCount }) => {
      const isSameList = !!this.tickets();
      const loaded = isRefresh ? [] : (this.tickets() ?? []);
      const isLoaded = ({ id }: SupportCase) => loaded.some((ticket) => ticket.id === id);
      const tickets = [...loaded, ...[...items].filter((ticket) => !isLoaded(ticket))];
      this.tickets.set(tickets);
      // An empty page is the last one, whatever the count says.
      this.total.set(items.length ? totalCount : tickets.length);
      this.skip = skip;
      const { active } = this;
      const shown = active.ticket();
      if (shown && !isRefresh) return;
      const listed = tickets.find((ticket) => ticket.ticketId === shown?.ticketId);
      // Keep the open case if it's on a further page, or has left the list in the meantime.
      if (shown && !listed && isSameList) void active.reload();
      else void active.setActiveTicket(listed ?? tickets[0]);
    });
  }

  /** Drops all responses except the one to the latest request. */
  private async load(query: CaseQuery, show: (response: CountedPage<SupportCase>) => void): Promise<void> {
    if (!this.isReady()) return;
    const requestNumber = ++this.latestRequest;
    this.loading.set(true);
    this.failure.set('');
    this.loader.setBusy();
    try {
      const response = await this.cases.getCasesForClientAndAdmins(query);
      if (requestNumber === this.latestRequest) show(response);
    } catch (failure) {
      if (requestNumber !== this.latestRequest) return;
      // If further cases fail to load, keep those on screen.
      if (query.skip) this.toaster.error(messageOf(failure));
      else this.failure.set(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
      if (requestNumber === this.latestRequest) this.loading.set(false);
    }
  }

  private change(changed: ChangedCase): void {
    const apply = (list: readonly SupportCase[] | null) =>
      list && list.map((ticket) => (ticket.id === changed.id ? { ...ticket, ...changed } : ticket));
    this.tickets.update(apply);
    this.searchTickets.update(apply);
  }
}
