/*
 * Holds one case in signals and keeps its conversation, its subject, unsent replies and
 * attachments in step with the back end. Setting a ticket starts the loads, and a shared counter
 * lets a later load or a sent reply outdate answers still on their way. Changes to a case go
 * through one method, which updates the ticket on show if it is the same one and then passes them
 * to the caller's records. Create it in an injection context, as its fields call inject.
 */
import { computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { OnceOnly, onceOnly } from '@app/core/requests/once.only';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { CaseAttachment, ConversationEntry, PersonStamp, SupportCase } from '@app/domain/cases/case';
import { type CaseEntities, CaseManagementService } from '@app/domain/cases/case-management.service';
import { type CaseEntity, entityOf } from '@app/domain/cases/case.reference';
import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import type { StoredUpload } from '@app/domain/documents/document-uploader.component';
import { isBlank, withoutComments } from './reply.text';

/**
 * How many entries are asked for, both to show the conversation and to look for a reply that was
 * sent.
 */
const CONVERSATION = 10;

/** Other copies of the records, such as those of a list. */
interface CaseRecords {
  /**
   * Gives the current copy of a case that is no longer on show, so that a late upload works on its
   * latest attachments.
   */
  find(id: string): SupportCase | undefined;
  change(changed: ChangedCase): void;
}

/**
 * The case on show, with its conversation and what it is about. Answers count only for the case they were asked for; a
 * reply or file goes to the one on which it was begun.
 */
export class ActiveCase {
  private readonly cases = inject(CaseManagementService);
  private readonly toaster = inject(ToasterService);
  private readonly once = inject(OnceOnly);
  private readonly sending = onceOnly();
  readonly reader = inject(Store).selectSignal(getUserProfileData);

  readonly ticket = signal<SupportCase | undefined>(undefined);
  /** The newest first; nothing until they have come. */
  readonly conversations = signal<readonly ConversationEntry[] | undefined>(undefined);
  readonly failure = signal('');
  readonly addingConversation = this.sending.busy;
  /**
   * The number of the latest conversation request. If request 3 is on its way and a reply raises
   * this to 4, the answer to 3 is dropped.
   */
  private newest = 0;
  /**
   * The end of the queue of uploads. Each save reads the whole attachment list and writes it back,
   * so two running side by side could lose one another's file.
   */
  private saving = Promise.resolve();

  /** What was written and not sent yet, by case. */
  private readonly drafts = signal<Readonly<Record<string, string>>>({});
  readonly message = computed(() => this.drafts()[this.ticket()?.id ?? ''] ?? '');

  /**
   * Kept with its reference, because the old subject stays here until the next one has come.
   */
  private readonly subject = signal<{ reference: string; entity: CaseEntities[CaseEntity] } | undefined>(undefined);
  readonly activeTicketType = computed(() => entityOf(this.ticket()?.againstId ?? ''));
  readonly order = computed(() => this.subjectOf('order'));
  readonly transferRequest = computed(() => this.subjectOf('transfer'));

  constructor(private readonly records?: CaseRecords) {}

  /**
   * The same case set again keeps its conversation on show while it reloads; another one clears it
   * first. The ticket must be set before the loads start, since both read it.
   */
  async setActiveTicket(ticket: SupportCase | undefined): Promise<void> {
    if (ticket?.ticketId !== this.ticket()?.ticketId) {
      // Needed when the ticket is undefined: no new load follows then, and a late answer would
      // fill the conversation of a case that was left.
      this.newest++;
      this.conversations.set(undefined);
    }
    this.ticket.set(ticket);
    if (ticket) await Promise.all([this.loadConversation(), this.loadSubject(ticket.againstId)]);
  }

  async loadConversation(): Promise<void> {
    const asked = ++this.newest;
    this.failure.set('');
    try {
      const { items } = await this.cases.getConversations(this.ticket()!.ticketId, CONVERSATION, 0, false);
      if (asked === this.newest) this.conversations.set(items);
    } catch (failure) {
      if (asked === this.newest) this.failure.set(messageOf(failure));
    }
  }

  write(message: string): void {
    this.draft(this.ticket()!.id, message);
  }

  async addConversation(): Promise<void> {
    // Taken before the first await, as another case may be on show by the time the reply is sent.
    const [{ id, ticketId }, message] = [this.ticket()!, this.message()];
    const text = withoutComments(message);
    if (this.addingConversation()) return;
    if (isBlank(text)) return this.toaster.warning('Please type a message first.');
    const author = this.author();
    try {
      // The case and the text together identify the reply. The look-up narrows the latest entries
      // to those by the same client reference.
      const entry = await this.sending.run({
        what: ['reply', ticketId, text],
        send: () => this.cases.addConversation({ id, ticketId, text, isPrivate: false, author }),
        made: async () => {
          const { items } = await this.cases.getConversations(ticketId, CONVERSATION, 0, false);
          return items.filter((one) => one.author.clientReference === author.clientReference);
        },
        told: 'Your message has been sent.',
      });
      // Text typed while the reply was on its way stays. This comes before the check of the case
      // on show, so the draft is cleared even if the client has moved on.
      if (this.drafts()[id] === message) this.draft(id, '');
      if (this.ticket()?.ticketId !== ticketId) return;
      // A list that is on its way may not hold the message yet.
      if (!this.conversations()) return await this.loadConversation();
      // Outdates a load begun before the reply, whose answer could otherwise replace the list with
      // one that lacks it.
      this.newest++;
      this.conversations.update((entries) => [entry, ...entries!]);
    } catch (failure) {
      // The draft is untouched at this point if sending failed, so the client can try again.
      this.toaster.error(messageOf(failure));
    }
  }

  /** Shown at once, and taken out again when it could not be saved. */
  uploadNewDocument({ ticket, file }: { ticket: SupportCase; file: StoredUpload }): Promise<void> {
    const entry: CaseAttachment = { uploadedOn: new Date().toISOString(), ...file };
    // Looks up the latest copy on every call, so a change applies to the attachments as they are
    // then, not as they were when the upload began.
    const show = (change: (held: CaseAttachment[]) => CaseAttachment[]) =>
      this.change({ id: ticket.id, attachments: change((this.find(ticket.id) ?? ticket).attachments ?? []) });
    show((held) => [...held, entry]);
    // Failures are caught inside the step, so that one failed file doesn't keep the next ones from
    // being saved.
    this.saving = this.saving.then(async () => {
      try {
        const attachments = await this.once.run({
          what: ['attach', ticket.id, file.fileKey],
          send: () => this.attach(ticket.id, entry),
          done: async () => {
            const held = await this.attachmentsOf(ticket.id);
            return held.some(({ fileKey }) => fileKey === file.fileKey) ? held : undefined;
          },
        });
        // Files still in the queue are not in the saved list yet. With A and B added and only A
        // saved, held is A and B, waiting gives B, and the result is A and B.
        const waiting = (held: CaseAttachment[]) =>
          held.filter((one) => !attachments.some(({ fileKey }) => fileKey === one.fileKey));
        show((held) => [...attachments, ...waiting(held)]);
      } catch (failure) {
        show((held) => held.filter(({ fileKey }) => fileKey !== file.fileKey));
        this.toaster.error(messageOf(failure));
      }
    });
    return this.saving;
  }

  change(changed: ChangedCase): void {
    this.ticket.update((ticket) => (ticket?.id === changed.id ? { ...ticket, ...changed } : ticket));
    this.records?.change(changed);
  }

  /** The back end takes the whole list, in which others may have put files by now. */
  private async attach(id: string, entry: CaseAttachment): Promise<CaseAttachment[]> {
    const attachments = [...(await this.attachmentsOf(id)), entry];
    await this.cases.updateCase(id, { attachments });
    return attachments;
  }

  private async attachmentsOf(id: string): Promise<CaseAttachment[]> {
    // No case found, or one without attachments, both read as an empty list.
    return (await this.cases.getSingleCase(id)).items[0]?.attachments ?? [];
  }

  private find(id: string): SupportCase | undefined {
    const ticket = this.ticket();
    return ticket?.id === id ? ticket : this.records?.find(id);
  }

  /** A look-up that failed is done again when the case is next opened. */
  private async loadSubject(reference: string): Promise<void> {
    if (this.subject()?.reference === reference) return;
    const kind = entityOf(reference);
    // Only a reference to a known kind of record is looked up, and users are left out.
    if (!kind || kind === 'user') return;
    const answer = await this.cases.getCMEntityByReferenceClient(kind, reference).catch(() => undefined);
    // The client may have gone to another case meanwhile, and its subject must not be replaced by
    // this one.
    if (answer && this.ticket()?.againstId === reference) this.subject.set({ reference, entity: answer.entity });
  }

  /**
   * Both the kind and the reference must match the ticket on show, so an order left over from the
   * previous case gives undefined.
   */
  private subjectOf<K extends CaseEntity>(kind: K): CaseEntities[K] | undefined {
    const subject = this.subject();
    const isOfTicket = this.activeTicketType() === kind && subject?.reference === this.ticket()?.againstId;
    return isOfTicket ? (subject?.entity as CaseEntities[K]) : undefined;
  }

  private draft(id: string, message: string): void {
    this.drafts.update((drafts) => ({ ...drafts, [id]: message }));
  }

  private author(): PersonStamp {
    const { reference, id } = this.reader()?.profile ?? {};
    return {
      clientReference: reference,
      firstName: 'client',
      lastName: '',
      type: 'user',
      email: 'client email',
      lumraId: id,
    };
  }
}
