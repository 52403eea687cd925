import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { deleteOTCResponse, loadOTCResponse, setOTCResponse, updateOTCResponse } from './otc.action';
import { type OtcDeal, type OtcState, initialOtcState } from './otc.state';

/** Changes the page of deals that the treasury desk sees. */
@Service()
export class OTCStoreUtility {
  private readonly store = inject(Store);

  loadOTCResponse(data: Partial<OtcState>): void {
    this.store.dispatch(loadOTCResponse({ data }));
  }

  /** Puts a deal at the head of the page. */
  setOTCResponse(item: OtcDeal): void {
    this.store.dispatch(setOTCResponse({ item }));
  }

  updateOTCResponse(id: OtcDeal['id'], changes: Partial<OtcDeal>): void {
    this.store.dispatch(updateOTCResponse({ id, changes }));
  }

  /** No page asks for this yet. */
  deleteOTCResponse(id: OtcDeal['id']): void {
    this.store.dispatch(deleteOTCResponse({ id }));
  }

  /** No page asks for this yet. */
  clearOTCResponseStore(): void {
    this.loadOTCResponse(initialOtcState);
  }
}
