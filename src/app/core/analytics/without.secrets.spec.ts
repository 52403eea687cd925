/*
 * Pairs of a text and what `withoutSecrets` must make of it, covering whole addresses, quoted
 * paths and log lines.
 */
import { withoutSecrets } from './without.secrets';

// After "/users", 'P-30103' is replaced because of its capital and digits, while the lower-case
// words 'business' and 'login' stay. 'preview' stays too, but loses its whole query.
it.each([
  ['https://lumra.example/auth/set-password/s3cret?x=1', 'https://lumra.example/auth/set-password/:token?x=1'],
  ['"/shareholder-verification/s3cret"', '"/shareholder-verification/:token"'],
  ['POST /users/reset-password/s3cret', 'POST /users/reset-password/:token'],
  ['/users/P-30103/update-partial-profile', '/users/:token/update-partial-profile'],
  ['/profile/s3cret/kyc/download-link', '/profile/:token/kyc/download-link'],
  ['https://pay.lumra.example/pay/k7qm2x4c?x=1', 'https://pay.lumra.example/pay/:token?x=1'],
  ['GET /api/pay-by-link/k7qm2x4c and /pay/preview', 'GET /api/pay-by-link/:token and /pay/preview'],
  [
    'https://pay.lumra.example/pay/preview?customerName=Iris%20Calder&amount=7',
    'https://pay.lumra.example/pay/preview',
  ],
  ['/api/pay-by-link/k7qm2x4c/download', '/api/pay-by-link/:token/download'],
  ['/admin/users/business and /users/login', '/admin/users/business and /users/login'],
])('turns %s into %s', (text, clean) => expect(withoutSecrets(text)).toBe(clean));
