import { partnerOf, partners } from '@app/domain/banks/partners';
import { now } from '@brio/now';

export const MANUALLY = 'manually';

/** By whom an order can be converted, and from whom the platform has bought ahead. */
export const methodOptions = [
  ...partners.filter(({ converts }) => converts).map(({ name, code }) => ({ name, value: code })),
  { name: 'Manually', value: MANUALLY },
];

/** What is written down about an order that a vendor has converted. */
export const VENDOR_CONVERTED = 'Convert From Escrow';

export interface EscrowQuote {
  /** By whom it was given: the choice may have changed since. */
  method: string;
  id?: string;
  rate: number;
  /** In milliseconds since 1970. */
  endsAt: number;
}

interface QuoteAnswer {
  rate: number;
  quoteId?: string;
  expiry?: number | string;
}

/** Each vendor says in its own way how long its quote holds, and whether it has a name. */
export function quoteOf(method: string, { rate, quoteId, expiry }: QuoteAnswer): EscrowQuote {
  const quote = partnerOf(method)?.quote;
  const left = quote?.seconds === null && expiry ? (new Date(expiry).getTime() - now()) / 1000 : undefined;
  const seconds = quote?.seconds ?? Math.max(0, Math.trunc(left ?? 20));
  return { method, rate, id: (quote && quoteId) || undefined, endsAt: now() + seconds * 1000 };
}
