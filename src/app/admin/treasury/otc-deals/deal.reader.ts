import { Service, inject } from '@angular/core';

import { isSameId } from '@app/core/lists/by.id';
import { fetchAllRows, findRow } from '@app/core/requests/answers';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { OtcService } from '@app/domain/marketplace/otc.service';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';

/** Reads deals back, to find out what became of an action whose answer was lost. */
@Service()
export class DealReader {
  private readonly deals = inject(OtcService);

  ofCompany(companyId: OtcDeal['companyId']): Promise<OtcDeal[]> {
    return fetchAllRows((_, window) => this.deals.getClientOtcDeals({ ...window, companyId }));
  }

  /** `show` gets what has become of it since. */
  look(deal: OtcDeal, show: (now: OtcDeal) => void): Promise<Seen<OtcDeal['id']>> {
    return ensureUnchanged(deal.id, {
      what: 'deal',
      shown: deal,
      read: () => this.once(deal, () => true),
      on: ({ status, isPnlRecorded }) => [status, !!isPnlRecorded],
      show: (now) => now && show(now),
    });
  }

  /** The deal, once it is as it should be. */
  once({ id, companyId, referenceId }: OtcDeal, isDone: (deal: OtcDeal) => boolean): Promise<OtcDeal | undefined> {
    return findRow(
      (_, window) => this.deals.getClientOtcDeals({ ...window, companyId, referenceId }),
      (one) => isSameId(one.id, id) && isDone(one),
    );
  }
}
