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

/** Returns the part of a URL after its base, or `undefined` if the URL isn't under that base. */
export function pathUnder(base: string, url: string): string | undefined {
  const path = url.startsWith(base) ? url.slice(base.length) : undefined;
  return path === '' || path?.startsWith('/') || path?.startsWith('?') ? path : undefined;
}

/** Whether a URL belongs to the platform's own services. Only these get the session's token and code automatically. */
export function isBackEnd(url: string): boolean {
  return bases.some((base) => pathUnder(base, url) !== undefined);
}

/** Whether a response from this URL may end the session. The webhook service is signed separately, but with the same token. */
export function canEndSession(url: string): boolean {
  return isBackEnd(url) || pathUnder(environment.apiWebhookUrl, url) !== undefined;
}
