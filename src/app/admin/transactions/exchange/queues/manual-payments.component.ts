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
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { OrderService } from '@app/domain/orders/order.service';
import { releaseWarning } from '@app/domain/payments/payment.stops';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { PayoutTableComponent } from './payout-table.component';
import { payoutActions } from './payout.actions';
import { PayoutQueue } from './payout.queue';
import { QueuedPayouts } from './queued.payouts';

const payoutsText = (count: number) => (count === 1 ? '1 payout' : `${count} payouts`);
const joinTexts = (texts: Iterable<string>) => new Intl.ListFormat('en-GB').format(texts);
/** How many payouts are checked or approved in parallel. */
const PARALLEL_TASKS = 6;

/** What was found out about one of the selected payouts. */
interface CheckedPayout {
  payout: PaymentApproval;
  isFraud: boolean;
  queueObstacle?: string;
  warning?: string;
}

/** Payouts that operators approve and then make by hand. */
@Component({
  selector: 'app-manual-payments',
  imports: [BrioBannerComponent, BrioButtonComponent, PayoutTableComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @if (refusalTexts().length) {
      <br-banner class="mx-gutter mt-3" kind="warning" closable (onClose)="refusalTexts.set([])">
        @for (text of refusalTexts(); track text) {
          <p>{{ text }}</p>
        }
      </br-banner>
    }
    <app-payout-table
      explanation="Payouts that operators have queued to be made by hand wait here for a second look."
      [queue]="list"
      [selectable]="canSelect()"
      [(selected)]="selected"
      (opened)="selectedApproval($event)"
    >
      <br-button
        chosenActions
        size="sm"
        variant="quiet"
        icon="check"
        [label]="'Approve ' + payoutsText(selected().length)"
        [busy]="action.busy()"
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
  private readonly hasLeftPage = watchPageLeave();
  private readonly orders = inject(OrderService);
  private readonly payouts = inject(QueuedPayouts);
  /** One for each parallel approval, as each handles one payout at a time. */
  private readonly approvers = Array.from({ length: PARALLEL_TASKS }, () => payoutActions());
  protected readonly action = oneAtATime();
  private readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeManualPayments);

  protected readonly list = new PayoutQueue('manual');
  /** Cleared by each response, as the selected payouts may have changed. */
  protected readonly selected = linkedSignal<unknown, readonly PaymentApproval[]>({
    source: computed(() => this.list.rows()),
    computation: () => [],
  });
  protected readonly canSelect = computed(() => this.canWrite && this.list.params().filter === 'pending');
  protected readonly payoutsText = payoutsText;
  /** Why some of the selected payouts were not approved. Shown until the operator closes it or approves others. */
  protected readonly refusalTexts = signal<readonly string[]>([]);

  constructor() {
    effect(() => {
      const [reference, queued] = [this.reference(), this.queued()];
      untracked(() => void this.list.begin(reference, queued));
    });
  }

  selectedApproval(approval: PaymentApproval): void {
    const index = [...(this.list.rows() ?? [])].indexOf(approval);
    this.panels.open(() => lazy(import('./approval.component')).then((m) => m.ApprovalComponent), {
      inputs: { approval },
      outputs: { onChanged: () => void this.list.load().then(() => this.focusNextRow(index)) },
    });
  }

  /** Focuses the row that has taken the payout's place, so that payouts can be approved one after another by keyboard. */
  private focusNextRow(index: number): void {
    const focus = () => {
      if (document.querySelector('cdk-dialog-container')) return;
      const rows = [...this.host.querySelectorAll<HTMLElement>('[data-open]')];
      (rows[index] ?? rows.at(-1))?.focus({ preventScroll: true });
    };
    afterNextRender(focus, { injector: this.injector });
  }

  /** Asks about exactly the rows that are still selected. Payouts that can't be approved now are named, and stay in the queue. */
  multipleSelection(): Promise<void> {
    const [selected, rows] = [this.selected(), this.list.rows()];
    return this.action.run(async () => {
      const results = await mapInParallel(selected, (payout) => this.check(payout));
      const checked = results.filter(({ payout }) => this.selected().includes(payout));
      if (this.hasLeftPage() || !checked.length) return;
      const [ready, obstacleTexts] = [
        checked.filter(({ queueObstacle }) => !queueObstacle),
        describeObstacles(checked),
      ];
      if (!ready.length) return this.toaster.warning(obstacleTexts.join(' '));
      this.confirm(ready, ready.length > 1 && ready.length === rows?.length, obstacleTexts);
    });
  }

  /** As in the panel of a single payout, a failed check doesn't block anything: the back end checks again. */
  private async check(payout: PaymentApproval): Promise<CheckedPayout> {
    const [isFraud, result] = await Promise.all([
      firstValueFrom(this.orders.getFraudOrderById(payout.reference)).then(
        ({ fraudOrder }) => !!fraudOrder,
        () => false,
      ),
      this.payouts.check(payout).catch(() => undefined),
    ]);
    return { payout, isFraud, ...result };
  }

  private confirm(ready: readonly CheckedPayout[], isAll: boolean, obstacleTexts: readonly string[]): void {
    const [payouts, countText] = [ready.map(({ payout }) => payout), payoutsText(ready.length)];
    const fraudReferences = ready.filter(({ isFraud }) => isFraud).map(({ payout }) => payout.reference);
    const warnings = new Set(payouts.map(({ userRecord }) => releaseWarning(userRecord?.company)).filter(Boolean));
    if (fraudReferences.length) warnings.add(`Marked as fraud: ${joinTexts(fraudReferences)}.`);
    for (const { payout, warning } of ready) if (warning) warnings.add(`${payout.reference}: ${warning}`);
    this.panels.openDialog(
      () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent),
      {
        inputs: {
          heading: isAll ? `Approve all ${countText} on this page?` : `Approve ${countText}?`,
          text: [`${sumsOf(payouts)} can then be paid by hand.`, ...warnings, ...obstacleTexts].join(' '),
          confirmLabel: `Approve ${countText}`,
          cancelLabel: 'Keep waiting',
          action: () => this.approveAll(payouts),
        },
      },
    );
  }

  /** If one payout is refused, the others are still approved. */
  private async approveAll(payouts: readonly PaymentApproval[]): Promise<void> {
    const failures: { reference: string; reason: string }[] = [];
    this.refusalTexts.set([]);
    await mapInParallel(payouts, async (payout, worker) => {
      try {
        await this.approvers[worker].approve(payout);
      } catch (failure) {
        failures.push({ reference: payout.reference, reason: messageOf(failure) });
      }
    });
    const approvedCount = payouts.length - failures.length;
    const texts = [...Map.groupBy(failures, ({ reason }) => reason)].map(
      ([reason, group]) => `${joinTexts(group.map(({ reference }) => reference))}: ${reason}`,
    );
    // If the operator has left, notices report the results.
    if (approvedCount && !this.hasLeftPage()) this.toaster.success(`${payoutsText(approvedCount)} approved`);
    if (!this.hasLeftPage()) this.refusalTexts.set(texts);
    else if (texts.length) this.toaster.warning(texts.join(' '));
    void this.list.load();
  }
}

