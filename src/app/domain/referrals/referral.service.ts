import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { Page } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints } from '@app/core/requests/endpoints';

/** A business to invite. */
export interface Invitee {
  name: string;
  email: string;
}

/** A business that a client has invited. */
export interface Referral extends Partial<Invitee> {
  id: number;
  status: 'pending' | 'accepted';
  referee?: { email: string };
  referrer?: { email: string };
  aggregateTransactions?: number | string;
  aggregateEarnings?: number | string;
  referredAt?: string;
  onboardedAt?: string;
  createdAt?: string;
  updatedAt?: string;
}

/** Sends and lists referrals of other businesses. */
@Service()
export class ReferralService {
  private readonly api = backEndClient(environment.apiUrl);

  /** An error response lists each business that couldn't be invited, with its `error`. */
  sendLinks(users: Invitee[]): Promise<unknown> {
    return firstValueFrom(this.api.post(agreedEndpoints.referrals.all, { users }));
  }

  /** No page uses this yet. */
  resendLink(referralId: number | string): Promise<unknown> {
    return firstValueFrom(this.api.post(agreedEndpoints.referrals.resend, { referralId }));
  }

  /** No page uses this yet. */
  listReferrals(): Promise<Page<Referral>> {
    return firstValueFrom(this.api.list<Page<Referral>>(agreedEndpoints.referrals.all));
  }

  getAllReferrals(query: object): Observable<Page<Referral>> {
    return this.api.list(agreedEndpoints.referrals.all, query);
  }

  /** No page uses this yet. */
  listEarnings(): Promise<unknown> {
    return firstValueFrom(this.api.get(agreedEndpoints.referrals.earnings));
  }

  updateInviteScreenCount(userID: number | string, markDoNotShow: boolean): Promise<{ inviteScreenViewCount: number }> {
    return firstValueFrom(
      this.api.post<{ inviteScreenViewCount: number }>(agreedEndpoints.referrals.screenCount, {
        userID,
        markDoNotShow,
      }),
    );
  }
}
