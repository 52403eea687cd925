/*
 * Lays out a projected form with the outcome of its last submission beside it: the parent builds a
 * `FormResult` with `successResult` or `errorResult` and binds it to `result`.
 */
import { Component, input } from '@angular/core';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { BrioBannerComponent } from '@brio/banner.component';
import { now } from '@brio/now';

export interface FormResult {
  kind: 'success' | 'error';
  text: string;
  /**
   * Taken when the result is built, so rendering the page again doesn't change the time shown.
   */
  at: Date;
}

/** A page with a single form. The last result stays beside it until the next one, longer than its notice. */
@Component({
  selector: 'app-form-page',
  imports: [BrioBannerComponent, FormatTimePipe],
  host: { class: 'flex flex-wrap items-start gap-x-12 gap-y-8' },
  template: `
    <div class="w-100 max-w-full"><ng-content /></div>
    @if (result(); as result) {
      <section aria-label="Result" class="min-w-72 flex-1 text-control">
        <div class="max-w-lg">
          <br-banner [kind]="result.kind" [text]="result.text" />
          <p class="mt-2 text-ink-soft">{{ result.at | formatTime: 'day' }}</p>
        </div>
      </section>
    }
  `,
})
export class FormPageComponent {
  /**
   * While this is null or unset, the whole section is left out. Nothing here clears it, so an old
   * result goes only when the parent passes another value.
   */
  readonly result = input<FormResult | null>();
}

export const successResult = (text: string): FormResult => ({ kind: 'success', text, at: new Date(now()) });
export const errorResult = (text: string): FormResult => ({ kind: 'error', text, at: new Date(now()) });
