/*
 * Holds the case that an operator has open and carries out what they do with it. `ActiveCase`
 * supplies the ticket, the conversation and the draft, and this class adds private notes,
 * watchers, macros and archiving. Changes of status and access go through `save`, which rechecks
 * the case if the change would end it, and then shows the accepted result with `change`. Archiving
 * has its own path with the same recheck. Most actions assert that a ticket is open, so they must
 * not be called without one.
 */
import { Service, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getAuthData } from '@app/core/session/auth.state';
import { perUserSignal } from '@app/core/session/per.user.signal';
import type { UserRecord } from '@app/core/session/user.record';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { ActiveCase } from '@app/domain/cases/active.case';
import type { AccessEntry, CaseStatus, ConversationEntry, PersonStamp, SupportCase } from '@app/domain/cases/case';
import type { CaseEntities } from '@app/domain/cases/case-management.service';
import { type CaseEntity, entityOf } from '@app/domain/cases/case.reference';
import { authorStamp, nameOf, withClientName, writerForOperators } from '@app/domain/cases/person.stamp';
import { isBlank, paragraphsOf, plainTextOf } from '@app/domain/cases/reply.text';
import { getRole, includesClient, isOverdue, ownerOf } from './case.rules';
import type { SelectedMacro } from './macros/find-macro.component';

const UNREAD_MESSAGES_ERROR = 'Someone has added to this case since. Read it first, then press again.';

const CLIENT_LEFT_ERROR = 'The client no longer takes part in this case, so this was not sent.';

/** Notes are for colleagues, and replies go to the client. */
export type MessageKind = 'note' | 'reply';

/** Whether each case's draft is a note or a reply, on every page that shows the draft. */
@Service()
class DraftKinds {
  /**
   * Keyed by the `id` of the case. A case without an entry uses `defaultKind`.
   */
  readonly byCase = perUserSignal<Readonly<Record<string, MessageKind>>>({});
}

/** The case that an operator has open. */
export class OperatorCase extends ActiveCase {
  protected readonly auth = inject(Store).selectSignal(getAuthData);
  private readonly panels = inject(PanelService);
  private readonly loader = inject(LoaderService);
  private readonly confirmation = inject(ConfirmationModalService);
  /**
   * Separate from `paging`, so that loading earlier messages and saving a change don't hold each
   * other up.
   */
  private readonly changing = oneAtATime();
  private readonly paging = oneAtATime();
  readonly conversationLoading = this.paging.busy;
  /** Whether a change to the case is being saved. */
  readonly busy = this.changing.busy;
  /**
   * Decides whether private notes are requested and counted. The declared type is `boolean` rather
   * than the literal `true`, so that a subclass can turn it off.
   */
  protected override readonly withNotes: boolean = true;

  /** The client behind the case, once known. */
  readonly client = computed((): UserRecord | undefined => {
    // An order or payment names its own client, and there's no fallback if it doesn't. The user
    // who was looked up counts only if the case has neither.
    const subject = this.order() ?? this.transferRequest();
    return subject ? clientOf(subject) : this.subjectOf('user');
  });
  readonly isClientIncluded = computed(() => includesClient(this.ticket()?.permissions));
  readonly isOverdue = computed(() => isOverdue(this.ticket()));
  readonly ownerName = computed(() => {
    const owner = ownerOf(this.ticket()?.permissions);
    return owner && nameOf(withClientName(owner, this.client()));
  });
  readonly watchers = computed(() => this.ticket()?.permissions?.filter(isWatcher) ?? []);
  readonly isUserWatching = computed(() =>
    this.watchers().some(({ user }) => user.clientReference === this.ownReference()),
  );
  /** Name of the client who reads the replies. */
  readonly readerName = computed(() => {
    // The first person of type 'user' in the permissions is taken to be the client.
    const client = this.ticket()?.permissions?.find(({ user }) => user.type === 'user')?.user;
    return client ? nameOf(withClientName(client, this.client())) : 'The client';
  });

