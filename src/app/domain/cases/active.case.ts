import { Service, computed, inject, signal } from '@angular/core';

import { writtenSince } from '@app/core/format/written.since';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { OnceOnly, onceOnly } from '@app/core/requests/once.only';
import { ensureUnchanged } from '@app/core/requests/seen';
import { perUserSignal } from '@app/core/session/held.for.user';
import type { StoredUpload } from '@app/domain/documents/document-uploader.component';
import type { CaseAttachment, CaseChange, ConversationEntry, PersonStamp, SupportCase } from './case';
import { type CaseEntities, CaseManagementService } from './case-management.service';
import { type CaseEntity, entityOf } from './case.reference';
import type { ChangedCase } from './feedback/case.feedback';
import { isBlank, paragraphsOf, plainOf, withoutComments } from './reply.text';
import { now } from '@brio/now';

const ARCHIVED = 'This case has been archived, so nobody would see this. Please raise a new case instead.';

/** Other copies of the records, such as those of a list. */
export interface CaseRecords {
  find(id: string): SupportCase | undefined;
  change(changed: ChangedCase): void;
}

interface Draft {
  text: string;
  /** Written without formats. */
  isPlain: boolean;
}

/** What was written and not sent yet, by case. Whoever looks something up on another page finds it again. */
@Service()
class CaseDrafts {
  readonly texts = perUserSignal<Readonly<Record<string, Draft>>>({});
}

/**
 * The case on show, with its conversation and what it is about. Answers count only for the case they were asked for; what
 * is written or attached goes to the one on which it was begun.
 */
export abstract class ActiveCase {
  protected readonly cases = inject(CaseManagementService);
  protected readonly toaster = inject(ToasterService);
  protected readonly once = inject(OnceOnly);
  private readonly sending = onceOnly();

  readonly ticket = signal<SupportCase | undefined>(undefined);
  /** The newest first; nothing until they have come. */
  readonly conversations = signal<readonly ConversationEntry[] | undefined>(undefined);
  readonly conversationsTotal = signal(0);
  readonly failure = signal('');
  readonly addingConversation = this.sending.busy;
  /** How many messages come at a time. */
  protected readonly conversationsLimit: number = 10;
  /** Whether the notes of operators are among them. */
  protected readonly withNotes: boolean = false;
  /** Whether its editor knows no formats. */
  protected readonly isPlain: boolean = false;
  private newest = 0;
  private saving = Promise.resolve();

  private readonly drafts = inject(CaseDrafts).texts;
  readonly message = computed(() => this.draftOf(this.ticket()?.id ?? ''));

  private readonly subject = signal<{ reference: string; entity: CaseEntities[CaseEntity] } | undefined>(undefined);
  readonly activeTicketType = computed(() => entityOf(this.aboutOf(this.ticket())));
  readonly order = computed(() => this.subjectOf('order'));
  readonly transferRequest = computed(() => this.subjectOf('transfer'));

  constructor(private readonly records?: CaseRecords) {}

  /** Who signs a message. */
  protected abstract author(): PersonStamp;

  async setActiveTicket(ticket: SupportCase | undefined): Promise<void> {
    if (ticket?.ticketId !== this.ticket()?.ticketId) {
      this.newest++;
      this.conversations.set(undefined);
    }
    this.ticket.set(ticket);
    if (ticket) await Promise.all([this.loadConversation(), this.loadSubject(this.aboutOf(ticket))]);
  }

  /** The case on show as it is by now, where no list brings it. What can't be read stays as it was. */
  async readAgain(): Promise<void> {
    const ticket = this.ticket();
    if (!ticket) return;
    void this.setActiveTicket(ticket);
    const answer = await this.cases.getSingleCase(ticket.id).catch(() => undefined);
    if (answer?.items[0]) this.change(answer.items[0]);
  }

