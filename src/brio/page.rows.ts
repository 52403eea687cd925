/** The rows of one page, to display rather than to search: a missing row may be on another page. */
export interface PageRows<T> extends Iterable<T> {
  readonly length: number;
  at(index: number): T | undefined;
  map<U>(change: (row: T, index: number) => U): PageRows<U>;
  slice(start?: number, end?: number): PageRows<T>;
}
