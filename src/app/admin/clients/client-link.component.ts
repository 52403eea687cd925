import { Component, inject, input } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { OnboardingModalService } from './onboarding.modal.service';

/** The name of a client in a list about something else. It opens the client beside the list. */
@Component({
  selector: 'app-client-link',
  template: `
    @if (mayOpen && userId()) {
      <button type="button" class="br-link max-w-full truncate text-ink!" (click)="open()">{{ name() }}</button>
    } @else {
      {{ name() || '-' }}
    }
  `,
})
export class ClientLinkComponent {
  readonly name = input.required<string | null | undefined>();
  /** The client's user record. */
  readonly userId = input<number | string>();

  private readonly clients = inject(OnboardingModalService);
  protected readonly mayOpen = inject(AppDataService).checkIfPermissionExist(CorePermission.showClient);

  protected open(): void {
    void this.clients.showSingleClient(`${this.userId()}`);
  }
}