  private readonly draftKinds = inject(DraftKinds).byCase;
  readonly activeTicketMessageType = computed(() => this.draftKinds()[this.ticket()?.id ?? ''] ?? this.defaultKind());
  /**
   * A function that runs when `activeTicketMessageType` is read, so a subclass can replace it, and
   * signals that it reads are tracked.
   */
  protected readonly defaultKind: () => MessageKind = () => 'note';
  /** Whether the editor is waiting for input, because it's untouched or was left empty. */
  private placeholderActive = true;

  /** Resets the choice between note and reply when a case without a draft is opened. */
  override setActiveTicket(ticket: SupportCase | undefined): Promise<void> {
    // Compared before the call to `super`, because afterwards `ticket()` may already be the new
    // one.
    const isOtherCase = ticket?.id !== this.ticket()?.id;
    // Not awaited here, so that the choice is reset without waiting for the case to load. The
    // caller gets the promise.
    const loaded = super.setActiveTicket(ticket);
    if (ticket && isOtherCase && isBlank(this.message()))
      this.draftKinds.update(({ [ticket.id]: _, ...kinds }) => kinds);
    return loaded;
  }

  /**
   * Stores the kind along with the text. A draft begun under the default thus keeps its kind even
   * if the default changes later, and a note can't turn into a reply.
   */
  override updateDraft(message: string): void {
    this.setDraftKind(this.activeTicketMessageType());
    super.updateDraft(message);
  }

  /**
   * An arrow function, so that it keeps its `this` when handed to another component.
   */
  readonly writerOf = (entry: ConversationEntry): PersonStamp => writerForOperators(entry, this.client());

  /** Names the signed-in operator's access levels on a case. */
  roleOn(ticket: SupportCase): string {
    return getRole(ticket, this.ownReference());
  }

  /** How many of the messages on screen the back end counts, as it may leave out notes that were written here. */
  private readonly loadedCount = computed(
    () => this.conversations()?.filter(({ isPrivate }) => this.withNotes || !isPrivate).length ?? 0,
  );
  /**
   * False until the conversation has loaded. With 20 counted messages on screen and a total of 45
   * there are more to load; at 45 there are none.
   */
  readonly hasEarlier = computed(() => !!this.conversations() && this.loadedCount() < this.conversationsTotal());

