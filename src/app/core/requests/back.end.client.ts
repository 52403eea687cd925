import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { answered, listIn, withFigures } from './answers';

type Headers = Record<string, string>;
type QueryValue = string | number | boolean | readonly (string | number | boolean)[];

/** The requests of a service client, all under one base address. */
export function backEndClient(base: string) {
  const http = inject(HttpClient);
  const sent = <T>(answer: Observable<T | null>): Observable<T> => answer.pipe(map(answered));
  const get = <T>(path: string, query: object = {}, headers: Headers = {}): Observable<T> =>
    // Where there is nothing to tell, nothing may be all that comes.
    http
      .get<T | null>(base + path, { params: given(query), headers })
      .pipe(map((answer) => withFigures(answer ?? ({} as T))));
  return {
    get,
    /** An answer with a list, under the names given, from the outside in. */
    list: <T>(path: string, query: object = {}, ...names: string[]): Observable<T> =>
      get<T>(path, query).pipe(map((answer) => listIn(answer, ...names))),
    post: <T>(path: string, body: unknown = {}, headers: Headers = {}, query: object = {}): Observable<T> =>
      sent(http.post<T | null>(base + path, body, { params: given(query), headers })),
    put: <T>(path: string, body: unknown = {}, headers: Headers = {}): Observable<T> =>
      sent(http.put<T | null>(base + path, body, { headers })),
    patch: <T>(path: string, body: unknown = {}, headers: Headers = {}, query: object = {}): Observable<T> =>
      sent(http.patch<T | null>(base + path, body, { params: given(query), headers })),
    delete: <T>(path: string, headers: Headers = {}, body?: unknown): Observable<T> =>
      sent(http.delete<T | null>(base + path, { headers, body })),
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
