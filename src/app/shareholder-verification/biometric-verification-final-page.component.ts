import { Component } from '@angular/core';

import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { environment } from '@env';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconComponent } from '@brio/icon.component';

@Component({
  selector: 'v-biometric-verification-final-page',
  imports: [BrioButtonComponent, BrioIconComponent, SignedOutPageComponent],
  template: `
    <app-signed-out-page heading="Thank you, that’s all">
      <p class="flex gap-3">
        <br-icon name="check_circle-fill" class="text-success" />
        Your company can see that you’re done. You can close this page.
      </p>
      <br-button variant="secondary" label="Go to Lumra" (onClick)="goToLumra()" />
    </app-signed-out-page>
  `,
})
export class BiometricVerificationFinalPageComponent {
  protected goToLumra(): void {
    location.assign(environment.sites.exchange);
  }
}
