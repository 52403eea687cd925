import { Component, inject, input } from '@angular/core';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { OnboardingModalService } from './onboarding.modal.service';

/** A client's name in lists of other records. Operators with permission can click it to open the client. */
@Component({
  selector: 'app-client-link',
  template: `
    @if (canOpen && userId()) {
      <button type="button" class="br-link max-w-full truncate text-ink!" (click)="open()">{{ name() }}</button>
    } @else {
      {{ name() || '-' }}
    }
  `,
})
export class ClientLinkComponent {
  readonly name = input.required<string | null | undefined>();
  /** ID of the client's user record. */
  readonly userId = input<number | string>();

  private readonly clients = inject(OnboardingModalService);
  protected readonly canOpen = inject(AppDataService).checkIfPermissionExist(CorePermission.showClient);

  protected open(): void {
    void this.clients.showSingleClient(`${this.userId()}`);
  }
}
