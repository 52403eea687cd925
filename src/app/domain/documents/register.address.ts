import { environment } from '@env';

/**
 * Where a paper of the company register stands, if the link leads to one. The register shows its papers to everyone,
 * whatever stands before its name in the link.
 */
export function registerAddress(link?: string | null): string | undefined {
  const host = environment.REGISTER_DOCUMENTS_HOST;
  const start = (link ?? '').indexOf(host);
  const address = start < 0 ? '' : `https://${link!.slice(start)}`;
  return URL.canParse(address) && new URL(address).host === host ? address : undefined;
}
