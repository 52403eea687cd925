import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { searchById } from '@app/core/lists/by.id';
import type { Counted } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';
import type { ConfirmationCode } from '@app/core/requests/coded.requests';
import { endpoint, endpoints } from '@app/core/requests/endpoints';
import type { Edited, Seen } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import type { Order } from '@app/domain/orders/order';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type {
  CaseChange,
  CaseFigures,
  CaseHistoryEntry,
  CaseTag,
  CaseTemplate,
  ConversationEntry,
  Macro,
  PersonStamp,
  SupportCase,
} from './case';
import { type CaseEntity, entityOf } from './case.reference';

const { cases } = endpoints;

interface Window {
  limit: number;
  skip: number;
}

/** Which cases a list shows. "all" narrows to nothing, as does what is left out. */
export interface CaseQuery extends Window {
  againstId?: string;
  /** Of the user whose cases are wanted. */
  reference?: string;
  /** The role of who asks. */
  team?: string | null;
  status?: string;
  priority?: string;
  type?: string;
  /** The access level of who asks. */
  permission?: string;
  /** From and to. */
  dueDate?: string | null;
  createdAt?: string | null;
  tags?: CaseTag[];
  search?: string;
  /** Asked from the client's area. */
  isClient: boolean;
}

/** The record that a case is about, by its kind. */
export interface CaseEntities {
  order: Order;
  transfer: TransferRequest;
  user: UserRecord;
}

/** All that can be done with support cases, for clients and operators alike. It holds nothing itself. */
@Service()
export class CaseManagementService {
  private readonly api = backEndClient(environment.caseManagementUrl);

  checkForCaseAgainstReference(
    againstId: string,
    status: string,
    team: string,
    limit: number,
    skip: number,
  ): Promise<Counted<SupportCase>> {
    return this.list({ againstId, team, limit, skip, status: narrowing(status) });
  }

  getCasesForClientAndAdmins(query: CaseQuery): Promise<Counted<SupportCase>> {
    const { reference, tags, status, priority, type, permission, ...others } = query;
    return this.list({
      ...Object.fromEntries(Object.entries(others).filter(([, value]) => value !== '')),
      userReference: reference || undefined,
      status: narrowing(status),
      priority: narrowing(priority),
      type: narrowing(type),
      permission: narrowing(permission),
      tags: tags?.length ? JSON.stringify(tags) : undefined,
    });
  }

  createCaseAgainstReference(body: object): Promise<unknown> {
    return firstValueFrom(this.api.post(cases.all, body));
  }

