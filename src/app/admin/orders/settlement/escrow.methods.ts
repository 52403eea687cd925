import { partners } from '@app/domain/banks/partners';

export const MANUALLY = 'manually';

/** By whom an order can be converted, and from whom the platform has bought ahead. */
export const methodOptions = [
  ...partners.filter(({ converts }) => converts).map(({ name, code }) => ({ name, value: code })),
  { name: 'Manually', value: MANUALLY },
];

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
  const isNamed = ['bankingCircle', 'corpay'].includes(method);
  const seconds =
    method === 'corpay'
      ? 8
      : method === 'bankingCircle' && expiry
        ? Math.max(0, Math.trunc((new Date(expiry).getTime() - Date.now()) / 1000))
        : 20;
  return { method, rate, id: (isNamed && quoteId) || undefined, endsAt: Date.now() + seconds * 1000 };
}
