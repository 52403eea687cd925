import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { Observable, catchError, map, of, tap, throwError } from 'rxjs';

import { answered, normaliseList, withFigures } from './answers';
import type { ConfirmationCode, codedRequests } from './coded.requests';
import { type Values, endpoint } from './endpoints';
import { NothingFound, isNotFound } from './failure';

type Headers = Record<string, string>;
type Coded = typeof codedRequests;
type QueryValue = string | number | boolean | readonly (string | number | boolean)[];

/** The fields of an answer that hold more than a figure or a text, and are counted on. */
type Demanded<T> = {
  [K in keyof T]-?: Record<never, never> extends Pick<T, K> ? never : T[K] extends object ? K : never;
}[keyof T];
/** Does not compile where an answer may hold nothing, but a list or a record in it is counted on; the message names what to call. */
type Path<T> = T extends readonly unknown[]
  ? { callInstead: 'rows' }
  : [Demanded<T>] extends [never]
    ? string
    : { callInstead: 'one, or list for a list'; for: Demanded<T> };
type Count = 'metadata' | 'metaData' | 'totalCount';
/** An answer that counts its rows holds one page of them, so that its type has `PageRows` and no array. */
type Whole<T> =
  Extract<keyof T, Count> extends never
    ? never
    : { [K in keyof T]-?: T[K] extends readonly unknown[] ? K : never }[keyof T];
/** `list` is for answers that hold a list, and at most its count: nothing else in them can be relied on. */
type ListPath<T> = [Whole<T>] extends [never]
  ? IsOne<Exclude<Demanded<T>, Count>> extends true
    ? string
    : { holdsMoreThanOneList: Exclude<Demanded<T>, Count> }
  : { isOnePage: 'PageRows, not an array'; of: Whole<T> };
type IsOne<Names, All = Names> = Names extends unknown ? ([All] extends [Names] ? true : false) : never;

/** The requests of a service client, all under one base address. */
export function backEndClient(base: string) {
  const http = inject(HttpClient);
  const sent = <T>(answer: Observable<T | null>): Observable<T> => answer.pipe(map(answered));
  const get = <T>(path: string, query: object = {}, headers: Headers = {}): Observable<T> =>
    http
      .get<T | null>(base + path, { params: given(query), headers })
      .pipe(map((answer) => withFigures(answer ?? ({} as T))));
  return {
    get: get as <T>(path: Path<T>, query?: object, headers?: Headers) => Observable<T>,
    /** A record that may be missing, such as the payout of an order. Some back ends answer with nothing then, others with a 404. */
    maybe: <T>(path: Path<T>, query: object = {}): Observable<T> =>
      get<T>(path as string, query).pipe(
        catchError((failure) => (isNotFound(failure) ? of({} as T) : throwError(() => failure))),
      ),
    /** An answer with a list, under the names given, from the outside in: nothing means none. */
    list: <T>(path: ListPath<T>, query: object = {}, ...names: string[]): Observable<T> =>
      get<T>(path as string, query).pipe(map((answer) => normaliseList(answer, ...names))),
    /** An answer that is a list itself. */
    rows: <T>(path: string, query: object = {}, headers: Headers = {}): Observable<T[]> =>
      get<T[]>(path, query, headers).pipe(map((answer) => (Array.isArray(answer) ? answer : []))),
    /** An answer with a record under this name: without it the request fails, as for one that does not exist. */
    one: <T>(path: string, name: keyof T, query: object = {}, headers: Headers = {}): Observable<T> =>
      get<T>(path, query, headers).pipe(
        tap((answer) => {
          if (!answer[name]) throw new NothingFound();
        }),
      ),
    post: <T>(path: string, body: unknown = {}, headers: Headers = {}, query: object = {}): Observable<T> =>
      sent(http.post<T | null>(base + path, body, { params: given(query), headers })),
    put: <T>(path: string, body: unknown = {}, headers: Headers = {}): Observable<T> =>
      sent(http.put<T | null>(base + path, body, { headers })),
    patch: <T>(path: string, body: unknown = {}, headers: Headers = {}, query: object = {}): Observable<T> =>
      sent(http.patch<T | null>(base + path, body, { params: given(query), headers })),
    delete: <T>(path: string, headers: Headers = {}, body?: unknown): Observable<T> =>
      sent(http.delete<T | null>(base + path, { headers, body })),
    /** What operators do only with a code. */
    coded: <Method extends keyof Coded, Path extends Coded[Method][number], T>(
      code: ConfirmationCode,
      method: Method,
      path: Path,
      values: Values<Path>,
      body?: unknown,
      query: object = {},
    ): Observable<T> =>
      sent(
        http.request<T | null>(method, base + endpoint(path, values), {
          body,
          headers: withCode(code),
          params: given(query),
        }),
      ),
  };
}

/** A one-time code for this request alone; no header without a code. */
export function withCode(code?: string | null): Headers {
  return code ? { 'X-MFA': code } : {};
}

/** The token of a link, for a person without a session. */
export function withToken(token?: string | null): Headers {
  return token ? { Authorization: `Bearer ${token}` } : {};
}

/** What a query says; fields without a value stay out of the address. */
function given(query: object): Record<string, QueryValue> {
  return Object.fromEntries(Object.entries(query).filter(([, value]) => value !== undefined && value !== null));
}
