/*
 * Ties each message kind to an icon and two CSS classes; `satisfies` checks the icon names and
 * still keeps the four keys as literal types.
 */
import type { IconName } from './icon-names';

/** The kinds of banners and notices, and how each looks. */
export const messageKinds = {
  info: { icon: 'info-fill', textClass: 'text-info', backgroundClass: 'bg-info-soft' },
  success: { icon: 'check_circle-fill', textClass: 'text-success', backgroundClass: 'bg-success-soft' },
  warning: { icon: 'warning-fill', textClass: 'text-warning', backgroundClass: 'bg-warning-soft' },
  error: { icon: 'error-fill', textClass: 'text-error', backgroundClass: 'bg-error-soft' },
} satisfies Record<string, { icon: IconName; textClass: string; backgroundClass: string }>;

/**
 * Follows the keys above, so a new entry there is accepted here too.
 */
export type MessageKind = keyof typeof messageKinds;
