import { Component, inject, input } from '@angular/core';
import { Router, RouterOutlet } from '@angular/router';
import { Store } from '@ngrx/store';

import { AuthenticatorService } from '@app/shared/services/authenticator.service';
import { getUserProfileData } from '@app/store/index.selector';
import { BrioButtonComponent } from '@brio/button.component';

/** The frame around the routed page. */
@Component({
  selector: 'v-main-bridge',
  imports: [BrioButtonComponent, RouterOutlet],
  host: { class: 'flex min-h-dvh flex-col' },
  template: `
    @if (showLayoutComponents() && !unauthenticatedPageLayout()) {
      <header class="flex h-header shrink-0 items-center justify-end gap-4 px-gutter">
        <span class="font-bold">{{ profile()?.profile?.firstName }} {{ profile()?.profile?.lastName }}</span>
        <br-button label="Sign out" variant="secondary" size="sm" (onClick)="signOut()" />
      </header>
    }
    <main class="flex flex-1 flex-col bg-raised"><router-outlet /></main>
  `,
})
export class MainBridgeComponent {
  readonly showLayoutComponents = input(true);
  readonly showMFA = input(false);
  readonly unauthenticatedPageLayout = input(false);

  protected readonly profile = inject(Store).selectSignal(getUserProfileData);
  private readonly session = inject(AuthenticatorService);
  private readonly router = inject(Router);

  protected signOut(): void {
    this.session.logout().subscribe(() => void this.router.navigateByUrl('/auth/logout'));
  }
}
