/*
 * Loads earlier cases for the order or transfer request given as input and shows them as rows, or
 * else a loading, failed or empty state. The inputs determine the resource's parameters, so
 * another order or client triggers a new load. Opening a row hands the case to `CasePanels` with a
 * callback, through which later changes are merged into the loaded rows without a reload.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { from } from 'rxjs';

import { messageOf } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import type { SupportCase } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import { type Order, recipientIdOf } from '@app/domain/orders/order';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { CasePanels } from './case.panels';
import { OperatorCaseRowsComponent } from './operator-case-rows.component';

/** Earlier cases about the client of an order or payment, or about the recipient of an order. */
@Component({
  selector: 'app-previous-cases',
  imports: [BrioSkeletonComponent, BrioStateComponent, OperatorCaseRowsComponent],
  host: { class: 'block' },
  template: `
    @if (previousCases.error(); as failure) {
      <br-state
        kind="failed"
        heading="Earlier cases did not load"
        [text]="messageOf(failure)"
        (action)="previousCases.reload()"
      />
    } @else if (previousCases.isLoading()) {
      <br-skeleton class="px-gutter" rows="3" />
    } @else if (previousCases.value()?.length) {
      <app-operator-case-rows [items]="previousCases.value()!" (selected)="viewCase($event)" />
    } @else {
      <br-state
        icon="support_agent"
        heading="No earlier cases"
        text="Cases about the same client or recipient will appear here."
      />
    }
  `,
})
export class PreviousCasesComponent {
  readonly order = input<Order>();
  readonly trasnferRequest = input<TransferRequest>();

  private readonly cases = inject(CaseManagementService);
  private readonly panels = inject(CasePanels);
  protected readonly messageOf = messageOf;
  /**
   * The order takes precedence if both inputs are set. The result can be undefined despite the
   * cast, so readers need optional chaining.
   */
  private readonly client = computed(() => (this.order() ?? this.trasnferRequest())?.userRecord as UserRecord);
  protected readonly previousCases = rxResource({
    // Returning undefined keeps the resource idle, so nothing is requested until a recipient or
    // client is known. A recipient id that is missing, zero or not numeric counts as none; the
    // client's reference alone is then enough.
    params: () => {
      const [beneficiaryId, reference] = [
        Number(recipientIdOf(this.order())) || undefined,
        this.client()?.profile?.reference,
      ];
      return beneficiaryId || reference ? { beneficiaryId, reference } : undefined;
    },
    // The service returns a promise, while `rxResource` expects an observable, hence `from`.
    stream: ({ params: { beneficiaryId, reference } }) =>
      from(this.cases.loadPreviousCase(beneficiaryId, reference, 10, 0).then(({ items }) => items)),
  });

  protected viewCase(ticket: SupportCase): void {
    const context = { order: this.order(), request: this.trasnferRequest(), user: this.client() };
    this.panels.view(ticket, context, (changed) => this.change(changed));
  }

  /**
   * Lays the changed fields over the row with the same id and keeps its other fields and its
   * place. An id that isn't listed changes nothing, and without a loaded list the value stays
   * undefined.
   */
  private change(changed: ChangedCase): void {
    this.previousCases.update((items) =>
      items?.map((ticket) => (ticket.id === changed.id ? { ...ticket, ...changed } : ticket)),
    );
  }
}
