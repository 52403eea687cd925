import { Component, input } from '@angular/core';

/** A name and its value. */
export type CaseFact = readonly [name: string, value: string];

/** What is known, line by line, in little room. What stands in it ends the last line. */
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
