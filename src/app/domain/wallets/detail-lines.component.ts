/*
 * Lists labelled details, each with a button to copy it, and one button for all of them. Lines
 * without a value are neither shown nor copied. What is shown goes through `bankText`, while the
 * copied text is the line's `copyText` or its plain value.
 */
import { Component, inject, input } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { bankText } from '@app/core/format/bank.text';
import { ClipboardService } from '@app/core/helpers/clipboard.service';
import { AccountLine, linesToText } from './account.lines';

/** Details that can be copied one by one or all together. */
@Component({
  selector: 'app-detail-lines',
  imports: [BrioButtonComponent, BrioIconButtonComponent],
  host: { class: 'block' },
  template: `
    <dl class="divide-y divide-line">
      @for (line of lines(); track line.label) {
        @if (line.value) {
          <div class="grid min-h-12 grid-cols-[1fr_auto] content-center items-center gap-x-3 py-1.5">
            <dt class="text-xs text-ink-soft">{{ line.label }}</dt>
            <dd class="min-w-0 font-bold wrap-anywhere">{{ bankText(line.label, line.value) }}</dd>
            @if (line.note; as note) {
              <dd class="text-sm text-ink-soft">{{ note }}</dd>
            }
            <dd class="col-start-2 row-span-2 row-start-1 flex">
              <br-icon-button
                size="sm"
                icon="content_copy"
                [label]="'Copy ' + line.label"
                (onClick)="copy(line.copyText ?? line.value)"
              />
            </dd>
          </div>
        }
      }
    </dl>
    <br-button
      class="mt-3"
      variant="secondary"
      icon="content_copy"
      label="Copy all"
      (onClick)="copy(allText() ?? text())"
    />
  `,
})
export class DetailLinesComponent {
  /**
   * The labels must differ from each other, as the template tracks the lines by them.
   */
  readonly lines = input.required<readonly AccountLine[]>();
  /** The text that "Copy all" copies, if it differs from the lines. */
  readonly allText = input<string>();
  /**
   * A template can use only members of its class, so the imported function needs a field.
   */
  protected readonly bankText = bankText;
  private readonly clipboard = inject(ClipboardService);

  /**
   * Takes the value of each line even if it has a `copyText`. A parent that wants something else
   * for "Copy all" sets `allText`, which then replaces this text entirely.
   */
  protected text(): string {
    return linesToText(this.lines().filter(({ value }) => value));
  }

  protected copy(text: string): void {
    this.clipboard.copy(text);
  }
}
