import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { AnyRecord, Page } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';

/** Invitations of other businesses, and what they have earned. */
@Service()
export class ReferralService {
  private readonly api = backEndClient(`${environment.apiUrl}/profile/referrals`);

  /** A refusal names each invited business that could not be invited, with its `error`. */
  sendLinks(users: { name: string; email: string }[]): Promise<unknown> {
    return firstValueFrom(this.api.post('', { users }));
  }

  resendLink(referralId: number | string): Promise<unknown> {
    return firstValueFrom(this.api.post('/resend', { referralId }));
  }

  listReferrals(): Promise<any> {
    return firstValueFrom(this.api.get(''));
  }

  getAllReferrals(query: object): Observable<Page<AnyRecord>> {
    return this.api.get('', query);
  }

  listEarnings(): Promise<any> {
    return firstValueFrom(this.api.get('/earnings'));
  }

  updateInviteScreenCount(userID: number | string, markDoNotShow: boolean): Promise<{ inviteScreenViewCount: number }> {
    return firstValueFrom(
      this.api.post<{ inviteScreenViewCount: number }>('/update-invite-screen-count', { userID, markDoNotShow }),
    );
  }
}
