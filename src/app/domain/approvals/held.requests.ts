import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { readAmount } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { companyHasManageTeamAccess, companyHasNoTeam } from '@app/core/permissions/client.team.permissions';
import { isAnswerLost } from '@app/core/requests/failure';
import { getUserProfileData, isAdminUser } from '@app/core/session/session.selector';
import { type ClientRequest, type EClientRequestStatus, statusesToCome } from './client.request';
import { TeamRequestsService } from './team.requests.service';

const PAGE = 50;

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
    let isReadable = this.hasTeam();
    return async () => {
      if (!isReadable) return [];
      try {
        const { clientRequests } = await firstValueFrom(
          this.requests.listClientRequests({ customPageSize: PAGE, page: 1 }),
        );
        const known = (before ??= new Set(clientRequests.items.map(({ id }) => id)));
        return clientRequests.items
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

  /** One request as it is now, on whichever page of the queue. */
  find(id: ClientRequest['id']): Promise<ClientRequest | undefined> {
    return this.search((one) => isSameId(one.id, id));
  }

  /** One that is still to come, approved or not; nothing for who may not read the queue. */
  async waiting(isMeant: (request: ClientRequest) => boolean): Promise<ClientRequest | undefined> {
    if (this.hasNoTeam() || this.isOperator()) return undefined;
    const searches = statusesToCome.map((status) => this.search(isMeant, status));
    return Promise.all(searches).then(
      (found) => found.find((one) => !!one),
      (failure) => {
        if (isAnswerLost(failure)) throw failure;
        return undefined;
      },
    );
  }

  /** The payment of a conversion, while it is still to come. */
  paymentOf({ id, lfx_token, amountFrom, amountTo }: Conversion): Promise<ClientRequest | undefined> {
    return this.waiting(({ requestPayload: { orderId, lfxToken, amount, targetAmount } }) => {
      // Not every request names its order, and not every order its quote.
      if (orderId) return isSameId(orderId, id);
      if (lfx_token) return lfxToken === lfx_token;
      return readAmount(amount) === readAmount(amountFrom) && readAmount(targetAmount) === readAmount(amountTo);
    });
  }

  private async search(isMeant: (request: ClientRequest) => boolean, status?: EClientRequestStatus) {
    for (let page = 1; ; page++) {
      const query = { customPageSize: PAGE, page, ...(status && { status }) };
      const { clientRequests } = await firstValueFrom(this.requests.listClientRequests(query));
      const found = clientRequests.items.find(isMeant);
      if (found || clientRequests.items.length < PAGE) return found;
    }
  }
}
