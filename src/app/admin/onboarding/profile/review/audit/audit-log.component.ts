/*
 * Shows the audit log of one company, with the JSON recorded for each entry turned into a line of
 * text. The company's reference decides which log the service loads, and a changed record of the
 * same company loads it again. For the text, `metaDataFormatter` splits the JSON into named
 * values, `valueTexts` flattens them, and `nameLookup` replaces known IDs with titles or owners'
 * names. A row opens the complete data, and the entries on screen can be exported.
 */
import { Component, effect, inject, input, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';

import { AuditLogService } from '@app/admin/audit/audit-log.service';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { MomentComponent } from '@app/core/format/moment.component';
import { parseJson } from '@app/core/helpers/parse.json';
import { isSameId } from '@app/core/lists/by.id';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import type { UserRecord } from '@app/core/session/user.record';
import type { AuditLog } from '@app/domain/audit/audit';
import { getDocumentsState } from '@app/domain/documents/documents.state';
import { CSVUtils } from '@app/domain/exports/csv.utils';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCardComponent } from '@brio/card.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { now } from '@brio/now';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { breakWord } from '../../client-changes/break.word';
import { CompanyUnderReview } from '../company.under.review';
import { ownerName } from '../ubo-check/owner.name';
import { objectTreeOpener } from '../widgets/object.tree.opener';

/** Returns the data recorded with an entry, with spaced names: "companyName" becomes "company Name". */
export function metaDataFormatter(metadata?: string | null): { name: string; value: unknown }[] {
  // Missing metadata is parsed as an empty text. Plain values such as a number or `null` have no
  // names to list, so they give an empty list.
  const values = parseJson(metadata ?? '');
  if (!values || typeof values !== 'object') return [];
  return Object.entries(values).map(([name, value]) => ({ name: breakWord(name), value }));
}

/**
 * The pipe is called as a plain function outside a template, so one shared instance is enough.
 */
const enumFormatter = new EnumFormatterPipe();

/** Returns the name of something that is recorded by its ID, such as a document. */
type NameLookup = (field: string, value: unknown) => string | undefined;

/** Returns a recorded value as text. A nested record lists its own values. */
function valueTexts(name: string, value: unknown, nameOf: NameLookup): string[] {
  // Each item repeats the name of its list: `documents: ['a', 'b']` gives "documents: a" and
  // "documents: b".
  if (Array.isArray(value)) return value.flatMap((item) => valueTexts(name, item, nameOf));
  // The name of the outer record is dropped. If the lookup knows a value, its name replaces the
  // whole text: `{ typeId: 3 }` becomes "Passport" if that's the title of type 3, and "type Id: 3"
  // otherwise.
  if (value && typeof value === 'object')
    return Object.entries(value).flatMap(
      ([innerName, innerValue]) =>
        nameOf(innerName, innerValue) ?? valueTexts(breakWord(innerName), innerValue, nameOf),
    );
  // Has to come before the general case below, which would write "true" or "false".
  if (typeof value === 'boolean') return [`${name}: ${value ? 'yes' : 'no'}`];
  // Only `null` and `undefined` become "-"; 0 stays "0".
  const text = `${value ?? '-'}`;
  // Formats only what looks like an enum value, which is capital words joined by underscores.
  // "IN_REVIEW" is formatted, while "USD" stays as it is because codes of up to three letters are
  // left alone.
  return [`${name}: ${/^[A-Z]+(_[A-Z]+)*$/.test(text) && text.length > 3 ? enumFormatter.transform(text) : text}`];
}

