import { Service, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { OnceOnly } from '@app/core/requests/once.only';
import {
  type BatchEntry,
  EPostActionRq,
  type OnboardingAnswer,
  type OnboardingShareholder,
} from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { CompanyUnderReview } from '../company.under.review';

/** Writes changes of a company's owners. */
@Service()
export class OwnerSaves {
  private readonly onboarding = inject(OnboardingService);
  private readonly review = inject(CompanyUnderReview);
  private readonly once = inject(OnceOnly);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);

  /** The owner as the store holds it now. */
  held(id: OnboardingShareholder['id']): OnboardingShareholder | undefined {
    return this.review.record()?.shareholders?.find((one) => isSameId(one.id, id));
  }

  /** Fails as the request does. */
  send(companyId: number, entry: BatchEntry<OnboardingShareholder>): Promise<OnboardingAnswer> {
    const send = () => firstValueFrom(this.onboarding.saveOnboardingData({ companyId, shareholders: [entry] }));
    if (entry.action !== EPostActionRq.ADD) return this.review.save(companyId, send);
    return this.review.save(companyId, () =>
      this.once.run({
        what: ['add an owner', companyId, entry.data],
        send,
        made: async () => {
          const answer = await this.onboarding.getCompanyV4(companyId);
          return (answer.onboardingData.shareholders ?? []).map(({ id }) => ({ ...answer, id }));
        },
      }),
    );
  }

  /** For a form: tells whether it was saved; else a notice says why not. A new owner is asked for documents. */
  async saveShareholderAPI(entry: BatchEntry<OnboardingShareholder>, companyId: number): Promise<boolean> {
    this.loader.setBusy();
    try {
      const { onboardingData } = await this.send(companyId, entry);
      if (entry.action === EPostActionRq.ADD) void this.review.loadDocuments(onboardingData);
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** What a check has found. */
  take(companyId: number, id: OnboardingShareholder['id'], found: Partial<OnboardingShareholder>): void {
    const shareholders = this.review
      .record()
      ?.shareholders?.map((one) => (isSameId(one.id, id) ? { ...one, ...found } : one));
    this.review.change(companyId, { shareholders });
  }
}
