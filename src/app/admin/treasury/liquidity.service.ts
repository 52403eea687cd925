import { Service } from '@angular/core';
import { endOfDay, startOfDay } from 'date-fns';
import { Observable } from 'rxjs';

import { environment } from '@env';
import { isSameId } from '@app/core/lists/by.id';
import { type MoneyRequest, asMoneyRequest } from '@app/core/requests/money.request';
import { type Page, findRow } from '@app/core/requests/responses';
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

/** Currency bought from a provider in advance, to serve client orders. */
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
  /** The rate paid to the provider. */
  dealRate: number;
  /** The rate for client orders. */
  sellRate: number;
  allocation: string;
  /** The deal's reference, under which the top-up is offered. */
  reference: string;
  tradeReference: string;
  /** The part of `topUpAmount` that orders haven't used yet. */
  remainingAmount: number;
  createdAt: string;
}

/** A company that converts and pays out for the platform. */
export interface FxProcessorRecord {
  id: number;
  name?: string;
}

/** What a processor accepts in one currency, and on which terms. */
export interface FxChannelRecord {
  id: number;
  fxProcessorId: number;
  type: string;
  enabled: number;
  enableCurrency?: boolean;
  /** The currency code. */
  deliveringCurrency: string;
  /** In basis points. */
  marginInBP: number | string;
  settlementDays: number | string;
  startTime: string;
  cutoffTime: string;
  maximumAmount: number | string;
  originatingCurrencies?: string[];
  countryRestrictions?: string[];
  industryRestrictions?: string[];
  destinationCountryRestriction?: string[];
}

const { liquidity } = operatorEndpoints;

/** Requests for liquidity providers, top-ups and FX processors. */
@Service()
export class LiquidityService {
  private readonly api = backEndClient(environment.apiUrl);

  getProvidersList(): Observable<{ providers: LiquidityProviderRecord[] }> {
    return this.api.list(liquidity.providers, {}, 'providers');
  }

  addProvider(provider: { providerName: string }): Observable<{ newProvider: LiquidityProviderRecord }> {
    return this.api.post(liquidity.newProvider, provider);
  }

  /** `dateFrom` and `dateTo` are in milliseconds. */
  getTopUpsList(
    dateFrom: number | undefined,
    dateTo: number | undefined,
    type: TopUpType,
    page = 1,
  ): Observable<Page<LiquidityTopUpRecord>> {
    return this.api.list(liquidity.topUps, { dateFrom, dateTo, type, page });
  }

  /** Returns the current top-up, or `undefined` if it no longer exists. */
  getTopUp({ id, createdAt }: LiquidityTopUpRecord, type: TopUpType): Promise<LiquidityTopUpRecord | undefined> {
    const [from, to] = [+startOfDay(createdAt), +endOfDay(createdAt)];
    return findRow(
      ({ page }) => this.getTopUpsList(from, to, type, page),
      (topUp) => isSameId(topUp.id, id),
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

  /** Returns the top-ups that can serve an order. */
  getAvailableVendors(query: {
    currencyFromId: number;
    currencyToId: number;
    transactionAmount: number | string;
    isLiveRate?: boolean;
  }): Observable<{ availableTopups: LiquidityTopUpRecord[] }> {
    return this.api.list(liquidity.availableTopUps, query, 'availableTopups');
  }

  /** Undoes an order's use of a top-up. */
  undoTopUpBalance(order: { reference: Seen<string> }): MoneyRequest<{ order: Order }> {
    return asMoneyRequest(this.api.patch(liquidity.undoTopUp, order));
  }

  /** Not used by any page yet. */
  getProviderFromReference(reference: string): Observable<unknown> {
    return this.api.get(endpoint(liquidity.providerOf, { reference }));
  }

  /** Not used by any page yet. */
  getTopUpsForCurrencyPair(from: Id, to: Id): Observable<unknown> {
    return this.api.get(endpoint(liquidity.topUpsOfPair, { from, to }));
  }

  getfxProcessors(): Observable<{ providers: FxProcessorRecord[] }> {
    return this.api.list(liquidity.processors, {}, 'providers');
  }

  /** The response may have no channels, in which case those on screen stay. */
  getFxProcessorsChannel(query: {
    customPageSize: number;
    page: number;
    listAll: boolean;
    providerId: number;
    type: string;
  }): Observable<Partial<Page<FxChannelRecord>>> {
    return this.api.get(liquidity.channels, query);
  }

  /** Returns the current channel, or `undefined` if it no longer exists. */
  getFxChannel({ id, fxProcessorId: providerId, type }: FxChannelRecord): Promise<FxChannelRecord | undefined> {
    return findRow(
      (page) => this.getFxProcessorsChannel({ ...page, listAll: false, providerId, type }),
      (channel) => isSameId(channel.id, id),
    );
  }

  createFxChannel(channel: Omit<FxChannelRecord, 'id'>): Observable<unknown> {
    return this.api.post(liquidity.newChannel, channel);
  }

  /** Saves the given fields. `enableCurrency` alone switches the channel on or off. */
  updateFxChannel(channel: Partial<FxChannelRecord> & { id: Seen<FxChannelRecord['id']> }): Observable<unknown> {
    return this.api.patch(liquidity.changedChannel, channel);
  }

  deleteFxChannel(id: Seen<Id>): Observable<unknown> {
    return this.api.delete(endpoint(liquidity.channel, { id }));
  }
}
