import { Service, computed, inject, signal } from '@angular/core';

import { textAddedSince } from '@app/core/format/text.added.since';
import { isSame } from '@app/core/helpers/changes';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { OnceOnly, onceOnly } from '@app/core/requests/once.only';
import { ensureUnchanged } from '@app/core/requests/seen';
import { perUserSignal } from '@app/core/session/per.user.signal';
import type { StoredUpload } from '@app/domain/documents/document-uploader.component';
import type { CaseAttachment, CaseChange, ConversationEntry, PersonStamp, SupportCase } from './case';
import { type CaseEntities, CaseManagementService } from './case-management.service';
import { type CaseEntity, entityOf } from './case.reference';
import type { ChangedCase } from './feedback/case.feedback';
import { isBlank, paragraphsOf, plainTextOf, withoutComments } from './reply.text';
import { now } from '@brio/now';

const ARCHIVED_ERROR = 'This case has been archived, so nobody would see this. Please raise a new case instead.';

/** Other copies of the cases, such as those in a list. */
export interface CaseRecords {
  find(id: string): SupportCase | undefined;
  change(changed: ChangedCase): void;
}

interface Draft {
  text: string;
  /** Whether the draft is plain text rather than markup. */
  isPlain: boolean;
}

/** Unsent drafts by case. They're still there after a visit to another page. */
@Service()
class CaseDrafts {
  readonly byCase = perUserSignal<Readonly<Record<string, Draft>>>({});
}

/**
 * The open case, with its conversation and the record that it's about. Responses only affect the case they were requested for,
 * and messages and attachments go to the case in which they were started.
 */
export abstract class ActiveCase {
  protected readonly cases = inject(CaseManagementService);
  protected readonly toaster = inject(ToasterService);
  protected readonly once = inject(OnceOnly);
  private readonly sending = onceOnly();

  readonly ticket = signal<SupportCase | undefined>(undefined);
  /** Newest first; `undefined` until loaded. */
  readonly conversations = signal<readonly ConversationEntry[] | undefined>(undefined);
  readonly conversationsTotal = signal(0);
  readonly failure = signal('');
  readonly addingConversation = this.sending.busy;
  /** How many messages to load at a time. */
  protected readonly conversationsLimit: number = 10;
  /** Whether to load operators' private notes too. */
  protected readonly withNotes: boolean = false;
  /** Whether the editor writes plain text instead of markup. */
  protected readonly isPlain: boolean = false;
  private latestRequest = 0;
  private attachmentQueue = Promise.resolve();

  private readonly drafts = inject(CaseDrafts).byCase;
  readonly message = computed(() => this.draftOf(this.ticket()?.id ?? ''));

  private readonly subject = signal<{ reference: string; entity: CaseEntities[CaseEntity] } | undefined>(undefined);
  readonly activeTicketType = computed(() => entityOf(this.subjectReferenceOf(this.ticket())));
  readonly order = computed(() => this.subjectOf('order'));
  readonly transferRequest = computed(() => this.subjectOf('transfer'));

  constructor(private readonly records?: CaseRecords) {}

  /** The author of new messages. */
  protected abstract author(): PersonStamp;

  async setActiveTicket(ticket: SupportCase | undefined): Promise<void> {
    if (ticket?.ticketId !== this.ticket()?.ticketId) {
      this.latestRequest++;
      this.conversations.set(undefined);
    }
    this.ticket.set(ticket);
    if (ticket) await Promise.all([this.loadConversation(), this.loadSubject(this.subjectReferenceOf(ticket))]);
  }

  /** Reloads the open case, for when no list response brings it up to date. What can't be read stays as it was. */
  async reload(): Promise<void> {
    const ticket = this.ticket();
    if (!ticket) return;
    void this.setActiveTicket(ticket);
    const response = await this.cases.getSingleCase(ticket.id).catch(() => undefined);
    if (response?.items[0]) this.change(response.items[0]);
  }

