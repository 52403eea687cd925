import { Component, computed, input, output } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioStateComponent } from '@brio/state.component';

/** Shown if a search finds nothing in the selected status. Offers the other statuses, for which the search is kept. */
@Component({
  selector: 'app-none-among',
  imports: [BrioButtonComponent, BrioStateComponent],
  template: `
    <br-state
      kind="unmatched"
      [heading]="current() ? 'Nothing among ' + current()!.name : 'No ' + itemsLabel() + ' match'"
      [text]="current() ? 'Try another tab, or fewer filters.' : 'Try other words or fewer filters.'"
      (action)="cleared.emit()"
    >
      @for (status of others(); track status.value) {
        <br-button variant="secondary" [label]="status.name" (onClick)="selected.emit(status.value)" />
      }
    </br-state>
  `,
})
export class NoneAmongComponent {
  /** What is listed, in the plural. */
  readonly itemsLabel = input.required<string>();
  readonly statuses = input.required<readonly { name: string; value: string }[]>();
  /** The selected status. */
  readonly status = input.required<string>();
  readonly selected = output<string>();
  readonly cleared = output<void>();

  /** `undefined` if all statuses are shown. */
  protected readonly current = computed(() =>
    ['', 'all'].includes(this.status()) ? undefined : this.statuses().find(({ value }) => value === this.status()),
  );
  protected readonly others = computed(() =>
    this.current() ? this.statuses().filter((status) => status !== this.current()) : [],
  );
}
