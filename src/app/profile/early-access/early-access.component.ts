/*
 * Lists upcoming features with a sign-up button each, and offers a shortcut to team settings to
 * users who may manage the team. The rows come from a constant, and a click passes the row's key
 * to `earlyAccess`, which looks up the matching form address in the environment and opens it in a
 * new tab. The shortcut depends on the user's role in the store or on a permission, either of
 * which is enough.
 */
import { Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { environment } from '@env';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { isClientSuperAdmin } from '@app/core/session/session.selector';
import { BrioButtonComponent } from '@brio/button.component';
import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';

/**
 * Taken from the keys of the environment's form map, so a row in `features` with a key that has no
 * entry there does not compile. The reverse is not checked: a form without a row simply does not
 * appear.
 */
type Feature = keyof typeof environment.forms.earlyAccess;

const features: readonly { key: Feature; title: string; text: string; icon: IconName }[] = [
  { key: 'zar', title: 'South African rand', text: 'Hold, receive and send ZAR.', icon: 'currency_exchange' },
  { key: 'kes', title: 'Kenyan shilling', text: 'Hold, receive and send KES.', icon: 'currency_exchange' },
  { key: 'pbl', title: 'Payment links', text: 'Be the first to try new ways to get paid by card.', icon: 'link' },
  { key: 'mobile-app', title: 'Phone app', text: 'Your accounts and approvals on the go.', icon: 'bolt' },
  { key: 'lumra-connect', title: 'Lumra Connect', text: 'Lumra in the software you work with.', icon: 'handshake' },
];

/** Upcoming features, and how to get early access to them. */
@Component({
  selector: 'v-early-access',
  imports: [BrioButtonComponent, BrioIconComponent],
  host: { class: 'flex flex-1 flex-col gap-6 overflow-y-auto px-gutter py-6 md:min-h-0' },
  template: `
    <p class="max-w-prose text-ink-soft">Sign up for what we are working on, and be among the first to use it.</p>
    <ul class="max-w-180 divide-y divide-line border-y border-line">
      @for (feature of features; track feature.key) {
        <li class="flex flex-wrap items-center gap-x-4 gap-y-2 py-4">
          <br-icon class="text-ink-soft" [name]="feature.icon" />
          <span class="min-w-0 flex-1">
            <span class="block font-bold">{{ feature.title }}</span>
            <span class="block text-sm text-ink-soft">{{ feature.text }}</span>
          </span>
          <br-button variant="secondary" label="Sign up" (onClick)="earlyAccess(feature.key)">
            <span class="sr-only"> for {{ feature.title }}</span>
          </br-button>
        </li>
      }
    </ul>
    @if (canManageTeam()) {
      <div class="flex max-w-180 flex-wrap items-center gap-4">
        <span class="min-w-0 flex-1">
          <span class="block font-bold">Start working together now</span>
          <span class="block text-sm text-ink-soft">Invite your colleagues, and give each a role.</span>
        </span>
        <br-button variant="secondary" icon="groups" label="Manage team" (onClick)="routeToTeamSettings()" />
      </div>
    }
  `,
})
export class EarlyAccessComponent {
  private readonly router = inject(Router);
  private readonly isOwner = inject(Store).selectSignal(isClientSuperAdmin);
  /**
   * Looked up once when the component is created, while `isOwner` follows the store. A later
   * change of role therefore updates `canManageTeam`, but the permission keeps the result of this
   * lookup.
   */
  private readonly canInvite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeManageTeamMenu);
  protected readonly canManageTeam = computed(() => this.isOwner() || this.canInvite);
  protected readonly features = features;

  constructor() {
    inject(TitleService).setDashboardHeader('Early access');
  }

  protected earlyAccess(key: Feature): void {
    // A feature whose form address is empty in this environment does nothing on a click. With
    // 'noopener' the opened page gets no reference back to this window.
    const form = environment.forms.earlyAccess[key];
    if (form) window.open(form, '_blank', 'noopener');
  }

  protected routeToTeamSettings(): void {
    // The menu to open travels in the navigation state and not in the address, so the settings
    // page has to read it from there. `void` marks the promise as deliberately not awaited.
    void this.router.navigateByUrl('/profile/settings', { state: { menu: 'Team' } });
  }
}
