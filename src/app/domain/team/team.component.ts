import { Component, booleanAttribute, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { getAvailableTeamPermissions } from '@app/core/permissions/client.team.permissions';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { UserRecord } from '@app/core/session/user.record';
import type { MultiUserAnswer } from '@app/domain/people/admin.service';
import { RolesPermissionsComponent } from '@app/domain/people/roles-permissions/roles-permissions.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TeamListComponent } from './team-list.component';
import { getClientTeamRoles } from './team.feature';

const roleNames = new EnumFormatterPipe();

/** A company's team: its members, and what each role lets them do. */
@Component({
  selector: 'app-team, v-team',
  imports: [BrioSelectComponent, BrioTabDirective, BrioTabsComponent, RolesPermissionsComponent, TeamListComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    @if (roles().length) {
      <br-tabs class="shrink-0 px-gutter pt-2" label="Team" [active]="tab()" (onSelect)="tab.set($event.id)">
        <br-tab id="members" heading="Members" />
        <br-tab id="roles" heading="Roles" />
      </br-tabs>
    }
    @if (tab() === 'roles') {
      <div class="max-w-2xl px-gutter py-6">
        <br-select label="Role" [options]="options()" [(value)]="role" />
        <app-roles-permissions class="mt-6" [role]="role()" [availablePermissions]="permissions()" />
      </div>
    } @else {
      @for (session of [session()]; track session) {
        <v-team-list [isAdmin]="isAdmin()" [overrideUser]="overrideUser()" (sentToken)="renew($event)" />
      }
    }
  `,
})
export class TeamComponent {
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /** The client's user, in whose place an operator looks. */
  readonly overrideUser = input<UserRecord>();

  private readonly store = inject(Store);
  private readonly authenticator = inject(AuthenticatorService);
  protected readonly roles = this.store.selectSignal(getClientTeamRoles);
  protected readonly permissions = this.store.selectSignal(getAvailableTeamPermissions);
  protected readonly tab = signal<string | number>('members');
  protected readonly options = computed(() =>
    this.roles().map((role) => ({ name: roleNames.transform(role.name, 'role'), value: role })),
  );
  protected readonly role = linkedSignal(() => this.roles()[0]);
  /** Each session has a list of its own. */
  protected readonly session = signal('');

  protected async renew(answer: MultiUserAnswer): Promise<void> {
    await this.authenticator.refreshLogin(answer);
    this.session.set(answer.token);
  }
}
