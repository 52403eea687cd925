/*
 * Renders the form in which an operator writes a message on a case. It keeps no draft itself: the
 * text, the kind of message, the client's access and the busy flag are read from the
 * `OperatorCase` passed in, and typing, switching the kind and submitting call methods of that
 * same object. The kind sets the labels and the tint, while the line about readers also depends on
 * `isPrivate`: a reply on a private case still gets the lock and "Only colleagues will see this".
 * `plain` decides which of two editors is rendered, and both write to the same draft.
 */
import { Component, booleanAttribute, computed, input, viewChild } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioControl } from '@brio/control';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioRichTextComponent } from '@brio/rich-text.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import type { MessageKind, OperatorCase } from './operator.case';

/** Editor for a note to colleagues or a reply to the client. The text beside the button says who will read it. */
@Component({
  selector: 'app-case-composer',
  imports: [BrioButtonComponent, BrioIconComponent, BrioPillsComponent, BrioRichTextComponent, BrioTextareaComponent],
  host: { class: 'block shrink-0 border-t border-line pt-3 pb-4' },
  template: `
    @let active = case();
    @let isNote = active.activeTicketMessageType() === 'note';
    <form (submit)="$event.preventDefault(); active.addConversation()">
      <div class="mb-2 flex flex-wrap items-center gap-x-3">
        <br-pills
          class="-ml-3"
          label="Kind of message"
          [options]="kinds()"
          [value]="active.activeTicketMessageType()"
          (onChange)="active.changeMsgType($event.value)"
        />
        @if (!active.isClientIncluded()) {
          <span class="text-sm text-ink-soft">The client is not part of this case</span>
        }
        <br-button class="-mr-3 ml-auto" size="sm" variant="quiet" icon="bolt" label="Macro" (onClick)="addMacro()" />
      </div>
      <div
        [class]="isNote ? '[&_.bg-raised]:bg-warning-soft!' : ''"
        (focusin)="active.focusInEditor()"
        (focusout)="active.focusOutEditor()"
      >
        @if (plain()) {
          <br-textarea
            #editor
            hideLabel
            rows="3"
            [label]="isNote ? 'Note for colleagues' : 'Reply to ' + active.readerName()"
            [value]="active.message()"
            (valueChange)="active.updateDraft($event)"
          />
        } @else {
          <br-rich-text
            #editor
            brief
            hideLabel
            height="72"
            [label]="isNote ? 'Note for colleagues' : 'Reply to ' + active.readerName()"
            [value]="active.message()"
            (valueChange)="active.updateDraft($event)"
          />
        }
      </div>
      <div class="mt-3 flex flex-wrap items-center justify-end gap-x-4 gap-y-2">
        @let isHidden = isNote || active.ticket()?.isPrivate;
        @if (isHidden || active.isClientIncluded()) {
          <span class="flex items-center gap-1.5 text-sm text-ink-soft">
            <br-icon class="size-4!" [name]="isHidden ? 'lock' : 'visibility'" />
            @if (isHidden) {
              Only colleagues will see this
            } @else {
              <span>
                <b class="text-ink">{{ active.readerName() }}</b> will see this
              </span>
            }
          </span>
        }
        <br-button type="submit" [label]="isNote ? 'Add note' : 'Send reply'" [busy]="active.addingConversation()" />
      </div>
    </form>
  `,
})
export class CaseComposerComponent {
  readonly case = input.required<OperatorCase>();
  /** Whether to write plain text, without formatting. */
  readonly plain = input(false, { transform: booleanAttribute });

  /**
   * Both branches of the template name their editor `#editor`, so this finds whichever one is
   * rendered. It's `undefined` until the view exists, hence the `?.` in `addMacro`.
   */
  private readonly editor = viewChild<BrioControl<string>>('editor');
  /**
   * Recomputed when the client is added to or removed from the case. Without the client, "Reply"
   * stays in the list but can't be chosen, and the text next to the pills gives the reason.
   */
  protected readonly kinds = computed((): { name: string; value: MessageKind; disabled?: boolean }[] => [
    { name: 'Private note', value: 'note' },
    { name: 'Reply', value: 'reply', disabled: !this.case().isClientIncluded() },
  ]);

  /** Focuses the editor first, so that the picker returns the focus to it. */
  protected addMacro(): void {
    // If this moves the focus into the editor, the `focusin` handler around it runs as well, so
    // the case hears `focusInEditor` before `addMacro`.
    this.editor()?.focus();
    this.case().addMacro();
  }
}
