import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { map } from 'rxjs';

import { readAmount } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { companyHasManageTeamAccess, companyHasNoTeam } from '@app/core/permissions/client.team.permissions';
import { type PageRequest, fetchAllRows, findRow } from '@app/core/requests/answers';
import { isAnswerLost } from '@app/core/requests/failure';
import { getUserProfileData, isAdminUser } from '@app/core/session/session.selector';
import { type ClientRequest, type EClientRequestStatus, statusesToCome } from './client.request';
import { TeamRequestsService } from './team.requests.service';

interface Conversion {
  id: number;
  amountFrom: number | string;
  amountTo: number | string;
  /** Of its quote. */
  lfx_token?: unknown;
}

/** Finds in the queue what the signed-in member has asked for, when the answer that told of it was lost. */
@Service()
export class HeldRequests {
  private readonly requests = inject(TeamRequestsService);
  private readonly hasTeam = inject(Store).selectSignal(companyHasManageTeamAccess);
  private readonly hasNoTeam = inject(Store).selectSignal(companyHasNoTeam);
  /** They act for clients, and have no such queue. */
  private readonly isOperator = inject(Store).selectSignal(isAdminUser);
  private readonly user = inject(Store).selectSignal(getUserProfileData);

  /** The first call notes what waits already. From then on new requests that are meant are given. */
  since(isMeant: (request: ClientRequest) => boolean): () => Promise<{ clientRequest: ClientRequest }[]> {
    let before: Set<ClientRequest['id']> | undefined;
    let isReadable = this.hasTeam() && !this.isOperator();
    return async () => {
      if (!isReadable) return [];
      try {
        const requests = (await Promise.all(statusesToCome.map((status) => fetchAllRows(this.list(status))))).flat();
        const known = (before ??= new Set(requests.map(({ id }) => id)));
        return requests
          .filter((one) => !known.has(one.id) && isSameId(one.requestor?.id, this.user()?.id) && isMeant(one))
          .map((clientRequest) => ({ ...clientRequest.requestPayload, clientRequest }));
      } catch (failure) {
        if (before || isAnswerLost(failure)) throw failure;
        // Paying is possible without the right to read the queue.
        isReadable = false;
        return [];
      }
    };
  }

  /** Requests that this member may not look at. Without a team there are none. */
  unseen(): { clientRequest: Partial<ClientRequest> }[] {
    return this.hasTeam() ? [{ clientRequest: {} }] : [];
  }

  /** One request as it is now, on whichever page of the queue. Those that wait are few, and looked through first. */
  async find(id: ClientRequest['id']): Promise<ClientRequest | undefined> {
    for (const status of [...statusesToCome, undefined]) {
      const found = await findRow(this.list(status), (one) => isSameId(one.id, id));
      if (found) return found;
    }
    return undefined;
  }

  /** The payment of a conversion, while it is still to come. */
  async paymentOf(conversion: Conversion): Promise<ClientRequest | undefined> {
    return (await this.payments())(conversion);
  }

  /** The same for many conversions, by one look at the queue. */
  async payments(): Promise<(conversion: Conversion) => ClientRequest | undefined> {
    const requests = await this.toCome();
    return ({ id, lfx_token, amountFrom, amountTo }) =>
      requests.find(({ requestPayload: { orderId, lfxToken, amount, targetAmount } }) => {
        // Not every request names its order, and not every order its quote.
        if (orderId) return isSameId(orderId, id);
        if (lfx_token) return lfxToken === lfx_token;
        return readAmount(amount) === readAmount(amountFrom) && readAmount(targetAmount) === readAmount(amountTo);
      });
  }

  /** What is still to come, approved or not; nothing for who may not read the queue. */
  private async toCome(): Promise<ClientRequest[]> {
    if (this.hasNoTeam() || this.isOperator()) return [];
    try {
      return (await Promise.all(statusesToCome.map((status) => fetchAllRows(this.list(status))))).flat();
    } catch (failure) {
      if (isAnswerLost(failure)) throw failure;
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
