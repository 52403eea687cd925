import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { OnboardingDocument } from '@app/domain/documents/document';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { updateActiveUserObject } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { CompanyUnderReview } from '../company.under.review';

/** The approval of a company's details. It stands in the onboarding record, and as "looks good" in the client's own. */
@Service()
export class CompanyApproval {
  private readonly onboarding = inject(OnboardingService);
  private readonly authenticator = inject(AuthenticatorService);
  private readonly review = inject(CompanyUnderReview);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  readonly user = this.store.selectSignal(getActiveUserObject);

  /** Fails as the request does. */
  async mark(companyId: number, isCompanyDetailsApproved: boolean): Promise<void> {
    await this.onboarding.markIsCompanyDetailsApproved(companyId, isCompanyDetailsApproved);
    this.review.changeCompany(companyId, { isCompanyDetailsApproved });
  }

  /** Fails as the request does. */
  async markLooksGood(userId: number, isCompanyDetailsApproved: boolean): Promise<void> {
    const company = { isCompanyDetailsApproved };
    await firstValueFrom(this.authenticator.updateUserDetails({ id: userId, company }));
    const user = this.user();
    if (user?.id !== userId) return;
    this.store.dispatch(updateActiveUserObject({ user: { ...user, company: { ...user.company!, ...company } } }));
  }

  /** A company document that is neither approved nor held ready for it takes the approval back. */
  async follow(companyId: number, userId: number | undefined, document: OnboardingDocument): Promise<void> {
    if (document.shareholderId || document.status === 'APPROVED' || document.preApproved) return;
    this.loader.setBusy();
    const ends = await Promise.allSettled([
      this.mark(companyId, false),
      ...(userId ? [this.markLooksGood(userId, false)] : []),
    ]);
    for (const end of ends) if (end.status === 'rejected') this.toaster.error(messageOf(end.reason));
    this.loader.unsetBusy();
  }
}
