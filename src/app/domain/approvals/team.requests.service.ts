/*
 * Reads client requests page by page and sends an approver's verdict on a single request. Both
 * calls use one client bound to environment.apiUrl and take their paths from
 * agreedEndpoints.approvals. A list query is passed on as it stands, while a verdict puts the
 * request's id in the path and the one-time code and plan usage in the body.
 */
import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import type { PagedResponse } from '@app/core/lists/paged.list';
import { type MoneyRequest, asMoneyRequest } from '@app/core/requests/money.request';
import type { Seen } from '@app/core/requests/seen';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';
import type { ClientRequest, EClientRequestStatus } from './client.request';

export interface ClientRequestQuery {
  customPageSize: number;
  page: number;
  searchQuery?: string;
  /** All statuses if omitted. */
  status?: EClientRequestStatus;
}

/** The plan usage that a payment takes, sent back with the decision. */
export interface ClaimResponse {
  usageId?: string;
  token?: string;
  overageFee?: number | string;
  expiry?: string;
  subscriptionId?: string;
  deductOverageFee: boolean;
}

export interface Decision {
  /** The approver's one-time code. */
  otp?: string;
  claimResponse?: ClaimResponse;
}

@Service()
export class TeamRequestsService {
  private readonly api = backEndClient(environment.apiUrl);

  listClientRequests(query: ClientRequestQuery): Observable<{ clientRequests: PagedResponse<ClientRequest> }> {
    return this.api.list(agreedEndpoints.approvals.all, query, 'clientRequests', 'items');
  }

  /**
   * The action is also the key of its endpoint, so 'reject' uses agreedEndpoints.approvals.reject.
   * A further action needs an endpoint under the same name.
   */
  approveTeamRequest(
    id: Seen<ClientRequest['id']>,
    action: 'approve' | 'reject',
    decision: Decision,
  ): MoneyRequest<{ clientRequest: ClientRequest }> {
    return asMoneyRequest(this.api.patch(endpoint(agreedEndpoints.approvals[action], { id }), { ...decision }));
  }
}