  async loadConversation(): Promise<void> {
    const requestNumber = ++this.latestRequest;
    this.failure.set('');
    try {
      const { items, totalCount } = await this.conversationFrom(0);
      if (requestNumber !== this.latestRequest) return;
      this.conversations.set([...items]);
      this.conversationsTotal.set(totalCount);
    } catch (failure) {
      if (requestNumber === this.latestRequest) this.failure.set(messageOf(failure));
    }
  }

  updateDraft(message: string): void {
    this.saveDraft(this.ticket()!.id, message);
  }

  async addConversation(): Promise<void> {
    const [{ id, ticketId }, message, isPrivate] = [this.ticket()!, this.message(), this.isPrivate()];
    if (this.addingConversation()) return;
    const text = this.textOf(message);
    const problem = this.textProblem(text);
    if (problem) return this.toaster.warning(problem);
    const author = this.author();
    const sent = this.prepareEntry({ id, ticketId, text, isPrivate, author });
    const successMessage = isPrivate ? 'Your note has been added.' : 'Your message has been sent.';
    try {
      const entry = await this.sending.run({
        actionKey: ['reply', ticketId],
        check: () => this.ensureReplyWillBeRead(id, isPrivate),
        send: () => this.cases.addConversation(sent),
        existing: async () => {
          const { items } = await this.cases.getConversations(ticketId, 10, 0, isPrivate);
          return [...items].filter((item) => item.author.clientReference === author.clientReference);
        },
        sent: { text, isPrivate },
        message: successMessage,
      });
      this.saveDraft(id, textAddedSince(message, this.draftOf(id)));
      if (this.ticket()?.ticketId !== ticketId) return this.toaster.success(successMessage);
      // A list that is still loading may not contain the new message.
      if (!this.conversations()) return await this.loadConversation();
      this.latestRequest++;
      this.conversations.update((entries) => [entry, ...entries!]);
      this.conversationsTotal.update((total) => total + 1);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  /**
   * Refuses replies that nobody would read, such as in an archived case. Notes aren't checked, as they're for colleagues who have
   * the case open.
   */
  private async ensureReplyWillBeRead(id: string, isPrivate: boolean): Promise<void> {
    const [current] = isPrivate ? [] : (await this.cases.getSingleCase(id)).items;
    const obstacle = current && (current.status === 'archived' ? ARCHIVED_ERROR : this.replyObstacle(current));
    if (!obstacle) return;
    this.change({ id, status: current.status, permissions: current.permissions });
    throw new ConflictError('case', obstacle);
  }

  /** Why a reply to the case, in its current state, would reach nobody. */
  protected replyObstacle(_ticket: SupportCase): string | undefined {
    return undefined;
  }

  /** Shows the attachment at once. If it can't be saved, removes it again and rejects. */
  uploadNewDocument({ ticket, file }: { ticket: SupportCase; file: StoredUpload }): Promise<void> {
    const added: CaseAttachment = { uploadedOn: new Date(now()).toISOString(), ...file };
    const isSameFile = ({ fileKey }: CaseAttachment) => fileKey === file.fileKey;
    const updateShown = (update: (attachments: CaseAttachment[]) => CaseAttachment[]) =>
      this.change({ id: ticket.id, attachments: update((this.find(ticket.id) ?? ticket).attachments ?? []) });
    updateShown((shown) => [...shown, added]);
    const saving = this.attachmentQueue.then(async () => {
      try {
        const { attachments = [] } = await this.saveChange(ticket.id, ({ attachments: current = [] }) => ({
          attachments: current.some(isSameFile) ? current : [...current, added],
        }));
        const unsavedOf = (shown: CaseAttachment[]) =>
          shown.filter((attachment) => !attachments.some(({ fileKey }) => fileKey === attachment.fileKey));
        updateShown((shown) => [...attachments, ...unsavedOf(shown)]);
      } catch (failure) {
        updateShown((shown) => shown.filter((attachment) => !isSameFile(attachment)));
        throw failure;
      }
    });
    this.attachmentQueue = saving.catch(() => undefined);
    return saving;
  }

  change(changed: ChangedCase): void {
    this.ticket.update((ticket) => (ticket?.id === changed.id ? { ...ticket, ...changed } : ticket));
    this.records?.change(changed);
  }

  /**
   * Applies a change to the current record, because the back end replaces whole lists, which others may have edited. `changeOf`
   * must be idempotent. Nothing is saved if a value returned by `dependsOn` has changed since it was shown.
   */
  protected saveChange(
    id: string,
    changeOf: (current: SupportCase) => Partial<SupportCase>,
    author?: PersonStamp,
    dependsOn: (ticket: SupportCase) => readonly unknown[] = () => [],
  ): Promise<Partial<SupportCase>> {
    const read = async () => (await this.cases.getSingleCase(id)).items[0];
    let latest!: SupportCase;
    return this.once.run({
      record: ['case', id],
      check: () =>
        ensureUnchanged(id, {
          recordLabel: 'case',
          shown: this.find(id)!,
          read: async () => (latest = await read()),
          dependsOn,
          show: (current) => current && this.change(current),
        }),
      send: async (seen) => {
        const change: CaseChange = changeOf(latest);
        await this.cases.updateCase(seen, author ? { ...change, author } : change);
        // Includes what colleagues have changed in the meantime.
        return { ...latest, ...change };
      },
      resultIfDoneByAnyone: async () => {
        const current = await read();
        return hasValues(current, changeOf(current)) ? current : undefined;
      },
    });
  }

  /** Whether the draft is a private note, which the client never sees. */
  protected isPrivate(): boolean {
    return false;
  }

  /** Converts a draft to the text that is sent. */
  protected textOf(message: string): string {
    return withoutComments(message);
  }

  /** Why the text can't be sent; `undefined` if it can. */
  protected textProblem(text: string): string | undefined {
    return isBlank(text) ? 'Please type a message first.' : undefined;
  }

  protected prepareEntry(entry: ConversationEntry): ConversationEntry {
    return entry;
  }

  /** The reference by which to look up the record behind a case. */
  protected subjectReferenceOf(ticket?: SupportCase): string {
    return ticket?.againstId ?? '';
  }

  /**
   * Loads the record that a case is about, except for users, who are only shown to operators. A failed look-up is repeated when
   * the case is next opened.
   */
  protected async lookUp(kind: CaseEntity, reference: string): Promise<CaseEntities[CaseEntity] | undefined> {
    if (kind === 'user') return undefined;
    const response = await this.cases.getCMEntityByReferenceClient(kind, reference).catch(() => undefined);
    return response?.entity;
  }

  protected setSubject(reference: string, entity: CaseEntities[CaseEntity]): void {
    this.subject.set({ reference, entity });
  }

  /** Returns the loaded record only if the open case is about it. */
  protected subjectOf<K extends CaseEntity>(kind: K): CaseEntities[K] | undefined {
    const subject = this.subject();
    const isAboutTicket =
      this.activeTicketType() === kind && subject?.reference === this.subjectReferenceOf(this.ticket());
    return isAboutTicket ? (subject?.entity as CaseEntities[K]) : undefined;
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
    if (entity && this.subjectReferenceOf(this.ticket()) === reference) this.setSubject(reference, entity);
  }

  /** Converts the draft if another page's editor has saved it in the other format. */
  private draftOf(id: string): string {
    const { text, isPlain } = this.drafts()[id] ?? { text: '', isPlain: this.isPlain };
    if (!text || isPlain === this.isPlain) return text;
    return this.isPlain ? plainTextOf(text) : paragraphsOf(text);
  }

  private saveDraft(id: string, text: string): void {
    this.drafts.update((drafts) => ({ ...drafts, [id]: { text, isPlain: this.isPlain } }));
  }
}

/** Whether the record already has these values. Fields that it lacks count as equal. */
function hasValues(ticket: SupportCase, change: Partial<SupportCase>): boolean {
  return Object.entries(change).every(
    ([name, value]) => !(name in ticket) || isSame(value, ticket[name as keyof SupportCase]),
  );
}
