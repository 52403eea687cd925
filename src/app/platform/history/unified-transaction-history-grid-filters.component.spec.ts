/*
 * Checks that typed amounts stay out of the emitted filters until emitFilters applies them. The
 * component is driven through its signals, without rendering the form.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { UnifiedTransactionHistoryGridFiltersComponent } from './unified-transaction-history-grid-filters.component';

it('shows the applied amounts, and keeps them for other filters while others are being typed', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const filters = TestBed.createComponent(UnifiedTransactionHistoryGridFiltersComponent).componentInstance;
  const onFilter = vi.fn();
  filters.filterPayload.subscribe(onFilter);
  // Bracket access reaches the protected signals, which TypeScript refuses with a dot.
  filters['minAmount'].set(1000);
  filters['maxAmount'].set(3000);
  expect(filters['amountText']()).toBe('');
  filters.emitFilters();
  expect([filters['amountText'](), onFilter.mock.lastCall![0].amountRange]).toEqual([
    '1000 to 3000',
    { from: 1000, to: 3000 },
  ]);
  // 5000 is typed but not applied. searchYear emits a second time, and that payload still has the
  // range from 1000 to 3000.
  filters['minAmount'].set(5000);
  filters.searchYear();
  expect([onFilter.mock.calls.length, onFilter.mock.lastCall![0].amountRange]).toEqual([2, { from: 1000, to: 3000 }]);
});
