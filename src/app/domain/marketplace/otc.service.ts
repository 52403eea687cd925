/*
 * Sends requests about deals through one back-end client and returns the answers without touching
 * the store, so a caller that shows the list has to dispatch the changed deal itself. Methods that
 * return a promise subscribe at once through firstValueFrom. Creating, answering and settling a
 * deal are wrapped by asMoneyRequest instead.
 */
import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import type { DealPnl, NewDeal, OtcDeal } from './otc.state';
import { environment } from '@env';
import type { CountedPage } from '@app/core/requests/responses';
import { type MoneyRequest, asMoneyRequest } from '@app/core/requests/money.request';
import { backEndClient, withCode } from '@app/core/requests/back.end.client';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';
import type { Seen } from '@app/core/requests/seen';

type Id = OtcDeal['id'];

/** Over-the-counter deals, negotiated by the treasury desk. */
@Service()
export class OtcService {
  private readonly api = backEndClient(environment.otcDealsLink);

  getClientOtcDeals(query: object): Promise<CountedPage<OtcDeal>> {
    return firstValueFrom(this.api.list<CountedPage<OtcDeal>>(agreedEndpoints.deals.all, query));
  }

  createOtcDeal(deal: Seen<NewDeal>): MoneyRequest<OtcDeal> {
    return asMoneyRequest(this.api.put(agreedEndpoints.deals.all, deal));
  }

  /**
   * Returns the Observable as it is, unlike the promise methods, so subscribing is up to the
   * caller.
   */
  recordPnL(dealId: Seen<Id>, pnl: DealPnl): Observable<OtcDeal> {
    return this.api.post(endpoint(agreedEndpoints.deals.pnl, { id: dealId }), pnl);
  }

  /** Operators need a code to accept. Clients don't need one, and neither do rejections. */
  respondToDeal(dealId: Seen<Id>, answer: { accept: boolean }, code?: ConfirmationCode): MoneyRequest<OtcDeal> {
    const path = endpoint(agreedEndpoints.deals.respond, { id: dealId });
    // The types don't tie the code to who is answering: an operator's call without one still
    // compiles, and withCode then gets undefined.
    return asMoneyRequest(this.api.post<OtcDeal>(path, answer, withCode(code)));
  }

  dealReceipt(dealId: Id, receipt: { email?: string }): Promise<{ link: string }> {
    return firstValueFrom(
      this.api.post<{ link: string }>(endpoint(agreedEndpoints.deals.receipt, { id: dealId }), receipt),
    );
  }

  /**
   * Here the code is a required argument, unlike in respondToDeal.
   */
  markInwardSettle(id: Seen<Id>, body: { forceDebit: boolean }, code: ConfirmationCode): MoneyRequest<OtcDeal> {
    const { forceDebit } = body;
    return asMoneyRequest(
      this.api.requestWithCode(code, 'POST', agreedEndpoints.deals.inward, { id }, { body }, { forceDebit }),
    );
  }

  /**
   * Posts the whole deal along with its ID, not just a flag as for the inward side.
   */
  markOutwardSettle(id: Seen<Id>, deal: OtcDeal, code: ConfirmationCode): MoneyRequest<OtcDeal> {
    return asMoneyRequest(this.api.requestWithCode(code, 'POST', agreedEndpoints.deals.outward, { id }, deal));
  }

  /**
   * The ID in the path says everything, so the body is null.
   */
  archiveOrder(dealId: Seen<Id>): Promise<OtcDeal> {
    return firstValueFrom(this.api.post<OtcDeal>(endpoint(agreedEndpoints.deals.archive, { id: dealId }), null));
  }

  duplicateOrder(dealId: Id): Promise<OtcDeal> {
    return firstValueFrom(this.api.post<OtcDeal>(endpoint(agreedEndpoints.deals.duplicate, { id: dealId }), null));
  }
}
