import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { UnifiedTransactionHistoryGridFiltersComponent } from './unified-transaction-history-grid-filters.component';

it('the amount filter shows the applied range, not what is still being typed', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const filters = TestBed.createComponent(UnifiedTransactionHistoryGridFiltersComponent).componentInstance;
  const onFilter = vi.fn();
  filters.filterPayload.subscribe(onFilter);
  filters['minAmount'].set(1000);
  filters['maxAmount'].set(3000);
  expect(filters['amountText']()).toBe('');
  filters.emitFilters();
  expect([filters['amountText'](), onFilter.mock.lastCall![0].amountRange]).toEqual([
    '1000 to 3000',
    { from: 1000, to: 3000 },
  ]);
});
