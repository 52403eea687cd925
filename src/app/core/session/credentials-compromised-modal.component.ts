import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { PanelService } from '@brio/panel.service';

/** Shown if the firewall knows the credentials from a leak. The user has to reset the password before they can sign in. */
@Component({
  selector: 'app-credentials-compromised-modal',
  imports: [BrioButtonComponent, BrioDialogComponent],
  template: `
    <br-dialog heading="Choose a new password">
      <p>This password has appeared in a leak elsewhere, so others may know it. Please reset it before you sign in.</p>
      <br-button dialogFooter label="Reset password" (onClick)="redirect()" />
    </br-dialog>
  `,
})
export class CredentialsCompromisedModalComponent {
  private readonly router = inject(Router);
  private readonly panels = inject(PanelService);

  protected redirect(): void {
    void this.router.navigateByUrl('/auth/forgot-password?intention=reset');
    this.panels.closeAll();
  }
}
