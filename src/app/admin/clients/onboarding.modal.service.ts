import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { pageLeaveWatcher } from '@app/core/pages/watch.page.leave';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { messageOf } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import { OnboardingModalService as OnboardingPanels } from '@app/domain/onboarding/onboarding.modal.service';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { SetApplicantData } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import { getApplicantData } from '@app/domain/people/applicant.selector';
import { setActiveUser, setUsers } from '@app/domain/people/clients.action';
import { Unsaved } from '@brio/unsaved';

export interface ReviewConfig {
  /** Starts with the notes. */
  notesView?: boolean;
  /** For panels opened from the list of recipients: starts with the notes, and preselects "Account Details" in the review. */
  adminBeneficiariesView?: boolean;
}

/** Opens the panels about a client's onboarding, and the review of a client for operators. */
@Service()
export class OnboardingModalService extends OnboardingPanels {
  private readonly sharedPanels = inject(SharedPanels);
  private readonly admin = inject(AdminService);
  private readonly onboarding = inject(OnboardingService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly applicant = this.store.selectSignal(getApplicantData);
  private readonly unsaved = inject(Unsaved);
  private readonly watchPageLeave = pageLeaveWatcher();
  private latestRequest = 0;

  /** Opens the review of the current applicant. */
  showOnboardingSidePanel({ notesView, adminBeneficiariesView }: ReviewConfig): void {
    this.latestRequest++;
    const inputs = { isSidepanel: true, notesView, adminBeneficiariesView };
    this.bsModalRef = this.sharedPanels.open('DetailsContainerComponent', { inputs, size: 'full' });
  }

  /** Loads and opens a client by user ID, unless the operator leaves the page. Of several requests, only the last counts. */
  async showSingleClient(id: string, adminBeneficiariesView?: boolean): Promise<void> {
    const requestNumber = ++this.latestRequest;
    const hasLeftPage = this.watchPageLeave();
    const client = await this.load(id, requestNumber);
    if (!client || hasLeftPage()) return;
    if (!(await this.unsaved.confirmLeave(willBeReplacedBy(client.record, this.applicant())))) return;
    if (requestNumber !== this.latestRequest || hasLeftPage()) return;
    this.store.dispatch(setUsers({ users: [client.user] }));
    this.store.dispatch(SetApplicantData(client.record));
    this.showOnboardingSidePanel(adminBeneficiariesView ? { adminBeneficiariesView } : {});
    // Must come last, as the previous client's panel clears the active user when it closes.
    this.store.dispatch(setActiveUser({ id: client.user.id }));
  }

  private async load(
    id: string,
    requestNumber: number,
  ): Promise<{ user: UserRecord; record: OnboardingRecord } | undefined> {
    this.loader.setBusy();
    try {
      const { user } = await firstValueFrom(this.admin.getUserDetails(id));
      const { onboardingData: record } = await this.onboarding.getCompanyV4(user.companyId!);
      if (requestNumber !== this.latestRequest) return undefined;
      if (record) return { user, record };
      this.toaster.warning('This client has no onboarding record.');
    } catch (failure) {
      if (requestNumber === this.latestRequest) this.toaster.warning(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
    return undefined;
  }
}

/**
 * Selects the unsaved forms that the next client would replace: those in or above the last client's panel, and those on a review
 * page if it's another client.
 */
function willBeReplacedBy(next: OnboardingRecord, previous?: OnboardingRecord | null): (form: HTMLElement) => boolean {
  const reviews = [...document.querySelectorAll('app-details-container')];
  const panel = reviews.find((review) => review.closest('cdk-dialog-container'));
  const isOtherClient = next.companyId !== previous?.companyId;
  const isAbove = (form: HTMLElement) =>
    !!panel && !!(panel.compareDocumentPosition(form) & Node.DOCUMENT_POSITION_FOLLOWING);
  return (form) => isAbove(form) || (isOtherClient && reviews.some((review) => review.contains(form)));
}
