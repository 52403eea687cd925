import { HttpInterceptorFn } from '@angular/common/http';
import { from, switchMap } from 'rxjs';

import { lazy } from '@brio/lazy';
import { environment } from '@env';
import { pathUnder } from './back.end';

const taggedPaths = ['/users/ghost-otp', '/users/pay-by-link-otp', '/users/register'];
const methodsWithBody = ['POST', 'PATCH', 'PUT'];

/** Adds a hash of the body to requests that register a business or send a code to someone who isn't signed in. */
export const RequestHashInterceptor: HttpInterceptorFn = (request, next) => {
  const path = pathUnder(environment.apiUrl, request.url);
  if (!methodsWithBody.includes(request.method) || !taggedPaths.some((part) => path?.includes(part)))
    return next(request);
  return from(lazy(import('./digest'))).pipe(
    switchMap(({ sha256Hex }) => {
      const tag = sha256Hex(JSON.stringify(request.body));
      return next(request.clone({ setHeaders: { 'X-REQUEST-TAG': tag } }));
    }),
  );
};
