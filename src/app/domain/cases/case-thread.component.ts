import { Component, ElementRef, afterRenderEffect, computed, inject, input } from '@angular/core';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import type { UserRecord } from '@app/core/session/user.record';
import { BrioAvatarComponent } from '@brio/avatar.component';
import type { ConversationEntry } from './case';
import { nameOf, writerOf } from './person.stamp';

/** The messages of a case, the newest at the end and in sight. */
@Component({
  selector: 'app-case-thread',
  imports: [BrioAvatarComponent, FormatTimePipe],
  host: {
    class: 'flex min-h-48 flex-1 flex-col overflow-y-auto outline-none focus-visible:outline-2',
    tabindex: '0',
    role: 'log',
    'aria-label': 'Conversation',
  },
  template: `
    <ul class="mt-auto flex flex-col gap-5 py-5">
      @for (message of messages(); track message.entry) {
        <li class="flex gap-3">
          <br-avatar size="sm" aria-hidden="true" [avatars]="[message.name]" />
          <div class="min-w-0 flex-1">
            <p class="flex flex-wrap items-baseline gap-x-2">
              <b>{{ message.name }}</b>
              <span class="text-sm text-ink-soft">{{ message.role }}</span>
              <time class="ml-auto text-sm text-ink-soft">{{ message.entry.createdAt | formatTime: 'day' }}</time>
            </p>
            <div
              class="rich-text mt-0.5 text-control"
              [class.whitespace-pre-line]="message.isPlain"
              [innerHTML]="message.entry.text"
            ></div>
          </div>
        </li>
      }
    </ul>
  `,
})
export class CaseThreadComponent {
  /** The newest first. */
  readonly entries = input.required<readonly ConversationEntry[]>();
  readonly reader = input.required<UserRecord | null>();

  protected readonly messages = computed(() =>
    this.entries()
      .toReversed()
      .map((entry) => {
        const writer = writerOf(entry, this.reader());
        const role = writer.type === 'user' ? '' : writer.team;
        return { entry, role, name: nameOf(writer), isPlain: !/<[a-z]/i.test(entry.text) };
      }),
  );

  constructor() {
    const box = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      this.messages();
      box.scrollTop = box.scrollHeight;
    });
  }
}
