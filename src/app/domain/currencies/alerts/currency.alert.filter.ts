import { inject } from '@angular/core';
import { type Action, Store } from '@ngrx/store';

import type { AlertQuery } from '@app/domain/currencies/currency.alert.service';

interface AlertStore {
  /** Loads the alerts. Those that already match the query stay on screen, without a loading state. */
  load: (query: AlertQuery) => Action;
  refresh: (query: AlertQuery) => Action;
}

/** Loads a page of the client's alerts into a screen's store. Needs an injection context. */
export class CurrencyAlertFilter {
  page = 1;
  private readonly store = inject(Store);

  constructor(
    private readonly actions: AlertStore,
    public pageSize = 10,
  ) {}

  load(): void {
    this.store.dispatch(this.actions.load(this.transformParameters()));
  }

  refresh(): void {
    this.store.dispatch(this.actions.refresh(this.transformParameters()));
  }

  setPage(page: number): void {
    this.page = page;
    this.refresh();
  }

  /** Goes back to page 1. */
  setCustomPageSize(size: number): void {
    this.pageSize = size;
    this.setPage(1);
  }

  private transformParameters(): AlertQuery {
    return { customPageSize: this.pageSize, page: this.page, listAll: false };
  }
}
