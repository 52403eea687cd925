import { Component, booleanAttribute, computed, input } from '@angular/core';

import { ShuftiCheck, ShuftiRecord, shuftiRows } from './shufti.rows';

/** Results of the identity-verification service, one line per title. */
@Component({
  selector: 'app-shufti-data-table',
  host: { class: '@container block' },
  template: `
    <dl class="divide-y divide-line text-control">
      @for (row of formattedData(); track row.title) {
        <div class="grid gap-x-4 gap-y-1 py-2 @xs:grid-cols-[minmax(9.5rem,1fr)_2fr]">
          <dt class="text-ink-soft">{{ row.title }}</dt>
          @for (entry of entriesOf(row.data); track entry.key) {
            <dd class="flex justify-between gap-4 @xs:col-start-2">
              <span class="first-letter:uppercase">{{ entry.key }}</span>
              <span class="max-w-1/2 shrink-0 text-right font-bold wrap-break-word">{{ entry.value }}</span>
            </dd>
          } @empty {
            <dd class="wrap-anywhere">{{ row.data }}</dd>
          }
        </div>
      }
    </dl>
  `,
})
export class ShuftiDataTableComponent {
  readonly shuftiProData = input<ShuftiRecord | null>();
  /** Whether the record is a check of a business. */
  readonly forAML = input(false, { transform: booleanAttribute });
  /** A single check of a person; if omitted, the results of all checks are shown. */
  readonly type = input<ShuftiCheck>();

  protected readonly formattedData = computed(() => shuftiRows(this.shuftiProData(), this.forAML(), this.type()));

  protected entriesOf(data: unknown): { key: string; value: unknown }[] {
    return Array.isArray(data) ? data : [];
  }
}
