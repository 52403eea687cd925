import type { Currency } from '@app/domain/currencies/currency';
import type { Order } from '@app/domain/orders/order';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';
import type { TransferRequest, TransferType } from '@app/domain/wallets/transfer.request';

/** What a transaction is called. Filters ask by these names, and rows show them. */
export enum THTransactionType {
  PayIn = 'Pay in',
  PaymentLinkTopUp = 'Payment link top up',
  CardTopUp = 'Card top up',
  TransferOut = 'Transfer out',
  TransferBetweenWallets = 'Transfer between wallets',
  LumraPay = 'Lumra Pay',
  CardPayment = 'Card payment',
  ConvertAndPay = 'Convert and pay',
  Convert = 'Convert',
  OTC = 'OTC',
}

/** "All" restricts nothing. */
export enum THStatusTypes {
  All = 'All',
  Completed = 'Completed',
  Pending = 'Pending',
  Cancelled = 'Cancelled',
}

export enum THProductType {
  all = 'all',
  send = 'send',
  collect = 'collect',
  convert = 'convert',
}

/** Stands where a row has no name of the other side. */
export const NAText = 'Not available yet';

interface Window<T> {
  from: T | null;
  to: T | null;
}

export interface THFilters {
  types?: string[] | '';
  status?: string[];
  dateRange?: Window<Date>;
  amountRange?: Window<number>;
  searchTerm?: string;
  currency?: Currency | null;
  pagingInfo?: { customPageSize: number; page: number };
}

interface Row<Type extends string, Source> {
  reference: string;
  /** The source's own kind of record. */
  type: Type;
  displayType: string;
  createdAt: Date;
  senderName: string;
  amountFrom: number;
  amountTo?: number;
  currencyFrom?: Pick<Currency, 'currencyName'>;
  currencyTo?: Pick<Currency, 'currencyName'>;
  fxRate?: number;
  status: string;
  getAPIItem: () => Source;
}

/** A movement of money, whichever source it comes from. */
export type THItem =
  Row<'Exchange Now' | 'Exchange Later', Order> | Row<'OTC Trade', OtcDeal> | Row<TransferType, TransferRequest>;

export interface THResult {
  items: THItem[];
  metadata: { totalResults: number };
  /** Some source has given its newest rows alone. */
  hasMore?: boolean;
  /** Why rows of some source are missing. */
  failure?: string;
}
