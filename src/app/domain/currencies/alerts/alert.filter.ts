import { inject } from '@angular/core';
import { type Action, Store } from '@ngrx/store';

import type { AlertQuery } from '@app/domain/currencies/currency.alert.service';

interface AlertStore {
  /** Fetches unless the store holds the answer. */
  load: (query: AlertQuery) => Action;
  refresh: (query: AlertQuery) => Action;
}

/** Which of the client's alerts a screen asks its store for. Made where services can be injected. */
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

  /** Another size starts at page 1. */
  setCustomPageSize(size: number): void {
    this.pageSize = size;
    this.setPage(1);
  }

  private transformParameters(): AlertQuery {
    return { customPageSize: this.pageSize, page: this.page, listAll: false };
  }
}
