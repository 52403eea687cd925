import { Service } from '@angular/core';

/** The chat service's event hook; it sends nothing. */
@Service()
export class IntercomAnalytics {
  trackEvent(_category: string, _action: string): void {
    return;
  }
}
