import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { Observable, firstValueFrom } from 'rxjs';

import { ArchiveOffer, UpdateOffer } from '@app/domain/people/admin.action';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { type MoneyKey, type MoneyRequest, asMoneyRequest } from '@app/core/requests/money.request';
import { environment } from '@env';
import { amountText } from '@app/core/format/amount';
import { rateFigure } from '@app/domain/currencies/rate.text';
import {
  type BidRequest,
  type MarketplaceOffer,
  type OfferMessage,
  type OfferState,
  termsAndTurnOf,
  termsOf,
} from '@app/domain/orders/offer';
import { isSame } from '@app/core/helpers/changes';
import type { Page } from '@app/core/requests/responses';
import { backEndClient, withCode } from '@app/core/requests/back.end.client';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { type ChangeCheck, type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';

type Id = number | string;

interface Settlement {
  success?: boolean;
  message?: string;
}

/** Bids on the marketplace: placing, answering and settling them. */
@Service()
export class OfferService {
  private readonly api = backEndClient(environment.apiUrl);
  private readonly store = inject(Store);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);

  /** Checks that a bid is still as shown: the other side or a colleague may have answered it or offered new terms. */
  ensureOfferUnchanged(
    shown: MarketplaceOffer,
    dependsOn: ChangeCheck<MarketplaceOffer>['dependsOn'] = termsAndTurnOf,
  ): Promise<Seen<MarketplaceOffer['id']>> {
    return ensureUnchanged(shown.id, {
      recordLabel: 'bid',
      shown,
      read: async () => (await firstValueFrom(this.getOfferDetails(shown.id))).offer,
      dependsOn,
      show: (current) => {
        if (!current) return this.store.dispatch(ArchiveOffer(shown));
        this.store.dispatch(UpdateOffer(current));
        const terms = `${amountText(current.amount, current.destinationOrder?.currencyTo.currencyName)} at ${rateFigure(current.rate)}`;
        const hasSameTerms = isSame(termsOf(current), termsOf(shown));
        const change = hasSameTerms ? 'has been answered' : 'has new terms';
        if (current.state === shown.state)
          throw new ConflictError('bid', `This bid ${change}, so nothing was done. It is now ${terms}.`);
      },
    });
  }

  /** Returns the answered offers, or `null` after a failure, which the user is shown. Not used by any page yet. */
  async acceptOrDecline(
    accept: boolean,
    offers: { id: Seen<Id> }[],
    sendMoneyRequest: MoneyKey,
    code?: ConfirmationCode,
  ): Promise<MarketplaceOffer[] | null> {
    const state = accept ? 'accepted' : 'rejected';
    const response = await this.run(
      sendMoneyRequest(
        this.acceptOrRejectOffer(
          offers.map(({ id }) => ({ id, state })),
          code,
        ),
      ),
    );
    return response?.offers ?? null;
  }

  /** Operators need a code to accept. Clients don't need one, and neither do rejections. */
  acceptOrRejectOffer(
    offers: { id: Seen<Id>; state: OfferState }[],
    code?: ConfirmationCode,
  ): MoneyRequest<{ offers: MarketplaceOffer[] }> {
    return asMoneyRequest(
      this.api.post<{ offers: MarketplaceOffer[] }>(agreedEndpoints.offers.accept, offers, withCode(code)),
    );
  }

  async archive(offerId: Id): Promise<void> {
    const response = await this.run(
      firstValueFrom(
        this.api.delete<{ offer: MarketplaceOffer }>(endpoint(agreedEndpoints.offers.one, { id: offerId })),
      ),
    );
    if (!response) return;
    this.store.dispatch(ArchiveOffer(response.offer));
    this.toaster.success('Offer removed successfully');
  }

  /** Pays both sides of an accepted offer. */
  settle(offerId: Seen<Id>, orderId: Id, code: ConfirmationCode): MoneyRequest<Settlement> {
    return asMoneyRequest(
      this.api.requestWithCode(code, 'PUT', agreedEndpoints.offers.transfer, {}, { orderId, offerId }),
    );
  }

  /** Settles an offer and shows the user the result. Not used by any page yet. */
  async transfer(
    offerId: Seen<Id>,
    orderId: Id,
    sendMoneyRequest: MoneyKey,
    code: ConfirmationCode,
  ): Promise<Settlement | undefined> {
    const response = await this.run(sendMoneyRequest(this.settle(offerId, orderId, code)));
    if (response?.success === false)
      this.toaster.warning(response.message || 'Something went wrong. Please try again.');
    else if (response) this.toaster.success('Transfer successful');
    return response;
  }

  getOfferDetails(offerId: Id): Observable<{ offer: MarketplaceOffer }> {
    return this.api.one(endpoint(agreedEndpoints.offers.one, { id: offerId }), 'offer');
  }

  /** Reloads a bid and updates it wherever it's shown. If that fails, the bid stays as it was. */
  async reloadOffer(offerId: Id): Promise<void> {
    const response = await firstValueFrom(this.getOfferDetails(offerId)).catch(() => undefined);
    if (response) this.store.dispatch(UpdateOffer(response.offer));
  }

  getBids(query: object): Observable<Page<MarketplaceOffer>> {
    return this.api.list(agreedEndpoints.offers.bids, query);
  }

  /** Not used by any page yet. */
  getOffers(): Observable<{ offers: MarketplaceOffer[] }> {
    return this.api.list(agreedEndpoints.offers.received, {}, 'offers');
  }

  placeBid(bid: BidRequest, shouldAcceptDirectly: boolean): MoneyRequest<{ offer: MarketplaceOffer }> {
    return asMoneyRequest(this.api.post(agreedEndpoints.offers.all, { ...bid, shouldAcceptDirectly }));
  }

  placeMultipleBids(orderId: Seen<Id>, bids: BidRequest[]): MoneyRequest<{ offers: MarketplaceOffer[] }> {
    return asMoneyRequest(this.api.post(endpoint(agreedEndpoints.offers.ofOrder, { orderId }), bids));
  }

  /** Offered terms are binding: the other side only has to accept them. */
  updateOffer(
    id: Seen<Id>,
    terms: { rate: number; amount: number; amountTo: number },
    code: ConfirmationCode,
  ): MoneyRequest<{ offer: MarketplaceOffer }> {
    return asMoneyRequest(this.api.requestWithCode(code, 'PATCH', agreedEndpoints.offers.one, { id }, terms));
  }

  getMessages(offerId: Id): Promise<{ messages: OfferMessage[] }> {
    return firstValueFrom(
      this.api.list<{ messages: OfferMessage[] }>(
        endpoint(agreedEndpoints.offers.messages, { id: offerId }),
        {},
        'messages',
      ),
    );
  }

  postMessage(offerId: Id, userRecordId: Id, message: string): Promise<{ message: OfferMessage }> {
    return firstValueFrom(
      this.api.post<{ message: OfferMessage }>(agreedEndpoints.offers.message, { offerId, userRecordId, message }),
    );
  }

  clearActivity(offerId: Id): Promise<unknown> {
    return firstValueFrom(this.api.post(endpoint(agreedEndpoints.offers.clearActivity, { id: offerId })));
  }

  rejectBid(offerId: Seen<Id>): MoneyRequest<{ success: boolean }> {
    return asMoneyRequest(this.api.put<{ success: boolean }>(agreedEndpoints.offers.reject, { offerId }));
  }

  /** Marks the page as busy during a request. Shows a failure to the user and returns `undefined`. */
  private async run<T>(request: Promise<T>): Promise<T | undefined> {
    this.loader.setBusy();
    try {
      return await request;
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
      return undefined;
    } finally {
      this.loader.unsetBusy();
    }
  }
}
