import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { AccountListComponent } from './account-list.component';

/** The companies and people whom the client pays. */
@Component({
  selector: 'v-recipients',
  imports: [AccountListComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: '<v-account-list entityName="recipient" />',
})
export class RecipientsComponent {
  constructor() {
    inject(TitleService).set('Recipients');
  }
}
