import { Component, effect, inject, input, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';

import { AuditLogService } from '@app/admin/audit/audit-log.service';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { MomentComponent } from '@app/core/format/moment.component';
import { parseJson } from '@app/core/helpers/parse.json';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import type { UserRecord } from '@app/core/session/user.record';
import type { AuditLog } from '@app/domain/audit/audit';
import { CSVUtils } from '@app/domain/exports/csv.utils';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCardComponent } from '@brio/card.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { CompanyUnderReview } from '../company.under.review';
import { objectTree } from '../widgets/object.tree';

/** What was recorded with an entry: each value under its name, "companyName" as "company Name". */
export function metaDataFormatter(metadata?: string | null): { name: string; value: unknown }[] {
  const values = parseJson(metadata ?? '');
  if (!values || typeof values !== 'object') return [];
  return Object.entries(values).map(([name, value]) => ({ name: spaced(name), value }));
}

const spaced = (name: string) => name.replace(/([a-z])(?=[A-Z])/g, '$1 ');
const words = new EnumFormatterPipe();

/** A recorded value in words; a record within it tells its own values. */
function inWords(name: string, value: unknown): string[] {
  if (Array.isArray(value)) return value.flatMap((one) => inWords(name, one));
  if (value && typeof value === 'object')
    return Object.entries(value).flatMap(([inner, one]) => inWords(spaced(inner), one));
  if (typeof value === 'boolean') return [`${name}: ${value ? 'yes' : 'no'}`];
  const text = `${value ?? '-'}`;
  return [`${name}: ${/^[A-Z]+(_[A-Z]+)*$/.test(text) && text.length > 3 ? words.transform(text) : text}`];
}

/** What has happened in a company's onboarding. */
@Component({
  selector: 'app-audit-log',
  imports: [
    BrioButtonComponent,
    BrioCardComponent,
    BrioColumnDirective,
    BrioStateComponent,
    BrioTableComponent,
    ListPagesComponent,
    MomentComponent,
  ],
  providers: [AuditLogService],
  host: { class: 'block' },
  template: `
    @let rows = auditLogs();
    <br-card heading="Audit log">
      @if (rows.length) {
        <br-button
          cardTools
          size="sm"
          variant="quiet"
          icon="download"
          label="Export page"
          (onClick)="downloadCSVLogs()"
        />
      }
      <br-table
        label="Audit log"
        [rows]="logs.loading() && !rows.length ? null : rows"
        [loading]="logs.loading()"
        [failed]="logs.failure()"
        [opens]="hasDetails"
        [expected]="5"
        (retry)="logs.refresh()"
        (opened)="showDetailsModal($event)"
      >
        <ng-template brColumn="Action" phone="title" [of]="rows" let-row>
          <b>{{ row.subType || 'Change' }}</b>
        </ng-template>
        <ng-template brColumn="Recorded" phone="note" [of]="rows" let-row>
          <span class="block max-w-100 truncate">{{ recorded(row) }}</span>
        </ng-template>
        <ng-template brColumn="When" phone="end" [of]="rows" let-row
          ><app-moment inLine [at]="row.createdAt"
        /></ng-template>
        <br-state whenEmpty icon="fact_check" heading="Nothing yet" text="What operators decide here is recorded." />
      </br-table>
      <app-list-pages class="mt-4" label="the audit log" [smallest]="5" [list]="logs" />
    </br-card>
  `,
})
export class AuditLogComponent {
  readonly user = input.required<UserRecord>();

  protected readonly logs = inject(AuditLogService);
  private readonly review = inject(CompanyUnderReview);
  private readonly csv = CSVUtils;
  private readonly showObjectTreeModal = objectTree();
  protected readonly auditLogs = toSignal(this.logs.auditLogOutputStream$, { requireSync: true });
  protected readonly hasDetails = ({ metadata }: AuditLog) => !!metadata && !!parseJson(metadata);

  constructor() {
    this.logs.setType('Onboarding');
    effect(() => {
      const reference = this.user().company?.reference ?? '';
      // Without one, the log of every company would stand here.
      untracked(() => {
        this.logs.setReference(reference);
        if (reference) this.logs.setPage(1);
      });
    });
    // Decisions on this page are recorded, too.
    let shown = this.review.record();
    effect(() => {
      const record = this.review.record();
      if (record !== shown && record?.companyId === shown?.companyId) untracked(() => void this.logs.refresh());
      shown = record;
    });
  }

  protected recorded({ metadata }: AuditLog): string {
    return metaDataFormatter(metadata)
      .flatMap(({ name, value }) => inWords(name, value))
      .join(', ');
  }

  showDetailsModal({ subType, metadata }: AuditLog): void {
    this.showObjectTreeModal('Audit Log Details', { logDetail: { type: subType, data: parseJson(metadata ?? '') } });
  }

  /** The entries on screen. */
  downloadCSVLogs(): void {
    this.csv.downloadAuditLogsAsCSV(this.auditLogs(), `Audit-Logs-${new Date().getMilliseconds()}.csv`);
  }
}
