import type { Notification } from './notification';

/** Returns the page that a notification links to, if any. */
export function linkOf(notification: Notification, isAdmin: boolean): string | undefined {
  const { adminActionableLink, userActionableLink, type } = notification;
  return isAdmin ? adminActionableLink : userActionableLink && clientLink(userActionableLink, type);
}

/** Converts links to clients' pages, for which the back end still uses the old addresses. */
function clientLink(link: string, type?: string): string {
  if (link.includes('profile/accounts')) return link.replace('profile/accounts', 'platform/beneficiaries');
  return link.replace('home/orders', type === 'Offer - Rejected' ? 'platform/bidding' : 'platform/orders');
}
