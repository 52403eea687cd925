/*
 * Asks a question, collects whatever proof the action needs and runs the caller's `callback`. The
 * inputs and the user's role decide whether a phrase, a code, both or neither is asked for, and
 * `isReady` combines these conditions. The button and the form's Enter key both lead to `confirm`,
 * which checks again, verifies a typed code and only then calls back. The dialog stays open if the
 * code is rejected, if the callback gives `false` or if an operator's request is forbidden. The
 * same `body` and `buttons` templates fill a panel when there is a `payload`, and a dialog
 * otherwise.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  DestroyRef,
  afterRenderEffect,
  computed,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioLetterComponent } from '@brio/letter.component';
import { now } from '@brio/now';
import { BrioOtpInputComponent } from '@brio/otp-input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { isForbidden, messageOf, reasonOf } from '@app/core/requests/failure';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { MFATrackerService, NOT_ACCEPTED } from '@app/core/session/mfa.tracker.service';
import { withTypedTags } from '@app/core/format/letter';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';

/**
 * This is only displayed for review. Sending it is up to the `callback`, which doesn't receive it
 * from here.
 */
export interface DraftMessage {
  /** The sender, if one was chosen. */
  from?: string;
  subject: string;
  message: string;
  /**
   * Only their number is shown, and an empty list leaves out the row.
   */
  attachments?: readonly string[];
}

/** The maximum age in seconds of a code that confirms an action here, even if the session keeps codes for longer. */
const TOKEN_WINDOW = 1800;

/**
 * Matches a whole word at the start of `text`, whatever its capitals: “Delete template” gets the
 * danger button, but “undelete” and “deleted” don't. A custom `confirmLabel` has no influence on
 * it.
 */
const destructive = /^(archive|block|cancel|delete|deny|freeze|reject|remove|revoke)\b/i;

