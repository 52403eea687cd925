import { Component, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { AdminTicketsComponent } from '@app/domain/cases/operators/admin-tickets.component';
import { getActiveUserObject } from '@app/domain/people/clients.state';

/** Support cases about the client under review. */
@Component({
  selector: 'v-view-case',
  imports: [AdminTicketsComponent],
  // Leaves room for the page's header and the client's.
  host: { class: 'sticky top-0 flex h-[calc(100dvh-7.5rem)] min-h-120' },
  template: `<app-admin-tickets viewType="order" [againstId]="reference()" />`,
})
export class ViewCaseComponent {
  private readonly user = inject(Store).selectSignal(getActiveUserObject);
  protected readonly reference = computed(() => this.user()?.profile?.reference);
}
