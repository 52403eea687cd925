import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';

import { BrioButtonDirective } from '@brio/button.directive';
import { BrioCardComponent } from '@brio/card.component';
import { BrioIconComponent } from '@brio/icon.component';

/** Leads operators to the setup of multi-factor codes. */
@Component({
  selector: 'v-mfa-onboard',
  imports: [BrioButtonDirective, BrioCardComponent, BrioIconComponent, RouterLink],
  host: { class: 'block' },
  template: `
    <br-card>
      <div class="flex flex-wrap items-center gap-4">
        <span class="grid size-10 shrink-0 place-items-center rounded-full bg-brand-soft text-brand">
          <br-icon name="verified_user" />
        </span>
        <div class="min-w-48 flex-1">
          <p class="font-bold">Protect your sign-in</p>
          <p class="text-ink-soft">Actions on money and clients need a code from your authenticator app.</p>
        </div>
        <a brButton variant="secondary" routerLink="/profile/settings" [state]="{ menu: 'Authenticator' }"
          >Set up codes</a
        >
      </div>
    </br-card>
  `,
})
export class MfaOnboardComponent {}
