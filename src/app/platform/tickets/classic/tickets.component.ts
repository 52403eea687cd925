/*
 * Sets up the page for support cases around one ClientCaseList, which it creates and owns. The
 * list and the case on show are both reached through that object, so they share its state, while
 * this class adds only whether the case covers the list on a phone.
 */
import { Component, inject, signal } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { TicketStatus } from '@app/domain/cases/case';
import { TicketFeedbackComponent } from '@app/domain/cases/classic/ticket-feedback.component';
import { ActiveCaseComponent } from '@app/platform/tickets/active-case.component';
import { CaseListComponent } from '@app/platform/tickets/case-list.component';
import { ClientCaseList } from '@app/platform/tickets/client.case.list';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { ListTicketsComponent } from './list-tickets.component';

/** The client's support cases. Search results open in a side panel. */
@Component({
  selector: 'app-tickets',
  imports: [
    ActiveCaseComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    CaseListComponent,
    ListTicketsComponent,
    TicketFeedbackComponent,
  ],
  host: { class: 'flex min-h-0 flex-1' },
  templateUrl: './tickets.component.html',
})
export class TicketsComponent {
  /**
   * Creating it injects services and starts the first load, so it has to stay in a field
   * initialiser or the constructor.
   */
  protected readonly caseList = new ClientCaseList();
  protected readonly labels = TicketStatus;
  /** On phones, whether the selected case replaces the list. */
  protected readonly isCaseOpen = signal(false);

  constructor() {
    inject(TitleService).setDashboardHeader('Chat with Milo');
  }

  protected addNewCase(): void {
    // The list opens the panel itself and handles its result; this page only picks which form is
    // used.
    this.caseList.addNewCase('ClassicRaiseTicketComponent');
  }
}
