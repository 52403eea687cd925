/*
 * Shows one value as a tree in a panel with a heading. `null` and `undefined`, which includes an
 * `object` that was not passed, give the empty state, but 0, `false` and `{}` still go to the
 * tree.
 */
import { Component, input } from '@angular/core';

import { BrioPanelComponent } from '@brio/panel.component';
import { BrioStateComponent } from '@brio/state.component';
import { ObjectTreeComponent } from './object-tree.component';

/** Shows data from the back end as it is. */
@Component({
  selector: 'app-object-tree-view',
  imports: [BrioPanelComponent, BrioStateComponent, ObjectTreeComponent],
  template: `
    <br-panel [heading]="heading()">
      @if (object() === null || object() === undefined) {
        <br-state icon="fact_check" heading="No data available" />
      } @else {
        <app-object-tree [value]="object()" />
      }
    </br-panel>
  `,
})
export class ObjectTreeViewComponent {
  readonly heading = input.required<string>();
  readonly object = input<unknown>();
}