/** Asks the user to confirm an action, runs it and reports a failure. Open it through `ConfirmationModalService`. */
@Component({
  selector: 'app-confirmation-modal',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioDialogComponent,
    BrioInputComponent,
    BrioLetterComponent,
    BrioOtpInputComponent,
    BrioPanelComponent,
    NgTemplateOutlet,
    RouterLink,
  ],
  template: `
    <ng-template #body>
      @if (summary(); as summary) {
        <p class="text-ink-soft not-last:mb-5">{{ summary }}</p>
      }
      @if (transactionMonitoringWarning()) {
        <br-banner
          class="not-last:mb-5"
          kind="warning"
          text="The transaction monitoring of this record has not been accepted yet."
        />
      }
      @if (isBlocker()) {
        <p>{{ text() }}</p>
      } @else if (phrase() || asksForCode()) {
        <form class="flex flex-col gap-5" (submit)="$event.preventDefault(); confirm()">
          @if (phrase(); as phrase) {
            <br-input autocomplete="off" label="Type “{{ phrase }}” to confirm" [(value)]="typedPhrase" />
          }
          @if (asksForCode()) {
            <br-otp-input label="Code from your authenticator app" [error]="codeError()" [(value)]="code" />
            @if (!hasAuthenticator) {
              <p class="text-sm text-ink-soft">
                No authenticator app yet?
                <a
                  class="br-link"
                  routerLink="/profile/settings"
                  [state]="{ menu: 'Authenticator' }"
                  (click)="dismiss()"
                  >Set it up in your settings</a
                >
              </p>
            }
          }
          <button type="submit" class="sr-only" tabindex="-1" aria-hidden="true"></button>
        </form>
      } @else if (!summary()) {
        <p class="text-ink-soft">{{ payload() ? 'Check it one last time before it goes out.' : 'Please confirm.' }}</p>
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
        [label]="isBlocker() ? 'Close' : cancelLabel()"
        (onClick)="dismiss()"
      />
      @if (!isBlocker()) {
        <br-button
          [variant]="isDestructive() ? 'danger' : 'primary'"
          [busy]="busy()"
          [disabled]="!isReady()"
          [label]="confirmLabel() || actionLabel()"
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
  /**
   * Receives the code just typed, else an earlier one that is still valid, else an empty string.
   * The earlier code is passed even if `displayToken` is off. Only a result of exactly `false`
   * keeps the question open, so a callback that returns nothing counts as done.
   */
  readonly callback = input<(code: ConfirmationCode) => unknown>();
  /** The action, such as "delete template", or the message if `isBlocker` is set. */
  readonly text = input('');
  readonly heading = input<string>();
  readonly summary = input<string>();
  readonly confirmLabel = input<string>();
  /**
   * A default only applies if the input isn't bound at all. The transform covers a parent that
   * binds `undefined`.
   */
  readonly cancelLabel = input('Go back', { transform: (text: string | undefined) => text ?? 'Go back' });
  /** A message to review before it's sent. */
  readonly payload = input<DraftMessage | null>();
  /** Whether operators need a code to confirm, and clients have to type the phrase. */
  readonly displayToken = input(false);
  /** Whether operators have to type the phrase too. */
  readonly isFinal = input<boolean | undefined>(false);
  /**
   * Leaves just the message and a Close button, so `callback` can't be reached.
   */
  readonly isBlocker = input(false);
  readonly transactionMonitoringWarning = input<boolean | undefined>(false);
  /**
   * Without this, `onConfirmPressed` doesn't emit.
   */
  readonly isSidePanel = input<boolean | undefined>(false);
  /** Emits after the action has run, so that the panel that asked closes as well. */
  readonly onConfirmPressed = output<boolean>();

  private readonly dialog = inject(DialogRef);
  private readonly toaster = inject(ToasterService);
  private readonly session = inject(AuthenticatorService);
  private readonly tracker = inject(MFATrackerService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected readonly escapeHtml = (message: string) => withTypedTags(message).replaceAll('&amp;', '&');
  private readonly actionText = computed(() => this.text() || 'confirm');
  protected readonly actionLabel = computed(
    () => this.actionText().charAt(0).toUpperCase() + this.actionText().slice(1),
  );
  /**
   * Read once, when the dialog is created, so the phrase and the code are asked for by the same
   * role throughout.
   */
  private readonly isOperator = this.session.isAdmin();
  /**
   * With `displayToken` and the text “delete template”, a client types “delete template”, and an
   * operator does so only if `isFinal` is set as well. Without `displayToken`, `isFinal` has no
   * effect. An empty phrase means that none is asked for.
   */
  protected readonly phrase = computed(() =>
    this.displayToken() && (this.isFinal() || !this.isOperator) ? this.actionText() : '',
  );
  protected readonly typedPhrase = signal('');
  /**
   * Only decides whether the hint about settings appears. The code is asked for either way.
   */
  protected readonly hasAuthenticator = !!this.session.profile?.profileSettings?.authenticatorSecret;
  /**
   * A copy of what `validCode` last found. That depends on the clock, which signals don't track,
   * so the copy has to be refreshed by hand: when the tracker emits, and on confirming.
   */
  private readonly hasValidCode = signal(false);
  protected readonly asksForCode = computed(() => this.displayToken() && this.isOperator && !this.hasValidCode());
  protected readonly code = signal('');
  /** Why the code wasn't accepted. */
  protected readonly codeError = signal('');
  /**
   * If no phrase is asked for, both sides are empty and therefore equal. The code stays a string,
   * so “012345” passes with its leading zero, while “12345” doesn't.
   */
  protected readonly isReady = computed(
    () =>
      normalised(this.typedPhrase()) === normalised(this.phrase()) &&
      (!this.asksForCode() || /^\d{6}$/.test(this.code())),
  );
  /**
   * The text “delete template” becomes “Delete template?” unless a heading is given.
   */
  protected readonly question = computed(() =>
    this.isBlocker() ? 'Please note' : (this.heading() ?? `${this.actionLabel()}?`),
  );
  protected readonly isDestructive = computed(() => destructive.test(this.text()));

  private readonly codeField = viewChild(BrioOtpInputComponent);

  constructor() {
    // The error is set while the action is still running, so the focus moves only once that has
    // ended and the view is rendered.
    afterRenderEffect(() => this.codeError() && !this.busy() && this.codeField()?.focus());
    // `takeUntilDestroyed` without an argument needs the injection context, which is why the
    // subscription starts in the constructor.
    this.tracker.currentStateStream
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.hasValidCode.set(!!this.validCode()));
  }

  async confirm(): Promise<void> {
    // The earlier code may have expired since the question was asked.
    if (!this.validCode()) this.hasValidCode.set(false);
    // Enter submits the form even while the button is disabled. If an earlier code has just
    // expired, the line above has also brought back the empty code field, so the operator has to
    // fill it in before anything runs.
    if (!this.isReady()) return;
    await this.action.run(async () => {
      const code = this.asksForCode() ? await this.verifyTypedCode() : (this.validCode() ?? '');
      // Compare with `undefined` only: an empty string is the normal value for clients, who have
      // no code, and must go on to the callback.
      if (code === undefined) return;
      try {
        // eslint-disable-next-line no-restricted-syntax -- the only place that has asked
        if ((await this.callback()?.(code as ConfirmationCode)) === false) return;
      } catch (failure) {
        this.toaster.warning(messageOf(failure));
        // The operator is being asked for another code, after which the same button works.
        if (this.isOperator && isForbidden(failure)) return;
      }
      // Reached after success, and after failures that didn't return above.
      this.close();
    });
  }

  /** The typed code, or `undefined` if it wasn't accepted. */
  private async verifyTypedCode(): Promise<string | undefined> {
    // Kept for the whole call, because the field can change during the wait and the callback must
    // get the code that was verified.
    const code = this.code();
    this.codeError.set('');
    try {
      await this.tracker.verify(code);
      return code;
    } catch (failure) {
      // Only a refused code is cleared. After another failure, such as a lost connection, the
      // digits stay for a second try.
      if (isForbidden(failure)) this.code.set('');
      this.codeError.set(reasonOf(failure, NOT_ACCEPTED));
      return undefined;
    }
  }

  /** The code that the operator entered earlier, if it's still valid. */
  private validCode(): string | null {
    const { mfaToken, mfaCreatedAt } = this.session;
    // The difference is in milliseconds, hence the division. Without a creation time, the age is
    // infinite and no window can contain it.
    const age = mfaCreatedAt ? (now() - mfaCreatedAt.getTime()) / 1000 : Infinity;
    // The shorter window applies. If the session keeps codes for 3600 seconds, one that is 1799
    // seconds old still counts here and one of 1800 doesn't; with a session window of 600, the
    // limit is 600.
    return age < Math.min(this.tracker.tokenWindowInSec, TOKEN_WINDOW) ? mfaToken : null;
  }

  /** Cancels without changes. The panel that asked stays open. */
  dismiss(): void {
    // The link to the settings calls this too, so the dialog doesn't stay above the page that
    // opens.
    this.dialog.close();
  }

  private close(): void {
    // Emits before closing, because an output can't emit once its component is destroyed. The
    // check covers a dialog that was closed while the action was still running.
    if (this.isSidePanel() && !this.destroyRef.destroyed) this.onConfirmPressed.emit(true);
    this.dialog.close();
  }
}

/** Ignores capitals, extra spaces and a phone's curly apostrophe, which leave no doubt about what was meant. */
function normalised(text: string): string {
  // Applied to both the typed and the expected phrase, so “ Delete   Template ” equals “delete
  // template”. Other differences, such as a missing letter, still count.
  return text.trim().toLowerCase().replace(/\s+/g, ' ').replaceAll('’', "'");
}
