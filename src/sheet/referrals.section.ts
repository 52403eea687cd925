/*
 * Shows the escrow accounts widget directly and opens the invitation form in a panel on a button
 * click.
 */
import { Component, inject } from '@angular/core';

import { EscrowAccountsComponent } from '../app/platform/awaiting-a-page/escrow-accounts.component';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';

/** Widgets for referrals and incoming money that no page uses yet. */
@Component({
  selector: 'sheet-referrals',
  imports: [BrioButtonComponent, EscrowAccountsComponent],
  template: `
    <div class="flex min-h-dvh flex-col items-start gap-6 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">Referrals and collection accounts</h1>
      <br-button variant="secondary" label="Refer a business by link" (onClick)="invite()" />
      <app-escrow-accounts class="w-full" />
    </div>
  `,
})
export class ReferralsSectionComponent {
  private readonly panels = inject(PanelService);

  protected invite(): void {
    // The panel service gets a loader, not a class, so the dynamic import starts only when the
    // loader is called. `then` picks the component class out of the loaded module.
    this.panels.open(() =>
      lazy(import('@app/domain/awaiting-a-page/invite-business.component')).then((m) => m.InviteBusinessComponent),
    );
  }
}
