/*
 * Shows the outcome of creating an API key in a panel that the user closes with Done. If the
 * secret arrived, it is there to copy; if not, the user is told which key to delete before
 * creating another.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input } from '@angular/core';

import { SecretComponent } from '@app/core/codes/secret.component';
import type { NewApiKey } from '@app/core/session/session';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';

/** Shows the secret of a new API key. It can't be shown again. */
@Component({
  selector: 'v-api-key-viewer',
  imports: [BrioBannerComponent, BrioButtonComponent, BrioPanelComponent, SecretComponent],
  template: `
    <br-panel heading="Your new API key">
      @if (generatedApiKeyData().apiKey; as secret) {
        <br-banner kind="warning" text="Copy the secret now. It won’t be shown again." />
        <app-secret label="Secret" [value]="secret" />
        <p class="text-ink-soft">
          Send it as the header X-API-Key, from an address on your list. Keep it out of emails and source code.
        </p>
      } @else {
        <br-banner
          kind="warning"
          [text]="
            'Key ' +
            generatedApiKeyData().id +
            ' was created, but the connection was lost before its secret arrived. Delete it, and create another one.'
          "
        />
      }
      <ng-container panelFooter><br-button label="Done" (onClick)="close()" /></ng-container>
    </br-panel>
  `,
})
export class ApiKeyViewerComponent {
  /**
   * An empty apiKey is treated like a missing one, because the template tests whether it is
   * truthy. The id is needed in that case, as it names the key to delete.
   */
  readonly generatedApiKeyData = input.required<NewApiKey>();

  private readonly dialog = inject(DialogRef);

  protected close(): void {
    // Closes without a result, so the opener can't tell from it which of the two cases was shown.
    this.dialog.close();
  }
}
