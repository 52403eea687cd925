import { Service, inject } from '@angular/core';

import { ChangedMeanwhile } from '@app/core/requests/failure';
import { isSameId } from '@app/core/lists/by.id';
import { OtcService } from '@app/domain/marketplace/otc.service';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';

/** Reads deals back, to find out what became of an action whose answer was lost. */
@Service()
export class DealReader {
  private readonly deals = inject(OtcService);

  async ofCompany(companyId: OtcDeal['companyId']): Promise<OtcDeal[]> {
    return (await this.deals.getClientOtcDeals({ skip: 0, limit: 50, companyId })).items;
  }

  /** Throws where the deal is no longer as it is shown, once what has become of it was handed over. */
  async expectSame(deal: OtcDeal, show: (now: OtcDeal) => void): Promise<void> {
    const now = await this.once(deal, () => true);
    if (now?.status === deal.status && !!now.isPnlRecorded === !!deal.isPnlRecorded) return;
    if (now) show(now);
    throw new ChangedMeanwhile('deal');
  }

  /** The deal, once it is as it should be. */
  async once(
    { id, companyId, referenceId }: OtcDeal,
    isDone: (deal: OtcDeal) => boolean,
  ): Promise<OtcDeal | undefined> {
    const { items } = await this.deals.getClientOtcDeals({ skip: 0, limit: 10, companyId, referenceId });
    return items.find((one) => isSameId(one.id, id) && isDone(one));
  }
}
