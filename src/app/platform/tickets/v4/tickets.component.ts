/*
 * Connects the page of support cases to one `ClientCaseList`, which holds the cases, the selected
 * status and the active case. The component itself keeps just the phone layout's choice between
 * list and case. Its handlers start work on the list without awaiting it, and the results come
 * back through the list's signals.
 */
import { Component, inject, signal } from '@angular/core';

import { Mparticle } from '@app/core/analytics/mparticle';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { TitleService } from '@app/core/pages/title.service';
import { type CaseStatus, TicketStatus } from '@app/domain/cases/case';
import { TicketFeedbackComponent } from '@app/domain/cases/v4/ticket-feedback.component';
import { ActiveCaseComponent } from '@app/platform/tickets/active-case.component';
import { CaseListComponent } from '@app/platform/tickets/case-list.component';
import { ClientCaseList } from '@app/platform/tickets/client.case.list';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';

/** The client's support cases. Search results replace the list. */
@Component({
  selector: 'v-tickets',
  imports: [
    ActiveCaseComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    CaseListComponent,
    TicketFeedbackComponent,
  ],
  host: { class: 'flex min-h-0 flex-1' },
  templateUrl: './tickets.component.html',
})
export class TicketsComponent {
  /**
   * Created in a field initialiser, where Angular's injection context is available to the class,
   * as it would not be in an event handler.
   */
  protected readonly caseList = new ClientCaseList();
  protected readonly HEADERS = TicketStatus;
  /** On phones, whether the selected case replaces the list. */
  protected readonly isCaseOpen = signal(false);

  constructor() {
    inject(TitleService).setDashboardHeader('Support cases');
  }

  /** Opens the first case with this status, whatever was open before. */
  protected setLabel(label: CaseStatus): void {
    // Has to come before the status changes, so that the previous case doesn't stay open while the
    // new list loads.
    void this.caseList.active.setActiveTicket(undefined);
    void this.caseList.setLabel(label);
  }

  protected addNewCase(): void {
    const { CUSTOMER_SUPPORT_NAVIGATION } = UserJourney;
    const page = [UserSubJourney.CUSTOMER_HUB, Page.TICKETS] as const;
    // Not awaited, so the form for a new case opens without waiting for the tracking call.
    void Mparticle.track(CUSTOMER_SUPPORT_NAVIGATION, ...page, 'MILO_CREATE_REQUEST_OPEN');
    this.caseList.addNewCase('RaiseTicketComponent');
  }
}
