/*
 * Lists failed sign-ins with the email, the owner of the account, the IP address and the time. A
 * RowsPage fetches and holds the rows; the table, refresh button and page controls share it. Two
 * permissions, read once at creation, decide whether an email becomes a link: one for clients,
 * through clientPages, and one for operators.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { MomentComponent } from '@app/core/format/moment.component';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { RowsPage } from '@app/core/lists/rows.page';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Company } from '@app/core/session/company';
import type { UserProfile } from '@app/core/session/user.profile';
import { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { clientPages } from './client.pages';

interface Attempt {
  id: number;
  email?: string;
  ipAddress?: string;
  createdAt: string;
  /**
   * Without it, the owner reads 'Unknown user' and the email is not a link.
   */
  userRecord?: {
    reference?: string;
    /**
     * Decides between operator and client, both for the owner's text and for the link.
     */
    role?: UserRecord['accessType'];
    showNewOnboarding?: boolean;
    profile?: UserProfile;
    company?: Company;
  };
}

/** Failed sign-ins, and the accounts that they were for. */
@Component({
  selector: 'app-incorrect-logins',
  imports: [
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioStateComponent,
    BrioTableComponent,
    ListPagesComponent,
    MomentComponent,
    RouterLink,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = attempts.rows();
    <div class="flex justify-end py-4">
      <br-icon-button label="Refresh" icon="refresh" [busy]="attempts.loading()" (onClick)="attempts.load()" />
    </div>
    <br-table
      label="Incorrect logins"
      [rows]="rows"
      [filtered]="false"
      [loading]="attempts.loading()"
      [failed]="attempts.failure()"
      (retry)="attempts.load()"
    >
      <ng-template brColumn="Email" phone="title" [of]="rows" let-row>
        @if (routeUser(row); as path) {
          <a class="br-link" [routerLink]="path">{{ row.email || row.userRecord?.profile?.email || '-' }}</a>
        } @else {
          {{ row.email || '-' }}
        }
      </ng-template>
      <ng-template brColumn="Belongs to" phone="note" [of]="rows" let-row>{{ ownerOf(row) }}</ng-template>
      <ng-template brColumn="From" [of]="rows" let-row>{{ row.ipAddress || '-' }}</ng-template>
      <ng-template brColumn="Tried" phone="end" [of]="rows" let-row
        ><app-moment inLine [at]="row.createdAt"
      /></ng-template>
      <br-state
        whenEmpty
        heading="No failed sign-ins"
        text="Sign-ins with a wrong password or an unknown address appear here."
      />
    </br-table>
    <app-list-pages class="py-3" label="incorrect logins" [list]="attempts" />
  `,
})
export class IncorrectLoginsComponent {
  private readonly admin = inject(AdminService);
  private readonly clientPathOf = clientPages();
  /**
   * Read once, so a permission granted later has no effect until the component is created again.
   */
  private readonly canSeeOperators = inject(AppDataService).checkIfPermissionExist(CorePermission.showConfiguration);
  /**
   * The query from RowsPage is spread first, so listAll is false whatever it contains.
   */
  protected readonly attempts = new RowsPage<Attempt>((query) =>
    firstValueFrom(this.admin.getIncorrectLogins<Attempt>({ ...query, listAll: false })),
  );

  constructor() {
    void this.attempts.load();
  }

  protected ownerOf({ userRecord }: Attempt): string {
    if (!userRecord) return 'Unknown user';
    // The role is tested before the company, so an operator is never shown by company name. A
    // client without a company name gets a dash.
    return UserRecord.isLumraAdmin(userRecord.role) ? 'An operator' : (userRecord.company?.companyName ?? '-');
  }

  /** The address of a client's page contains the company's reference. */
  protected routeUser({ userRecord }: Attempt): string[] | null {
    if (!userRecord) return null;
    // The link for an operator contains no reference, so it is the same path for every operator.
    // Without the permission the result is null rather than a client path.
    if (UserRecord.isLumraAdmin(userRecord.role)) return this.canSeeOperators ? ['/admin/admin-users'] : null;
    // The company's reference comes first; the user's own is the fallback if the company or its
    // reference is missing. With neither, clientPathOf returns null.
    return this.clientPathOf(userRecord.company?.reference ?? userRecord.reference, userRecord.showNewOnboarding);
  }
}
