/*
 * Offers a current and a classic inbox to the version bridge it extends, and sets the dashboard
 * header for both.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component } from '@angular/core';

import { lazy } from '@brio/lazy';
import { VersionBridge, bridgeTemplate } from '@app/core/pages/version.bridge';

@Component({ selector: 'inbox-bridge', imports: [NgComponentOutlet], template: bridgeTemplate })
export class InboxBridgeComponent extends VersionBridge {
  constructor() {
    super();
    this.titleService.setDashboardHeader('Inbox');
  }

  /**
   * The imports sit inside functions, so a screen's code is requested only when its function is
   * called.
   */
  protected override screens() {
    return {
      current: () => lazy(import('./v4/inbox.component')).then((m) => m.InboxComponent),
      classic: () => lazy(import('./classic/logs-container.component')).then((m) => m.LogsContainerComponent),
    };
  }
}
