import { NgComponentOutlet } from '@angular/common';
import { Component } from '@angular/core';

import { VersionBridge, bridgeTemplate } from '@app/core/pages/version.bridge';

@Component({ selector: 'inbox-bridge', imports: [NgComponentOutlet], template: bridgeTemplate })
export class InboxBridgeComponent extends VersionBridge {
  constructor() {
    super();
    this.titleService.setDashboardHeader('Inbox');
  }
}
