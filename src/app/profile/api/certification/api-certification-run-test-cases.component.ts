/*
 * Lists recorded test calls page by page and switches the recording on or off. On creation the
 * list and the company's setting are loaded separately, and the switch stays disabled until the
 * setting is known. Switching on goes through a confirmation, switching off happens directly, and
 * both end in updateApiStatus, which changes the server first, then the switch, and reloads the
 * list in either case.
 */
import { Component, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { MomentComponent } from '@app/core/format/moment.component';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { type Badges, badgeOf } from '@app/core/helpers/status.badge';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { RowsPage } from '@app/core/lists/rows.page';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { messageOf } from '@app/core/requests/failure';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { ApiTestCase } from '@app/core/session/session';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { BrioTableComponent } from '@brio/table.component';

/**
 * Each entry holds the label and the suffix of the CSS class: "passed" shows "Passed" with
 * br-badge-success. With satisfies, the entries are checked against the statuses but keep their
 * own exact types.
 */
const resultBadges = {
  passed: ['Passed', 'success'],
  failed: ['Failed', 'error'],
  pending: ['Pending', 'warning'],
} satisfies Badges<ApiTestCase['status']>;

/** Results of the company's test calls to the API, with a switch for recording them. */
@Component({
  selector: 'app-api-certification-run-test-cases, v-api-certification-run-test-cases',
  imports: [
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioStateComponent,
    BrioSwitchComponent,
    BrioTableComponent,
    ListPagesComponent,
    MomentComponent,
  ],
  host: { class: 'block' },
  template: `
    <div class="mb-3 flex min-h-control flex-wrap items-center justify-between gap-3">
      <br-switch
        label="Record test calls"
        [checked]="!!togglr()"
        [disabled]="togglr() === undefined"
        [busy]="switching.busy()"
        (checkedChange)="confirm()"
      />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="refresh()" />
    </div>
    <br-table
      label="Test cases"
      [rows]="list.rows()"
      [filtered]="false"
      [loading]="list.loading()"
      [placeholderRows]="3"
      [failed]="list.failure()"
      (retry)="refresh()"
    >
      <ng-template brColumn="Test case" phone="title" [of]="list.rows()" let-row>
        <span class="font-bold">{{ row.name }}</span>
      </ng-template>
      <ng-template brColumn="Result" phone="end" [of]="list.rows()" let-row>
        @let badge = resultBadgeOf(row);
        <span class="br-badge" [class]="'br-badge-' + badge[1]">{{ badge[0] }}</span>
      </ng-template>
      <ng-template brColumn="Details" phone="note" [of]="list.rows()" let-row>{{ row.message || '-' }}</ng-template>
      <ng-template brColumn="Date" phone="note" [of]="list.rows()" let-row
        ><app-moment [at]="row.updatedAt"
      /></ng-template>
      <br-state
        whenEmpty
        icon="fact_check"
        heading="No test cases yet"
        text="Switch recording on, and call the API with one of your keys. Each call appears here with its result."
      />
    </br-table>
    <app-list-pages class="mt-3" label="test cases" [list]="list" />
  `,
})
export class ApiCertificationRunTestCasesComponent {
  private readonly session = inject(AuthenticatorService);
  private readonly toaster = inject(ToasterService);
  private readonly confirmation = inject(ConfirmationModalService);
  protected readonly resultBadgeOf = ({ status }: ApiTestCase) => badgeOf(resultBadges, status);
  protected readonly switching = oneAtATime();
  /** Whether calls are recorded; `undefined` until the profile has loaded. */
  protected readonly togglr = signal<boolean | undefined>(undefined);
  /**
   * The list object decides on page and size and calls this function for the rows, so the server
   * only has to send one page at a time.
   */
  protected readonly list = new RowsPage<ApiTestCase>(({ page, customPageSize }) =>
    this.session.getCertificationStatus({ listAll: false, customPageSize, page }),
  );

  constructor() {
    this.refresh();
  }

  protected refresh(): void {
    void this.list.load();
    // Reads the setting only while it is unknown. Refresh therefore repeats a first read that
    // failed, but doesn't overwrite a value that is already there.
    if (this.togglr() === undefined) void this.readSetting();
  }

  /** Switching recording on deletes the earlier results, so the user has to confirm it. */
  protected confirm(): void {
    // An undefined setting would also lead here, but the switch is disabled then.
    if (!this.togglr())
      return this.confirmation.showWithCode({
        text: 'reset your existing API statuses',
        summary: 'The results of your test calls so far are deleted, and recording starts again.',
        confirmLabel: 'Reset statuses',
        cancelLabel: 'Keep statuses',
        // Nothing is changed until the modal calls this. It gets the promise back, so the outcome
        // is available to it.
        callback: () => this.updateApiStatus(),
        isSidePanel: true,
      });
    // Switching off deletes no results, so it needs no confirmation. If it fails, togglr keeps its
    // value and the switch stays on.
    void this.switching.run(() => this.updateApiStatus().catch((failure) => this.toaster.error(messageOf(failure))));
  }

  private async updateApiStatus(): Promise<void> {
    // The target is the opposite of the present state: false becomes true, which deletes and then
    // records; true becomes false, which only stops the recording.
    const apiCertification = !this.togglr();
    try {
      // Deletes before recording starts, so that no new result is deleted with the old ones. If
      // the deletion fails, recording isn't switched on.
      if (apiCertification) await this.session.deleteTestCases();
      await this.session.updateApiStatus({ apiCertification });
      // Set only after the server has accepted the change, so the switch doesn't show a state that
      // was refused.
      this.togglr.set(apiCertification);
    } finally {
      // Runs after a failure too, because the results may be deleted although the second request
      // failed. It goes to page 1, as a later page may no longer exist.
      void this.list.show(1);
    }
  }

  private async readSetting(): Promise<void> {
    try {
      const { user } = await firstValueFrom(this.session.getProfile());
      // Missing company settings count as off. The value has to become a boolean, since undefined
      // would keep the switch disabled.
      this.togglr.set(!!user.companySettings?.apiCertification);
    } catch (failure) {
      // The setting stays unknown and the switch disabled until Refresh reads it again.
      this.toaster.error(messageOf(failure));
    }
  }
}
