/*
 * Shows each row's key and value, with a copy button where the row allows it. A row without a
 * value stays visible with a dash, and has no copy button. The rows are tracked by their position,
 * so two of them may have the same key.
 */
import { Component, inject, input } from '@angular/core';

import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { bankText } from '@app/core/format/bank.text';
import { ClipboardService } from '@app/core/helpers/clipboard.service';

export interface DetailRow {
  /**
   * Also given to `bankText` along with the value, and used in the copy button's label.
   */
  key: string;
  /**
   * Copied exactly as given, even if `bankText` shows it in another form.
   */
  value: string;
  /** Can be copied, as it's often needed elsewhere, such as in a bank's own form. */
  isCopyable?: boolean;
}

/** Details as rows, each with a name and a value. */
@Component({
  selector: 'app-detail-rows',
  imports: [BrioIconButtonComponent],
  host: { class: 'block' },
  template: `
    <dl class="text-control">
      @for (row of rows(); track $index) {
        <div class="flex min-h-[min(2.75rem,var(--spacing-row))] items-center gap-3 border-b border-line last:border-0">
          <dt class="shrink-0 text-ink-soft">{{ row.key }}</dt>
          <dd class="ml-auto flex min-w-0 items-center gap-1 py-1.5 text-right">
            <span class="min-w-0 wrap-anywhere">{{ bankText(row.key, row.value) || '-' }}</span>
            @if (row.isCopyable && row.value) {
              <br-icon-button
                size="sm"
                icon="content_copy"
                class="-my-1.5 -mr-1.5"
                [label]="'Copy ' + row.key"
                (onClick)="clipboard.copy(row.value)"
              />
            }
          </dd>
        </div>
      }
    </dl>
  `,
})
export class DetailRowsComponent {
  readonly rows = input.required<readonly DetailRow[]>();

  protected readonly bankText = bankText;
  /**
   * Protected, not private, because the template calls it directly.
   */
  protected readonly clipboard = inject(ClipboardService);
}
