import type { IconName } from './icon-names';

/** The kinds of banners and notices, and how each looks. */
export const messageKinds = {
  info: { icon: 'info-fill', ink: 'text-info', ground: 'bg-info-soft' },
  success: { icon: 'check_circle-fill', ink: 'text-success', ground: 'bg-success-soft' },
  warning: { icon: 'warning-fill', ink: 'text-warning', ground: 'bg-warning-soft' },
  error: { icon: 'error-fill', ink: 'text-error', ground: 'bg-error-soft' },
} satisfies Record<string, { icon: IconName; ink: string; ground: string }>;

export type MessageKind = keyof typeof messageKinds;
