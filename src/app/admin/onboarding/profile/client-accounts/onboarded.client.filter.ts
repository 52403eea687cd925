import { Service, computed, effect, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { RowsPage } from '@app/core/lists/rows.page';
import { perUserSignal } from '@app/core/session/per.user.signal';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { setUsers } from '@app/domain/people/clients.action';
import type { TableColumn } from './table.columns';

/** The filters of the client list that are sent to the back end. */
export interface StripFilters {
  filters: { label: string };
  searchQuery: string;
  onboardingState: string;
  riskState: string;
  priorityState: string;
  showNewOnboarding: string;
  adminView: string;
  /** Timestamp in milliseconds. */
  dateFrom?: number;
  dateTo?: number;
  listAll: boolean;
}

export const initialStripFilters: StripFilters = {
  filters: { label: 'pipeline' },
  searchQuery: '',
  onboardingState: 'all',
  riskState: 'all',
  priorityState: 'all',
  showNewOnboarding: 'all',
  adminView: 'Super Admin',
  listAll: false,
};

/** Builds the query for the back end. A search covers all clients, whichever tab is open. */
export function transformParameters(
  { page, customPageSize }: { page: number; customPageSize: number },
  { filters, searchQuery, listAll, ...strip }: StripFilters,
): Record<string, unknown> {
  return {
    customPageSize,
    page,
    listAll: !!listAll,
    ...filters,
    ...(searchQuery && { searchQuery, label: 'all-users' }),
    ...Object.fromEntries(Object.entries(strip).filter(([, value]) => !!value)),
  };
}

/** State of the client list when a client was opened from it. */
@Service()
class SavedClientList {
  readonly state = perUserSignal<{ strip: StripFilters; page: number; pageSize: number } | undefined>(undefined);
}

const keyWithoutTab = (strip: StripFilters) => JSON.stringify({ ...strip, filters: undefined });

/** Filters and loads the client list. The rows are in the store, where other screens change them too. */
export class OnboardedClientFilter extends RowsPage<UserRecord> {
  readonly orderParams = signal(initialStripFilters);
  readonly allowedTableFields = signal<readonly TableColumn[]>([]);
  /** Whether there's a search or a filter besides the tab. */
  readonly isFiltered = computed(() => keyWithoutTab(this.orderParams()) !== keyWithoutTab(initialStripFilters));
  private readonly savedState = inject(SavedClientList).state;

  constructor() {
    const admin = inject(AdminService);
    const store = inject(Store);
    super((query) => firstValueFrom(admin.getUsers(transformParameters(query, this.orderParams()))));
    effect(() => {
      const users = this.rows();
      if (users) store.dispatch(setUsers({ users: [...users] }));
    });
    const state = this.savedState();
    this.savedState.set(undefined);
    if (state) this.orderParams.set(state.strip);
    void this.show(state?.page ?? 1, state?.pageSize);
  }

  /** Remembers the state of the list for the return from a client. */
  saveState(): void {
    this.savedState.set({ strip: this.orderParams(), page: this.page(), pageSize: this.pageSize() });
  }

  clearFilters(): void {
    this.orderParams.update(({ filters }) => ({ ...initialStripFilters, filters }));
    this.refresh();
  }

  setStripFilter<K extends keyof StripFilters>(name: K, value: StripFilters[K]): void {
    this.orderParams.update((strip) => ({ ...strip, [name]: value }));
  }

  setTableFields(columns: readonly TableColumn[]): void {
    this.allowedTableFields.set(columns);
  }

  /** Reloads the list from page 1. */
  refresh(): void {
    void this.restart();
  }
}
