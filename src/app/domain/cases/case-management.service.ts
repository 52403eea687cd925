import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { searchById } from '@app/core/lists/by.id';
import type { CountedPage } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { endpoint, endpoints } from '@app/core/requests/endpoints';
import type { EditWithout, Seen } from '@app/core/requests/seen';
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

interface RowsWindow {
  limit: number;
  skip: number;
}

/** Filters for a list of cases. A choice of "all" is left out of the request. */
export interface CaseQuery extends RowsWindow {
  againstId?: string;
  /** Reference of the user whose cases to list. */
  reference?: string;
  /** Role of the signed-in user. */
  team?: string | null;
  status?: string;
  priority?: string;
  type?: string;
  /** The signed-in user's access level on the case. */
  permission?: string;
  /** Start and end as a JSON array, as in `createdAt`. */
  dueDate?: string | null;
  createdAt?: string | null;
  tags?: CaseTag[];
  search?: string;
  /** Whether the request comes from the client's area. */
  isClient: boolean;
}

/** The records that a case can be about, by kind. */
export interface CaseEntities {
  order: Order;
  transfer: TransferRequest;
  user: UserRecord;
}

/** Requests about support cases, for clients and operators. Keeps no state. */
@Service()
export class CaseManagementService {
  private readonly api = backEndClient(environment.caseManagementUrl);

  checkForCaseAgainstReference(
    againstId: string,
    status: string,
    team: string,
    limit: number,
    skip: number,
  ): Promise<CountedPage<SupportCase>> {
    return this.list({ againstId, team, limit, skip, status: undefinedIfAll(status) });
  }

  getCasesForClientAndAdmins(query: CaseQuery): Promise<CountedPage<SupportCase>> {
    const { reference, tags, status, priority, type, permission, ...others } = query;
    return this.list({
      ...Object.fromEntries(Object.entries(others).filter(([, value]) => value !== '')),
      userReference: reference || undefined,
      status: undefinedIfAll(status),
      priority: undefinedIfAll(priority),
      type: undefinedIfAll(type),
      permission: undefinedIfAll(permission),
      tags: tags?.length ? JSON.stringify(tags) : undefined,
    });
  }

  createCaseAgainstReference(body: object): Promise<unknown> {
    return firstValueFrom(this.api.post(cases.all, body));
  }

  updateCase(id: string, change: EditWithout<CaseChange, 'status'>): Promise<unknown>;
  updateCase(id: Seen<string>, change: CaseChange): Promise<unknown>;
  updateCase(id: string, change: CaseChange): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(cases.one, { id }), change));
  }

  /** Returns the case as the first of `items`. */
  getSingleCase(id: string): Promise<{ items: SupportCase[] }> {
    return firstValueFrom(this.api.list<{ items: SupportCase[] }>(endpoint(cases.one, { id })));
  }

  /** Archives the case. */
  deleteCase(id: Seen<string>, body: { author: PersonStamp }, code: ConfirmationCode): Promise<unknown> {
    return firstValueFrom(this.api.requestWithCode(code, 'DELETE', cases.one, { id }, body));
  }

  /** Not used by any page yet. */
  getUnassignedTickets(limit: number, skip: number): Promise<CountedPage<SupportCase>> {
    return firstValueFrom(this.api.list<CountedPage<SupportCase>>(cases.unassigned, { limit, skip }));
  }

  /** Earlier cases about the same recipient or the same client. */
  loadPreviousCase(
    beneficiaryId: number | undefined,
    againstUserReference: string | undefined,
    limit: number,
    skip: number,
  ): Promise<CountedPage<SupportCase>> {
    const query = { beneficiaryId, againstUserReference, limit, skip };
    return firstValueFrom(this.api.list<CountedPage<SupportCase>>(cases.previous, query));
  }

  // Conversations and history

  /** Returns the stored entry. `entry.id` is the id of the case, not of the message. */
  addConversation(entry: ConversationEntry): Promise<ConversationEntry> {
    const { ticketId } = entry;
    return firstValueFrom(this.api.post<ConversationEntry>(endpoint(cases.conversation, { ticketId }), entry));
  }

  /** Newest first. With `isPrivate`, operators' notes are included. */
  getConversations(
    ticketId: string,
    limit: number,
    skip: number,
    isPrivate: boolean,
  ): Promise<CountedPage<ConversationEntry>> {
    const query = { limit, skip, isPrivate };
    return firstValueFrom(
      this.api.list<CountedPage<ConversationEntry>>(endpoint(cases.conversation, { ticketId }), query),
    );
  }

  editConversation(id: string, body: { text: string }): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(cases.entry, { id }), body));
  }

  viewHistory(ticketId: string, limit: number, skip: number): Promise<CountedPage<CaseHistoryEntry>> {
    const path = endpoint(cases.history, { ticketId });
    return firstValueFrom(this.api.list<CountedPage<CaseHistoryEntry>>(path, { limit, skip }));
  }

  // Records that cases are about

  /** `undefined` if cases can't look up this kind of reference. */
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

  /** Like `getCMEntityByReferenceClient`, but for operators: an order or payment contains its client as `user`. */
  getCMEntityByReference<K extends CaseEntity>(kind: K, reference: string): Promise<{ entity?: CaseEntities[K] }> {
    const path = endpoint(cases.operatorEntity, { kind, reference });
    return firstValueFrom(this.api.get<{ entity?: CaseEntities[K] }>(path));
  }

  /** `view` is "user" for the figures of one operator, whose reference is passed. Otherwise, `reference` is a role. */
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
    return firstValueFrom(this.api.requestWithCode(code, 'DELETE', cases.template, { id }));
  }

  getTemplates(query: object): Promise<CountedPage<CaseTemplate>> {
    return firstValueFrom(this.getTemplatesForCase(query));
  }

  /** Returns the template in its current state. */
  readTemplate({ id, title }: CaseTemplate): Promise<CaseTemplate | undefined> {
    return searchById(id, title, (search) => (_, rowRange) => this.getTemplates({ ...rowRange, search }));
  }

  addMacro(macro: Partial<Macro>): Promise<unknown> {
    return firstValueFrom(this.api.post(cases.macros, macro));
  }

  updateMacro(id: string, macro: Partial<Macro>): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(cases.macro, { id }), macro));
  }

  deleteMacro(id: Seen<string>, code: ConfirmationCode): Promise<unknown> {
    return firstValueFrom(this.api.requestWithCode(code, 'DELETE', cases.macro, { id }));
  }

  getMacros(query: object): Promise<CountedPage<Macro>> {
    return firstValueFrom(this.api.list<CountedPage<Macro>>(cases.macros, query));
  }

  // Searches for pickers

  getTemplatesForCase(query: object): Observable<CountedPage<CaseTemplate>> {
    return this.api.list(cases.templates, query);
  }

  getTagsForCase(search: string): Observable<{ items: CaseTag[] }> {
    return this.api.list(cases.tags, { search });
  }

  /** Operators who can be assigned (`newResult`), and people and teams who can watch (`items`). */
  getAllAdminRolesCaseManagement(search: string): Observable<{ items: PersonStamp[]; newResult?: PersonStamp[] }> {
    return this.api.list(cases.people, { search });
  }

  private list(query: object): Promise<CountedPage<SupportCase>> {
    return firstValueFrom(this.api.list<CountedPage<SupportCase>>(cases.all, query));
  }
}

function undefinedIfAll(value?: string): string | undefined {
  return value === 'all' ? undefined : value;
}
