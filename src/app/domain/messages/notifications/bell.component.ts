/*
 * Draws an icon button with a badge for the count that it is given and emits when it is clicked;
 * it loads nothing itself. The aria-label keeps the exact number while the badge stops at 99, so
 * 100 reads as 99+, and 0 shows no badge.
 */
import { Component, input, output } from '@angular/core';

import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';

/** The button that opens the notifications, with the number of unread ones. */
@Component({
  selector: 'app-bell',
  imports: [BrioButtonDirective, BrioIconComponent],
  host: { class: 'inline-flex' },
  template: `
    <button
      type="button"
      brButton
      variant="icon"
      [attr.aria-label]="unread() ? 'Notifications, ' + unread() + ' unread' : 'Notifications'"
      (click)="onClick.emit()"
    >
      <br-icon name="notifications" />
      @if (unread()) {
        <span
          class="absolute top-1 right-0.5 inline-flex h-4 min-w-4 items-center justify-center rounded-full bg-error px-1 text-[0.6875rem] font-bold text-on-brand"
          >{{ unread() > 99 ? '99+' : unread() }}</span
        >
      }
    </button>
  `,
})
export class BellComponent {
  readonly unread = input(0);
  readonly onClick = output();
}
