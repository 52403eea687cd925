import { Component, ElementRef, afterNextRender, computed, inject, input } from '@angular/core';
import { toast } from 'ngx-sonner';

import { BrioIconButtonComponent } from './icon-button.component';
import { BrioIconComponent } from './icon.component';
import { MessageKind, messageKinds } from './message-kinds';

export interface Notice {
  kind: MessageKind;
  text: string;
  title?: string;
  /** Opens in a new tab, and closes the notice. */
  link?: { name: string; address: string };
  /** The text may contain markup. It is shown without scripts and other active content, and cut off after four lines. */
  markup?: boolean;
  /** Milliseconds until the notice disappears by itself. */
  duration?: number;
  /** Once the pointer has been on the notice, it no longer disappears by itself. */
  stayAfterHover?: boolean;
  /** Closes the notice on a click anywhere on it, not just on the close button. */
  closeOnClick?: boolean;
  /** The pointer passes through to what is below, and can't keep or close the notice. */
  passive?: boolean;
}

const DAY = 24 * 60 * 60 * 1000;

@Component({
  selector: 'br-notice',
  imports: [BrioIconButtonComponent, BrioIconComponent],
  host: {
    class: 'flex w-full items-start gap-3 rounded-lg border border-edge bg-raised py-3 pr-2 pl-4 shadow-popover',
    '(click)': 'notice().closeOnClick && close()',
    '(pointerenter)': 'notice().stayAfterHover && keepOpen()',
  },
  template: `
    <br-icon class="mt-px" [class]="style().textClass" [name]="style().icon" />
    <div class="min-w-0 flex-1 text-control">
      @if (notice().title; as title) {
        <b class="block">{{ title }}</b>
      }
      @if (notice().markup) {
        <span class="line-clamp-4 text-ink-soft" [innerHTML]="notice().text"></span>
      } @else {
        <span class="text-ink-soft">{{ notice().text }}</span>
      }
      @if (notice().link; as link) {
        &ngsp;<a class="br-link font-bold" target="_blank" rel="noopener" [href]="link.address" (click)="close()">{{
          link.name
        }}</a>
      }
    </div>
    @if (!notice().passive) {
      <br-icon-button class="-mt-1" label="Close" icon="close" size="sm" (onClick)="close()" />
    }
  `,
})
export class BrioNoticeComponent {
  readonly key = input.required<string>();
  readonly notice = input.required<Notice>();

  protected readonly style = computed(() => messageKinds[this.notice().kind]);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The library gives its list entries another role, and wraps each one, so screen readers wouldn't recognise the list.
    afterNextRender(() => {
      const entry = host.closest('li');
      entry?.removeAttribute('role');
      // The tray itself announces new notices.
      entry?.removeAttribute('aria-live');
      entry?.parentElement?.setAttribute('role', 'presentation');
      entry?.closest('ol')?.setAttribute('role', 'list');
    });
  }

  protected close(): void {
    toast.dismiss(this.key());
  }

  protected keepOpen(): void {
    toast.custom(BrioNoticeComponent, { id: this.key(), duration: 20 * DAY });
  }
}
