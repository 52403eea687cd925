import { Service } from '@angular/core';
import { endOfDay, startOfDay } from 'date-fns';
import { Observable } from 'rxjs';

import { environment } from '@env';
import { isSameId } from '@app/core/lists/by.id';
import { type MoneyRequest, asMoneyRequest } from '@app/core/requests/money.request';
import { type Page, findRow } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';
import { endpoint } from '@app/core/requests/endpoints';
import { operatorEndpoints } from '@app/core/requests/operator.endpoints';
import type { Seen } from '@app/core/requests/seen';
import type { Currency } from '@app/domain/currencies/currency';
import type { Order } from '@app/domain/orders/order';

type Id = number | string;

export interface LiquidityProviderRecord {
  id: number;
  providerName: string;
}

export type TopUpType = 'Manual' | 'Auto';

/** Money bought from a provider ahead of time, out of which client orders are served. */
export interface LiquidityTopUpRecord {
  id: number;
  providerId: number;
  provider?: LiquidityProviderRecord;
  currencyFromId: number;
  currencyToId: number;
  currencyFrom?: Currency;
  currencyTo?: Currency;
  topUpAmountFrom: number;
  topUpAmount: number;
  /** What the provider was paid. */
  dealRate: number;
  /** What client orders are served at. */
  sellRate: number;
  allocation: string;
  /** Of the deal; the top-up is offered under it. */
  reference: string;
  tradeReference: string;
  /** What of `topUpAmount` no order has used yet. */
  remainingAmount: number;
  createdAt: string;
}

/** Converts and pays out for the platform. */
export interface FxProcessorRecord {
  id: number;
  name?: string;
}

/** What a processor takes in one currency, and on which terms. */
export interface FxChannelRecord {
  id: number;
  fxProcessorId: number;
  type: string;
  enabled: number;
  enableCurrency?: boolean;
  /** Its code. */
  deliveringCurrency: string;
  /** In basis points. */
  marginInBP: number | string;
  settlementDays: number | string;
  startTime: string;
  cutoffTime: string;
  maximumAmount: number | string;
  originatingCurrencies: string[];
  countryRestrictions: string[];
  industryRestrictions: string[];
  destinationCountryRestriction: string[];
}

const { liquidity } = operatorEndpoints;

/** Where the platform buys currency, what it has bought, and who converts for it. */
@Service()
export class LiquidityService {
  private readonly api = backEndClient(environment.apiUrl);

  getProvidersList(): Observable<{ providers: LiquidityProviderRecord[] }> {
    return this.api.list(liquidity.providers, {}, 'providers');
  }

  addProvider(provider: { providerName: string }): Observable<{ newProvider: LiquidityProviderRecord }> {
    return this.api.post(liquidity.newProvider, provider);
  }

  /** Bounds are in milliseconds. */
  getTopUpsList(
    dateFrom: number | undefined,
    dateTo: number | undefined,
    type: TopUpType,
    page = 1,
  ): Observable<Page<LiquidityTopUpRecord>> {
    return this.api.list(liquidity.topUps, { dateFrom, dateTo, type, page });
  }

  /** As it is by now. */
  getTopUp({ id, createdAt }: LiquidityTopUpRecord, type: TopUpType): Promise<LiquidityTopUpRecord | undefined> {
    const [from, to] = [+startOfDay(createdAt), +endOfDay(createdAt)];
    return findRow(
      ({ page }) => this.getTopUpsList(from, to, type, page),
      (one) => isSameId(one.id, id),
    );
  }

  addTopUp(topUp: Seen<Partial<LiquidityTopUpRecord>>): MoneyRequest<{ newTopUp: LiquidityTopUpRecord }> {
    return asMoneyRequest(this.api.post(liquidity.newTopUp, topUp));
  }

  editTopUp(id: Seen<Id>, topUp: Partial<LiquidityTopUpRecord>): MoneyRequest<{ updatedTopup: LiquidityTopUpRecord }> {
    return asMoneyRequest(this.api.patch(endpoint(liquidity.topUp, { id }), topUp));
  }

  deleteTopUp(id: Seen<Id>): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.delete(endpoint(liquidity.topUp, { id })));
  }

  /** Those that can serve an order. */
  getAvailableVendors(query: {
    currencyFromId: number;
    currencyToId: number;
    transactionAmount: number | string;
    isLiveRate?: boolean;
  }): Observable<{ availableTopups: LiquidityTopUpRecord[] }> {
    return this.api.list(liquidity.availableTopUps, query, 'availableTopups');
  }

  /** Gives back what an order has used. */
  undoTopUpBalance(order: { reference: Seen<string> }): MoneyRequest<{ order: Order }> {
    return asMoneyRequest(this.api.patch(liquidity.undoTopUp, order));
  }

  /** No page asks for this yet. */
  getProviderFromReference(reference: string): Observable<unknown> {
    return this.api.get(endpoint(liquidity.providerOf, { reference }));
  }

  /** No page asks for this yet. */
  getTopUpsForCurrencyPair(from: Id, to: Id): Observable<unknown> {
    return this.api.get(endpoint(liquidity.topUpsOfPair, { from, to }));
  }

  getfxProcessors(): Observable<{ providers: FxProcessorRecord[] }> {
    return this.api.list(liquidity.processors, {}, 'providers');
  }

  /** Where the answer has no channels to show, those on screen stay. */
  getFxProcessorsChannel(query: {
    customPageSize: number;
    page: number;
    listAll: boolean;
    providerId: number;
    type: string;
  }): Observable<Partial<Page<FxChannelRecord>>> {
    return this.api.get(liquidity.channels, query);
  }

  /** As it is by now. */
  getFxChannel({ id, fxProcessorId: providerId, type }: FxChannelRecord): Promise<FxChannelRecord | undefined> {
    return findRow(
      (page) => this.getFxProcessorsChannel({ ...page, listAll: false, providerId, type }),
      (one) => isSameId(one.id, id),
    );
  }

  createFxChannel(channel: Omit<FxChannelRecord, 'id'>): Observable<unknown> {
    return this.api.post(liquidity.newChannel, channel);
  }

  /** Saves what is given; `enableCurrency` alone is the switch. */
  updateFxChannel(channel: Partial<FxChannelRecord> & { id: Seen<FxChannelRecord['id']> }): Observable<unknown> {
    return this.api.patch(liquidity.changedChannel, channel);
  }

  deleteFxChannel(id: Seen<Id>): Observable<unknown> {
    return this.api.delete(endpoint(liquidity.channel, { id }));
  }
}
