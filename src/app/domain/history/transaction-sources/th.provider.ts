import { THFilters, THItem, THResult, THStatusTypes } from '@app/domain/history/unified.history';

type Mapping = Record<string, readonly string[]>;

/** One source of the transaction history: the filters it supports, and its records as common rows. */
export abstract class THProvider {
  /** The source's types for each of our type names. The first matching name is shown. */
  protected abstract readonly typesMapping: Mapping;
  /** The source's states for each of our statuses, if the back end filters by them. */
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

  /** The source's types for the requested names, without duplicates; empty if it has none of them. */
  protected typesOf(labels: THFilters['types']): string[] {
    return valuesOf(this.typesMapping, labels || []);
  }

  protected statesOf(labels: readonly string[] = []): string[] {
    return valuesOf(this.statusMapping, labels);
  }
}

/** `total` is the number of records in the source, if `items` is only a page of them. */
export function resultOf(items: THItem[], total = items.length): THResult {
  return { items, metadata: { totalResults: items.length }, hasMore: total > items.length };
}

/** Removes the empty fields of a query; 0 and false stay. */
export function transformPayload(query: Record<string, unknown>): Record<string, unknown> {
  return Object.fromEntries(Object.entries(query).filter(([, value]) => value !== '' && value != null));
}

function valuesOf(mapping: Mapping, labels: readonly string[]): string[] {
  return [...new Set(labels.flatMap((label) => mapping[label] ?? []))];
}
