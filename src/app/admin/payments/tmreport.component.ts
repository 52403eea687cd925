import { Component, booleanAttribute, computed, input } from '@angular/core';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';

/** What the monitoring of transactions has found: `state` is "accepted" for what has passed. */
export type MonitoringReport = { state?: string } & Record<string, unknown>;

const words = new EnumFormatterPipe();
/** "riskScore" and "risk_score" as "Risk Score", "checkedAt" as "Checked". */
const named = (key: string) => words.transform(key.replace(/([a-z])([A-Z])/g, '$1_$2').replace(/_at$/i, ''));
const times = new FormatTimePipe();
/** The moments among them read as everywhere. */
const written = (value: unknown) =>
  /^\d{4}-\d\d-\d\dT/.test(`${value}`) ? times.transform(`${value}`, 'day') : `${value}`;
const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value);

/** Why it was stopped comes first; what else was found follows line by line. */
@Component({
  selector: 'app-tmreport',
  imports: [DetailRowsComponent],
  host: { class: 'block' },
  template: `
    <div class="flex items-center gap-3" [class]="asSection() ? 'min-h-8 border-b border-line' : ''">
      @if (asSection()) {
        <h3 class="text-base font-bold">Monitoring</h3>
      } @else {
        <span class="text-ink-soft">Monitoring</span>
      }
      @if (state(); as state) {
        <span class="br-badge" [class]="look()">{{ state }}</span>
      } @else if (data() === null) {
        <span class="text-ink-soft">No report yet</span>
      }
    </div>
    @if (reason(); as reason) {
      <p class="order-last w-full pt-4 text-lg font-bold">{{ reason }}</p>
    }
    @if (rows().length) {
      <app-detail-rows class="order-last w-full pt-2" [rows]="rows()" />
    }
  `,
})
export class TMReportComponent {
  /** `null` where it has none, and nothing while that is not known. */
  readonly data = input<MonitoringReport | null>();
  /** With a heading of its own, where nothing else stands beside it. */
  readonly asSection = input(false, { transform: booleanAttribute });

  protected readonly look = computed(() => {
    const state = this.data()?.state;
    return `br-badge-${state === 'accepted' ? 'success' : state === 'rejected' ? 'error' : 'warning'}`;
  });
  protected readonly state = computed(() => this.data()?.state && words.transform(this.data()!.state));
  protected readonly reason = computed(() => {
    const reason = this.data()?.['reason'];
    return typeof reason === 'string' ? reason : '';
  });
  protected readonly rows = computed(() =>
    Object.entries(this.data() ?? {})
      .filter(([key, value]) => !['state', 'reason'].includes(key) && isPlain(value))
      .map(([key, value]) => ({ key: named(key), value: written(value) })),
  );
}
