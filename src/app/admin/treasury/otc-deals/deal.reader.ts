import { Service, inject } from '@angular/core';

import { isSameId } from '@app/core/lists/by.id';
import { fetchAllRows, findRow } from '@app/core/requests/responses';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { OtcService } from '@app/domain/marketplace/otc.service';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';

/** Reads deals again, before an action or to find out what became of one whose response was lost. */
@Service()
export class DealReader {
  private readonly deals = inject(OtcService);

  dealsOf(companyId: OtcDeal['companyId']): Promise<OtcDeal[]> {
    return fetchAllRows((_, rowRange) => this.deals.getClientOtcDeals({ ...rowRange, companyId }));
  }

  /** `show` gets the current deal if it has changed. */
  recheck(deal: OtcDeal, show: (current: OtcDeal) => void): Promise<Seen<OtcDeal['id']>> {
    return ensureUnchanged(deal.id, {
      recordLabel: 'deal',
      shown: deal,
      read: () => this.readIf(deal, () => true),
      dependsOn: ({ status, isPnlRecorded }) => [status, !!isPnlRecorded],
      show: (current) => current && show(current),
    });
  }

  /** Returns the deal if `matches` is true for it, otherwise `undefined`. */
  readIf({ id, companyId, referenceId }: OtcDeal, matches: (deal: OtcDeal) => boolean): Promise<OtcDeal | undefined> {
    return findRow(
      (_, rowRange) => this.deals.getClientOtcDeals({ ...rowRange, companyId, referenceId }),
      (deal) => isSameId(deal.id, id) && matches(deal),
    );
  }
}
