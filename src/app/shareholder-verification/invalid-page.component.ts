/*
 * Tells the visitor that the link is of no use any more, and offers a way to the public site as
 * the only action.
 */
import { Component } from '@angular/core';

import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { environment } from '@env';
import { BrioButtonComponent } from '@brio/button.component';

/** For links of owners who are already verified, and for expired or unknown links. */
@Component({
  selector: 'app-invalid-page',
  imports: [BrioButtonComponent, SignedOutPageComponent],
  template: `
    <app-signed-out-page heading="This link cannot be used">
      <p>
        If you have finished your check, there is nothing left to do. Otherwise the link has expired: ask the company
        that named you for a new one.
      </p>
      <br-button variant="secondary" label="About Lumra" (onClick)="gotohome()" />
    </app-signed-out-page>
  `,
})
export class InvalidPageComponent {
  protected gotohome(): void {
    // The address comes from the environment, so it can differ by build. `location.assign` loads
    // it as a new page, outside the router, and leaves this page in the browser's history.
    location.assign(environment.sites.cards);
  }
}
