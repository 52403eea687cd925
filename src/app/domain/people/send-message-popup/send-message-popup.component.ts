/*
 * Writes a message by hand or from a template, has it confirmed and sends it for the entity that
 * the inputs name. `onSubmit` checks the form and the attachments, then gives the confirmation two
 * callbacks: `sendMessage` for the work and `close` for afterwards. They share `isSent`, through
 * which `close` knows whether the panel may go. `sendMessage` passes its request through
 * `onceOnly`, together with a key and a way to look up messages sent earlier, and adds the
 * resulting message to the store.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { finalize, firstValueFrom } from 'rxjs';

import { notBlank } from '@app/core/forms/not.blank';
import { NotificationService } from '@app/domain/messages/notification.service';
import { senders } from '@app/domain/messages/senders';
import type { UserRecord } from '@app/core/session/user.record';
import type { NotificationTemplate } from '@app/domain/messages/notification.template';
import { AdminService } from '@app/domain/people/admin.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { connectionErrorOr } from '@app/core/requests/failure';
import { ToasterService } from '@app/core/notices/toaster.service';
import { onceOnly } from '@app/core/requests/once.only';
import { escapeHtml } from '@app/core/format/escape.html';
import { textOfLetter, textOfMarkup } from '@app/core/format/letter';
import { fetchAllRows } from '@app/core/requests/responses';
import { AddMessage } from '@app/domain/people/admin.action';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioFileDropComponent } from '@brio/file-drop.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRichTextComponent } from '@brio/rich-text.component';
import { BrioSelectComponent } from '@brio/select.component';
import { Attachments } from './attachments';
import { fillFields } from './fill.fields';

const EMAILS = Object.values(senders);

/** Lets an operator email a client about an order, a transfer request or the client's account. */
@Component({
  selector: 'app-send-message-popup',
  imports: [
    BrioButtonComponent,
    BrioButtonDirective,
    BrioFileDropComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioRichTextComponent,
    BrioSelectComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './send-message-popup.component.html',
})
export class SendMessagePopupComponent implements OnInit {
  readonly entity = input<string>('user');
  readonly entityId = input.required<number | string>();
  readonly user = input<UserRecord | null>();
  /** The sender that the opening page suggests. */
  readonly from = input<string | null>();
  /** Initial content of the message, as markup. */
  readonly draft = input('');

  private readonly admin = inject(AdminService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly panel = inject(DialogRef);
  private readonly notifications = inject(NotificationService);
  private readonly sending = onceOnly();

  protected readonly messageForm = new FormGroup({
    from: new FormControl(EMAILS[0], { nonNullable: true }),
    subject: new FormControl('', { nonNullable: true, validators: notBlank }),
    message: new FormControl('', { nonNullable: true, validators: notBlank }),
  });
  /**
   * The capture group makes `split` keep the text between the quotes: a sender written as `"Name"
   * detail` gives an empty string, `Name` and `detail`. Without quotes, `name` and `detail` are
   * undefined.
   */
  protected readonly senderOptions = EMAILS.map((value) => {
    const [, name, detail] = value.split(/"(.*)" /);
    return { value, name, detail };
  });
  protected readonly templates = signal<readonly NotificationTemplate[]>([]);
  /** Leaves out messages that the platform sends automatically. */
  protected readonly templateOptions = computed(() =>
    this.templates()
      .filter(({ isEmailTemplate }) => isEmailTemplate !== false)
      .map((template) => ({ name: template.type || template.emailSubject || 'Unnamed', value: template })),
  );
  protected readonly templatesFailed = signal(false);
  /**
   * Starts as true because `ngOnInit` requests the templates right away.
   */
  protected readonly areTemplatesLoading = signal(true);
  protected readonly attachments = new Attachments();
  /** The sender can be selected only for messages about the client's account. */
  protected readonly canSelectSender = computed(() => !['order', 'request'].includes(this.entity()));
  /**
   * Leaving out missing names avoids a stray space: a last name `Wren` alone gives `Wren`, and
   * without a user the name is empty.
   */
  protected readonly recipient = computed(() => {
    const { firstName, lastName, email } = this.user()?.profile ?? {};
    return { name: [firstName, lastName].filter(Boolean).join(' '), email };
  });
  /**
   * Subscribes while the component is being created, before `ngOnInit` patches in the draft, so
   * the character count includes the draft.
   */
  private readonly message = toSignal(this.messageForm.controls.message.valueChanges, { initialValue: '' });
  /** Number of characters, including markup. */
  protected readonly characterCount = computed(() => this.message().length);
  /**
   * A query by type gives the first match in the template, so another `BrioInputComponent` placed
   * above the subject would get the focus instead.
   */
  private readonly subjectField = viewChild.required(BrioInputComponent);
  private readonly messageField = viewChild.required(BrioRichTextComponent);
  private isSent = false;

  ngOnInit(): void {
    // Inputs have no values yet while the fields are initialized, so the sender and the draft are
    // filled in here. With `||`, an empty `from` also falls back to the first sender.
    this.messageForm.patchValue({ from: this.from() || EMAILS[0], message: this.draft() });
    this.getEmailTemplates();
  }

  getEmailTemplates(): void {
    // Clears the outcome of an earlier call, so that a retry starts from the loading state.
    this.templatesFailed.set(false);
    this.areTemplatesLoading.set(true);
    this.loader.setBusy();
    this.admin
      .getEmailTemplates()
      .pipe(
        finalize(() => {
          // `finalize` runs after success and failure alike, so each `setBusy` gets its
          // `unsetBusy`.
          this.loader.unsetBusy();
          this.areTemplatesLoading.set(false);
        }),
      )
      .subscribe({
        next: ({ templates }) => this.templates.set(templates),
        error: () => {
          this.templatesFailed.set(true);
          this.toaster.error('Cannot fetch templates. Please try again');
        },
      });
  }

  /** Replaces the subject and message written so far. */
  fillTemplate({ emailSubject, emailBody }: NotificationTemplate): void {
    // Only the message is markup, so only there are the client's details escaped: an ampersand in
    // a company name is encoded in the message but stays plain in the subject. `patchValue` leaves
    // the selected sender alone.
    this.messageForm.patchValue({
      subject: fillFields(emailSubject, this.user()),
      message: fillFields(emailBody, this.user(), escapeHtml),
    });
  }

  onSubmit(): void {
    this.messageForm.markAllAsTouched();
    // The subject gets the focus if both fields are invalid. The sender has no validator, so
    // whenever the subject is valid the problem is in the message.
    if (!this.messageForm.valid)
      return (this.messageForm.controls.subject.invalid ? this.subjectField() : this.messageField()).focus();
    if (!this.attachments.areComplete())
      return this.toaster.warning('Wait until all files are uploaded, or remove those that failed.');
    const { from, ...content } = this.messageForm.getRawValue();
    // Messages about orders and requests are sent without a sender, so the confirmation gets an
    // empty one.
    const sender = this.canSelectSender() ? from : '';
    // Only the confirmation gets this object. `sendMessage` and `send` read the form again when
    // they run.
    const payload = { ...content, from: sender, attachments: this.attachments.keys(), forMessage: true };
    // Collects fields that are still in the text, because the client has no such detail or the
    // name is unknown. The `Set` lists a repeated field once, though `{{email}}` and `{{ email }}`
    // count as two. Without a match it gets `null`, which makes it empty.
    const unfilled = [...new Set(`${content.subject} ${content.message}`.match(/\{\{[^{}]*\}\}/g))];
    return this.confirmation.show(
      'send this message',
      () => this.sendMessage(),
      payload,
      true,
      () => this.close(),
      unfilled.length
        ? { summary: `Not filled in yet: ${unfilled.join(', ')}. The client would see it like that.` }
        : {},
    );
  }

  async sendMessage(): Promise<void> {
    this.loader.setBusy();
    try {
      const { from, subject, message: markup } = this.messageForm.getRawValue();
      // The text of the message isn't in `actionKey`. It goes into `sent` as plain text, and
      // `findSent` gives each earlier message a `text` as well.
      const { message } = await this.sending.run({
        actionKey: ['send a message', this.entity(), this.entityId(), from, subject, this.attachments.keys()],
        send: () => firstValueFrom(this.send()),
        existing: () => this.findSent(subject),
        sent: { text: textOfMarkup(markup) },
      });
      // A failure skips this line, so `close` finds false and keeps the panel open.
      this.isSent = true;
      this.store.dispatch(AddMessage(message));
      this.toaster.success('Your message is on its way.');
    } catch (failure) {
      this.toaster.error(connectionErrorOr(failure, 'Sorry, an error occurred. Please try again'));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Called after the confirmation. If the message couldn't be sent, the panel stays open for another attempt. */
  close(): void {
    if (this.isSent) this.panel.close();
  }

  protected discard(): void {
    this.panel.close();
  }

  /** Messages already sent with this subject. */
  private async findSent(subject: string) {
    // The path takes the plural, so `order` becomes `orders`.
    const messages = await fetchAllRows((page) =>
      this.notifications.getMessages(`${this.entity()}s`, this.entityId(), page),
    );
    // Subjects have to be equal to the letter, including case and spaces. Each result also carries
    // the whole `message`, the property that `sendMessage` reads from what `run` returns.
    return messages
      .filter(({ emailSubject }) => emailSubject === subject)
      .map((message) => ({ id: message.id, text: textOfLetter(message.emailBody), message }));
  }

  /**
   * Whatever isn't an order or a request is treated as a user. Only that call gets the sender,
   * after the four arguments that all three have in common.
   */
  private send(): ReturnType<AdminService['sendUserMessage']> {
    const { from, subject, message } = this.messageForm.getRawValue();
    const content = [this.entityId(), subject, message, this.attachments.keys()] as const;
    if (this.entity() === 'order') return this.admin.sendOrderMessage(...content);
    if (this.entity() === 'request') return this.admin.sendRequestMessage(...content);
    return this.admin.sendUserMessage(...content, from);
  }
}
