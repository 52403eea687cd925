/*
 * Loads the first user of one fixed client and, once that user has arrived, shows the team
 * component in admin mode on their behalf.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

import { AdminService } from '@app/domain/people/admin.service';
import { TeamComponent } from '@app/domain/team/team.component';

const NORTHGATE = 501;

/** A client's team as operators see it. Needs a signed-in operator. */
@Component({
  selector: 'sheet-team',
  imports: [TeamComponent],
  host: { class: 'flex h-dvh flex-col bg-raised' },
  template: `
    <h1 class="px-gutter pt-8 text-xl font-black">A client’s team</h1>
    @if (owner(); as owner) {
      <app-team isAdmin [overrideUser]="owner" />
    }
  `,
})
export class TeamSectionComponent {
  /**
   * Undefined until the response comes, and also when the list is empty, so the template holds the
   * team back in both cases. The request starts as soon as the component is created.
   */
  protected readonly owner = toSignal(
    inject(AdminService)
      .getClientUsers({ customPageSize: 1, page: 1 }, NORTHGATE)
      .pipe(map(({ items: [owner] }) => owner)),
  );
}
