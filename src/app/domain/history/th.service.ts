/*
 * Searches several transaction sources at once and merges their rows into one list. A search
 * completes the filters with paging and a date range, picks the providers that offer a wanted
 * type, and waits for all of them. Rows of providers that succeeded are sorted together, and a
 * failed one only adds a message.
 */
import { Service, inject } from '@angular/core';
import { subDays } from 'date-fns';

import { THFilters, THProductType, THResult, THTransactionType } from './unified.history';
import { endOfToday } from '@app/core/format/date.utils';
import { LoaderService } from '@app/core/notices/loader.service';
import { OrderProvider } from './transaction-sources/order.provider';
import { OTCProvider } from './transaction-sources/otc.provider';
import { resultOf } from './transaction-sources/th.provider';
import { WalletProvider } from './transaction-sources/wallet.provider';
import { today } from '@brio/now';

const type = THTransactionType;

/** The client's transactions from all sources in one list. */
@Service()
export class THService {
  customPageSize = 50;
  page = 1;

  private readonly loader = inject(LoaderService);
  /**
   * Rows with equal times appear in the order of this list.
   */
  private readonly providers = [new OrderProvider(), new WalletProvider(), new OTCProvider()];
  private readonly productToTxnTypeMap: Record<string, string[]> = {
    [THProductType.collect]: [type.PayIn, type.CardTopUp],
    [THProductType.send]: [type.TransferOut, type.TransferBetweenWallets, type.LumraPay],
    [THProductType.convert]: [type.ConvertAndPay, type.Convert, type.OTC],
  };

  /** `undefined` for an unknown product. */
  getTypes(productType: string): string[] | undefined {
    // Passing the `undefined` of an unknown product on to `getResults` as `types` searches all
    // sources, not none.
    const types = this.productToTxnTypeMap;
    return productType === THProductType.all ? Object.values(types).flat() : types[productType];
  }

  getStatuses(): string[] {
    // The set drops statuses that several providers share.
    return [...new Set(this.providers.flatMap((provider) => provider.getStatuses()))];
  }

  /** Not used by any page yet. */
  setDefaultPagination(page: number, customPageSize: number): void {
    Object.assign(this, { page, customPageSize });
  }

  /** Doesn't reject if a source fails: returns the rows of the others, and a `failure` message. */
  async getResults(filters: THFilters): Promise<THResult> {
    const { types, dateRange } = filters;
    // Paging in the filters overrides the defaults of this service. The date range comes after the
    // spread, so a range without either end is replaced, while one end is enough to keep it.
    const request: THFilters = {
      pagingInfo: { customPageSize: this.customPageSize, page: this.page },
      ...filters,
      dateRange: dateRange?.from || dateRange?.to ? dateRange : last30Days(),
    };
    const selectedProviders = this.providers.filter(
      (provider) => !types?.length || provider.getTypes().some((label) => types.includes(label)),
    );
    this.loader.setBusy();
    // `allSettled` doesn't reject when a provider does, so the loader is released in that case
    // too.
    const results = await Promise.allSettled(selectedProviders.map((provider) => provider.getResults(request)));
    this.loader.unsetBusy();
    const merged = merge(results.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : [])));
    const isComplete = results.every(({ status }) => status === 'fulfilled');
    return isComplete ? merged : { ...merged, failure: 'Some transactions could not be loaded.' };
  }
}

function last30Days() {
  // On 31 March this starts on 1 March and runs to the end of the day.
  return { from: subDays(today(), 30), to: new Date(endOfToday()) };
}

/** Newest first. Rows with the same or an unknown time keep their order. */
function merge(results: THResult[]): THResult {
  const items = results.flatMap((result) => result.items);
  // An invalid date makes the difference NaN, which `|| 0` turns into a tie.
  const merged = resultOf(items.sort((a, b) => b.createdAt.getTime() - a.createdAt.getTime() || 0));
  return { ...merged, hasMore: results.some(({ hasMore }) => hasMore) };
}
