import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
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
  private readonly shared = inject(SharedPanels);
  private readonly admin = inject(AdminService);
  private readonly onboarding = inject(OnboardingService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly applicant = this.store.selectSignal(getApplicantData);
  private readonly unsaved = inject(Unsaved);
  private newest = 0;

  /** Opens the review of the current applicant. */
  showOnboardingSidePanel({ notesView, adminBeneficiariesView }: ReviewConfig): void {
    this.newest++;
    const inputs = { isSidepanel: true, notesView, adminBeneficiariesView };
    this.bsModalRef = this.shared.open('DetailsContainerComponent', { inputs, size: 'full' });
  }

  /** Loads and opens a client by user ID. If several are requested, only the last one opens. */
  async showSingleClient(id: string, adminBeneficiariesView?: boolean): Promise<void> {
    const asked = ++this.newest;
    const client = await this.load(id, asked);
    if (!client || !(await this.unsaved.confirmLeave(goesWith(client.record, this.applicant())))) return;
    if (asked !== this.newest) return;
    this.store.dispatch(setUsers({ users: [client.user] }));
    this.store.dispatch(SetApplicantData(client.record));
    this.showOnboardingSidePanel(adminBeneficiariesView ? { adminBeneficiariesView } : {});
    // Must come last, as the previous client's panel clears the active user when it closes.
    this.store.dispatch(setActiveUser({ id: client.user.id }));
  }

  private async load(id: string, asked: number): Promise<{ user: UserRecord; record: OnboardingRecord } | undefined> {
    this.loader.setBusy();
    try {
      const { user } = await firstValueFrom(this.admin.getUserDetails(id));
      const { onboardingData: record } = await this.onboarding.getCompanyV4(user.companyId!);
      if (asked !== this.newest) return undefined;
      if (record) return { user, record };
      this.toaster.warning('This client has no onboarding record.');
    } catch (failure) {
      if (asked === this.newest) this.toaster.warning(messageOf(failure));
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
function goesWith(next: OnboardingRecord, last?: OnboardingRecord | null): (place: HTMLElement) => boolean {
  const reviews = [...document.querySelectorAll('app-details-container')];
  const panel = reviews.find((one) => one.closest('cdk-dialog-container'));
  const isAnother = next.companyId !== last?.companyId;
  const isAbove = (place: HTMLElement) =>
    !!panel && !!(panel.compareDocumentPosition(place) & Node.DOCUMENT_POSITION_FOLLOWING);
  return (place) => isAbove(place) || (isAnother && reviews.some((one) => one.contains(place)));
}
