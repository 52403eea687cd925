/*
 * Passes requests straight on unless encryption is enabled and the URL lies under the API's
 * address. Otherwise it loads the encryptor first, wraps the body if method and path call for it,
 * and unwraps any response that is marked as encrypted.
 */
import { HttpEvent, HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { from, map, switchMap } from 'rxjs';

import { lazy } from '@brio/lazy';
import { environment } from '@env';
import { pathUnder } from './back.end';

const methodsWithBody = ['POST', 'PATCH', 'PUT'];

interface Envelope {
  encrypted: true;
  data?: string;
}

/** Encrypts the bodies of profile and order requests, and decrypts responses, in builds that enable this. */
export const SecurityInterceptor: HttpInterceptorFn = (request, next) => {
  const path = environment.ENCRYPT_TRAFFIC ? pathUnder(environment.apiUrl, request.url) : undefined;
  if (path === undefined) return next(request);
  return from(lazy(import('./encryptor'))).pipe(
    switchMap(({ Encryptor }) => {
      const isEncrypted = methodsWithBody.includes(request.method) && /^\/(profile|orders)/.test(path);
      // A null body becomes undefined, for which `JSON.stringify` returns undefined too, so
      // `encrypt` is skipped and the envelope has no `data`.
      const text = JSON.stringify(request.body ?? undefined);
      const body: Envelope = { encrypted: true, data: text && Encryptor.encrypt(text) };
      return next(isEncrypted ? request.clone({ body }) : request).pipe(
        map((event) => decryptResponse(event, Encryptor.decrypt)),
      );
    }),
  );
};

function decryptResponse(event: HttpEvent<unknown>, decrypt: (text: string) => string): HttpEvent<unknown> {
  const envelope = event instanceof HttpResponse && (event.body as Envelope | null);
  // Progress events and plain or empty responses pass through unchanged.
  return envelope && envelope.encrypted ? event.clone({ body: JSON.parse(decrypt(envelope.data!)) }) : event;
}
