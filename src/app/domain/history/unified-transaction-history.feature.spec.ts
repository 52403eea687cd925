/*
 * Runs a sequence of actions through the reducer, to check when a new load keeps the rows and when
 * it clears them.
 */
import { loadHistory, setTransactionHistory } from './unified-transaction-history.action';
import {
  initialUnifiedTransactionHistoryState,
  unifiedTransactionHistoryFeature,
} from './unified-transaction-history.feature';
import type { THFilters, THItem } from './unified.history';

it('shows no transactions of another filter, but those so far while the same one loads again', () => {
  const { reducer } = unifiedTransactionHistoryFeature;
  const filters: THFilters = { dateRange: { from: null, to: null }, searchTerm: 'EN-7' };
  const payload = { items: [{ reference: 'EN-7' } as THItem], metadata: { totalResults: 1 } };
  const loaded = [
    loadHistory({ payload: filters }),
    setTransactionHistory({ payload }),
    loadHistory({ payload: filters }),
  ];
  // The second load has an equal filter, so the one loaded row stays. Changing just the search
  // text is enough to make the rows undefined again, rather than an empty list.
  const state = loaded.reduce(reducer, initialUnifiedTransactionHistoryState);
  expect(state.items).toHaveLength(1);
  expect(reducer(state, loadHistory({ payload: { ...filters, searchTerm: '' } })).items).toBeUndefined();
});
