/*
 * Renders pairs of name and value as a definition list, with "-" in place of an empty value.
 */
import { Component, input } from '@angular/core';

/**
 * The name is also the `track` key of the loop, so it has to be unique within one list.
 */
export type CaseFact = readonly [name: string, value: string];

/** A compact list of facts, with any projected content below it. */
@Component({
  selector: 'app-case-facts',
  host: { class: 'block' },
  template: `
    <dl class="mt-2 flex flex-col gap-2">
      @for (fact of facts(); track fact[0]) {
        <div class="flex items-start justify-between gap-4">
          <dt class="whitespace-nowrap text-ink-soft">{{ fact[0] }}</dt>
          <dd class="min-w-0 text-right wrap-anywhere">{{ fact[1] || '-' }}</dd>
        </div>
      }
    </dl>
    <div class="mt-2 flex justify-end empty:hidden"><ng-content /></div>
  `,
})
export class CaseFactsComponent {
  readonly facts = input.required<readonly CaseFact[]>();
}
