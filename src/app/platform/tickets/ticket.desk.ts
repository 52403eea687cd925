/*
 * Keeps the client's cases for one status, the results of a search and the case on show. List
 * loads and searches go through one method, which numbers them so that only the latest answer is
 * used. Loading the first page also decides which case is on show, and changes to that case flow
 * back into both lists. Create it in an injection context, since it injects services and loads at
 * once.
 */
import { computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { onSearch } from '@app/core/lists/on.search';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { messageOf } from '@app/core/requests/failure';
import { getAuthData } from '@app/core/session/auth.state';
import type { CaseStatus, SupportCase } from '@app/domain/cases/case';
import { CaseManagementService, type CaseQuery } from '@app/domain/cases/case-management.service';
import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import { ActiveCase } from './active.case';

const PAGE = 10;
/**
 * A search fetches a single page of this size, and scrolling doesn't extend it.
 */
const MOST_FOUND = 50;

/** The client's cases by status, ten more at each end of the list, or those that a search has found. */
export class TicketDesk {
  private readonly cases = inject(CaseManagementService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(SharedPanels);
  private readonly auth = inject(Store).selectSignal(getAuthData);

  readonly activeLabel = signal<CaseStatus>('open');
  /** Nothing until the first answer. */
  readonly clientTickets = signal<readonly SupportCase[] | null>(null);
  /**
   * With 20 cases held and a total of 34 there is more to load. An empty page sets the total to
   * 20, which ends the scrolling.
   */
  readonly total = signal(0);
  readonly loading = signal(false);
  readonly failure = signal('');
  /**
   * The offset of the last page that arrived. It moves only on success, so a page that failed is
   * asked for again.
   */
  private skip = 0;
  /**
   * Shared by list and search, so starting either one outdates the other's pending answer.
   */
  private newest = 0;

  readonly searchString = signal('');
  readonly searchVisible = signal(false);
  readonly searchTickets = signal<readonly SupportCase[] | null>(null);
  /** What was found ends with the search; only the list goes on. */
  readonly hasMore = computed(() => !this.searchVisible() && (this.clientTickets()?.length ?? 0) < this.total());

  readonly active = new ActiveCase({
    // The list is searched before the results, and either may still be null.
    find: (id) => [...(this.clientTickets() ?? []), ...(this.searchTickets() ?? [])].find((one) => one.id === id),
    change: (changed) => this.change(changed),
  });

  constructor() {
    // Clearing the text closes the search only if it is visible. As closing also empties the text,
    // this check keeps it from closing and reloading a second time.
    onSearch(this.searchString, (text) => {
      if (text.trim()) void this.searchIt();
      else if (this.searchVisible()) void this.closeSearch();
    });
    void this.refresh();
  }

  /** Another status, of which the first case opens unless the one on show is among them. */
  setLabel(label: CaseStatus): Promise<void> {
    // Must come before the search is closed, because the reload that follows reads the status.
    this.activeLabel.set(label);
    this.clientTickets.set(null);
    return this.closeSearch();
  }

  refresh(): Promise<void> {
    return this.searchVisible() ? this.searchIt() : this.loadTickets(true);
  }

  onScroll(): void {
    // Without the loading check, further scroll events would ask for the same page again.
    if (this.hasMore() && !this.loading()) void this.loadTickets();
  }

  /** Back to the cases of the chosen status. */
  closeSearch(): Promise<void> {
    // Set first, since the refresh below uses it to choose between searching and loading the list.
    this.searchVisible.set(false);
    this.searchString.set('');
    this.searchTickets.set(null);
    return this.refresh();
  }

  async searchIt(): Promise<void> {
    this.searchVisible.set(true);
    const team = this.auth().profile?.roleName;
    // No status is given, so results may have any. As skip is 0, a failure shows in place of the
    // results and not as a toast.
    const query = { team, limit: MOST_FOUND, skip: 0, search: this.searchString() };
    await this.ask(query, ({ items }) => this.searchTickets.set(items));
  }

  /** What was raised stands first in the list, and opens. */
  addNewCase(panel: 'RaiseTicketComponent' | 'ClassicRaiseTicketComponent'): void {
    const againstReference = this.auth().profile?.profile?.reference;
    const handle = this.panels.open(panel, { inputs: { againstReference } });
    handle?.closed.subscribe((isRaised) => {
      if (!isRaised) return;
      // The old case is let go first. Otherwise the reload would keep it on show if it is among
      // the open ones, instead of moving to the first in the list.
      void this.active.setActiveTicket(undefined);
      void this.setLabel('open');
    });
  }

  private async loadTickets(isRefresh = false): Promise<void> {
    // A refresh starts again at 0. After it, the next page has skip 0 + 10 = 10, then 20.
    const skip = isRefresh ? 0 : this.skip + PAGE;
    const query = { team: this.auth().roleName, status: this.activeLabel(), limit: PAGE, skip };
    await this.ask(query, ({ items, totalCount }) => {
      const held = isRefresh ? [] : (this.clientTickets() ?? []);
      // Cases raised between two loads shift the pages, so one already held may come again; it is
      // dropped by its id.
      const isHeld = ({ id }: SupportCase) => held.some((one) => one.id === id);
      const tickets = [...held, ...items.filter((one) => !isHeld(one))];
      this.clientTickets.set(tickets);
      // An empty page is the last one, whatever the count says.
      this.total.set(items.length ? totalCount : tickets.length);
      this.skip = skip;
      const { active } = this;
      // A refresh looks for the shown case again to take its fresh data, and falls back to the
      // first. A further page leaves it alone unless nothing is on show. An empty list clears it.
      const shown = active.ticket();
      if (isRefresh || !shown)
        void active.setActiveTicket(tickets.find((one) => one.ticketId === shown?.ticketId) ?? tickets[0]);
    });
  }

  /** Only the newest question is answered. */
  private async ask(
    query: Pick<CaseQuery, 'team' | 'status' | 'limit' | 'skip' | 'search'>,
    show: (answer: { items: SupportCase[]; totalCount: number }) => void,
  ): Promise<void> {
    const asked = ++this.newest;
    const reference = this.auth().profile?.profile?.reference;
    this.loading.set(true);
    this.failure.set('');
    this.loader.setBusy();
    try {
      const answer = await this.cases.getCasesForClientAndAdmins({ ...query, reference, isClient: true });
      if (asked === this.newest) show(answer);
    } catch (failure) {
      // The failure of an outdated question says nothing about what is now on show.
      if (asked !== this.newest) return;
      // When more cases don't come, those that are there stay.
      if (query.skip) this.toaster.error(messageOf(failure));
      else this.failure.set(messageOf(failure));
    } finally {
      // Each request takes back its own busy mark, even when outdated. The loading flag is left to
      // the newest one, which may still be running.
      this.loader.unsetBusy();
      if (asked === this.newest) this.loading.set(false);
    }
  }

  /**
   * A case can be in both lists, so both are updated. It keeps its place even when its new status
   * no longer fits the list, and a list that is null stays null.
   */
  private change(changed: ChangedCase): void {
    const apply = (list: readonly SupportCase[] | null) =>
      list && list.map((one) => (one.id === changed.id ? { ...one, ...changed } : one));
    this.clientTickets.update(apply);
    this.searchTickets.update(apply);
  }
}
