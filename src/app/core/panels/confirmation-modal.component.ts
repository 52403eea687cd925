import { DialogRef } from '@angular/cdk/dialog';
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, output, signal } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioLetterComponent } from '@brio/letter.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { unescapeLetter } from '@app/core/format/letter';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';

export interface DraftMessage {
  /** The sender, where one was chosen. */
  from?: string;
  subject: string;
  message: string;
  attachments?: readonly string[];
}

const grave = /^(archive|block|cancel|delete|freeze|reject|remove|revoke)\b/i;

/** Asks whether an action is to run, runs it, and tells why it failed. Callers open it through its service. */
@Component({
  selector: 'app-confirmation-modal',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioDialogComponent,
    BrioInputComponent,
    BrioLetterComponent,
    BrioPanelComponent,
    NgTemplateOutlet,
  ],
  template: `
    <ng-template #body>
      @if (about(); as about) {
        <p class="text-ink-soft not-last:mb-5">{{ about }}</p>
      }
      @if (isBlocker()) {
        <p>{{ text() }}</p>
      } @else if (phrase(); as phrase) {
        <form (submit)="$event.preventDefault(); confirm()">
          <br-input autocomplete="off" label="Type “{{ phrase }}” to confirm" [(value)]="typed" />
        </form>
      } @else if (!about()) {
        <p class="text-ink-soft">{{ payload() ? 'Have a last look before it goes out.' : 'Please confirm.' }}</p>
      }
      @if (transactionMonitoringWarning()) {
        <br-banner
          class="mt-4"
          kind="warning"
          text="The transaction monitoring of this record has not been accepted yet."
        />
      }
      @if (payload(); as message) {
        <dl class="mt-5 grid grid-cols-[auto_1fr] gap-x-4 gap-y-1 border-b border-line pb-4">
          @if (message.from; as sender) {
            <dt class="text-ink-soft">From</dt>
            <dd>{{ sender }}</dd>
          }
          <dt class="text-ink-soft">Subject</dt>
          <dd class="font-bold">{{ message.subject }}</dd>
          @if (message.attachments?.length; as count) {
            <dt class="text-ink-soft">Attachments</dt>
            <dd>{{ count }}</dd>
          }
        </dl>
        <br-letter class="mt-4 rounded-lg border border-line p-4" [markup]="escapeHtml(message.message)" />
      }
    </ng-template>
    <ng-template #buttons>
      <br-button
        variant="secondary"
        [disabled]="busy()"
        [label]="isBlocker() ? 'Close' : wayOut()"
        (onClick)="dismiss()"
      />
      @if (!isBlocker()) {
        <br-button
          [variant]="isGrave() ? 'danger' : 'primary'"
          [busy]="busy()"
          [disabled]="!isTyped()"
          [label]="verb() || sentence()"
          (onClick)="confirm()"
        />
      }
    </ng-template>

    @if (payload()) {
      <br-panel [heading]="question()" [busy]="busy()">
        <div><ng-container [ngTemplateOutlet]="body" /></div>
        <ng-container panelFooter><ng-container [ngTemplateOutlet]="buttons" /></ng-container>
      </br-panel>
    } @else {
      <br-dialog question [heading]="question()" [busy]="busy()">
        <ng-container [ngTemplateOutlet]="body" />
        <ng-container dialogFooter><ng-container [ngTemplateOutlet]="buttons" /></ng-container>
      </br-dialog>
    }
  `,
})
export class ConfirmationModalComponent {
  readonly callback = input<() => unknown>();
  /** Names the action, as "delete template". */
  readonly text = input('');
  readonly heading = input<string>();
  readonly about = input<string>();
  readonly verb = input<string>();
  readonly wayOut = input('Go back', { transform: (text: string | undefined) => text ?? 'Go back' });
  /** A message to review before it is sent. */
  readonly payload = input<DraftMessage | null>();
  /** The user types the phrase before the button works. */
  readonly displayToken = input(false);
  readonly isBlocker = input(false);
  readonly transactionMonitoringWarning = input<boolean | undefined>(false);
  readonly isSidePanel = input<boolean | undefined>(false);
  /** The action has run; a panel that asked closes with this one. */
  readonly onConfirmPressed = output<boolean>();

  private readonly dialog = inject(DialogRef);
  private readonly toaster = inject(ToasterService);
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected readonly escapeHtml = unescapeLetter;
  private readonly named = computed(() => this.text() || 'confirm');
  protected readonly sentence = computed(() => this.named().charAt(0).toUpperCase() + this.named().slice(1));
  protected readonly phrase = computed(() => (this.displayToken() ? this.named() : ''));
  protected readonly typed = signal('');
  protected readonly isTyped = computed(() => !this.phrase() || plain(this.typed()) === plain(this.phrase()));
  protected readonly question = computed(() =>
    this.isBlocker() ? 'Please note' : (this.heading() ?? `${this.sentence()}?`),
  );
  protected readonly isGrave = computed(() => grave.test(this.text()));

  async confirm(): Promise<void> {
    if (!this.isTyped()) return;
    await this.action.run(async () => {
      try {
        await this.callback()?.();
      } catch (failure) {
        this.toaster.warning(messageOf(failure));
      }
      this.close();
    });
  }

  /** Leaves everything as it is, the panel that asked included. */
  dismiss(): void {
    this.dialog.close();
  }

  private close(): void {
    if (this.isSidePanel()) this.onConfirmPressed.emit(true);
    this.dialog.close();
  }
}

/** Capitals, blanks too many and a phone's curly apostrophe are no doubt about what was meant. */
function plain(text: string): string {
  return text.trim().toLowerCase().replace(/\s+/g, ' ').replaceAll('’', "'");
}
