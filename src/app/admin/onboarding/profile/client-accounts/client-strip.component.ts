import { Component, computed, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { showActiveStripColor } from './client.strip';

/** Strip at the edge of a row that shows whether the client has passed all checks. It belongs in the row's first cell. */
@Component({
  selector: 'app-client-strip',
  host: {
    class: 'absolute -inset-y-1 -left-gutter w-1 rounded-r-sm max-md:hidden',
    '[class]': "isVerified() ? 'strip-success bg-success' : 'strip-warning bg-warning'",
  },
  template: `<span class="sr-only">{{ isVerified() ? 'Verified' : 'Not verified' }}</span>`,
})
export class ClientStripComponent {
  readonly client = input.required<Pick<Partial<UserRecord>, 'company' | 'onboardingData'>>();

  protected readonly isVerified = computed(() => showActiveStripColor(this.client()) === 'strip-success');
}
