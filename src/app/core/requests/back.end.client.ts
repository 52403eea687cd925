import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { Observable } from 'rxjs';

type Headers = Record<string, string>;
type QueryValue = string | number | boolean | readonly (string | number | boolean)[];

/** The requests of a service client, all under one base address. */
export function backEndClient(base: string) {
  const http = inject(HttpClient);
  return {
    get: <T>(path: string, query: object = {}, headers: Headers = {}): Observable<T> =>
      http.get<T>(base + path, { params: given(query), headers }),
    post: <T>(path: string, body: unknown = {}, headers: Headers = {}, query: object = {}): Observable<T> =>
      http.post<T>(base + path, body, { params: given(query), headers }),
    put: <T>(path: string, body: unknown = {}, headers: Headers = {}): Observable<T> =>
      http.put<T>(base + path, body, { headers }),
    patch: <T>(path: string, body: unknown = {}, headers: Headers = {}, query: object = {}): Observable<T> =>
      http.patch<T>(base + path, body, { params: given(query), headers }),
    delete: <T>(path: string, headers: Headers = {}, body?: unknown): Observable<T> =>
      http.delete<T>(base + path, { headers, body }),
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
