/*
 * Puts the logo, heading, optional lead and projected form in one column that grows to the full
 * width if no `[brandHalf]` content is projected after it.
 */
import { Component, input } from '@angular/core';

import { LogoComponent } from './logo.component';

/** The frame of a page without a session: the form and, beside it, any `[brandHalf]` content. */
@Component({
  selector: 'app-signed-out-page',
  imports: [LogoComponent],
  host: { class: 'flex min-h-dvh bg-raised' },
  template: `
    <div class="flex min-w-0 flex-1 flex-col px-gutter py-8">
      <div class="flex items-center gap-2 text-xl font-black"><app-logo class="size-8" />Lumra</div>
      <div class="m-auto flex w-full max-w-sm flex-col gap-5 py-8">
        <div>
          <h1 class="text-2xl font-black text-balance">{{ heading() }}</h1>
          @if (lead(); as lead) {
            <p class="mt-1 text-ink-soft">{{ lead }}</p>
          }
        </div>
        <ng-content />
      </div>
    </div>
    <ng-content select="[brandHalf]" />
  `,
})
export class SignedOutPageComponent {
  readonly heading = input.required<string>();
  /**
   * An empty lead leaves out its paragraph, so no gap remains under the heading.
   */
  readonly lead = input('');
}
