/*
 * Loads the first cases about a reference to show their total, and reloads them after a panel may
 * have changed them. `ticketList` is the only state: the count, the error text and the choice of
 * buttons derive from it. The loaded page is also handed to the inbox panel, so that it opens with
 * content.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { from } from 'rxjs';

import { messageOf } from '@app/core/requests/failure';
import { getAuthData } from '@app/core/session/auth.state';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { BrioButtonComponent } from '@brio/button.component';
import { CasePanels } from './case.panels';

/** Shows how many cases there are about a reference, and opens them. */
@Component({
  selector: 'app-case-info-card',
  imports: [BrioButtonComponent],
  host: { class: 'flex flex-wrap items-center gap-x-3 gap-y-2 rounded-lg border border-line bg-raised py-3 pr-3 pl-4' },
  template: `
    <div class="mr-auto">
      <p class="font-bold">Cases</p>
      @if (ticketList.error(); as failure) {
        <p role="alert" class="text-sm text-error">{{ messageOf(failure) }}</p>
      } @else {
        <p class="text-sm text-ink-soft" aria-live="polite">{{ countText() }}</p>
      }
    </div>
    @if (ticketList.error()) {
      <br-button size="sm" variant="secondary" icon="refresh" label="Try again" (onClick)="ticketList.reload()" />
    } @else if (totalTickets()) {
      <br-button
        size="sm"
        variant="secondary"
        label="Open cases"
        [busy]="ticketList.isLoading()"
        (onClick)="viewAllCase()"
      />
    }
    <br-button size="sm" variant="quiet" icon="add" label="Raise a case" (onClick)="createCase()" />
  `,
})
export class CaseInfoCardComponent {
  /** Reference of an order, a payment or a client. */
  readonly againstId = input.required<string>();

  private readonly cases = inject(CaseManagementService);
  private readonly panels = inject(CasePanels);
  private readonly auth = inject(Store).selectSignal(getAuthData);
  protected readonly messageOf = messageOf;
  protected readonly ticketList = rxResource({
    // An empty reference becomes `undefined`, which keeps the resource idle, so no request is sent
    // for it. A new reference starts a new request.
    params: () => this.againstId() || undefined,
    stream: ({ params: againstId }) => {
      // Read in the stream and not in `params`, so a change of role alone doesn't reload the list.
      const team = this.auth().roleName;
      return from(this.cases.getCasesForClientAndAdmins({ againstId, team, limit: 10, skip: 0, isClient: false }));
    },
  });
  /** `undefined` until loaded. */
  protected readonly totalTickets = computed(() =>
    this.ticketList.hasValue() ? this.ticketList.value().totalCount : undefined,
  );
  protected readonly countText = computed(() => {
    const total = this.totalTickets();
    // Zero has to be told apart from `undefined`: 0 gives "None about EN-1", `undefined` gives
    // "Loading".
    if (total === undefined) return 'Loading';
    return total ? `${total} about ${this.againstId()}` : `None about ${this.againstId()}`;
  });

  protected viewAllCase(): void {
    // `value()` throws if the resource has failed, so `hasValue()` is checked first. During a
    // reload the old page is still there, but it's about to be replaced and isn't opened.
    if (this.ticketList.isLoading() || !this.ticketList.hasValue()) return;
    const { items, totalCount } = this.ticketList.value();
    // The panel gets its own array with the full count beside it, as the page holds 10 cases at
    // most.
    this.panels.inbox(this.againstId(), [...items], totalCount).closed.subscribe(() => this.ticketList.reload());
  }

  protected createCase(): void {
    // The panel closes with `true` only after a case was raised. Cancelling gives no result and
    // causes no reload.
    this.panels.create(this.againstId()).closed.subscribe((isRaised) => isRaised && this.ticketList.reload());
  }
}
