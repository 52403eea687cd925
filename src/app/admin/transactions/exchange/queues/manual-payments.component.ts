import { Component, ElementRef, Injector, afterNextRender, computed, inject, linkedSignal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { add, amountText } from '@app/core/format/amount';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { hasLeft } from '@app/core/pages/has.left';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { OrderService } from '@app/domain/orders/order.service';
import { cautionOf } from '@app/domain/payments/payment.stops';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { PayoutTableComponent } from './payout-table.component';
import { payoutActions } from './payout.actions';
import { PayoutQueue } from './payout.queue';

const counted = (count: number) => (count === 1 ? '1 payout' : `${count} payouts`);

/** Payouts that an operator approves and then makes by hand. */
@Component({
  selector: 'app-manual-payments',
  imports: [BrioButtonComponent, PayoutTableComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <app-payout-table
      explanation="Payouts that operators have queued to be made by hand wait here for a second look."
      [queue]="list"
      [selectable]="maySelect()"
      [(selected)]="selected"
      (opened)="selectedApproval($event)"
    >
      <br-button
        chosenActions
        size="sm"
        variant="quiet"
        icon="check"
        [label]="'Approve ' + counted(selected().length)"
        [busy]="looking.busy()"
        (onClick)="multipleSelection()"
      />
    </app-payout-table>
  `,
})
export class ManualPaymentsComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly isLeft = hasLeft();
  private readonly orders = inject(OrderService);
  private readonly actions = payoutActions();
  protected readonly looking = oneAtATime();
  private readonly mayWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeManualPayments);

  protected readonly list = new PayoutQueue('manual');
  /** Each answer takes the ticks away: what was chosen may have changed. */
  protected readonly selected = linkedSignal<unknown, readonly PaymentApproval[]>({
    source: computed(() => this.list.rows()),
    computation: () => [],
  });
  protected readonly maySelect = computed(() => this.mayWrite && this.list.params().filter === 'pending');
  protected readonly counted = counted;

  constructor() {
    void this.list.load();
  }

  selectedApproval(approval: PaymentApproval): void {
    const place = [...(this.list.rows() ?? [])].indexOf(approval);
    this.panels.open(() => lazy(import('./approval.component')).then((m) => m.ApprovalComponent), {
      inputs: { approval },
      outputs: { onChanged: () => void this.list.load().then(() => this.goOn(place)) },
    });
  }

  /** By keyboard, one payout is approved after the other: the next one stands in its place. */
  private goOn(place: number): void {
    const focus = () => {
      if (document.querySelector('cdk-dialog-container')) return;
      const rows = [...this.host.querySelectorAll<HTMLElement>('[data-open]')];
      (rows[place] ?? rows.at(-1))?.focus({ preventScroll: true });
    };
    afterNextRender(focus, { injector: this.injector });
  }

  /** Asks about exactly the ticked rows. */
  multipleSelection(): Promise<void> {
    const [chosen, rows] = [this.selected(), this.list.rows()];
    return this.looking.run(async () => {
      const frauds = await this.fraudsAmong(chosen);
      if (!this.isLeft()) this.ask(chosen, chosen.length > 1 && chosen.length === rows?.length, frauds);
    });
  }

  private ask(chosen: readonly PaymentApproval[], isAll: boolean, frauds: readonly string[]): void {
    const named = counted(chosen.length);
    const cautions = new Set(chosen.map(({ userRecord }) => cautionOf(userRecord?.company)).filter(Boolean));
    if (frauds.length) cautions.add(`Marked as fraud: ${new Intl.ListFormat('en-GB').format(frauds)}.`);
    this.panels.openDialog(
      () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent),
      {
        inputs: {
          heading: isAll ? `Approve all ${named} on this page?` : `Approve ${named}?`,
          text: [`${sumsOf(chosen)} will go out.`, ...cautions].join(' '),
          verb: `Approve ${named}`,
          wayOut: 'Keep waiting',
          action: () => this.approveAll(chosen),
        },
      },
    );
  }

  /** As in the panel of one payout, a mark that does not load keeps nothing back. */
  private async fraudsAmong(chosen: readonly PaymentApproval[]): Promise<string[]> {
    const isMarked = ({ reference }: PaymentApproval) =>
      firstValueFrom(this.orders.getFraudOrderById(reference)).then(
        ({ fraudOrder }) => !!fraudOrder,
        () => false,
      );
    const marks = await Promise.all(chosen.map(isMarked));
    return chosen.filter((_, place) => marks[place]).map(({ reference }) => reference);
  }

  /** One after the other: a refusal concerns that payout alone. */
  private async approveAll(chosen: readonly PaymentApproval[]): Promise<void> {
    const refusals: string[] = [];
    for (const payout of chosen) {
      try {
        await this.actions.approve(payout);
      } catch (failure) {
        refusals.push(`${payout.reference}: ${messageOf(failure)}`);
      }
    }
    const done = chosen.length - refusals.length;
    // Notices tell those who have left.
    if (done && !this.isLeft()) this.toaster.success(`${counted(done)} approved`);
    if (refusals.length) this.toaster.warning(refusals.join('\n'));
    void this.list.load();
  }
}

/** "48,089.72 EUR and 5,310.20 GBP". */
export function sumsOf(payouts: readonly Pick<PaymentApproval, 'amount' | 'currency'>[]): string {
  const sums = new Map<string, number>();
  for (const { amount, currency } of payouts) {
    const code = currency?.currencyName ?? '';
    sums.set(code, add(sums.get(code) ?? 0, amount));
  }
  return new Intl.ListFormat('en-GB').format([...sums].map(([code, sum]) => amountText(sum, code)));
}
