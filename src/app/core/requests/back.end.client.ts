import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { Observable, catchError, map, of, tap, throwError } from 'rxjs';

import { readChangeResponse, normaliseList, normaliseResponse } from './responses';
import type { ConfirmationCode, requestsWithCode } from './requests.with.code';
import { type Values, endpoint } from './endpoints';
import { MissingRecordError, isNotFound } from './failure';

type Headers = Record<string, string>;
type RequestsWithCode = typeof requestsWithCode;
type QueryValue = string | number | boolean | readonly (string | number | boolean)[];

/** The required fields of a response that hold an object or a list. */
type RequiredContent<T> = {
  [K in keyof T]-?: Record<never, never> extends Pick<T, K> ? never : T[K] extends object ? K : never;
}[keyof T];
/** Doesn't compile if the caller relies on a list or record that may be missing. The error names the method to call instead. */
type Path<T> = T extends readonly unknown[]
  ? { callInstead: 'rows' }
  : [RequiredContent<T>] extends [never]
    ? string
    : { callInstead: 'one, or list for a list'; for: RequiredContent<T> };
type CountField = 'metadata' | 'metaData' | 'totalCount';
/** The array fields of a response that counts its rows. Such a response holds one page, so these must be `PageRows` instead. */
type PlainLists<T> =
  Extract<keyof T, CountField> extends never
    ? never
    : { [K in keyof T]-?: T[K] extends readonly unknown[] ? K : never }[keyof T];
/** `list` is for responses that hold one list and at most its count. Nothing else in them can be relied on. */
type ListPath<T> = [PlainLists<T>] extends [never]
  ? IsSingle<Exclude<RequiredContent<T>, CountField>> extends true
    ? string
    : { holdsMoreThanOneList: Exclude<RequiredContent<T>, CountField> }
  : { isOnePage: 'PageRows, not an array'; of: PlainLists<T> };
type IsSingle<Names, All = Names> = Names extends unknown ? ([All] extends [Names] ? true : false) : never;

/** Creates the request methods of a service client, all under one base URL. */
export function backEndClient(base: string) {
  const http = inject(HttpClient);
  const asChange = <T>(response: Observable<T | null>): Observable<T> => response.pipe(map(readChangeResponse));
  const get = <T>(path: string, query: object = {}, headers: Headers = {}): Observable<T> =>
    http.get<T | null>(base + path, { params: withoutMissing(query), headers }).pipe(map(normaliseResponse));
  return {
    get: get as <T>(path: Path<T>, query?: object, headers?: Headers) => Observable<T>,
    /** Reads a record that may not exist, such as an order's payout. Some back ends then return nothing, others a 404. */
    maybe: <T>(path: Path<T>, query: object = {}): Observable<T> =>
      get<T>(path as string, query).pipe(
        catchError((failure) => (isNotFound(failure) ? of({} as T) : throwError(() => failure))),
      ),
    /** Reads a response with a list, found under the given names from the outside in. An empty response means an empty list. */
    list: <T>(path: ListPath<T>, query: object = {}, ...names: string[]): Observable<T> =>
      get<T>(path as string, query).pipe(map((response) => normaliseList(response, ...names))),
    /** Reads a response that is itself a list. */
    rows: <T>(path: string, query: object = {}, headers: Headers = {}): Observable<T[]> =>
      get<T[]>(path, query, headers).pipe(map((response) => (Array.isArray(response) ? response : []))),
    /** Reads a response with a record under `name`. If the record is missing, the request fails like a 404. */
    one: <T>(path: string, name: keyof T, query: object = {}, headers: Headers = {}): Observable<T> =>
      get<T>(path, query, headers).pipe(
        tap((response) => {
          if (!response[name]) throw new MissingRecordError();
        }),
      ),
    post: <T>(path: string, body: unknown = {}, headers: Headers = {}, query: object = {}): Observable<T> =>
      asChange(http.post<T | null>(base + path, body, { params: withoutMissing(query), headers })),
    put: <T>(path: string, body: unknown = {}, headers: Headers = {}): Observable<T> =>
      asChange(http.put<T | null>(base + path, body, { headers })),
    patch: <T>(path: string, body: unknown = {}, headers: Headers = {}, query: object = {}): Observable<T> =>
      asChange(http.patch<T | null>(base + path, body, { params: withoutMissing(query), headers })),
    delete: <T>(path: string, headers: Headers = {}, body?: unknown): Observable<T> =>
      asChange(http.delete<T | null>(base + path, { headers, body })),
    /** Sends a request that operators must confirm with a code. */
    requestWithCode: <Method extends keyof RequestsWithCode, Path extends RequestsWithCode[Method][number], T>(
      code: ConfirmationCode,
      method: Method,
      path: Path,
      values: Values<Path>,
      body?: unknown,
      query: object = {},
    ): Observable<T> =>
      asChange(
        http.request<T | null>(method, base + endpoint(path, values), {
          body,
          headers: withCode(code),
          params: withoutMissing(query),
        }),
      ),
  };
}

/** The header for a one-time code that's used for this request only. Empty without a code. */
export function withCode(code?: string | null): Headers {
  return code ? { 'X-MFA': code } : {};
}

/** The header with a link's token, for people without a session. */
export function withToken(token?: string | null): Headers {
  return token ? { Authorization: `Bearer ${token}` } : {};
}

/** Leaves out query parameters without a value. */
function withoutMissing(query: object): Record<string, QueryValue> {
  return Object.fromEntries(Object.entries(query).filter(([, value]) => value !== undefined && value !== null));
}
