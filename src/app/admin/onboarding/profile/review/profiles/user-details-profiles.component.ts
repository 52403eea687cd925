import { Component, input, signal } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { TermsConditionComponent } from '@app/domain/onboarding/terms-condition.component';
import { TeamListComponent } from '@app/domain/team/team-list.component';
import { BrioPillsComponent } from '@brio/pills.component';

/** The people of the client company, and the terms that it has signed. */
@Component({
  selector: 'v-user-details-profiles',
  imports: [BrioPillsComponent, TeamListComponent, TermsConditionComponent],
  host: { class: 'block' },
  template: `
    <!-- Without its checks a company has signed nothing. -->
    @if (user().company?.isKYBDone) {
      <br-pills
        class="mb-4"
        label="View"
        [options]="menus"
        [value]="currentSelectedMenu()"
        (onChange)="currentSelectedMenu.set($event.value)"
      />
    }
    @if (currentSelectedMenu() === 'tnc' && user().company?.isKYBDone) {
      <app-terms-condition [user]="user()" />
    } @else {
      <v-team-list isAdmin class="-mx-gutter" [overrideUser]="user()" />
    }
  `,
})
export class UserDetailsProfilesComponent {
  readonly user = input.required<UserRecord>();

  protected readonly currentSelectedMenu = signal('users');
  protected readonly menus = [
    { name: 'Users', value: 'users' },
    { name: 'Terms & Conditions', value: 'tnc' },
  ];
}