/** Processes several items in parallel. Each `worker` takes the next item when it is done. */
async function mapInParallel<T, R>(items: readonly T[], run: (item: T, worker: number) => Promise<R>): Promise<R[]> {
  const results: R[] = [];
  const entries = items.entries();
  const runWorker = async (worker: number) => {
    for (const [index, item] of entries) results[index] = await run(item, worker);
  };
  await Promise.all(Array.from({ length: PARALLEL_TASKS }, (_, worker) => runWorker(worker)));
  return results;
}

/** For example "EN-73308 and EN-73311 stay in the queue: this payment is disputed." */
function describeObstacles(checked: readonly CheckedPayout[]): string[] {
  const byObstacle = Map.groupBy(
    checked.filter(({ queueObstacle }) => queueObstacle),
    ({ queueObstacle }) => queueObstacle!,
  );
  return [...byObstacle].map(([obstacle, group]) => {
    const references = joinTexts(group.map(({ payout }) => payout.reference));
    return `${references} ${group.length > 1 ? 'stay' : 'stays'} in the queue: ${obstacle[0].toLowerCase()}${obstacle.slice(1)}`;
  });
}

/** For example "48,089.72 EUR and 5,310.20 GBP". */
export function sumsOf(payouts: readonly Pick<PaymentApproval, 'amount' | 'currency'>[]): string {
  const sums = new Map<string, number>();
  for (const { amount, currency } of payouts) {
    const code = currency?.currencyName ?? '';
    sums.set(code, add(sums.get(code) ?? 0, amount));
  }
  return joinTexts([...sums].map(([code, sum]) => amountText(sum, code)));
}
