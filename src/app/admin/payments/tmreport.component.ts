import { Component, computed, input } from '@angular/core';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';

/** What the monitoring of transactions has found: `state` is "accepted" for what has passed. */
export type MonitoringReport = { state?: string } & Record<string, unknown>;

const words = new EnumFormatterPipe();
/** "riskScore" and "risk_score" as "Risk Score". */
const named = (key: string) => words.transform(key.replace(/([a-z])([A-Z])/g, '$1_$2'));
const times = new FormatTimePipe();
/** The moments among them read as everywhere. */
const written = (value: unknown) =>
  /^\d{4}-\d\d-\d\dT/.test(`${value}`) ? times.transform(`${value}`, 'day') : `${value}`;
const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value);

@Component({
  selector: 'app-tmreport',
  imports: [DetailRowsComponent],
  host: { class: 'block' },
  template: `
    <p class="flex items-center gap-3">
      <span class="text-ink-soft">Monitoring</span>
      @if (state(); as state) {
        <span class="br-badge" [class]="isAccepted() ? 'br-badge-success' : 'br-badge-warning'">{{ state }}</span>
      } @else {
        <span class="text-ink-soft">No report yet</span>
      }
    </p>
    @if (rows().length) {
      <app-detail-rows class="order-last w-full" [rows]="rows()" />
    }
  `,
})
export class TMReportComponent {
  readonly data = input<MonitoringReport | null>();

  protected readonly isAccepted = computed(() => this.data()?.state === 'accepted');
  protected readonly state = computed(() => this.data()?.state && words.transform(this.data()!.state));
  protected readonly rows = computed(() =>
    Object.entries(this.data() ?? {})
      .filter(([key, value]) => key !== 'state' && isPlain(value))
      .map(([key, value]) => ({ key: named(key), value: written(value) })),
  );
}
