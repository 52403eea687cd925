import { Service, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { OnceOnly } from '@app/core/requests/once.only';
import type { Seen } from '@app/core/requests/seen';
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
        existing: async () => {
          const answer = await this.onboarding.getCompanyV4(companyId);
          return (answer.onboardingData.shareholders ?? []).map((one) => ({ ...answer, ...one }));
        },
        sent: entry.data,
      }),
    );
  }

  /** A verdict on the owner, who is as the operator has seen it. Fails as the request does. */
  judge(companyId: Seen<number>, verdict: Partial<OnboardingShareholder>): Promise<OnboardingAnswer> {
    return this.review.save(companyId, () => this.onboarding.updateShareholderDetails(companyId, verdict));
  }

  /** For a form: tells whether it was saved; else a notice says why not. A new owner is asked for documents. */
  saveShareholderAPI(entry: BatchEntry<OnboardingShareholder>, companyId: number): Promise<boolean> {
    return this.tell(async () => {
      const { onboardingData } = await this.send(companyId, entry);
      if (entry.action === EPostActionRq.ADD) void this.review.loadDocuments(onboardingData);
    });
  }

  /** The same for what the back end wants whole: `edit` goes over the owner as the record has it by now. */
  saveEdit(
    companyId: number,
    owner: OnboardingShareholder,
    edit: (now: OnboardingShareholder) => Partial<OnboardingShareholder>,
  ): Promise<boolean> {
    return this.tell(async () => {
      const { onboardingData } = await this.onboarding.getCompanyV4(companyId);
      const now = onboardingData.shareholders?.find(({ id }) => isSameId(id, owner.id)) ?? owner;
      await this.send(companyId, { action: EPostActionRq.UPDATE, data: { ...edit(now), id: owner.id } });
    });
  }

  private async tell(save: () => Promise<void>): Promise<boolean> {
    this.loader.setBusy();
    try {
      await save();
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
