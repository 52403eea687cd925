/*
 * Shows the Configuration page as three tabs and renders the section that belongs to the selected
 * one. One signal holds the tab's heading: the tab bar writes it and the template's switch reads
 * it, so a section is created when its tab is chosen and destroyed when another is. Anything typed
 * but not saved in a section is therefore lost on a tab change.
 */
import { Component, inject, signal } from '@angular/core';

import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TitleService } from '@app/core/pages/title.service';
import { MasterConfigComponent } from './master-config.component';
import { PlatformAdminsComponent } from './operators/platform-admins.component';
import { RolesAndPermissionsComponent } from './roles/roles-and-permissions.component';

/** Operators, roles and platform-wide settings. */
@Component({
  selector: 'app-configurations',
  imports: [
    BrioTabDirective,
    BrioTabsComponent,
    MasterConfigComponent,
    PlatformAdminsComponent,
    RolesAndPermissionsComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-tabs flush class="shrink-0" label="Configuration" [(active)]="selectedHeading">
      <br-tab heading="Admin Users" />
      <br-tab heading="Roles" />
      <br-tab heading="Platform" />
    </br-tabs>
    @switch (selectedHeading()) {
      @case ('Admin Users') {
        <app-platform-admins />
      }
      @case ('Roles') {
        <app-roles-and-permissions />
      }
      @case ('Platform') {
        <app-master-config />
      }
    }
  `,
})
export class ConfigurationsComponent {
  /**
   * Must match a heading in the template letter for letter, as the switch has no default case and
   * would show nothing.
   */
  protected readonly selectedHeading = signal<string | number | undefined>('Admin Users');

  constructor() {
    inject(TitleService).setDashboardHeader('Configuration');
  }
}
