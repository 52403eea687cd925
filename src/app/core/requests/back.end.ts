import { environment } from '@env';

const bases = [
  environment.apiUrl,
  ...Object.values(environment.apiUrls),
  environment.caseManagementUrl,
  environment.invoicesApiUrl,
  environment.subscriptionsApiUrl,
  environment.payByLinkApiUrl,
  environment.otcDealsLink,
  environment.onboardingApiUrl,
];

/** What follows the base in an address under it; nothing for any other address. */
export function pathUnder(base: string, url: string): string | undefined {
  const path = url.startsWith(base) ? url.slice(base.length) : undefined;
  return path === '' || path?.startsWith('/') || path?.startsWith('?') ? path : undefined;
}

/** Whether an address belongs to the platform's own services; tokens and codes go nowhere else. */
export function isBackEnd(url: string): boolean {
  return bases.some((base) => pathUnder(base, url) !== undefined);
}

/** Whether an answer from there may end the session. The webhook service takes no headers of ours, but the same token. */
export function isUnderSession(url: string): boolean {
  return isBackEnd(url) || pathUnder(environment.apiWebhookUrl, url) !== undefined;
}
