import { THFilters, THItem, THResult, THStatusTypes } from '@app/domain/history/unified.history';

type Mapping = Record<string, readonly string[]>;

/** One source of the transaction history: what it can be asked for, and its records as common rows. */
export abstract class THProvider {
  /** What the source calls each type, by our names. The first name that fits is shown. */
  protected abstract readonly typesMapping: Mapping;
  /** The same of its states, for those that the back end filters by. */
  protected readonly statusMapping: Mapping = {};

  abstract getResults(filters: THFilters): Promise<THResult>;

  getTypes(): string[] {
    return Object.keys(this.typesMapping);
  }

  getStatuses(): string[] {
    return Object.values(THStatusTypes);
  }

  getStatusMapping(status: string): string {
    return this.getStatuses().find((label) => this.statusMapping[label]?.includes(status)) ?? '';
  }

  /** The source's types for the asked ones, each once; none when it has none of them. */
  protected typesOf(labels: THFilters['types']): string[] {
    return valuesOf(this.typesMapping, labels || []);
  }

  protected statesOf(labels: readonly string[] = []): string[] {
    return valuesOf(this.statusMapping, labels);
  }
}

/** `total` counts what the source has, where it gives no more than a page. */
export function resultOf(items: THItem[], total = items.length): THResult {
  return { items, metadata: { totalResults: items.length }, hasMore: total > items.length };
}

/** A query without its empty fields; 0 and false stay. */
export function transformPayload(query: Record<string, unknown>): Record<string, unknown> {
  return Object.fromEntries(Object.entries(query).filter(([, value]) => value !== '' && value != null));
}

function valuesOf(mapping: Mapping, labels: readonly string[]): string[] {
  return [...new Set(labels.flatMap((label) => mapping[label] ?? []))];
}
