/** Rows of one page: to show, not to seek in. What is not among them may stand on another page. */
export interface PageRows<T> extends Iterable<T> {
  readonly length: number;
  at(place: number): T | undefined;
  map<U>(change: (row: T, place: number) => U): PageRows<U>;
  slice(start?: number, end?: number): PageRows<T>;
}
