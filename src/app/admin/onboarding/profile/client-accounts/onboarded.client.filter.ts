import { DestroyRef, Service, effect, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { RowsPage } from '@app/core/lists/rows.page';
import { heldForUser } from '@app/core/session/held.for.user';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { setUsers } from '@app/domain/people/clients.action';
import type { TableColumn } from './table.columns';

/** What narrows the client list, by name; only these reach the back end. */
export interface StripFilters {
  filters: { label: string };
  searchQuery: string;
  onboardingState: string;
  riskState: string;
  priorityState: string;
  showNewOnboarding: string;
  adminView: string;
  /** Milliseconds. */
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

/** The question to the back end. A search goes through all clients, whatever tab is open. */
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

/** The page that was left, for the way back from a client. */
@Service()
class LeftClients {
  readonly page = heldForUser({ page: 1, pageSize: 10 });
}

/** The client list's query. The rows stand in the store, where other screens change them too. */
export class OnboardedClientFilter extends RowsPage<UserRecord> {
  readonly orderParams = signal(initialStripFilters);
  readonly allowedTableFields = signal<readonly TableColumn[]>([]);

  constructor() {
    const admin = inject(AdminService);
    const store = inject(Store);
    super((query) => firstValueFrom(admin.getUsers(transformParameters(query, this.orderParams()))));
    effect(() => {
      const users = this.rows();
      if (users) store.dispatch(setUsers({ users: [...users] }));
    });
    const left = inject(LeftClients).page;
    void this.show(left().page, left().pageSize);
    inject(DestroyRef).onDestroy(() => {
      // What narrows the list is not kept.
      const isNarrowed = JSON.stringify(this.orderParams()) !== JSON.stringify(initialStripFilters);
      left.set(isNarrowed ? { page: 1, pageSize: 10 } : { page: this.page(), pageSize: this.pageSize() });
    });
  }

  setStripFilter<K extends keyof StripFilters>(name: K, value: StripFilters[K]): void {
    this.orderParams.update((strip) => ({ ...strip, [name]: value }));
  }

  setTableFields(columns: readonly TableColumn[]): void {
    this.allowedTableFields.set(columns);
  }

  /** From page 1. */
  refresh(): void {
    void this.show(1);
  }
}
