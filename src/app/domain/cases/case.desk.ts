import { type WritableSignal, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { onOpenedAgain } from '@app/core/lists/opened.again';
import { onSearch } from '@app/core/lists/on.search';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { Counted } from '@app/core/requests/answers';
import { messageOf } from '@app/core/requests/failure';
import { getAuthData } from '@app/core/session/auth.state';
import type { ActiveCase, CaseRecords } from './active.case';
import type { SupportCase } from './case';
import { CaseManagementService, type CaseQuery } from './case-management.service';
import type { ChangedCase } from './feedback/case.feedback';

export const CASES_PAGE = 10;
const MOST_FOUND = 50;

/** Which cases are asked for, but for the part of the list. */
export type CaseChoice = Omit<CaseQuery, 'limit' | 'skip'>;

/** Cases to work through: a list by status, ten more at each end of it, or those that a search has found. */
export abstract class CaseDesk<Label extends string = string> {
  protected readonly auth = inject(Store).selectSignal(getAuthData);
  private readonly cases = inject(CaseManagementService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);

  /** The status on show. */
  readonly activeLabel: WritableSignal<Label>;
  /** Nothing until the first answer. */
  readonly tickets = signal<readonly SupportCase[] | null>(null);
  readonly total = signal(0);
  readonly loading = signal(false);
  readonly failure = signal('');
  private skip = 0;
  private newest = 0;

  readonly searchString = signal('');
  readonly searchVisible = signal(false);
  readonly searchTickets = signal<readonly SupportCase[] | null>(null);
  /** How many a search has found, of which only the first are shown. */
  readonly found = signal(0);
  /** Found cases go with the search; only the list goes on. */
  readonly hasMore = computed(() => !this.searchVisible() && (this.tickets()?.length ?? 0) < this.total());

  abstract readonly active: ActiveCase;
  protected readonly records: CaseRecords = {
    find: (id) => [...(this.tickets() ?? []), ...(this.searchTickets() ?? [])].find((one) => one.id === id),
    change: (changed) => this.change(changed),
  };

  constructor(firstLabel: Label) {
    this.activeLabel = signal(firstLabel);
    onSearch(this.searchString, (text) => {
      if (text.trim()) void this.searchIt();
      else if (this.searchVisible()) void this.closeSearch();
    });
    // Who has scrolled on stays there.
    onOpenedAgain(() => this.skip || this.refresh());
  }

  protected abstract listed(): CaseChoice;
  protected abstract searched(): CaseChoice;

  /** Whether it is known already whose cases are wanted; nothing is asked before. */
  protected isReady(): boolean {
    return true;
  }

  /** Another status, of which the first case opens unless the one on show is among them. */
  setLabel(label: Label): Promise<void> {
    this.activeLabel.set(label);
    return this.restart();
  }

  /** With the case on show, which a search leaves as it is. */
  refresh(): Promise<void> {
    if (!this.searchVisible()) return this.loadTickets(true);
    void this.active.readAgain();
    return this.searchIt();
  }

  onScroll(): void {
    if (this.hasMore() && !this.loading()) void this.loadTickets();
  }

  /** Back to the list as it was. */
  async closeSearch(): Promise<void> {
    this.endSearch();
    if (!this.tickets()) await this.loadTickets(true);
  }

  async searchIt(): Promise<void> {
    this.searchVisible.set(true);
    const query = { limit: MOST_FOUND, skip: 0, ...this.searched(), search: this.searchString() };
    await this.ask(query, ({ items, totalCount }) => {
      this.searchTickets.set([...items]);
      this.found.set(totalCount);
    });
  }

  /** Loads another list in place of this one. */
  protected restart(): Promise<void> {
    this.tickets.set(null);
    this.endSearch();
    return this.loadTickets(true);
  }

  /** Takes a list that was loaded elsewhere; what is still on its way for the last one is dropped. */
  protected take(tickets: readonly SupportCase[] | null, total = 0): void {
    this.newest++;
    this.loading.set(false);
    this.failure.set('');
    this.endSearch();
    this.skip = 0;
    this.tickets.set(tickets);
    this.total.set(total);
  }

  private endSearch(): void {
    this.newest++;
    this.loading.set(false);
    this.failure.set('');
    this.searchVisible.set(false);
    this.searchString.set('');
    this.searchTickets.set(null);
  }

  private async loadTickets(isRefresh = false): Promise<void> {
    const skip = isRefresh ? 0 : this.skip + CASES_PAGE;
    await this.ask({ limit: CASES_PAGE, skip, ...this.listed() }, ({ items, totalCount }) => {
      const isSameList = !!this.tickets();
      const held = isRefresh ? [] : (this.tickets() ?? []);
      const isHeld = ({ id }: SupportCase) => held.some((one) => one.id === id);
      const tickets = [...held, ...[...items].filter((one) => !isHeld(one))];
      this.tickets.set(tickets);
      // An empty page is the last one, whatever the count says.
      this.total.set(items.length ? totalCount : tickets.length);
      this.skip = skip;
      const { active } = this;
      const shown = active.ticket();
      if (shown && !isRefresh) return;
      const listed = tickets.find((one) => one.ticketId === shown?.ticketId);
      // Whoever works on a case of a further page, or on one that has left the list meanwhile, stays there.
      if (shown && !listed && isSameList) void active.readAgain();
      else void active.setActiveTicket(listed ?? tickets[0]);
    });
  }

  /** Only the newest question is answered. */
  private async ask(query: CaseQuery, show: (answer: Counted<SupportCase>) => void): Promise<void> {
    if (!this.isReady()) return;
    const asked = ++this.newest;
    this.loading.set(true);
    this.failure.set('');
    this.loader.setBusy();
    try {
      const answer = await this.cases.getCasesForClientAndAdmins(query);
      if (asked === this.newest) show(answer);
    } catch (failure) {
      if (asked !== this.newest) return;
      // When more cases don't come, those that are there stay.
      if (query.skip) this.toaster.error(messageOf(failure));
      else this.failure.set(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
      if (asked === this.newest) this.loading.set(false);
    }
  }

  private change(changed: ChangedCase): void {
    const apply = (list: readonly SupportCase[] | null) =>
      list && list.map((one) => (one.id === changed.id ? { ...one, ...changed } : one));
    this.tickets.update(apply);
    this.searchTickets.update(apply);
  }
}
