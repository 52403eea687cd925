/*
 * Switches between the members and the roles of a team. Tabs appear once the store holds roles;
 * until then the member list fills the page, as `tab` starts there. The list sits in a loop over a
 * single token, which makes Angular destroy it and build a new one when the token changes.
 */
import { Component, booleanAttribute, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import type { UserRecord } from '@app/core/session/user.record';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TeamListComponent } from './team-list.component';
import { TeamRolesComponent } from './team-roles.component';
import { getClientTeamRoles } from './team.feature';

/** A company's team: its members, and what each role allows them to do. */
@Component({
  selector: 'app-team, v-team',
  imports: [BrioTabDirective, BrioTabsComponent, TeamListComponent, TeamRolesComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    @if (roles().length) {
      <br-tabs class="shrink-0 px-gutter pt-2" label="Team" [active]="tab()" (onSelect)="tab.set($event.id)">
        <br-tab id="members" heading="Members" />
        <br-tab id="roles" heading="Roles" />
      </br-tabs>
    }
    @if (tab() === 'roles') {
      <app-team-roles class="max-w-2xl px-gutter py-6" />
    } @else {
      @for (token of [session()]; track token) {
        <v-team-list [isAdmin]="isAdmin()" [overrideUser]="overrideUser()" (sentToken)="session.set($event.token)" />
      }
    }
  `,
})
export class TeamComponent {
  /**
   * A bare `isAdmin` attribute without a value counts as true.
   */
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /** The client's user, if an operator is viewing the team. */
  readonly overrideUser = input<UserRecord>();

  private readonly store = inject(Store);
  protected readonly roles = this.store.selectSignal(getClientTeamRoles);
  /**
   * The value has to match a tab ID in the template: anything but 'roles' shows the member list.
   */
  protected readonly tab = signal<string | number>('members');
  /** Each new session gets a new list. */
  protected readonly session = signal('');
}
