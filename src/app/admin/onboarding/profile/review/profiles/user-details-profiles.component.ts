/*
 * Switches between a client's users, their roles and the signed terms by means of pills. The
 * choice is held in one signal that is bound both ways to the pills. The user list stays in the
 * page under every choice, whereas the other two views are created when chosen and destroyed when
 * left.
 */
import { Component, input, signal } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { TermsConditionComponent } from '@app/domain/onboarding/terms-condition.component';
import { TeamListComponent } from '@app/domain/team/team-list.component';
import { TeamRolesComponent } from '@app/domain/team/team-roles.component';
import { BrioPillsComponent } from '@brio/pills.component';

/** The client company's users, what their roles allow, and the terms that it has signed. */
@Component({
  selector: 'v-user-details-profiles',
  imports: [BrioPillsComponent, TeamListComponent, TeamRolesComponent, TermsConditionComponent],
  host: { class: 'block' },
  template: `
    <br-pills class="mb-4" label="View" [options]="menus" [(value)]="currentSelectedMenu" />
    <!-- Hidden instead of removed, as the list also loads the roles. -->
    <v-team-list isAdmin class="-mx-gutter" [hidden]="currentSelectedMenu() !== 'users'" [overrideUser]="user()" />
    @switch (currentSelectedMenu()) {
      @case ('misc') {
        <app-team-roles class="max-w-160" />
      }
      @case ('tnc') {
        <app-terms-condition [user]="user()" [isShown]="!!user().company?.isKYBDone" />
      }
    }
  `,
})
export class UserDetailsProfilesComponent {
  readonly user = input.required<UserRecord>();

  /**
   * Has to hold one of the values in `menus`, which the template compares as plain strings.
   */
  protected readonly currentSelectedMenu = signal('users');
  /**
   * `users` has no case in the template's switch, because choosing it merely unhides the list. A
   * new entry needs a case of its own.
   */
  protected readonly menus = [
    { name: 'Users', value: 'users' },
    { name: 'Misc', value: 'misc' },
    { name: 'Terms & Conditions', value: 'tnc' },
  ];
}
