import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { deleteOTCResponse, loadOTCResponse, setOTCResponse, updateOTCResponse } from './otc.action';
import { type OtcDeal, type OtcState, initialOtcState } from './otc.state';

/** Updates the treasury desk's page of deals. */
@Service()
export class OTCStoreUtility {
  private readonly store = inject(Store);

  loadOTCResponse(data: Partial<OtcState>): void {
    this.store.dispatch(loadOTCResponse({ data }));
  }

  /** Adds a deal at the top of the page. */
  setOTCResponse(item: OtcDeal): void {
    this.store.dispatch(setOTCResponse({ item }));
  }

  updateOTCResponse(id: OtcDeal['id'], changes: Partial<OtcDeal>): void {
    this.store.dispatch(updateOTCResponse({ id, changes }));
  }

  /** Not used by any page yet. */
  deleteOTCResponse(id: OtcDeal['id']): void {
    this.store.dispatch(deleteOTCResponse({ id }));
  }

  /** Not used by any page yet. */
  clearOTCResponseStore(): void {
    this.loadOTCResponse(initialOtcState);
  }
}