  async loadConversation(): Promise<void> {
    const asked = ++this.newest;
    this.failure.set('');
    try {
      const { items, totalCount } = await this.conversationFrom(0);
      if (asked !== this.newest) return;
      this.conversations.set([...items]);
      this.conversationsTotal.set(totalCount);
    } catch (failure) {
      if (asked === this.newest) this.failure.set(messageOf(failure));
    }
  }

  write(message: string): void {
    this.draft(this.ticket()!.id, message);
  }

  async addConversation(): Promise<void> {
    const [{ id, ticketId }, message, isPrivate] = [this.ticket()!, this.message(), this.isPrivate()];
    if (this.addingConversation()) return;
    const text = this.textOf(message);
    const refusal = this.refusalOf(text);
    if (refusal) return this.toaster.warning(refusal);
    const author = this.author();
    const sent = this.entryOf({ id, ticketId, text, isPrivate, author });
    const told = isPrivate ? 'Your note has been added.' : 'Your message has been sent.';
    try {
      const entry = await this.sending.run({
        what: ['reply', ticketId],
        check: () => this.stillRead(id, isPrivate),
        send: () => this.cases.addConversation(sent),
        existing: async () => {
          const { items } = await this.cases.getConversations(ticketId, 10, 0, isPrivate);
          return [...items].filter((one) => one.author.clientReference === author.clientReference);
        },
        sent: { text, isPrivate },
        told,
      });
      this.draft(id, writtenSince(message, this.draftOf(id)));
      if (this.ticket()?.ticketId !== ticketId) return this.toaster.success(told);
      // A list that is on its way may not hold the message yet.
      if (!this.conversations()) return await this.loadConversation();
      this.newest++;
      this.conversations.update((entries) => [entry, ...entries!]);
      this.conversationsTotal.update((total) => total + 1);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  /** Nobody finds again what is written into an archived case. Notes are for those who have it open. */
  private async stillRead(id: string, isPrivate: boolean): Promise<void> {
    const [held] = isPrivate ? [] : (await this.cases.getSingleCase(id)).items;
    const unread = held && (held.status === 'archived' ? ARCHIVED : this.unreadIn(held));
    if (!unread) return;
    this.change({ id, status: held.status, permissions: held.permissions });
    throw new ConflictError('case', unread);
  }

  /** Why a reply would reach nobody in the case as it is by now. */
  protected unreadIn(_held: SupportCase): string | undefined {
    return undefined;
  }

  /** Shown at once, and taken out again when it could not be saved. Then it fails as the request does. */
  uploadNewDocument({ ticket, file }: { ticket: SupportCase; file: StoredUpload }): Promise<void> {
    const entry: CaseAttachment = { uploadedOn: new Date(now()).toISOString(), ...file };
    const isThis = ({ fileKey }: CaseAttachment) => fileKey === file.fileKey;
    const show = (change: (held: CaseAttachment[]) => CaseAttachment[]) =>
      this.change({ id: ticket.id, attachments: change((this.find(ticket.id) ?? ticket).attachments ?? []) });
    show((held) => [...held, entry]);
    const end = this.saving.then(async () => {
      try {
        const { attachments = [] } = await this.put(ticket.id, ({ attachments: held = [] }) => ({
          attachments: held.some(isThis) ? held : [...held, entry],
        }));
        const waiting = (held: CaseAttachment[]) =>
          held.filter((one) => !attachments.some(({ fileKey }) => fileKey === one.fileKey));
        show((held) => [...attachments, ...waiting(held)]);
      } catch (failure) {
        show((held) => held.filter((one) => !isThis(one)));
        throw failure;
      }
    });
    this.saving = end.catch(() => undefined);
    return end;
  }

  change(changed: ChangedCase): void {
    this.ticket.update((ticket) => (ticket?.id === changed.id ? { ...ticket, ...changed } : ticket));
    this.records?.change(changed);
  }

  /**
   * Changes the record as the back end has it by now: it takes whole lists, in which others may have changed something.
   * Done twice, `changeOf` must come to the same. What it replaces by something else than a list, `on` names.
   */
  protected put(
    id: string,
    changeOf: (held: SupportCase) => Partial<SupportCase>,
    author?: PersonStamp,
    on: (one: SupportCase) => readonly unknown[] = () => [],
  ): Promise<Partial<SupportCase>> {
    const read = async () => (await this.cases.getSingleCase(id)).items[0];
    let held!: SupportCase;
    return this.once.run({
      record: ['case', id],
      check: () =>
        ensureUnchanged(id, {
          what: 'case',
          shown: this.find(id)!,
          read: async () => (held = await read()),
          on,
          show: (now) => now && this.change(now),
        }),
      send: async (seen) => {
        const change: CaseChange = changeOf(held);
        await this.cases.updateCase(seen, author ? { ...change, author } : change);
        // With what colleagues have changed meanwhile.
        return { ...held, ...change };
      },
      doneByAnyone: async () => {
        const held = await read();
        return holds(held, changeOf(held)) ? held : undefined;
      },
    });
  }

  /** Whether what is written now is a note that the client never sees. */
  protected isPrivate(): boolean {
    return false;
  }

  /** What is sent of what was written. */
  protected textOf(message: string): string {
    return withoutComments(message);
  }

  /** Why it can't be sent as it is. */
  protected refusalOf(text: string): string | undefined {
    return isBlank(text) ? 'Please type a message first.' : undefined;
  }

  protected entryOf(entry: ConversationEntry): ConversationEntry {
    return entry;
  }

  /** The reference under which there is more to know of a case. */
  protected aboutOf(ticket?: SupportCase): string {
    return ticket?.againstId ?? '';
  }

  /** The record that the case is about, as far as it is shown. A look-up that failed is done again when the case is next opened. */
  protected async lookUp(kind: CaseEntity, reference: string): Promise<CaseEntities[CaseEntity] | undefined> {
    if (kind === 'user') return undefined;
    const answer = await this.cases.getCMEntityByReferenceClient(kind, reference).catch(() => undefined);
    return answer?.entity;
  }

  protected setSubject(reference: string, entity: CaseEntities[CaseEntity]): void {
    this.subject.set({ reference, entity });
  }

  /** Nothing of another case's subject is ever given. */
  protected subjectOf<K extends CaseEntity>(kind: K): CaseEntities[K] | undefined {
    const subject = this.subject();
    const isOfTicket = this.activeTicketType() === kind && subject?.reference === this.aboutOf(this.ticket());
    return isOfTicket ? (subject?.entity as CaseEntities[K]) : undefined;
  }

  protected conversationFrom(skip: number) {
    return this.cases.getConversations(this.ticket()!.ticketId, this.conversationsLimit, skip, this.withNotes);
  }

  private find(id: string): SupportCase | undefined {
    const ticket = this.ticket();
    return ticket?.id === id ? ticket : this.records?.find(id);
  }

  private async loadSubject(reference: string): Promise<void> {
    const kind = entityOf(reference);
    if (!kind || this.subject()?.reference === reference) return;
    const entity = await this.lookUp(kind, reference);
    if (entity && this.aboutOf(this.ticket()) === reference) this.setSubject(reference, entity);
  }

  /** Another page's editor may have written it in another form. */
  private draftOf(id: string): string {
    const { text, isPlain } = this.drafts()[id] ?? { text: '', isPlain: this.isPlain };
    if (!text || isPlain === this.isPlain) return text;
    return this.isPlain ? plainOf(text) : paragraphsOf(text);
  }

  private draft(id: string, text: string): void {
    this.drafts.update((drafts) => ({ ...drafts, [id]: { text, isPlain: this.isPlain } }));
  }
}

/** Whether a record has these values already. What it does not know at all can't tell. */
function holds(held: SupportCase, change: Partial<SupportCase>): boolean {
  return Object.entries(change).every(
    ([name, value]) => !(name in held) || JSON.stringify(value) === JSON.stringify(held[name as keyof SupportCase]),
  );
}
