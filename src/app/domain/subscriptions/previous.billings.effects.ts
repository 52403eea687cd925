import { inject } from '@angular/core';
import { map } from 'rxjs';

import { listEffect } from '@app/core/lists/list.effect';
import type { PagedResponse } from '@app/core/lists/paged.list';
import { type Invoice, LumraInvoicesService } from './invoices.service';
import {
  type BillingsQuery,
  getLumraPreviousBillings,
  loadLumraPreviousBillings,
  loadLumraPreviousBillingsFromStore,
  lumraInvoiceLoadFailure,
  refreshLumraPreviousBillings,
  setLumraPreviousBillings,
} from './previous.billings.feature';
import { now } from '@brio/now';

/** Nobody was billed before this day. */
const FIRST_DAY = new Date(2018, 0, 2);

export const previousBillings$ = listEffect<BillingsQuery, PagedResponse<Invoice>>({
  load: loadLumraPreviousBillings,
  refresh: refreshLumraPreviousBillings,
  list: getLumraPreviousBillings,
  request: () => {
    const invoices = inject(LumraInvoicesService);
    return ({ companyId, customPageSize: limit, page, startDate, endDate }) => {
      const range = {
        startDate: startDate ?? FIRST_DAY.toISOString(),
        endDate: endDate ?? new Date(now()).toISOString(),
      };
      return invoices.getAllCompanyInvoices({ companyId, params: { limit, skip: (page - 1) * limit, ...range } }).pipe(
        map(({ items, totalCount: total }) => ({
          items: [...items].toSorted((a, b) => Date.parse(b.createdAt) - Date.parse(a.createdAt)),
          metadata: { total },
        })),
      );
    };
  },
  set: (payload, query) => setLumraPreviousBillings({ payload, query }),
  failure: (message) => lumraInvoiceLoadFailure({ message }),
  fromStore: loadLumraPreviousBillingsFromStore,
});
