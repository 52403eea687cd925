import { Component, booleanAttribute, computed, input } from '@angular/core';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';

/** What the transaction monitoring has found; `state` is "accepted" for transactions that have passed. */
export type MonitoringReport = { state?: string } & Record<string, unknown>;

const enumFormatter = new EnumFormatterPipe();
/** Turns "riskScore" and "risk_score" into "Risk Score", and "checkedAt" into "Checked". */
const labelOf = (key: string) => enumFormatter.transform(key.replace(/([a-z])([A-Z])/g, '$1_$2').replace(/_at$/i, ''));
const timeFormatter = new FormatTimePipe();
/** Formats timestamps as in the rest of the application. */
const valueText = (value: unknown) =>
  /^\d{4}-\d\d-\d\dT/.test(`${value}`) ? timeFormatter.transform(`${value}`, 'day') : `${value}`;
const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value);

/** A monitoring report: its state, then the reason, then everything else that was found, line by line. */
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
        <span class="br-badge" [class]="badgeClass()">{{ state }}</span>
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
  /** `null` if there is no report, `undefined` while that is unknown. */
  readonly data = input<MonitoringReport | null>();
  /** Adds a heading, for places where nothing else is beside the report. */
  readonly asSection = input(false, { transform: booleanAttribute });

  protected readonly badgeClass = computed(() => {
    const state = this.data()?.state;
    return `br-badge-${state === 'accepted' ? 'success' : state === 'rejected' ? 'error' : 'warning'}`;
  });
  protected readonly state = computed(() => this.data()?.state && enumFormatter.transform(this.data()!.state));
  protected readonly reason = computed(() => {
    const reason = this.data()?.['reason'];
    return typeof reason === 'string' ? reason : '';
  });
  protected readonly rows = computed(() =>
    Object.entries(this.data() ?? {})
      .filter(([key, value]) => !['state', 'reason'].includes(key) && isPlain(value))
      .map(([key, value]) => ({ key: labelOf(key), value: valueText(value) })),
  );
}
