/*
 * Shows the audit records of one reference, optionally narrowed by a subtype. An effect hands both
 * inputs to the component's own AuditLogService, whose stream comes back as the signal that the
 * template renders. The template shows a failure in place of the list; otherwise an empty list
 * gets either a skeleton or a short text, depending on whether a request is running.
 */
import { Component, effect, inject, input, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { AuditLogService } from './audit-log.service';
import { CoreAuditComponent } from './core-audit.component';

/** The audit log of a single reference, such as a client's company. */
@Component({
  selector: 'app-audit-logs',
  imports: [BrioSkeletonComponent, BrioStateComponent, CoreAuditComponent, ListPagesComponent],
  providers: [AuditLogService],
  host: { class: 'block' },
  template: `
    @if (logs.failure(); as text) {
      <br-state kind="failed" heading="The audit log did not load" [text]="text" (action)="logs.refresh()" />
    } @else {
      <app-core-audit inline [records]="records()" />
      @if (!records().length) {
        @if (logs.loading()) {
          <br-skeleton rows="3" />
        } @else {
          <br-state
            icon="fact_check"
            heading="Nothing yet"
            [filtered]="false"
            text="Changes to this record appear here."
          />
        }
      }
      <app-list-pages class="mt-4" label="the audit log" [minPageSize]="5" [list]="logs" />
    }
  `,
})
export class AuditLogsComponent {
  readonly reference = input<string>('');
  readonly subType = input<string>('');

  protected readonly logs = inject(AuditLogService);
  /**
   * With requireSync, toSignal throws if the stream has no value on subscription. In return the
   * signal is never undefined, so the template can read its length in the first render.
   */
  protected readonly records = toSignal(this.logs.auditLogOutputStream$, { requireSync: true });

  constructor() {
    effect(() => {
      // Both filters are set before the page, so that page 1 is asked for with the new reference
      // and not the previous one.
      this.logs.setReference(this.reference() ?? '');
      this.logs.setSubType(this.subType() ?? '');
      // Signals read inside setPage would otherwise become dependencies of this effect, and a
      // change to one of them would send the list back to page 1.
      untracked(() => this.logs.setPage(1));
    });
  }

  /** Called by the host after something has changed. */
  reload(): void {
    void this.logs.refresh();
  }
}
