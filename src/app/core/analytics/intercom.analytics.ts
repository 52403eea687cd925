import { Service } from '@angular/core';

/** The chat service's event hook, which sends nothing. */
@Service()
export class IntercomAnalytics {
  trackEvent(_category: string, _action: string): void {
    return;
  }
}
