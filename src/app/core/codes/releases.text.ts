import { ended } from '@app/core/format/ended';

/** "send 2,500.00 GBP to Harbour & Pine Inc." as a sentence below the heading of a code's dialog. */
export function releasesText(action: string): string {
  return action && ended(`Use it to ${action}`);
}
