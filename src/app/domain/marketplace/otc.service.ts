import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import type { OtcDeal } from './otc.state';
import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';

type Id = OtcDeal['id'];

/** Over-the-counter deals, negotiated by the treasury desk. */
@Service()
export class OtcService {
  private readonly api = backEndClient(`${environment.otcDealsLink}/deals`);

  getClientOtcDeals(query: object): Promise<{ items: OtcDeal[]; totalCount: number }> {
    return firstValueFrom(this.api.list<{ items: OtcDeal[]; totalCount: number }>('/', query));
  }

  createOtcDeal(deal: object): Observable<OtcDeal> {
    return this.api.put('/', deal);
  }

  recordPnL(dealId: Id, pnl: object): Observable<OtcDeal> {
    return this.api.post(`/${dealId}/recordPnL`, pnl);
  }

  respondToDeal(dealId: Id, answer: { accept: boolean }): Promise<OtcDeal> {
    return firstValueFrom(this.api.post<OtcDeal>(`/${dealId}/doRespond`, answer));
  }

  dealReceipt(dealId: Id, receipt: { email?: string }): Promise<{ link: string }> {
    return firstValueFrom(this.api.post<{ link: string }>(`/${dealId}/requestReceipt`, receipt));
  }

  markInwardSettle(dealId: Id, body: { forceDebit: boolean }): Promise<OtcDeal> {
    const { forceDebit } = body;
    return firstValueFrom(this.api.post<OtcDeal>(`/${dealId}/inwardSettle`, { body }, {}, { forceDebit }));
  }

  markOutwardSettle(dealId: Id, deal: object): Promise<OtcDeal> {
    return firstValueFrom(this.api.post<OtcDeal>(`/${dealId}/outwardSettle`, deal));
  }

  archiveOrder(dealId: Id, body: object | null = null): Promise<OtcDeal> {
    return firstValueFrom(this.api.post<OtcDeal>(`/${dealId}/archive`, body));
  }

  duplicateOrder(dealId: Id, body: object | null = null): Promise<OtcDeal> {
    return firstValueFrom(this.api.post<OtcDeal>(`/${dealId}/duplicate`, body));
  }
}
