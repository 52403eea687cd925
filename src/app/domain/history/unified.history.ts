import type { Currency } from '@app/domain/currencies/currency';
import type { Order } from '@app/domain/orders/order';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';
import type { TransferRequest, TransferType } from '@app/domain/wallets/transfer.request';

/** The names of transaction types, as used by filters and shown in rows. */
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

/** "All" doesn't filter anything. */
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

/** The `senderName` of a row that names no other party. */
export const NAText = 'Not available yet';

interface Range<T> {
  from: T | null;
  to: T | null;
}

export interface THFilters {
  types?: string[] | '';
  status?: string[];
  dateRange?: Range<Date>;
  amountRange?: Range<number>;
  searchTerm?: string;
  currency?: Currency | null;
  pagingInfo?: { customPageSize: number; page: number };
}

interface Row<Type extends string, Source> {
  reference: string;
  /** The kind of record in its source. */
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

/** A transaction from any source. */
export type THItem =
  Row<'Exchange Now' | 'Exchange Later', Order> | Row<'OTC Trade', OtcDeal> | Row<TransferType, TransferRequest>;

export interface THResult {
  items: THItem[];
  metadata: { totalResults: number };
  /** Whether a source returned only its newest rows. */
  hasMore?: boolean;
  /** Why some rows are missing. */
  failure?: string;
}
