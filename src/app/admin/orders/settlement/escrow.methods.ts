import { partnerOf, partners } from '@app/domain/banks/partners';
import { now } from '@brio/now';

export const MANUALLY = 'manually';

/** Vendors that can convert an order, and conversion by hand from currency that the platform has bought in advance. */
export const methodOptions = [
  ...partners.filter(({ converts }) => converts).map(({ name, code }) => ({ name, value: code })),
  { name: 'Manually', value: MANUALLY },
];

/** The `subType` of the audit entry for a conversion by a vendor. */
export const VENDOR_CONVERTED = 'Convert From Escrow';

export interface EscrowQuote {
  /** The vendor that gave the quote: the selected one may have changed since. */
  method: string;
  id?: string;
  rate: number;
  /** When the quote expires, in milliseconds since 1970. */
  endsAt: number;
}

interface QuoteResponse {
  rate: number;
  quoteId?: string;
  expiry?: number | string;
}

/** Vendors differ in how long their quotes are valid, and in whether these have an ID. */
export function quoteOf(method: string, { rate, quoteId, expiry }: QuoteResponse): EscrowQuote {
  const quote = partnerOf(method)?.quote;
  const secondsLeft = quote?.seconds === null && expiry ? (new Date(expiry).getTime() - now()) / 1000 : undefined;
  const seconds = quote?.seconds ?? Math.max(0, Math.trunc(secondsLeft ?? 20));
  return { method, rate, id: (quote && quoteId) || undefined, endsAt: now() + seconds * 1000 };
}
