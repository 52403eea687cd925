/*
 * Shows the cases raised against one reference and lets an operator filter them by status, reload
 * them, open one or raise another. The rows and the total start from the inputs and are replaced
 * by what `refresh` fetches, until a changed input resets them. Reloads go through `refresh`,
 * which numbers its calls so that a slow earlier answer can't overwrite a later one. Panels report
 * back to the list: a raised case triggers a reload, and a changed case is merged into its row.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { type PageRows, fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import { type CaseStatus, type SupportCase, TicketStatus } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import type { Order } from '@app/domain/orders/order';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { CasePanels } from './case.panels';
import { OperatorCaseRowsComponent } from './operator-case-rows.component';

/** Cases about an order, a payment or a client, which the page has loaded. Each one opens in a panel. */
@Component({
  selector: 'app-list-tickets',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    OperatorCaseRowsComponent,
  ],
  host: { class: 'block' },
  template: `
    <div class="flex items-center gap-2 border-b border-line px-gutter py-2">
      <br-pills
        class="mr-auto"
        label="Status"
        [options]="statuses"
        [value]="selectedStatus()"
        (onChange)="refresh($event.value)"
      />
      @if (!isPending()) {
        <span class="text-sm text-ink-soft">{{
          rows().length < total() ? 'The first ' + rows().length + ' of ' + total() : total() + ' in all'
        }}</span>
      }
      <br-icon-button label="Refresh" icon="refresh" [busy]="loading()" (onClick)="refresh()" />
      @if (reference(); as againstId) {
        <br-button variant="secondary" icon="add" label="Raise a case" (onClick)="createCase(againstId)" />
      }
    </div>
    @if (isPending()) {
      <br-skeleton class="px-gutter" rows="3" />
    } @else if (rows().length) {
      <app-operator-case-rows [items]="rows()" (selected)="viewCase($event)" />
    } @else {
      <br-state icon="support_agent" heading="No cases" text="Cases with this status will appear here." />
    }
  `,
})
export class ListTicketsComponent {
  readonly order = input<Order>();
  readonly transferRequest = input<TransferRequest>();
  readonly user = input<UserRecord>();
  readonly tickets = input<PageRows<SupportCase>>([]);
  readonly count = input<number>();

  private readonly cases = inject(CaseManagementService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(CasePanels);
  protected readonly loading = signal(false);
  /**
   * Number of the newest call to `refresh`. A call that resumes with a lower number has been
   * overtaken, and must leave the rows, the selection and `loading` alone.
   */
  private latestRequest = 0;
  /**
   * Status that the rows on screen belong to. It follows `selectedStatus` only after a successful
   * load, so a failed one has a status to return to. Both start as 'open', so the rows from the
   * inputs are taken to be open cases.
   */
  private readonly shownStatus = signal<CaseStatus>('open');
  protected readonly statuses = TicketStatus;
  protected readonly selectedStatus = signal<CaseStatus>('open');
  /** Whether the rows so far belong to another status, or may be missing some. */
  protected readonly isPending = computed(
    () => this.loading() && (this.selectedStatus() !== this.shownStatus() || !this.rows().length),
  );
  /**
   * Linked rather than computed, because `refresh` and `viewCase` write to it. A new value of the
   * input discards what they wrote.
   */
  protected readonly rows = linkedSignal(() => this.tickets());
  /**
   * With 50 rows and a `count` of 120 the header says 'The first 50 of 120'; without a `count` it
   * says '50 in all'.
   */
  protected readonly total = linkedSignal(() => this.count() ?? this.tickets().length);

  /** Only the latest choice counts. If it fails to load, the selection returns to the status of the cases on screen. */
  protected async refresh(status = this.selectedStatus()): Promise<void> {
    // Both are taken before the request, to be compared with the current values once it's
    // answered.
    const [reference, requestNumber] = [this.reference(), ++this.latestRequest];
    if (!reference) return;
    this.selectedStatus.set(status);
    this.loading.set(true);
    this.loader.setBusy();
    try {
      const tickets = await fetchAllRows((_, { limit, skip }) =>
        this.cases.checkForCaseAgainstReference(reference, status, 'Normal User', limit, skip),
      );
      // The order, payment or client may have changed during the request, and the rows would then
      // belong to something else. The `finally` block still runs after this return.
      if (requestNumber !== this.latestRequest || reference !== this.reference()) return;
      this.shownStatus.set(status);
      this.rows.set(tickets);
      this.total.set(tickets.length);
    } catch (failure) {
      if (requestNumber !== this.latestRequest) return;
      this.selectedStatus.set(this.shownStatus());
      this.toaster.error(messageOf(failure));
    } finally {
      // Each call that got this far has marked the loader busy once, so it must undo that even if
      // overtaken. The `loading` signal belongs to the newest call, and an older one would stop
      // the indicator too early.
      this.loader.unsetBusy();
      if (requestNumber === this.latestRequest) this.loading.set(false);
    }
  }

  protected createCase(againstId: string): void {
    // A panel that closes without raising a case gives a falsy result, and the list isn't
    // reloaded.
    this.panels.create(againstId).closed.subscribe((isRaised) => isRaised && void this.refresh());
  }

  protected viewCase(ticket: SupportCase): void {
    const context = { order: this.order(), request: this.transferRequest(), user: this.user() };
    // Fields that `changed` doesn't mention keep their values. A row whose status has changed
    // stays in the list until the next refresh, even if it no longer matches the selected status.
    this.panels.view(ticket, context, (changed) =>
      this.rows.update((rows) => rows.map((row) => (row.id === changed.id ? { ...row, ...changed } : row))),
    );
  }

  /**
   * An order takes precedence over a payment, and a payment over a client. Without any reference,
   * `refresh` loads nothing and the button for raising a case is hidden.
   */
  protected reference(): string | undefined {
    return this.order()?.reference ?? this.transferRequest()?.reference ?? this.user()?.profile?.reference;
  }
}
