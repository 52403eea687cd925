/*
 * Renders labelled values, each with its own copy button, and one more button that copies them all
 * as text. Both kinds of button end in the same call to the clipboard service. Lines with an empty
 * value are left out of the display and of the joined text alike.
 */
import { Component, inject, input } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { ClipboardService } from '../services/clipboard.service';
import { AccountLine, linesToText } from '../utilities/account.details';

/** Details to copy, one by one or all together. */
@Component({
  selector: 'app-detail-lines',
  imports: [BrioButtonComponent, BrioIconButtonComponent],
  host: { class: 'block' },
  template: `
    <dl class="divide-y divide-line">
      @for (line of lines(); track line.label) {
        @if (line.value) {
          <div class="flex min-h-12 items-center gap-3 py-1.5">
            <div class="mr-auto min-w-0">
              <dt class="text-xs text-ink-soft">{{ line.label }}</dt>
              <dd class="font-bold wrap-anywhere">{{ line.value }}</dd>
            </div>
            <br-icon-button size="sm" icon="content_copy" [label]="'Copy ' + line.label" (onClick)="copy(line.value)" />
          </div>
        }
      }
    </dl>
    <br-button class="mt-3" variant="secondary" icon="content_copy" label="Copy all" (onClick)="copy(text())" />
  `,
})
export class DetailLinesComponent {
  /**
   * The template tracks rows by label, so labels should be unique within one list.
   */
  readonly lines = input.required<readonly AccountLine[]>();
  private readonly clipboard = inject(ClipboardService);

  protected text(): string {
    return linesToText(this.lines().filter(({ value }) => value));
  }

  protected copy(text: string): void {
    this.clipboard.copy(text);
  }
}
