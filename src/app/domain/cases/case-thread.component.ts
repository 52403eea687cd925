/*
 * Turns entries that arrive newest first into a thread that reads downwards, and scrolls to its
 * end when the newest entry changes. Each entry is paired with its writer's name and role, looked
 * up through a function from the parent, so the same thread can name people differently for
 * different readers. The parent can also replace the body of a message and still place the default
 * text through the template passed along.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, ElementRef, TemplateRef, afterRenderEffect, computed, inject, input } from '@angular/core';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { OthersMarkupPipe } from '@app/core/format/others.markup';
import { BrioAvatarComponent } from '@brio/avatar.component';
import { BrioIconComponent } from '@brio/icon.component';
import type { ConversationEntry, PersonStamp } from './case';
import { nameOf } from './person.stamp';
import { isMarkup } from './reply.text';

/** The messages of a case, with the newest at the bottom and scrolled into view. */
@Component({
  selector: 'app-case-thread',
  imports: [BrioAvatarComponent, BrioIconComponent, FormatTimePipe, NgTemplateOutlet, OthersMarkupPipe],
  host: {
    class: 'flex min-h-48 flex-1 flex-col overflow-y-auto -outline-offset-2!',
    tabindex: '0',
    role: 'log',
    'aria-label': 'Conversation',
  },
  template: `
    <ng-content />
    <ul class="mt-auto flex flex-col gap-5 py-5">
      @for (message of messages(); track message.entry) {
        <li class="flex gap-3" [class]="message.entry.isPrivate ? '-m-2.5 rounded-md bg-warning-soft p-2.5' : ''">
          <br-avatar size="sm" aria-hidden="true" [avatars]="[message.name]" />
          <div class="min-w-0 flex-1">
            <p class="flex flex-wrap items-baseline gap-x-2">
              <b>{{ message.name }}</b>
              <span class="text-sm text-ink-soft">{{ message.role }}</span>
              @if (message.entry.isPrivate) {
                <span class="inline-flex items-center gap-1 self-center text-sm font-bold text-warning">
                  <br-icon name="lock" class="size-4!" />Private note
                </span>
              }
              <time class="ml-auto text-sm text-ink-soft">{{ message.entry.createdAt | formatTime: 'day' }}</time>
            </p>
            <ng-template #text>
              <div
                class="rich-text mt-0.5 text-control"
                [class.whitespace-pre-line]="message.isPlain"
                [innerHTML]="message.entry.text | othersMarkup: true"
              ></div>
            </ng-template>
            <ng-container
              [ngTemplateOutlet]="messageTemplate() ?? text"
              [ngTemplateOutletContext]="{ $implicit: message.entry, text }"
            />
          </div>
        </li>
      }
    </ul>
  `,
})
export class CaseThreadComponent {
  /** Newest first. */
  readonly entries = input.required<readonly ConversationEntry[]>();
  /** Returns the writer of a message, as the reader knows them. */
  readonly writerOf = input.required<(entry: ConversationEntry) => PersonStamp>();
  /** Renders what appears below the writer's name. Receives the message, and `text`, a template that shows its text. */
  readonly messageTemplate = input<TemplateRef<unknown>>();

  /**
   * toReversed copies, so the parent's array keeps its order, which newestEntry relies on: [c, b,
   * a] is rendered as a, b, c. The wrappers are new on every run, which is why the template tracks
   * message.entry; unchanged entries keep their DOM elements.
   */
  protected readonly messages = computed(() =>
    this.entries()
      .toReversed()
      .map((entry) => {
        // Signals that the parent's function reads become dependencies too, so names update with
        // them.
        const writer = this.writerOf()(entry);
        return { entry, role: writer.team, name: nameOf(writer), isPlain: !isMarkup(entry.text) };
      }),
  );
  /**
   * Narrows the scroll trigger to the first entry. If older messages are appended and the first
   * object stays the same, the computed value is unchanged and the reader keeps their place.
   */
  private readonly newestEntry = computed(() => this.entries()[0]);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Runs after rendering, because scrollHeight has to include the new message.
    afterRenderEffect(() => {
      // Read only to register the dependency; without it, the effect wouldn't run again for later
      // messages.
      this.newestEntry();
      // The browser limits this to the largest possible offset: with a height of 900 and 300
      // visible, scrollTop becomes 600.
      host.scrollTop = host.scrollHeight;
    });
  }
}
