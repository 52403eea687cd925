/*
 * Supplies the client's filters to the general case list and keeps the case that is open. Loading
 * starts on construction, with the open cases.
 */
import { inject } from '@angular/core';

import { SharedPanels } from '@app/core/panels/shared.panels';
import type { CaseStatus } from '@app/domain/cases/case';
import { type CaseFilters, CaseList } from '@app/domain/cases/case.list';
import { ClientCase } from './client.case';

/** The client's cases, by status. */
export class ClientCaseList extends CaseList<CaseStatus> {
  private readonly panels = inject(SharedPanels);
  /**
   * Takes the records from the base class, so that a change to the active case can reach the
   * lists.
   */
  readonly active = new ClientCase(this.records);

  constructor() {
    super('open');
    void this.refresh();
  }

  /** The new case comes first in the list, and opens. */
  addNewCase(panel: 'RaiseTicketComponent' | 'ClassicRaiseTicketComponent'): void {
    const againstReference = this.auth().profile?.profile?.reference;
    const handle = this.panels.open(panel, { inputs: { againstReference } });
    handle?.closed.subscribe((isRaised) => {
      // A panel closed without raising anything leaves the list and the active case as they were.
      if (!isRaised) return;
      void this.active.setActiveTicket(undefined);
      void this.setLabel('open');
    });
  }

  /**
   * Besides the client's own reference this narrows by status, which a search leaves out.
   */
  protected listFilters(): CaseFilters {
    return { ...this.ownCasesFilters(this.auth().roleName), status: this.activeLabel() };
  }

  protected searchFilters(): CaseFilters {
    return this.ownCasesFilters(this.auth().profile?.roleName);
  }

  private ownCasesFilters(team?: string | null): CaseFilters {
    return { team, reference: this.auth().profile?.profile?.reference, isClient: true };
  }
}
