import { environment } from '@env';

/**
 * Returns the address of a document in the company register, if the link contains one. The register is public, so whatever
 * precedes its host name is dropped.
 */
export function registerAddress(link?: string | null): string | undefined {
  const host = environment.REGISTER_DOCUMENTS_HOST;
  const start = (link ?? '').indexOf(host);
  const address = start < 0 ? '' : `https://${link!.slice(start)}`;
  return URL.canParse(address) && new URL(address).host === host ? address : undefined;
}
