/*
 * Sends the bare path to the list of all products and opens the list for a known product, with the
 * store state and effects it needs provided on that route.
 */
import { Routes } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';

import { unifiedTransactionHistoryEffects } from '@app/domain/history/unified-transaction-history.effects';
import { THProductType } from '@app/domain/history/unified.history';
import { unifiedTransactionHistoryFeature } from '@app/domain/history/unified-transaction-history.feature';
import { UnifiedTransactionHistoryComponent } from './unified-transaction-history.component';

/**
 * The segment is tested against the keys of THProductType, while the redirect uses a value, so the
 * two must be spelled alike.
 */
export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: THProductType.all },
  {
    path: ':productType',
    canMatch: [(_: unknown, [{ path }]: { path: string }[]) => path in THProductType],
    providers: [provideState(unifiedTransactionHistoryFeature), provideEffects(unifiedTransactionHistoryEffects)],
    component: UnifiedTransactionHistoryComponent,
  },
];
