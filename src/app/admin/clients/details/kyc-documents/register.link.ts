import { environment } from '@env';

/** Whether a link leads to a paper of the company register itself, which needs no signature of ours. */
export function isRegisterLink(link = ''): boolean {
  const address = URL.canParse(link) ? new URL(link) : undefined;
  return address?.protocol === 'https:' && address.host === environment.REGISTER_DOCUMENTS_HOST;
}
