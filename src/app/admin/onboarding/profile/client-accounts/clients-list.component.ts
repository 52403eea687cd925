/*
 * Shows one page of clients and turns clicks on a row into navigation or notes. Rows, loading
 * state and chosen columns come in as inputs, while retrying, clearing filters and leaving go out
 * as events, so the parent owns the list. Both row actions stop for a deleted company and both set
 * the active user in the store, but at different moments: selectUser before the page opens,
 * showNotes after the opener has loaded the company.
 */
import { Component, DestroyRef, computed, inject, input, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { ClientRiskStatusComponent } from '@app/admin/clients/client-risk-status.component';
import { OnboardingModalService } from '@app/admin/clients/onboarding.modal.service';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { Company } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import { setActiveUser } from '@app/domain/people/clients.action';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { ReviewOpener } from '../review.opener';
import { statusText } from '../status.text';
import { ClientStripComponent } from './client-strip.component';
import { type TableColumn, loadColumns, optionalColumns } from './table.columns';

/** One page of clients. Clicking a row opens the review, and the note button opens the notes. */
@Component({
  selector: 'app-clients-list',
  imports: [
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    ClientRiskStatusComponent,
    ClientStripComponent,
    FormatDatePipe,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './clients-list.component.html',
})
export class ClientsListComponent {
  /**
   * The parent passes null until the list has loaded. An empty array is different: a loaded page
   * without clients.
   */
  readonly users = input<readonly UserRecord[] | null>();
  readonly allowedTableFields = input<readonly TableColumn[]>([]);
  readonly loading = input(false);
  readonly failed = input<string | null>(null);
  readonly filtered = input(false);
  readonly retry = output<void>();
  readonly clearFilters = output<void>();
  /** Emits before a client is opened in place of the list. */
  readonly leaving = output<void>();

  private readonly opener = inject(ReviewOpener);
  private readonly panels = inject(OnboardingModalService);
  private readonly store = inject(Store);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly statusText = statusText;
  /**
   * Read once, when the component is created. Later choices arrive through allowedTableFields.
   */
  private readonly savedColumns = loadColumns();
  private readonly columns = computed(() => {
    const selected = this.allowedTableFields();
    // The first list with entries wins: the input, then the saved columns, then the defaults. The
    // input starts as an empty array, so the saved choice applies until columns are set.
    return selected.length ? selected : this.savedColumns?.length ? this.savedColumns : optionalColumns;
  });

  protected readonly statusLabel = Company.statusLabel;
  protected readonly canOpen = ({ company }: UserRecord) => !Company.isDeleted(company?.status);

  /** "Client ID" and "Company Name" are always shown. */
  showTableField(label: string): boolean {
    return this.columns().some((column) => column.label === label && column.selected);
  }

  async selectUser(user: UserRecord): Promise<void> {
    if (!this.canOpen(user)) return;
    // Must come before the page opens: the parent saves the filters and page number on this event,
    // and the next list restores them when it is constructed.
    this.leaving.emit();
    this.store.dispatch(setActiveUser({ id: `${user.id}` }));
    await this.opener.openPage(user.companyId, user.id);
  }

  async showNotes(user: UserRecord): Promise<void> {
    // The order matters: a deleted company starts no loading, and the component is checked last
    // because it may have been destroyed while the loading was awaited. Otherwise the notes would
    // open over another page.
    if (!this.canOpen(user) || !(await this.opener.load(user.companyId)) || this.destroyRef.destroyed) return;
    this.panels.showOnboardingSidePanel({ notesView: true });
    this.store.dispatch(setActiveUser({ id: `${user.id}` }));
  }
}
