import type { Observable } from 'rxjs';

declare const moves: unique symbol;
declare const held: unique symbol;

/**
 * A request that moves money, before it is sent. That takes a key, which only `run` of `moneyActions` hands to `send`: a
 * button that would pay twice on a double press does not compile.
 */
export interface MoneyRequest<T> {
  readonly [moves]: T;
  /** Not there at run time. It makes the compiler refuse `await` for a request that nobody has sent. */
  then(key: MoneyKey): never;
}

export type MoneyKey = (<T>(request: MoneyRequest<T>) => Promise<T>) & { readonly [held]: true };

export function asMoneyRequest<T>(request: Observable<T>): MoneyRequest<T> {
  return request as unknown as MoneyRequest<T>;
}
