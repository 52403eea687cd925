/*
 * Loads one existing case and shows the case widgets with its data, so that they have a real
 * record to work on. The case comes first; its againstId then starts a second request for the
 * order. The template follows the same two steps: without a case only the heading is visible, and
 * without an order the two lists are left out.
 */
import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { from } from 'rxjs';

import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { CaseInfoCardComponent } from '@app/domain/cases/operators/case-info-card.component';
import { ListTicketsComponent } from '@app/domain/cases/operators/list-tickets.component';
import { PreviousCasesComponent } from '@app/domain/cases/operators/previous-cases.component';
import { RaiseServiceRequestCardComponent } from '@app/domain/cases/raise-service-request-card.component';
import type { Order } from '@app/domain/orders/order';

/** The widgets that show the cases about an order, a payment or a client. */
@Component({
  selector: 'sheet-cases',
  imports: [CaseInfoCardComponent, ListTicketsComponent, PreviousCasesComponent, RaiseServiceRequestCardComponent],
  template: `
    <div class="flex min-h-dvh flex-col gap-6 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">Cases about a record</h1>
      @if (firstCase.value(); as ticket) {
        <div class="grid max-w-240 grid-cols-[minmax(0,1fr)] gap-6 md:grid-cols-2">
          <app-case-info-card [againstId]="ticket.againstId" />
          <app-raise-service-request-card [againstReference]="ticket.againstId" />
          @if (order.value(); as order) {
            <section>
              <h2 class="mb-2 font-bold">Earlier cases</h2>
              <app-previous-cases class="rounded-lg border border-line" [order]="order" />
            </section>
            <section>
              <h2 class="mb-2 font-bold">Its own</h2>
              <app-list-tickets
                class="rounded-lg border border-line"
                [order]="order"
                [tickets]="[ticket]"
                [count]="1"
              />
            </section>
          }
        </div>
      }
    </div>
  `,
})
export class CasesSectionComponent {
  /**
   * Serves both requests below: the list of cases, and the record that a case is about.
   */
  private readonly cases = inject(CaseManagementService);
  /**
   * Asks for a single case and takes the first item out of the answer. An empty list gives
   * undefined, which the template treats like a case that is still loading. The promise is wrapped
   * because the stream has to return an observable.
   */
  protected readonly firstCase = rxResource({
    stream: () =>
      from(
        this.cases
          .getCasesForClientAndAdmins({ limit: 1, skip: 0, isClient: false })
          .then(({ items: [ticket] }) => ticket),
      ),
  });
  /**
   * While there is no case, params is undefined and the resource stays idle, so no request goes
   * out without an id. The cast to Order isn't checked at run time.
   */
  protected readonly order = rxResource({
    params: () => this.firstCase.value()?.againstId,
    stream: ({ params }) => from(this.cases.loadLumraData(params).then((response) => response?.entity as Order)),
  });
}
