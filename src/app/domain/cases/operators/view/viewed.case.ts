/*
 * Adapts `OperatorCase` to a case that is opened on its own, by overriding its settings, its
 * signatures and the text it sends. `open` hands over the record that the caller already has, if
 * it fits, and then activates the case. Rewording a message starts with `editConversation` and
 * ends with `editSaveConversation` or `cancelEdit`; the three share `conversationEditId` and
 * `editedText`.
 */
import { computed, signal } from '@angular/core';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { messageOf } from '@app/core/requests/failure';
import { UserRecord } from '@app/core/session/user.record';
import type { ConversationEntry, PersonStamp, SupportCase } from '@app/domain/cases/case';
import type { CaseEntities } from '@app/domain/cases/case-management.service';
import { type CaseEntity, entityOf } from '@app/domain/cases/case.reference';
import type { CaseContext } from '@app/domain/cases/operators/case.panels';
import { OperatorCase } from '@app/domain/cases/operators/operator.case';
import { authorStamp } from '@app/domain/cases/person.stamp';
import { isMarkup, paragraphsOf, plainTextOf } from '@app/domain/cases/reply.text';

/** A case opened on its own. Loads five messages at a time, without private notes, and writes plain text. */
export class ViewedCase extends OperatorCase {
  protected override readonly conversationsLimit = 5;
  protected override readonly withNotes = false;
  protected override readonly isPlain = true;
  protected override readonly defaultKind = computed(() => (this.isClientIncluded() ? 'reply' : 'note'));
  private readonly editing = oneAtATime();
  readonly savingConversation = this.editing.busy;

  /**
   * Undefined while no message is being edited. There's a single id and a single text, so starting
   * on another message replaces what was typed.
   */
  readonly conversationEditId = signal<string | undefined>(undefined);
  readonly editedText = signal('');

  /** Shows a case. A record that was passed in is used only if the case is about it and its client is known. */
  open(ticket: SupportCase, { order, request, user }: CaseContext): void {
    const { againstId } = ticket;
    const kind = entityOf(againstId);
    // An unknown kind falls back to the user, and the comparison of references below decides
    // whether that record fits.
    const record = { order, transfer: request, user }[kind ?? 'user'];
    // A user's reference sits in the profile, while orders and transfers carry their own.
    const reference = record && ('profile' in record ? record.profile?.reference : record.reference);
    if (record && reference === againstId) {
      // For an order or a transfer, the user that was passed in takes precedence over the one
      // stored in the record.
      const client = kind === 'user' ? user : (user ?? (record as typeof order)?.userRecord);
      if (client?.profile?.reference) this.setSubject(againstId, kind === 'user' ? user! : withClient(record, client));
    }
    void this.setActiveTicket(ticket);
  }

  editConversation({ id, text }: ConversationEntry): void {
    this.conversationEditId.set(id);
    // The operator edits plain text even if the message is markup. `editSaveConversation` converts
    // it back through `textOf` where needed.
    this.editedText.set(plainTextOf(text));
  }

  cancelEdit(): void {
    this.conversationEditId.set(undefined);
  }

  editSaveConversation(): Promise<void> {
    return this.editing.run(async () => {
      // Both are read before the request, because the operator can go on typing while it runs.
      const [id, typed] = [this.conversationEditId()!, this.editedText()];
      const text = this.textOf(typed);
      if (!text.trim()) return this.toaster.warning('Message cannot be empty.');
      try {
        await this.cases.editConversation(id, { text });
        // Updates the message in the loaded list, so the conversation needn't be fetched again.
        this.conversations.update((entries) => entries?.map((entry) => (entry.id === id ? { ...entry, text } : entry)));
        // Closes the editor only if nothing was typed in the meantime. If "Hello" was sent and the
        // box now says "Hello there", it stays open with the longer text.
        if (this.editedText() === typed) this.cancelEdit();
      } catch (failure) {
        // The editor stays open after a failure, so the typed text isn't lost.
        this.toaster.error(messageOf(failure));
      }
    });
  }

  async refresh(): Promise<void> {
    const { id } = this.ticket()!;
    try {
      const [ticket] = (await this.cases.getSingleCase(id)).items;
      // An empty result leaves the shown case as it is.
      if (ticket) this.change(ticket);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  override stamp(): PersonStamp {
    const { role, profile } = this.auth();
    const type = UserRecord.isLumraAdmin(role) ? 'admin' : 'user';
    // The signature is spread first, so that the type taken from the role and the profile's id
    // replace its own.
    return { ...authorStamp(this.auth()), type, lumraId: profile?.id };
  }

  protected override author(): PersonStamp {
    return this.stamp();
  }

  protected override statusAuthor(): undefined {
    return undefined;
  }

  protected override ownWatcher(): PersonStamp {
    // Fixed to admin, unlike `stamp`, where the type depends on the role.
    return { ...authorStamp(this.auth()), type: 'admin' };
  }

  /** Sends plain text as it is, unless it would be read as markup. */
  protected override textOf(message: string): string {
    // "3 < 5" is sent unchanged, as no letter follows the bracket, while "x <b" is escaped and
    // wrapped in a paragraph. The second test covers typed character entities, which would
    // otherwise be displayed as the characters they stand for.
    return isMarkup(message) || /&#?\w+;/.test(message) ? paragraphsOf(message) : message;
  }

  protected override prepareEntry({ id: _, ...entry }: ConversationEntry): ConversationEntry {
    return entry;
  }

  protected override addMacroToEditor(response: string): void {
    // Joins with a space, and drops an empty part: "Hi " and "Thanks" give "Hi Thanks", and an
    // empty draft gives "Thanks" without a leading space.
    this.updateDraft([this.message().trim(), response].filter(Boolean).join(' '));
  }

  protected override requestEntity(
    kind: CaseEntity,
    reference: string,
  ): Promise<{ entity?: CaseEntities[CaseEntity] }> {
    return this.cases.getCMEntityByReference(kind, reference);
  }
}

/**
 * Copies the record, so the opener's own object keeps its `userRecord`.
 */
function withClient<T extends object>(subject: T, userRecord: Partial<UserRecord>): T {
  return { ...subject, userRecord };
}
