/*
 * Lays out a dialog on top of the shared frame, which provides the heading, the locking of fields
 * and the way to leave. Only the content between heading and buttons is made inert when fields are
 * locked, so the footer buttons remain usable.
 */
import { Component, booleanAttribute, computed, input } from '@angular/core';

import { BrioFrame } from './frame';
import { BrioIconButtonComponent } from './icon-button.component';

/**
 * The frame of a dialog: one question or one field under a heading, with the buttons in `[dialogFooter]`. A `question` has no
 * close button.
 */
@Component({
  selector: 'br-dialog',
  imports: [BrioIconButtonComponent],
  host: { class: 'relative flex max-h-[inherit] flex-col rounded-xl low:overflow-y-auto bg-raised p-6 shadow-panel' },
  template: `
    <h2 class="text-xl font-black wrap-break-word" [class.pr-10]="hasCloseButton()" [id]="headingId">
      {{ heading() }}
    </h2>
    <div
      class="relative -mx-6 -mb-1 min-h-0 flex-1 overflow-y-auto px-6 pb-1 low:flex-none low:overflow-visible"
      [class]="question() ? 'mt-2' : 'mt-5'"
    >
      <div class="contents" [inert]="areFieldsLocked()"><ng-content /></div>
    </div>
    <div class="mt-6 flex flex-wrap justify-end gap-3 empty:hidden"><ng-content select="[dialogFooter]" /></div>
    @if (hasCloseButton()) {
      <br-icon-button
        class="absolute top-4.5 right-4"
        label="Close"
        icon="close"
        [disabled]="busy()"
        (onClick)="leave()"
      />
    }
  `,
})
export class BrioDialogComponent extends BrioFrame {
  /**
   * The transform lets the bare attribute `question` count as true.
   */
  readonly question = input(false, { transform: booleanAttribute });

  /**
   * Needs a layer as well as a dialog that isn't a question. The heading uses the same signal for
   * its right padding, so a long heading doesn't run under the button.
   */
  protected readonly hasCloseButton = computed(() => !!this.layer && !this.question());
}
