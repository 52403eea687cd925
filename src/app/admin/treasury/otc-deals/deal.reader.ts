import { Service, inject } from '@angular/core';

import { isSameId } from '@app/core/lists/by.id';
import { type Seen, stillSeen } from '@app/core/requests/seen';
import { OtcService } from '@app/domain/marketplace/otc.service';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';

/** Reads deals back, to find out what became of an action whose answer was lost. */
@Service()
export class DealReader {
  private readonly deals = inject(OtcService);

  async ofCompany(companyId: OtcDeal['companyId']): Promise<OtcDeal[]> {
    return (await this.deals.getClientOtcDeals({ skip: 0, limit: 50, companyId })).items;
  }

  /** `show` gets what has become of it since. */
  look(deal: OtcDeal, show: (now: OtcDeal) => void): Promise<Seen<OtcDeal['id']>> {
    return stillSeen(deal.id, {
      what: 'deal',
      shown: deal,
      read: () => this.once(deal, () => true),
      on: ({ status, isPnlRecorded }) => [status, !!isPnlRecorded],
      show: (now) => now && show(now),
    });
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
