import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { Router } from '@angular/router';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { ToggleSidebarState } from '@app/core/state/config.action';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { SetApplicantData } from '@app/domain/people/admin.action';

/** Opens the review of a company after loading its onboarding record. If several are requested, only the last one opens. */
@Service()
export class ReviewOpener {
  private readonly onboarding = inject(OnboardingService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private latestRequest = 0;
  /** The company that a list has just loaded for the review page. */
  private preloadedId?: number;

  /** Loads a record and puts it under review. Returns `undefined` if that failed or another company was requested since. */
  async load(companyId: number | undefined): Promise<OnboardingRecord | undefined> {
    const requestNumber = ++this.latestRequest;
    if (!companyId) return this.fail('This client has no onboarding record.');
    this.loader.setBusy();
    try {
      const { onboardingData } = await this.onboarding.getCompanyV4(companyId);
      if (requestNumber !== this.latestRequest) return undefined;
      if (!onboardingData) return this.fail('This client has no onboarding record.');
      this.store.dispatch(SetApplicantData(onboardingData));
      return onboardingData;
    } catch (failure) {
      return requestNumber === this.latestRequest ? this.fail(messageOf(failure)) : undefined;
    } finally {
      this.loader.unsetBusy();
    }
  }

  /**
   * Loads a company and opens its review, unless the operator has left the page in the meantime. The URL contains `id`, by
   * default that of the onboarding record.
   */
  async openPage(companyId: number | undefined, id?: number | string): Promise<void> {
    const { url } = this.router;
    const record = await this.load(companyId);
    if (!record || this.router.url !== url) return;
    this.store.dispatch(ToggleSidebarState(true));
    this.preloadedId = record.companyId;
    await this.router.navigate(['/admin/onboarding/profile', id ?? record.id], {
      queryParams: { companyId: record.companyId, ...(id && { from: 'clients' }) },
    });
  }

  /** Whether a list has just loaded the company for the review page. Resets this, so the next call returns `false`. */
  takePreloaded(companyId: number): boolean {
    const isPreloaded = this.preloadedId === companyId;
    this.preloadedId = undefined;
    return isPreloaded;
  }

  private fail(text: string): undefined {
    this.toaster.error(text);
  }
}
