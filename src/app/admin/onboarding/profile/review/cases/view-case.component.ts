import { Component, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { AdminTicketsComponent } from '@app/domain/cases/operators/admin-tickets.component';
import { getActiveUserObject } from '@app/domain/people/clients.state';

/** The cases about the client under review. */
@Component({
  selector: 'v-view-case',
  imports: [AdminTicketsComponent],
  host: { class: 'flex h-160' },
  template: `<app-admin-tickets viewType="order" [againstId]="reference()" />`,
})
export class ViewCaseComponent {
  private readonly user = inject(Store).selectSignal(getActiveUserObject);
  protected readonly reference = computed(() => this.user()?.profile?.reference);
}
