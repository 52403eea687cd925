import { Component, booleanAttribute, input } from '@angular/core';

import { headingLevel } from './heading-level';

/** A bordered box. `[cardTools]` appear beside its heading; with `flush` the content, such as a table, reaches the edges. */
@Component({
  selector: 'br-card',
  host: { class: 'block rounded-lg border border-line bg-raised' },
  template: `
    @if (heading(); as heading) {
      <div class="flex min-h-11 items-center gap-2 border-b border-line py-1 pr-3 pl-4">
        <div role="heading" class="mr-auto min-w-0 text-base font-bold" [attr.aria-level]="level">{{ heading }}</div>
        <ng-content select="[cardTools]" />
      </div>
    }
    <div [class.p-4]="!flush()"><ng-content /></div>
  `,
})
export class BrioCardComponent {
  readonly heading = input('');
  readonly flush = input(false, { transform: booleanAttribute });

  protected readonly level = headingLevel();
}
