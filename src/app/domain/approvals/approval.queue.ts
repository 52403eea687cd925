import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { map } from 'rxjs';

import { readAmount } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { companyHasManageTeamAccess, companyHasNoTeam } from '@app/core/permissions/client.team.permissions';
import { type PageRequest, fetchAllRows, findRow } from '@app/core/requests/responses';
import { isResponseLost } from '@app/core/requests/failure';
import { getUserProfileData, isAdminUser } from '@app/core/session/session.selector';
import { type ClientRequest, type EClientRequestStatus, outstandingStatuses } from './client.request';
import { TeamRequestsService } from './team.requests.service';

interface Conversion {
  id: number;
  amountFrom: number | string;
  amountTo: number | string;
  /** The token of its quote. */
  lfx_token?: unknown;
}

/** Looks up requests in the approval queue, such as one whose response was lost. */
@Service()
export class ApprovalQueue {
  private readonly requests = inject(TeamRequestsService);
  private readonly hasTeam = inject(Store).selectSignal(companyHasManageTeamAccess);
  private readonly hasNoTeam = inject(Store).selectSignal(companyHasNoTeam);
  /** Operators act for clients and have no approval queue. */
  private readonly isOperator = inject(Store).selectSignal(isAdminUser);
  private readonly user = inject(Store).selectSignal(getUserProfileData);

  /**
   * Returns a function that records the existing requests on its first call. Later calls return the user's new ones that match.
   */
  since(matches: (request: ClientRequest) => boolean): () => Promise<{ clientRequest: ClientRequest }[]> {
    let existingIds: Set<ClientRequest['id']> | undefined;
    let isReadable = this.hasTeam() && !this.isOperator();
    return async () => {
      if (!isReadable) return [];
      try {
        const requests = (
          await Promise.all(outstandingStatuses.map((status) => fetchAllRows(this.list(status))))
        ).flat();
        const knownIds = (existingIds ??= new Set(requests.map(({ id }) => id)));
        return requests
          .filter(
            (request) =>
              !knownIds.has(request.id) && isSameId(request.requestor?.id, this.user()?.id) && matches(request),
          )
          .map((clientRequest) => ({ ...clientRequest.requestPayload, clientRequest }));
      } catch (failure) {
        if (existingIds || isResponseLost(failure)) throw failure;
        // Members who can't read the queue can still pay.
        isReadable = false;
        return [];
      }
    };
  }

  /** A placeholder for a request that this member can't read. Empty for companies without a team. */
  placeholder(): { clientRequest: Partial<ClientRequest> }[] {
    return this.hasTeam() ? [{ clientRequest: {} }] : [];
  }

  /** Returns a request as it is now, from any page of the queue. Requests still to come are few and searched first. */
  async find(id: ClientRequest['id']): Promise<ClientRequest | undefined> {
    for (const status of [...outstandingStatuses, undefined]) {
      const request = await findRow(this.list(status), (entry) => isSameId(entry.id, id));
      if (request) return request;
    }
    return undefined;
  }

  /** Returns the payment request of a conversion while it's still to come. */
  async paymentOf(conversion: Conversion): Promise<ClientRequest | undefined> {
    return (await this.paymentLookup())(conversion);
  }

  /** Like `paymentOf`, but for many conversions, reading the queue once. */
  async paymentLookup(): Promise<(conversion: Conversion) => ClientRequest | undefined> {
    const requests = await this.outstandingRequests();
    return ({ id, lfx_token, amountFrom, amountTo }) =>
      requests.find(({ requestPayload: { orderId, lfxToken, amount, targetAmount } }) => {
        // Some requests lack the ID of their order, and some orders the token of their quote.
        if (orderId) return isSameId(orderId, id);
        if (lfx_token) return lfxToken === lfx_token;
        return readAmount(amount) === readAmount(amountFrom) && readAmount(targetAmount) === readAmount(amountTo);
      });
  }

  /** Requests still to come, approved or not. Empty if the user can't read the queue. */
  private async outstandingRequests(): Promise<ClientRequest[]> {
    if (this.hasNoTeam() || this.isOperator()) return [];
    try {
      return (await Promise.all(outstandingStatuses.map((status) => fetchAllRows(this.list(status))))).flat();
    } catch (failure) {
      if (isResponseLost(failure)) throw failure;
      return [];
    }
  }

  private list(status?: EClientRequestStatus): PageRequest<ClientRequest> {
    return (page) =>
      this.requests
        .listClientRequests({ ...page, ...(status && { status }) })
        .pipe(map(({ clientRequests }) => clientRequests));
  }
}