  updateCase(id: string, change: Edited<CaseChange, 'status'>): Promise<unknown>;
  updateCase(id: Seen<string>, change: CaseChange): Promise<unknown>;
  updateCase(id: string, change: CaseChange): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(cases.one, { id }), change));
  }

  /** The case is the first of the `items`. */
  getSingleCase(id: string): Promise<{ items: SupportCase[] }> {
    return firstValueFrom(this.api.list<{ items: SupportCase[] }>(endpoint(cases.one, { id })));
  }

  /** Archives it. */
  deleteCase(id: Seen<string>, body: { author: PersonStamp }, code: ConfirmationCode): Promise<unknown> {
    return firstValueFrom(this.api.coded(code, 'DELETE', cases.one, { id }, body));
  }

  /** No page asks for this yet. */
  getUnassignedTickets(limit: number, skip: number): Promise<Counted<SupportCase>> {
    return firstValueFrom(this.api.list<Counted<SupportCase>>(cases.unassigned, { limit, skip }));
  }

  /** Earlier cases about the same recipient or the same client. */
  loadPreviousCase(
    beneficiaryId: number | undefined,
    againstUserReference: string | undefined,
    limit: number,
    skip: number,
  ): Promise<Counted<SupportCase>> {
    const query = { beneficiaryId, againstUserReference, limit, skip };
    return firstValueFrom(this.api.list<Counted<SupportCase>>(cases.previous, query));
  }

  // Conversations and history

  /** Gives the stored entry. The `id` is that of the case. */
  addConversation(entry: ConversationEntry): Promise<ConversationEntry> {
    const { ticketId } = entry;
    return firstValueFrom(this.api.post<ConversationEntry>(endpoint(cases.conversation, { ticketId }), entry));
  }

  /** The newest first. With `isPrivate`, the notes of operators are among them. */
  getConversations(
    ticketId: string,
    limit: number,
    skip: number,
    isPrivate: boolean,
  ): Promise<Counted<ConversationEntry>> {
    const query = { limit, skip, isPrivate };
    return firstValueFrom(this.api.list<Counted<ConversationEntry>>(endpoint(cases.conversation, { ticketId }), query));
  }

  editConversation(id: string, body: { text: string }): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(cases.entry, { id }), body));
  }

  viewHistory(ticketId: string, limit: number, skip: number): Promise<Counted<CaseHistoryEntry>> {
    const path = endpoint(cases.history, { ticketId });
    return firstValueFrom(this.api.list<Counted<CaseHistoryEntry>>(path, { limit, skip }));
  }

  // What cases are about

  /** Nothing for a reference of another kind. */
  async loadLumraData(reference: string): Promise<{ entity?: CaseEntities[CaseEntity] } | undefined> {
    const kind = entityOf(reference);
    return kind && this.getCMEntityByReferenceClient(kind, reference);
  }

  getCMEntityByReferenceClient<K extends CaseEntity>(
    kind: K,
    reference: string,
  ): Promise<{ entity?: CaseEntities[K] }> {
    return firstValueFrom(this.api.get<{ entity?: CaseEntities[K] }>(endpoint(cases.entity, { kind, reference })));
  }

  /** The same for operators: an order or payment carries the client as `user`. */
  getCMEntityByReference<K extends CaseEntity>(kind: K, reference: string): Promise<{ entity?: CaseEntities[K] }> {
    const path = endpoint(cases.operatorEntity, { kind, reference });
    return firstValueFrom(this.api.get<{ entity?: CaseEntities[K] }>(path));
  }

  /** `view` is "user" for an operator's own figures, whose reference is given; else that of a role. */
  dashboardData(from: string, to: string, view: string, reference: string): Promise<CaseFigures> {
    return firstValueFrom(this.api.get<CaseFigures>(cases.dashboard, { from, to, view, reference }));
  }

  // Templates and macros

  addTemplate(template: Partial<CaseTemplate>): Promise<unknown> {
    return firstValueFrom(this.api.post(cases.templates, template));
  }

  editTemplate(id: string, template: Partial<CaseTemplate>): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(cases.template, { id }), template));
  }

  deleteTemplate(id: Seen<string>, code: ConfirmationCode): Promise<unknown> {
    return firstValueFrom(this.api.coded(code, 'DELETE', cases.template, { id }));
  }

  getTemplates(query: object): Promise<Counted<CaseTemplate>> {
    return firstValueFrom(this.getTemplatesForCase(query));
  }

  /** As it is by now. */
  readTemplate({ id, title }: CaseTemplate): Promise<CaseTemplate | undefined> {
    return searchById(id, title, (search) => (_, window) => this.getTemplates({ ...window, search }));
  }

  addMacro(macro: Partial<Macro>): Promise<unknown> {
    return firstValueFrom(this.api.post(cases.macros, macro));
  }

  updateMacro(id: string, macro: Partial<Macro>): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(cases.macro, { id }), macro));
  }

  deleteMacro(id: Seen<string>, code: ConfirmationCode): Promise<unknown> {
    return firstValueFrom(this.api.coded(code, 'DELETE', cases.macro, { id }));
  }

  getMacros(query: object): Promise<Counted<Macro>> {
    return firstValueFrom(this.api.list<Counted<Macro>>(cases.macros, query));
  }

  // What pickers search for

  getTemplatesForCase(query: object): Observable<Counted<CaseTemplate>> {
    return this.api.list(cases.templates, query);
  }

  getTagsForCase(search: string): Observable<{ items: CaseTag[] }> {
    return this.api.list(cases.tags, { search });
  }

  /** Operators who may be made assignees (`newResult`), and the people and teams who may watch (`items`). */
  getAllAdminRolesCaseManagement(search: string): Observable<{ items: PersonStamp[]; newResult?: PersonStamp[] }> {
    return this.api.list(cases.people, { search });
  }

  private list(query: object): Promise<Counted<SupportCase>> {
    return firstValueFrom(this.api.list<Counted<SupportCase>>(cases.all, query));
  }
}

function narrowing(choice?: string): string | undefined {
  return choice === 'all' ? undefined : choice;
}
