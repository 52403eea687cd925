/*
 * Wraps the shared account list in its recipient form, handing the three inputs straight through,
 * and sets the page title once, on creation.
 */
import { Component, inject, input } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import type { UserRecord } from '@app/core/session/user.record';
import { AccountListComponent } from './account-list.component';

/** The companies and people the client pays. */
@Component({
  selector: 'v-recipients',
  imports: [AccountListComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <v-account-list
      entityName="recipient"
      [isAdmin]="isAdmin()"
      [overrideUser]="overrideUser()"
      [allowEdit]="allowEdit()"
    />
  `,
})
export class RecipientsComponent {
  readonly isAdmin = input(false);
  readonly overrideUser = input<UserRecord>();
  /**
   * Off by default, so a parent has to turn editing on explicitly.
   */
  readonly allowEdit = input(false);

  constructor() {
    inject(TitleService).set('Recipients');
  }
}
