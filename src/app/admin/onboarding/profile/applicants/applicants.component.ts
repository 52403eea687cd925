/*
 * Shows the companies in onboarding and leads from a row to its review or from a button to the
 * panel for a new applicant. Loading, searching, filtering and paging are left to `ApplicantList`,
 * while this class supplies the options, labels and permission checks for the template. Before a
 * company is opened the state of the list is saved, and the next list to be created picks it up.
 */
import { Component, inject } from '@angular/core';

import { today } from '@brio/now';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { Company } from '@app/core/session/company';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingStatusDirective } from '@app/domain/onboarding/onboarding.status.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { ClientUserModalService } from '../client-user.modal.service';
import { ReviewOpener } from '../review.opener';
import { getClassNameForRisk } from '../risk.badge';
import { statusText } from '../status.text';
import { amStatusOptions, cmStatusOptions, onboardingStatusOptions } from './applicant.query';
import { ApplicantList } from './applicant.list';

/** The list of companies in onboarding. */
@Component({
  selector: 'app-applicants',
  imports: [
    BrioButtonComponent,
    BrioColumnDirective,
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioStateComponent,
    BrioTableComponent,
    EnumFormatterPipe,
    ListPagesComponent,
    OnboardingStatusDirective,
  ],
  templateUrl: './applicants.component.html',
})
export class ApplicantsComponent {
  private readonly panels = inject(ClientUserModalService);
  private readonly opener = inject(ReviewOpener);
  /**
   * `ApplicantList` calls `inject()` in its constructor, so it has to be created here in a field
   * initialiser or in the constructor, not in a later method. It also gets the `DestroyRef` of
   * this component, so a pending search timer is cleared when the page goes away.
   */
  protected readonly list = new ApplicantList();
  protected readonly statuses = { onboardingStatusOptions, amStatusOptions, cmStatusOptions };
  protected readonly today = today;
  protected readonly getClassNameForRisk = getClassNameForRisk;
  protected readonly statusText = statusText;
  /** Companies that are locked out show the reason instead of their onboarding status. */
  protected readonly lockoutReason = Company.lockoutReason;
  /**
   * Passed on as a bare reference, like the one above, so it must not rely on `this` being
   * `Company`.
   */
  protected readonly statusLabel = Company.statusLabel;
  /**
   * Asked for once, when the page is created.
   */
  protected readonly canAdd = inject(AppDataService).checkIfPermissionExist(CorePermission.clientsWrite);
  /**
   * An applicant may come without a company, in which case the status passed on is undefined.
   */
  protected readonly canOpen = ({ company }: OnboardingRecord) => !Company.isDeleted(company?.status);

  constructor() {
    const titles = inject(TitleService);
    titles.set('Client Accounts');
    titles.setDashboardHeader('Client Accounts');
  }

  /**
   * Checks `canOpen` itself, so a deleted company stays closed however the row was activated. The
   * state is saved before the page opens, because the list can be destroyed by the navigation.
   */
  selectUser(applicant: OnboardingRecord): void {
    if (!this.canOpen(applicant)) return;
    this.list.saveState();
    void this.opener.openPage(applicant.companyId);
  }

  addApplicant(): void {
    this.panels.openAddApplicantModal((isAdded) => {
      // Clears search and filters and returns to the first page, since they could otherwise hide
      // the new company. If nothing was added, the list stays as it is.
      if (isAdded) this.list.reset();
    });
  }
}
