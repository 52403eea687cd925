import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { messageOf } from '@app/core/requests/failure';
import { OnboardingModalService as OnboardingPanels } from '@app/domain/onboarding/onboarding.modal.service';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { SetApplicantData } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import { setActiveUser, setUsers } from '@app/domain/people/clients.action';

export interface ReviewConfig {
  /** Begins with the notes. */
  notesView?: boolean;
  /** Begins with the notes about the client's recipients. */
  adminBeneficiariesView?: boolean;
}

/** Opens the panels about a client's onboarding, and for operators the review of a client. */
@Service()
export class OnboardingModalService extends OnboardingPanels {
  private readonly shared = inject(SharedPanels);
  private readonly admin = inject(AdminService);
  private readonly onboarding = inject(OnboardingService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private newest = 0;

  /** For the applicant under review. */
  showOnboardingSidePanel({ notesView, adminBeneficiariesView }: ReviewConfig): void {
    this.newest++;
    const inputs = { isSidepanel: true, notesView, adminBeneficiariesView };
    this.bsModalRef = this.shared.open('DetailsContainerComponent', { inputs, size: 'full' });
  }

  /** Loads a client by the id of its user. The client asked for last is the one that opens. */
  async showSingleClient(id: string, adminBeneficiariesView?: boolean): Promise<void> {
    const asked = ++this.newest;
    this.loader.setBusy();
    try {
      const { user } = await firstValueFrom(this.admin.getUserDetails(id));
      const { onboardingData } = await this.onboarding.getCompanyV4(user.companyId!);
      if (asked !== this.newest) return;
      if (!onboardingData) return this.toaster.warning('This client has no onboarding record.');
      this.store.dispatch(setUsers({ users: [user] }));
      this.store.dispatch(SetApplicantData(onboardingData));
      this.showOnboardingSidePanel(adminBeneficiariesView ? { adminBeneficiariesView } : {});
      // The panel of the last client, which has just closed, takes its own choice along.
      this.store.dispatch(setActiveUser({ id: user.id }));
    } catch (failure) {
      if (asked === this.newest) this.toaster.warning(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }
}
