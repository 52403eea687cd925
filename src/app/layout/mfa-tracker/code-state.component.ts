/*
 * Mirrors the state of the tracker service in a button: icon, colour and text depend on whether a
 * code is set, and a click asks the service for the panel. The countdown runs elsewhere and is
 * only read here.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';

import { MFATrackerService } from '@app/core/session/mfa.tracker.service';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';

/** Shows operators whether a multi-factor code is valid, and opens the panel to enter one. */
@Component({
  selector: 'app-code-state',
  imports: [BrioButtonDirective, BrioIconComponent],
  host: { class: 'mr-2 max-md:mr-0' },
  template: `
    <button type="button" brButton variant="quiet" size="sm" class="font-normal!" (click)="tracker.toggle(true)">
      <br-icon
        [name]="isMFASet() ? 'verified_user-fill' : 'verified_user'"
        [class]="isMFASet() ? 'text-success' : 'text-ink-soft'"
      />
      <span class="max-md:sr-only">{{
        isMFASet() ? 'Code valid ' + tracker.minutesLeft() + ' min' : 'Enter code'
      }}</span>
    </button>
  `,
})
export class CodeStateComponent {
  protected readonly tracker = inject(MFATrackerService);
  /**
   * `requireSync` spares the template an undefined first value, but throws if the stream doesn't
   * emit on subscription. The field must stay below `tracker`, which it reads.
   */
  protected readonly isMFASet = toSignal(this.tracker.currentStateStream, { requireSync: true });
}
