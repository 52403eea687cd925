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
  type OnboardingResponse,
  type OnboardingShareholder,
} from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { CompanyUnderReview } from '../company.under.review';

/** Saves changes to a company's owners. */
@Service()
export class OwnerSaver {
  private readonly onboarding = inject(OnboardingService);
  private readonly review = inject(CompanyUnderReview);
  private readonly once = inject(OnceOnly);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);

  /** The owner as currently stored. */
  currentOwner(id: OnboardingShareholder['id']): OnboardingShareholder | undefined {
    return this.review.record()?.shareholders?.find((owner) => isSameId(owner.id, id));
  }

  send(companyId: number, entry: BatchEntry<OnboardingShareholder>): Promise<OnboardingResponse> {
    const send = () => firstValueFrom(this.onboarding.saveOnboardingData({ companyId, shareholders: [entry] }));
    if (entry.action !== EPostActionRq.ADD) return this.review.save(companyId, send);
    return this.review.save(companyId, () =>
      this.once.run({
        actionKey: ['add an owner', companyId, entry.data],
        send,
        existing: async () => {
          const response = await this.onboarding.getCompanyV4(companyId);
          return (response.onboardingData.shareholders ?? []).map((owner) => ({ ...response, ...owner }));
        },
        sent: entry.data,
      }),
    );
  }

  /** Saves a decision about an owner, based on what the operator has seen. */
  saveDecision(companyId: Seen<number>, decision: Partial<OnboardingShareholder>): Promise<OnboardingResponse> {
    return this.review.save(companyId, () => this.onboarding.updateShareholderDetails(companyId, decision));
  }

  /** For forms: returns whether it was saved; if not, a notice says why. Adding an owner reloads the requested documents. */
  saveShareholderAPI(entry: BatchEntry<OnboardingShareholder>, companyId: number): Promise<boolean> {
    return this.saveOrNotify(async () => {
      await this.send(companyId, entry);
      if (entry.action === EPostActionRq.ADD) void this.review.loadDocuments(companyId);
    });
  }

  /** Like `saveShareholderAPI`, for data that is saved as a whole: `edit` is applied to the current version of the owner. */
  saveEdit(
    companyId: number,
    owner: OnboardingShareholder,
    edit: (current: OnboardingShareholder) => Partial<OnboardingShareholder>,
  ): Promise<boolean> {
    return this.saveOrNotify(async () => {
      const { onboardingData } = await this.onboarding.getCompanyV4(companyId);
      const current = onboardingData.shareholders?.find(({ id }) => isSameId(id, owner.id)) ?? owner;
      await this.send(companyId, { action: EPostActionRq.UPDATE, data: { ...edit(current), id: owner.id } });
    });
  }

  private async saveOrNotify(save: () => Promise<void>): Promise<boolean> {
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

  /** Adds the result of a check to the owner in the store. */
  addCheckResult(companyId: number, id: OnboardingShareholder['id'], result: Partial<OnboardingShareholder>): void {
    const shareholders = this.review
      .record()
      ?.shareholders?.map((owner) => (isSameId(owner.id, id) ? { ...owner, ...result } : owner));
    this.review.applyChanges(companyId, { shareholders });
  }
}
