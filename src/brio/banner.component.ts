/*
 * Shows a status message whose kind selects the background, the text colour and the icon together
 * from messageKinds. The message can come from the text input, from projected content or from
 * both. The buttons only emit events, and the banner changes nothing itself when they are clicked.
 * The message element carries data-heading, which is where BrioArrivalDirective puts the focus if
 * it sits on the banner.
 */
import { Component, booleanAttribute, computed, input, output } from '@angular/core';

import { BrioButtonDirective } from './button.directive';
import { BrioIconButtonComponent } from './icon-button.component';
import { BrioIconComponent } from './icon.component';
import { MessageKind, messageKinds } from './message-kinds';

/** A message that stays until its host removes it, unlike a notice. It has at most one action. */
@Component({
  selector: 'br-banner',
  imports: [BrioButtonDirective, BrioIconButtonComponent, BrioIconComponent],
  host: {
    role: 'status',
    class: 'flex items-start gap-3 rounded-md py-2 pr-2 pl-4 text-control',
    '[class]': 'style().backgroundClass',
  },
  template: `
    <br-icon class="my-1.5" [class]="style().textClass" [name]="style().icon" />
    <div class="flex min-w-0 flex-1 flex-wrap items-center gap-x-3">
      <div data-heading class="min-h-8 min-w-0 flex-1 basis-48 content-center">{{ text() }}<ng-content /></div>
      @if (action(); as action) {
        <button
          type="button"
          brButton
          variant="quiet"
          size="sm"
          class="text-ink! not-sm:-ml-3 hover:bg-raised/60!"
          (click)="onAction.emit()"
        >
          {{ action }}
        </button>
      }
    </div>
    @if (closable()) {
      <br-icon-button label="Close" icon="close" size="sm" (onClick)="onClose.emit()" />
    }
  `,
})
export class BrioBannerComponent {
  readonly kind = input<MessageKind>('info');
  readonly text = input('');
  /**
   * The label of the action button. An empty text leaves the button out.
   */
  readonly action = input('');
  readonly closable = input(false, { transform: booleanAttribute });
  readonly onAction = output<void>();
  /**
   * The banner keeps no closed state, so it stays visible until the host reacts to this event.
   */
  readonly onClose = output<void>();

  protected readonly style = computed(() => messageKinds[this.kind()]);
}
