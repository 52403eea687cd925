import type { Observable } from 'rxjs';

declare const result: unique symbol;
declare const moneyKey: unique symbol;

/**
 * A request that moves money and hasn't been sent yet. Sending it takes a key, which only `moneyActions` and its variants pass
 * to `send`, so a button that would pay twice on a double click doesn't compile.
 */
export interface MoneyRequest<T> {
  readonly [result]: T;
  /** Doesn't exist at run time. It makes the compiler reject `await` on a request that nobody has sent. */
  then(key: MoneyKey): never;
}

export type MoneyKey = (<T>(request: MoneyRequest<T>) => Promise<T>) & { readonly [moneyKey]: true };

export function asMoneyRequest<T>(request: Observable<T>): MoneyRequest<T> {
  return request as unknown as MoneyRequest<T>;
}
