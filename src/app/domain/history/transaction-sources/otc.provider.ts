/*
 * Answers a history filter with negotiated deals as common rows. Unlike a source that filters rows
 * after loading, it passes dates, amounts, currency, search text and status on in a single request
 * for the newest page. The base class translates the statuses in both directions: from our names
 * into the query, and from a deal's state back into its row.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { NAText, THFilters, THResult, THStatusTypes, THTransactionType } from '@app/domain/history/unified.history';
import { getCompanyId } from '@app/core/session/session.selector';
import { dealRate } from '@app/domain/marketplace/deal.text';
import { OtcService } from '@app/domain/marketplace/otc.service';
import { THProvider, resultOf, transformPayload } from './th.provider';

enum typesMappingEnums {
  OTC = 'otc',
}

/** Deals negotiated by the treasury desk. */
export class OTCProvider extends THProvider {
  /**
   * The name decides whether this source is asked at all: without it among the requested types,
   * `getResults` returns an empty result and sends nothing.
   */
  protected readonly typesMapping = { [THTransactionType.OTC]: [typesMappingEnums.OTC] };
  protected override readonly statusMapping = {
    [THStatusTypes.Completed]: ['settled', 'outwardSettlementDone'],
    [THStatusTypes.Pending]: ['awaitingClientResponse', 'clientAccepted', 'inwardSettlementDone'],
    [THStatusTypes.Cancelled]: ['clientRejected', 'expired'],
  };

  private readonly deals = inject(OtcService);
  private readonly companyId = inject(Store).selectSignal(getCompanyId);

  async getResults(filters: THFilters): Promise<THResult> {
    if (!this.typesOf(filters.types).length) return resultOf([]);
    const { dateRange, amountRange, currency, searchTerm, status, pagingInfo } = filters;
    // Fields without a value are dropped, so they don't restrict the deals. An amount limit of 0
    // becomes null and is dropped too. The first status becomes a list of states, such as
    // "settled,outwardSettlementDone" for Completed; "All" has no states, so its empty text leaves
    // the field out.
    const query = transformPayload({
      companyId: this.companyId(),
      sellCurrency: currency?.currencyName,
      createdStartDate: dateRange?.from?.toISOString(),
      createdEndDate: dateRange?.to?.toISOString(),
      skip: 0,
      limit: pagingInfo?.customPageSize ?? 50,
      minSellAmount: amountRange?.from || null,
      maxSellAmount: amountRange?.to || null,
      referenceId: searchTerm,
      status: this.statesOf(status?.slice(0, 1)).join(),
    });
    const { items, totalCount } = await this.deals.getClientOtcDeals(query);
    // With 50 deals loaded out of a `totalCount` of 80, the result says that there are more.
    return resultOf(
      [...items].map((deal) => ({
        reference: deal.referenceId,
        type: 'OTC Trade',
        displayType: THTransactionType.Convert,
        createdAt: new Date(deal.modifiedAt),
        senderName: NAText,
        amountFrom: deal.sellAmount?.amount,
        amountTo: deal.buyAmount?.amount,
        currencyFrom: { currencyName: deal.sellAmount?.currency },
        currencyTo: { currencyName: deal.buyAmount?.currency },
        fxRate: deal.sellAmount && dealRate(deal),
        status: this.getStatusMapping(deal.status),
        getAPIItem: () => deal,
      })),
      totalCount,
    );
  }
}
