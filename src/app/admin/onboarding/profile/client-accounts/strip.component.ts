/*
 * Draws a small coloured bar for a client's check result and repeats the result as text for screen
 * readers, so that it doesn't depend on colour alone. The decision comes from
 * showActiveStripColor, whose returned class name is turned into a boolean here.
 */
import { Component, computed, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { showActiveStripColor } from './client.strip';

/** Tells at the start of a row whether the client has passed all checks. */
@Component({
  selector: 'app-client-strip',
  host: { class: 'mr-3 inline-flex align-middle' },
  template: `
    <span class="h-4 w-1 rounded-full" [class]="isPassed() ? 'strip-success bg-success' : 'strip-warning bg-warning'">
    </span>
    <span class="sr-only">{{ isPassed() ? 'Verified' : 'Not verified' }}</span>
  `,
})
export class ClientStripComponent {
  readonly client = input.required<Pick<Partial<UserRecord>, 'company' | 'onboardingData'>>();

  protected readonly isPassed = computed(() => showActiveStripColor(this.client()) === 'strip-success');
}