  /** Loads the messages before those on screen. */
  loadEarlier(): Promise<void> {
    // Remembered so that the answer can be matched to the case it was requested for.
    const { ticketId } = this.ticket()!;
    return this.paging.run(async () => {
      try {
        // The count serves as the offset, so private notes that the back end leaves out must not
        // be part of it, or messages would be skipped.
        const { items } = await this.conversationFrom(this.loadedCount());
        // Another case may have been opened during the request, and its conversation must not
        // receive these messages.
        if (this.ticket()?.ticketId !== ticketId) return;
        // The list runs from newest to oldest, so earlier messages go at the end. Known ids are
        // dropped because a new message shifts the offsets: with 20 on screen and one added since,
        // offset 20 returns the 20th again.
        this.conversations.update((loaded = []) => [
          ...loaded,
          ...[...items].filter(({ id }) => !loaded.some((entry) => entry.id === id)),
        ]);
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  /**
   * Refusing a reply leaves the current choice as it was. Switching to a note has no condition.
   */
  changeMsgType(kind: MessageKind): void {
    if (kind === 'reply' && !this.isClientIncluded()) this.toaster.warning('Client is not included in case.');
    else this.setDraftKind(kind);
  }

  /**
   * From here on, `textProblem` treats an empty text as a mistake and no longer as an untouched
   * editor.
   */
  focusInEditor(): void {
    this.placeholderActive = false;
  }

  focusOutEditor(): void {
    this.placeholderActive = isBlank(this.message());
  }

  /** Lets the operator choose a macro, and appends it to the draft unless another case has been opened by then. */
  addMacro(): void {
    // Kept for comparison when the panel closes, as the macro was chosen for this case.
    const ticket = this.ticket()!;
    const load = () => lazy(import('./macros/find-macro.component')).then((m) => m.FindMacroComponent);
    this.panels.open<unknown, SelectedMacro>(load, { size: 'md' }).closed.subscribe((selection) => {
      if (selection?.macro && this.ticket()?.id === ticket.id) this.addMacroToEditor(selection.macro.response);
    });
  }

  /**
   * Resolving or closing can be stopped by the check in `save`. The operator then sees why, and
   * the result is false.
   */
  statusOption(status: CaseStatus): Promise<boolean> {
    return this.save(
      () => ({ status }),
      this.statusAuthor(),
      (ticket) => [ticket.status],
    );
  }

  /** Checks for new messages before a case is resolved or closed, as nobody would read them afterwards. */
  private checkBefore(status?: SupportCase['status']): Promise<unknown> | undefined {
    const shown = this.ticket()!;
    // Moving from resolved to closed is checked too, because the status differs. Saving 'closed'
    // on a closed case ends nothing and needs no check.
    const endsCase = status === 'resolved' || status === 'closed';
    return endsCase && status !== shown.status ? this.recheckWithMessages(shown) : undefined;
  }

  loggedInUserWatching(isWatching: boolean): Promise<boolean> {
    const user = this.ownWatcher();
    return isWatching ? this.addWatcher(user) : this.watcherDelete(user);
  }

  addNewWatcherToPermissions(user: PersonStamp | null): Promise<unknown> | void {
    if (!user) return undefined;
    // Compares with the watchers on screen to warn early. `addWatcher` looks again when the change
    // is made.
    if (this.watchers().some((entry) => entry.user.clientReference === user.clientReference))
      return this.toaster.warning('User is already assigned to case.');
    return this.addWatcher(user);
  }

  /** Removes the person only as a watcher, and keeps their other access. */
  watcherDelete({ clientReference }: PersonStamp): Promise<boolean> {
    const isSameWatcher = (entry: AccessEntry) => isWatcher(entry) && entry.user.clientReference === clientReference;
    return this.changeAccess((entries) => entries.filter((entry) => !isSameWatcher(entry)));
  }

  viewHistory(): void {
    const load = () => lazy(import('./ticket-history.component')).then((m) => m.TicketHistoryComponent);
    this.panels.open(load, { inputs: { ticketId: this.ticket()!.ticketId } });
  }

  editBasicDetailsOfCase(): void {
    const load = () => lazy(import('./settings/ticket-setting.component')).then((m) => m.TicketSettingComponent);
    // The panel is handed the same check that `save` makes, so that ending a case from the
    // settings can also be stopped by unread messages. What it reports as changed is shown through
    // `change`.
    this.panels.open(load, {
      inputs: { ticket: this.ticket()!, user: this.client(), checkBefore: (status) => this.checkBefore(status) },
      outputs: { changed: (changed) => this.change(changed) },
      size: 'md',
    });
  }

  /** The archived case stays open until another one is selected. */
  showCaseArchiveModal(): void {
    // Taken when the dialog opens, so that the code confirms archiving this case even if another
    // one is opened meanwhile.
    const shown = this.ticket()!;
    const { id, summary } = shown;
    this.confirmation.showWithCode({
      text: 'Archive this case',
      summary: `“${summary}” will disappear from the lists.`,
      confirmLabel: 'Archive case',
      cancelLabel: 'Keep case',
      callback: async (code) => {
        await this.once.run({
          record: ['case', id],
          check: () => this.recheckWithMessages(shown),
          // `deleteCase` takes a `Seen`, the type that `recheckWithMessages` resolves to, rather
          // than a bare id. This ties the deletion to a check of the case.
          send: (seen) => this.cases.deleteCase(seen, { author: this.stamp() }, code),
          resultIfDoneByAnyone: async () =>
            (await this.cases.getSingleCase(id)).items.find(({ status }) => status === 'archived'),
        });
        // Reached only if the steps above succeed. A failure rejects the callback first, so the
        // case isn't shown as archived.
        this.change({ id, status: 'archived' });
        this.toaster.success('Case Archived');
      },
    });
  }

  /** Checks the case and its conversation, because an unread message must prevent the action. */
  private recheckWithMessages(shown: SupportCase): Promise<Seen<string>> {
    // The first entry is the newest. If notes aren't requested, private ones are passed over here
    // as well, or the id could never match the one from the back end.
    const shownMessageId = this.conversations()?.find(({ isPrivate }) => this.withNotes || !isPrivate)?.id;
    return ensureUnchanged(shown.id, {
      recordLabel: 'case',
      shown: { ticket: shown, messageId: shownMessageId },
      read: async () => {
        // One message from offset 0 is enough, as only the newest id is compared. An empty
        // conversation gives undefined on both sides and counts as unchanged.
        const [{ items: tickets }, { items: messages }] = await Promise.all([
          this.cases.getSingleCase(shown.id),
          this.cases.getConversations(shown.ticketId, 1, 0, this.withNotes),
        ]);
        const [message] = messages;
        return tickets[0] && { ticket: tickets[0], messageId: message?.id };
      },
      // Only a different status or newest message matters here. A new priority or due date, for
      // example, doesn't stand in the way.
      dependsOn: ({ ticket, messageId }) => [ticket.status, messageId],
      show: async (current) => {
        // Nothing can be shown if the case is no longer found.
        if (!current) return;
        this.change(current.ticket);
        // The messages are loaded before the error below is thrown, because it asks the operator
        // to read them. If another case is open by now, its conversation is left alone.
        if (this.ticket()?.id === shown.id) await this.loadConversation();
        if (current.messageId !== shownMessageId) throw new ConflictError('case', UNREAD_MESSAGES_ERROR);
      },
    });
  }

  /** The operator's signature on changes to the case. */
  protected stamp(): PersonStamp {
    // Drops the `team` that `author` keeps, so changes and watcher entries signed with this stamp
    // don't carry it.
    const { team: _, ...stamp } = authorStamp(this.auth());
    return { ...stamp, type: 'admin' };
  }

  protected author(): PersonStamp {
    return { ...authorStamp(this.auth()), type: 'admin' };
  }

  /**
   * Separate from `stamp`, and allowed to be undefined, so that a subclass can sign changes of
   * status differently or not at all.
   */
  protected statusAuthor(): PersonStamp | undefined {
    return this.stamp();
  }

  /**
   * The person whom `loggedInUserWatching` adds or removes. A subclass can substitute another
   * stamp.
   */
  protected ownWatcher(): PersonStamp {
    return this.stamp();
  }

  protected override isPrivate(): boolean {
    return this.activeTicketMessageType() === 'note';
  }

  /**
   * The order decides which message appears. An untouched, empty editor gets the answer of the
   * base class. After that, a reply without the client is reported before an empty text, so an
   * empty reply to a case without the client gives 'Client is not included'.
   */
  protected override textProblem(text: string): string | undefined {
    if (isBlank(text) && this.placeholderActive) return super.textProblem(text);
    if (!this.isPrivate() && !this.isClientIncluded()) return 'Client is not included';
    return isBlank(text) ? 'Message cannot be empty.' : undefined;
  }

  /**
   * Judges the ticket it's given and not the open one, so that it can also be applied to a newer
   * copy.
   */
  protected override replyObstacle({ permissions }: SupportCase): string | undefined {
    return includesClient(permissions) ? undefined : CLIENT_LEFT_ERROR;
  }

  protected addMacroToEditor(response: string): void {
    // Empty parts are dropped before joining, so there's no stray space: 'Hello' and the macro
    // 'Thanks' give 'Hello Thanks', and an empty draft gives just 'Thanks'.
    this.updateDraft(paragraphsOf([plainTextOf(this.message()), response].filter(Boolean).join(' ')));
  }

  /** Cards and companies can't be looked up. For those, the client who takes part in the case is looked up instead. */
  protected override subjectReferenceOf(ticket?: SupportCase): string {
    const reference = super.subjectReferenceOf(ticket);
    const client = ticket?.permissions?.find(({ user }) => user.type === 'user')?.user;
    // If no client takes part either, the original reference is returned.
    return entityOf(reference) ? reference : (client?.clientReference ?? reference);
  }

  protected override async lookUp(kind: CaseEntity, reference: string): Promise<CaseEntities[CaseEntity] | undefined> {
    try {
      return (await this.requestEntity(kind, reference)).entity;
    } catch (failure) {
      // A failure is reported only if the open case is about this very reference. It stays silent
      // if the operator has moved on, or if the client was looked up in place of the reference.
      if (this.ticket()?.againstId === reference) this.toaster.error(messageOf(failure));
      return undefined;
    }
  }

  /**
   * Separate from `lookUp`, so that a subclass can request entities elsewhere and keep the
   * handling of failures.
   */
  protected requestEntity(kind: CaseEntity, reference: string): Promise<{ entity?: CaseEntities[CaseEntity] }> {
    return this.cases.getCMEntityByReferenceClient(kind, reference);
  }

  /** Saves a change to the case, and shows it once it's accepted. Returns whether it was. */
  async save(
    changeOf: (current: SupportCase) => Partial<SupportCase>,
    author?: PersonStamp,
    dependsOn?: (ticket: SupportCase) => readonly unknown[],
  ): Promise<boolean> {
    // Taken before the change is run, so that it's saved to this case even if another one is
    // opened in the meantime.
    const { id } = this.ticket()!;
    let isSaved = false;
    await this.changing.run(async () => {
      this.loader.setBusy();
      try {
        // Inside the `try`, so that a conflict found by the check prevents the saving and is shown
        // to the operator.
        await this.checkBefore(changeOf(this.ticket()!).status);
        // The `id` comes last, so `change` is told the right case whatever the answer contains.
        this.change({ ...(await this.saveChange(id, changeOf, author, dependsOn)), id });
        isSaved = true;
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
    return isSaved;
  }

  private setDraftKind(kind: MessageKind): void {
    // Builds a new object, because a signal compares by reference and wouldn't notice a change
    // within the old one.
    this.draftKinds.update((kinds) => ({ ...kinds, [this.ticket()!.id]: kind }));
  }

  private addWatcher(user: PersonStamp): Promise<boolean> {
    const isSameWatcher = (entry: AccessEntry) =>
      isWatcher(entry) && entry.user.clientReference === user.clientReference;
    // The test runs on the entries that the update receives, which may be newer than those on
    // screen. Someone who already watches isn't added twice.
    return this.changeAccess((entries) =>
      entries.some(isSameWatcher) ? entries : [...entries, { accessLevel: 'watcher', user }],
    );
  }

  private changeAccess(update: (entries: AccessEntry[]) => AccessEntry[]): Promise<boolean> {
    // The whole list is sent as the new value, so `update` must return the entries to keep as well
    // as the changed ones.
    return this.save(({ permissions = [] }) => ({ permissions: update(permissions) }), this.stamp());
  }

  private ownReference(): string | undefined {
    return this.auth().profile?.profile?.reference;
  }
}

function isWatcher({ accessLevel }: AccessEntry): boolean {
  return accessLevel === 'watcher';
}

/** The back end calls the client of an order or payment either `userRecord` or `user`. */
function clientOf(subject: object): UserRecord | undefined {
  const { userRecord, user } = subject as { userRecord?: UserRecord; user?: UserRecord };
  return userRecord ?? user;
}
