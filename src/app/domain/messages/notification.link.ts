import type { Notification } from './notification';

/** Where a notification leads its reader, if anywhere. */
export function linkOf(notification: Notification, isAdmin: boolean): string | undefined {
  const { adminActionableLink, userActionableLink, type } = notification;
  return isAdmin ? adminActionableLink : userActionableLink && clientLink(userActionableLink, type);
}

/** The back end still writes the client's earlier addresses. */
function clientLink(link: string, type?: string): string {
  if (link.includes('profile/accounts')) return link.replace('profile/accounts', 'platform/beneficiaries');
  return link.replace('home/orders', type === 'Offer - Rejected' ? 'platform/bidding' : 'platform/orders');
}
