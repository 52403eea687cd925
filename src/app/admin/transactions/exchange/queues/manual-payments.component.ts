import {
  Component,
  ElementRef,
  Injector,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { add, amountText } from '@app/core/format/amount';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/has.left';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { OrderService } from '@app/domain/orders/order.service';
import { cautionOf } from '@app/domain/payments/payment.stops';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { PayoutTableComponent } from './payout-table.component';
import { payoutActions } from './payout.actions';
import { PayoutQueue } from './payout.queue';
import { QueuedPayouts } from './payout.stop';

const counted = (count: number) => (count === 1 ? '1 payout' : `${count} payouts`);
const listed = (texts: Iterable<string>) => new Intl.ListFormat('en-GB').format(texts);
/** How many payouts are checked or approved in parallel. */
const HANDS = 6;

/** What was found out about one of the selected payouts. */
interface Judged {
  payout: PaymentApproval;
  isFraud: boolean;
  stop?: string;
  caution?: string;
}

/** Payouts that operators approve and then make by hand. */
@Component({
  selector: 'app-manual-payments',
  imports: [BrioBannerComponent, BrioButtonComponent, PayoutTableComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @if (refused().length) {
      <br-banner class="mx-gutter mt-3" kind="warning" closable (onClose)="refused.set([])">
        @for (line of refused(); track line) {
          <p>{{ line }}</p>
        }
      </br-banner>
    }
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
  /** The payout to find, and when it was queued. */
  readonly reference = input<string>();
  readonly queued = input<string>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly isLeft = watchPageLeave();
  private readonly orders = inject(OrderService);
  private readonly payouts = inject(QueuedPayouts);
  /** One for each parallel approval, as each handles one payout at a time. */
  private readonly hands = Array.from({ length: HANDS }, () => payoutActions());
  protected readonly looking = oneAtATime();
  private readonly mayWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeManualPayments);

  protected readonly list = new PayoutQueue('manual');
  /** Cleared by each response, as the selected payouts may have changed. */
  protected readonly selected = linkedSignal<unknown, readonly PaymentApproval[]>({
    source: computed(() => this.list.rows()),
    computation: () => [],
  });
  protected readonly maySelect = computed(() => this.mayWrite && this.list.params().filter === 'pending');
  protected readonly counted = counted;
  /** Why some of the selected payouts were not approved. Shown until the operator closes it or approves others. */
  protected readonly refused = signal<readonly string[]>([]);

  constructor() {
    effect(() => {
      const [reference, queued] = [this.reference(), this.queued()];
      untracked(() => void this.list.begin(reference, queued));
    });
  }

  selectedApproval(approval: PaymentApproval): void {
    const place = [...(this.list.rows() ?? [])].indexOf(approval);
    this.panels.open(() => lazy(import('./approval.component')).then((m) => m.ApprovalComponent), {
      inputs: { approval },
      outputs: { onChanged: () => void this.list.load().then(() => this.goOn(place)) },
    });
  }

  /** Focuses the row that has taken the payout's place, so that payouts can be approved one after another by keyboard. */
  private goOn(place: number): void {
    const focus = () => {
      if (document.querySelector('cdk-dialog-container')) return;
      const rows = [...this.host.querySelectorAll<HTMLElement>('[data-open]')];
      (rows[place] ?? rows.at(-1))?.focus({ preventScroll: true });
    };
    afterNextRender(focus, { injector: this.injector });
  }

  /** Asks about exactly the selected rows. Payouts that can't be approved now are named, and stay in the queue. */
  multipleSelection(): Promise<void> {
    const [chosen, rows] = [this.selected(), this.list.rows()];
    return this.looking.run(async () => {
      const judged = await sideBySide(chosen, (payout) => this.judge(payout));
      if (this.isLeft()) return;
      const [ready, left] = [judged.filter(({ stop }) => !stop), stopsAmong(judged)];
      if (!ready.length) return this.toaster.warning(left.join(' '));
      this.ask(ready, ready.length > 1 && ready.length === rows?.length, left);
    });
  }

  /** As in the panel of a single payout, a failed check doesn't block anything: the back end checks again. */
  private async judge(payout: PaymentApproval): Promise<Judged> {
    const [isFraud, judged] = await Promise.all([
      firstValueFrom(this.orders.getFraudOrderById(payout.reference)).then(
        ({ fraudOrder }) => !!fraudOrder,
        () => false,
      ),
      this.payouts.judge(payout).catch(() => undefined),
    ]);
    return { payout, isFraud, ...judged };
  }

  private ask(ready: readonly Judged[], isAll: boolean, left: readonly string[]): void {
    const [chosen, named] = [ready.map(({ payout }) => payout), counted(ready.length)];
    const frauds = ready.filter(({ isFraud }) => isFraud).map(({ payout }) => payout.reference);
    const cautions = new Set(chosen.map(({ userRecord }) => cautionOf(userRecord?.company)).filter(Boolean));
    if (frauds.length) cautions.add(`Marked as fraud: ${listed(frauds)}.`);
    for (const { payout, caution } of ready) if (caution) cautions.add(`${payout.reference}: ${caution}`);
    this.panels.openDialog(
      () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent),
      {
        inputs: {
          heading: isAll ? `Approve all ${named} on this page?` : `Approve ${named}?`,
          text: [`${sumsOf(chosen)} can then be paid by hand.`, ...cautions, ...left].join(' '),
          verb: `Approve ${named}`,
          cancelLabel: 'Keep waiting',
          action: () => this.approveAll(chosen),
        },
      },
    );
  }

  /** If one payout is refused, the others are still approved. */
  private async approveAll(chosen: readonly PaymentApproval[]): Promise<void> {
    const refusals: { reference: string; reason: string }[] = [];
    this.refused.set([]);
    await sideBySide(chosen, async (payout, hand) => {
      try {
        await this.hands[hand].approve(payout);
      } catch (failure) {
        refusals.push({ reference: payout.reference, reason: messageOf(failure) });
      }
    });
    const done = chosen.length - refusals.length;
    const told = [...Map.groupBy(refusals, ({ reason }) => reason)].map(
      ([reason, those]) => `${listed(those.map(({ reference }) => reference))}: ${reason}`,
    );
    // If the operator has left, notices report the results.
    if (done && !this.isLeft()) this.toaster.success(`${counted(done)} approved`);
    if (!this.isLeft()) this.refused.set(told);
    else if (told.length) this.toaster.warning(told.join(' '));
    void this.list.load();
  }
}

/** Processes several items in parallel. Each `hand` takes the next item when it is done. */
async function sideBySide<T, R>(all: readonly T[], act: (one: T, hand: number) => Promise<R>): Promise<R[]> {
  const results: R[] = [];
  const waiting = all.entries();
  const work = async (hand: number) => {
    for (const [place, one] of waiting) results[place] = await act(one, hand);
  };
  await Promise.all(Array.from({ length: HANDS }, (_, hand) => work(hand)));
  return results;
}

/** For example "EN-73308 and EN-73311 stay in the queue: this payment is disputed." */
function stopsAmong(judged: readonly Judged[]): string[] {
  const stopped = Map.groupBy(
    judged.filter(({ stop }) => stop),
    ({ stop }) => stop!,
  );
  return [...stopped].map(([stop, those]) => {
    const references = listed(those.map(({ payout }) => payout.reference));
    return `${references} ${those.length > 1 ? 'stay' : 'stays'} in the queue: ${stop[0].toLowerCase()}${stop.slice(1)}`;
  });
}

/** For example "48,089.72 EUR and 5,310.20 GBP". */
export function sumsOf(payouts: readonly Pick<PaymentApproval, 'amount' | 'currency'>[]): string {
  const sums = new Map<string, number>();
  for (const { amount, currency } of payouts) {
    const code = currency?.currencyName ?? '';
    sums.set(code, add(sums.get(code) ?? 0, amount));
  }
  return listed([...sums].map(([code, sum]) => amountText(sum, code)));
}
