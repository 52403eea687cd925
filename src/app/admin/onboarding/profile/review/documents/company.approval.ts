import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { UserRecord } from '@app/core/session/user.record';
import type { OnboardingDocument } from '@app/domain/documents/document';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { updateActiveUserObject } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { declaredCompany, staleClientCheck } from '../../../../clients/details/client.look';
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
  private readonly look = staleClientCheck();
  readonly user = this.store.selectSignal(getActiveUserObject);

  async mark(companyId: Seen<number>, isCompanyDetailsApproved: boolean): Promise<void> {
    await this.onboarding.markIsCompanyDetailsApproved(companyId, isCompanyDetailsApproved);
    this.review.changeCompany(companyId, { isCompanyDetailsApproved });
  }

  async markLooksGood(client: UserRecord, isCompanyDetailsApproved: boolean): Promise<void> {
    const on = (one: UserRecord) => [!!one.company?.isCompanyDetailsApproved, ...declaredCompany(one)];
    const id = await this.look(client, on);
    await firstValueFrom(this.authenticator.updateUserDetails({ id, company: { isCompanyDetailsApproved } }));
    this.keep(id, { isCompanyDetailsApproved });
  }

  /**
   * Withdraws the approval if a company document is neither approved nor pre-approved. If that fails, a notice names the
   * document, as another client may be open by then.
   */
  async follow(
    companyId: number,
    userId: number | undefined,
    document: OnboardingDocument,
    name: string,
  ): Promise<void> {
    if (document.shareholderId || document.status === 'APPROVED' || document.preApproved) return;
    this.loader.setBusy();
    const ends = await Promise.allSettled([this.takeBack(companyId), ...(userId ? [this.takeBackLooks(userId)] : [])]);
    this.loader.unsetBusy();
    const failed = ends.find((end) => end.status === 'rejected');
    if (failed) this.toaster.error(`${name}: the company details are still approved. ${messageOf(failed.reason)}`);
  }

  private async takeBack(companyId: number): Promise<void> {
    await this.onboarding.markIsCompanyDetailsApproved(companyId, false);
    this.review.changeCompany(companyId, { isCompanyDetailsApproved: false });
  }

  private async takeBackLooks(userId: number): Promise<void> {
    const company = { isCompanyDetailsApproved: false } as const;
    await firstValueFrom(this.authenticator.updateUserDetails({ id: userId, company }));
    this.keep(userId, company);
  }

  private keep(userId: number, changes: { isCompanyDetailsApproved: boolean }): void {
    const user = this.user();
    if (user?.id !== userId) return;
    this.store.dispatch(updateActiveUserObject({ user: { ...user, company: { ...user.company!, ...changes } } }));
  }
}
