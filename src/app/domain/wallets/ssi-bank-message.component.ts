import { Component } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';

/** Shown with the bank details that a client pays money into. */
@Component({
  selector: 'v-ssi-bank-message',
  imports: [BrioBannerComponent],
  template: `
    <br-banner kind="warning">
      Check these bank details before each payment. They can change, and money sent to old details is slow to come back.
    </br-banner>
  `,
})
export class SsiBankMessageComponent {}