/** The audit log of a company's onboarding. */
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
        [filtered]="false"
        [loading]="logs.loading()"
        [failed]="logs.failure()"
        [canOpen]="hasDetails"
        [placeholderRows]="5"
        (retry)="logs.refresh()"
        (opened)="showDetailsModal($event)"
      >
        <ng-template brColumn="Action" phone="title" [of]="rows" let-row>
          <b>{{ row.subType || 'Change' }}</b>
        </ng-template>
        <ng-template brColumn="Recorded" phone="note" [of]="rows" let-row>
          <span class="block max-w-100 truncate">{{ recordedText(row) }}</span>
        </ng-template>
        <ng-template brColumn="When" phone="end" [of]="rows" let-row
          ><app-moment inLine [at]="row.createdAt"
        /></ng-template>
        <br-state
          whenEmpty
          icon="fact_check"
          heading="Nothing yet"
          text="Operators’ decisions on this client appear here."
        />
      </br-table>
      <app-list-pages class="mt-4" label="the audit log" [minPageSize]="5" [list]="logs" />
    </br-card>
  `,
})
export class AuditLogComponent {
  readonly user = input.required<UserRecord>();

  /**
   * Provided by this component, so its reference and page aren't shared with other logs.
   */
  protected readonly logs = inject(AuditLogService);
  private readonly review = inject(CompanyUnderReview);
  private readonly documentsState = inject(Store).selectSignal(getDocumentsState);
  private readonly csv = CSVUtils;
  private readonly showObjectTreeModal = objectTreeOpener();
  /**
   * With `requireSync` the stream has to emit as soon as it's subscribed to, or this throws. In
   * return, the signal is never without a value.
   */
  protected readonly auditLogs = toSignal(this.logs.auditLogOutputStream$, { requireSync: true });
  /**
   * An arrow function because the table receives it as an input. Entries without usable metadata
   * can't be opened, as there would be no details to show.
   */
  protected readonly hasDetails = ({ metadata }: AuditLog) => !!metadata && !!parseJson(metadata);

  constructor() {
    // Set before the effects run, so that the first load already has the type.
    this.logs.setType('Onboarding');
    effect(() => {
      const reference = this.user().company?.reference ?? '';
      // Without a reference, the log of every company would be loaded.
      untracked(() => {
        // Set even if it's empty, so the reference of a previous client doesn't remain. It comes
        // before `setPage`, which starts the load.
        this.logs.setReference(reference);
        if (reference) this.logs.setPage(1);
      });
    });
    // Reloads the log after decisions on this page, as they're logged too.
    let shown = this.review.record();
    // The first run finds the same record and does nothing. A decision gives a new record with the
    // same company ID, which reloads the log; a change of company is left to the effect above.
    effect(() => {
      const record = this.review.record();
      if (record !== shown && record?.companyId === shown?.companyId) untracked(() => void this.logs.refresh());
      shown = record;
    });
  }

  protected recordedText({ metadata }: AuditLog): string {
    const texts = metaDataFormatter(metadata).flatMap(({ name, value }) =>
      valueTexts(name, value, this.nameLookup(name)),
    );
    // Different IDs can lead to the same title, so two documents of type "Passport" are mentioned
    // once.
    return [...new Set(texts)].join(', ');
  }

  /**
   * `listName` is the spaced name of the outermost value, as an `id` means something else in each
   * list. The state is read while the template renders, so titles appear once the documents have
   * loaded.
   */
  private nameLookup(listName: string): NameLookup {
    const { documentsV4, documentTypesV4 } = this.documentsState();
    const findById = <T extends { id?: number | string }>(records: readonly T[] | null | undefined, id: unknown) =>
      records?.find((record) => isSameId(record.id, id));
    return (field, id) => {
      if (field === 'typeId') return findById(documentTypesV4, id)?.title;
      // Ignores case and position, since "companyDocuments" arrives here as "company Documents".
      if (field === 'id' && /documents/i.test(listName)) return findById(documentsV4, id)?.title;
      // A `shareholderId` refers to an owner anywhere, an `id` only within "shareholders". For
      // other fields `undefined` makes the caller show the plain value, as it does if no record is
      // found.
      if (field !== 'shareholderId' && (field !== 'id' || listName !== 'shareholders')) return undefined;
      const owner = findById(this.review.record()?.shareholders, id);
      return owner && ownerName(owner);
    };
  }

  /**
   * Shows the data as recorded, with the original names and IDs, unlike the shortened text in the
   * table.
   */
  showDetailsModal({ subType, metadata }: AuditLog): void {
    this.showObjectTreeModal('Audit Log Details', { logDetail: { type: subType, data: parseJson(metadata ?? '') } });
  }

  /** Exports the entries on screen. */
  downloadCSVLogs(): void {
    this.csv.downloadAuditLogsAsCSV(this.auditLogs(), `Audit-Logs-${new Date(now()).getMilliseconds()}.csv`);
  }
}
