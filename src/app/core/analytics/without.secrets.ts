/**
 * Pages and requests whose next segment opens an account, a company or a payment to whoever knows it. What follows "/users"
 * is such a segment too, unless it is a word.
 */
const secret = new RegExp(
  [
    '(?<=/(?:auth|users)/(?:reset-password|set-password|verify-email|register)|/shareholder-verification)/[^/?#"\\s]+',
    '(?<=/users)/(?![a-z-]+(?:[/?#"\\s]|$))[^/?#"\\s]+',
    '(?<=/profile)/[^/?#"\\s]+(?=/kyc/)',
    '(?<=/pay(?:-by-link)?)/(?!(?:preview|recurring|device-fingerprint|fraud-check)(?:[/?#"\\s]|$))[^/?#"\\s]+',
  ].join('|'),
  'g',
);

/** A text, such as an address, as outside services may have it. */
export const withoutSecrets = (text: string) => text.replace(secret, '/:token');

/** What follows an address: the signature that opens a file, or what somebody searches for. */
const query = /(?<=\/[^\s"?]*)\?[^\s"#]+/g;

/** A record with all it holds, as error reports may have it. */
export function recordWithoutSecrets<T extends object>(record: T): T {
  const clean = (_: string, value: unknown) =>
    typeof value === 'string' ? withoutSecrets(value).replace(query, '') : value;
  return JSON.parse(JSON.stringify(record), clean);
}

/** Where the user is and came from, in place of the full addresses that web analytics would take by themselves. */
export const whereabouts = () => ({
  page_location: withoutSecrets(location.href),
  page_referrer: withoutSecrets(document.referrer),
});
