/*
 * Writes one approval flag to two places: the onboarding record and the client's user record.
 * Approving handles each place by its own method, while a withdrawal clears both at once. Each
 * write goes to the server first and reaches the local state only after it succeeded, so a failed
 * request leaves what's shown unchanged. Updates of a client's user record share one `inTurn` key
 * per client, whichever method sends them.
 */
import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import type { Seen } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { UserRecord } from '@app/core/session/user.record';
import type { OnboardingDocument } from '@app/domain/documents/document';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { updateActiveUserObject } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { declaredCompany, staleClientCheck } from '../../../../clients/details/stale.client.check';
import { CompanyUnderReview } from '../company.under.review';

/** The approval of a company's details. It's stored in the onboarding record, and as "looks good" in the client's own. */
@Service()
export class CompanyApproval {
  private readonly onboarding = inject(OnboardingService);
  private readonly authenticator = inject(AuthenticatorService);
  private readonly review = inject(CompanyUnderReview);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly recheck = staleClientCheck();
  private readonly inTurn = inTurn();
  readonly user = this.store.selectSignal(getActiveUserObject);

  /**
   * Takes a `Seen` ID, as the document list gets from `ensureUnchanged`, so callers check the
   * record before they approve. `withdraw` passes a plain ID.
   */
  async setApproved(companyId: Seen<number>, isCompanyDetailsApproved: boolean): Promise<void> {
    await this.onboarding.markIsCompanyDetailsApproved(companyId, isCompanyDetailsApproved);
    this.review.applyCompanyChanges(companyId, { isCompanyDetailsApproved });
  }

  async markLooksGood(client: UserRecord, isCompanyDetailsApproved: boolean): Promise<void> {
    // The values that the decision rests on, for `recheck` to work with. `!!` makes a missing flag
    // count the same as false.
    const dependsOn = (user: UserRecord) => [!!user.company?.isCompanyDetailsApproved, ...declaredCompany(user)];
    // Check and update share one callback, so the check comes right before the write, not before a
    // wait for the key. If it rejects, nothing is sent and the local user stays as it is.
    await this.inTurn(['client', client.id], async () => {
      const id = await this.recheck(client, dependsOn);
      await firstValueFrom(this.authenticator.updateUserDetails({ id, company: { isCompanyDetailsApproved } }));
    });
    this.updateUser(client.id, { isCompanyDetailsApproved });
  }

  /**
   * Withdraws the approval if a company document is neither approved nor pre-approved. If that fails, a notice names the
   * document, as another client may be open by then.
   */
  async withdrawIfUnapproved(
    companyId: number,
    userId: number | undefined,
    document: OnboardingDocument,
    name: string,
  ): Promise<void> {
    // Documents of owners don't affect the company's approval. A company document set back to
    // pending without pre-approval gets past this line; one that's pending but pre-approved
    // doesn't.
    if (document.shareholderId || document.status === 'APPROVED' || document.preApproved) return;
    this.loader.setBusy();
    // Both places are attempted even if one fails, and the combined promise doesn't reject, so the
    // busy state is released below. Without a user ID, only the onboarding record is changed.
    const results = await Promise.allSettled([
      this.withdraw(companyId),
      ...(userId ? [this.withdrawLooksGood(userId)] : []),
    ]);
    this.loader.unsetBusy();
    // If both fail, the notice gives the reason of the first, the onboarding record.
    const failed = results.find((result) => result.status === 'rejected');
    if (failed) this.toaster.error(`${name}: the company details are still approved. ${messageOf(failed.reason)}`);
  }

  private async withdraw(companyId: number): Promise<void> {
    await this.onboarding.markIsCompanyDetailsApproved(companyId, false);
    this.review.applyCompanyChanges(companyId, { isCompanyDetailsApproved: false });
  }

  /**
   * Sends the update without the `recheck` that `markLooksGood` does, but under the same key.
   */
  private async withdrawLooksGood(userId: number): Promise<void> {
    const company = { isCompanyDetailsApproved: false } as const;
    await this.inTurn(['client', userId], () =>
      firstValueFrom(this.authenticator.updateUserDetails({ id: userId, company })),
    );
    this.updateUser(userId, company);
  }

  private updateUser(userId: number, changes: { isCompanyDetailsApproved: boolean }): void {
    const user = this.user();
    // Another client may have become active during the request; the change mustn't end up in that
    // client's record.
    if (user?.id !== userId) return;
    this.store.dispatch(updateActiveUserObject({ user: { ...user, company: { ...user.company!, ...changes } } }));
  }
}
