/**
 * Path segments that open an account, a company or a payment to anyone who knows them. The segment after "/users" counts too,
 * unless it's a word.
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

/** The payer's name and email address, with which clients preview a payment link. */
const payer = /(?<=\/pay\/preview)\?[^#"\s]*/g;

/** Removes secrets and payers from a text, such as an address, before external services get it. */
export const withoutSecrets = (text: string) => text.replace(secret, '/:token').replace(payer, '');

/** The query of an address, which may contain a file's signature or a search term. */
const query = /(?<=\/[^\s"?]*)\?[^\s"#]+/g;

/** Removes secrets and queries from all texts in a record, for error reports. */
export function recordWithoutSecrets<T extends object>(record: T): T {
  const clean = (_: string, value: unknown) =>
    typeof value === 'string' ? withoutSecrets(value).replace(query, '') : value;
  return JSON.parse(JSON.stringify(record), clean);
}

/** The current and the previous address without secrets, replacing the full ones that web analytics would read itself. */
export const pageAddresses = () => ({
  page_location: withoutSecrets(location.href),
  page_referrer: withoutSecrets(document.referrer),
});
