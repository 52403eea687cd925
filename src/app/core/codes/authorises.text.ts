import { withFullStop } from '@app/core/format/with.full.stop';

/** Turns "send 2,500.00 GBP to Harbour & Pine Inc." into a sentence for below the heading of a code dialog. */
export function authorisesText(action: string): string {
  return action && withFullStop(`Use it to ${action}`);
}
