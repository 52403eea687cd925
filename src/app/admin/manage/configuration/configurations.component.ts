import { Component, inject, signal } from '@angular/core';

import { BrioPillsComponent } from '@brio/pills.component';
import { TitleService } from '@app/core/pages/title.service';
import { MasterConfigComponent } from './master-config.component';
import { PlatformAdminsComponent } from './operators/platform-admins.component';
import { RolesAndPermissionsComponent } from './roles/roles-and-permissions.component';

/** Who works for the platform, what they may do, and what holds for everyone. */
@Component({
  selector: 'app-configurations',
  imports: [BrioPillsComponent, MasterConfigComponent, PlatformAdminsComponent, RolesAndPermissionsComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-pills
      class="px-gutter pt-4"
      label="Part of the configuration"
      [options]="headings"
      [value]="selectedHeading()"
      (onChange)="setHeading($event.value)"
    />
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
  protected readonly headings = ['Admin Users', 'Roles', 'Platform'].map((name) => ({ name, value: name }));
  protected readonly selectedHeading = signal('Admin Users');

  constructor() {
    inject(TitleService).setDashboardHeader('Configuration');
  }

  protected setHeading(heading: string): void {
    this.selectedHeading.set(heading);
  }
}
