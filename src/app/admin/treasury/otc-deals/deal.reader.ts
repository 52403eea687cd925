import { Service, inject } from '@angular/core';

import { isSameId } from '@app/core/lists/by.id';
import { fetchAllRows, findRow } from '@app/core/requests/answers';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { OtcService } from '@app/domain/marketplace/otc.service';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';

/** Reads deals again, before an action or to find out what became of one whose response was lost. */
@Service()
export class DealReader {
  private readonly deals = inject(OtcService);

  ofCompany(companyId: OtcDeal['companyId']): Promise<OtcDeal[]> {
    return fetchAllRows((_, window) => this.deals.getClientOtcDeals({ ...window, companyId }));
  }

  /** `show` gets the current deal if it has changed. */
  look(deal: OtcDeal, show: (now: OtcDeal) => void): Promise<Seen<OtcDeal['id']>> {
    return ensureUnchanged(deal.id, {
      what: 'deal',
      shown: deal,
      read: () => this.once(deal, () => true),
      on: ({ status, isPnlRecorded }) => [status, !!isPnlRecorded],
      show: (now) => now && show(now),
    });
  }

  /** Returns the deal if `isDone` is true for it, otherwise `undefined`. */
  once({ id, companyId, referenceId }: OtcDeal, isDone: (deal: OtcDeal) => boolean): Promise<OtcDeal | undefined> {
    return findRow(
      (_, window) => this.deals.getClientOtcDeals({ ...window, companyId, referenceId }),
      (one) => isSameId(one.id, id) && isDone(one),
    );
  }
}
