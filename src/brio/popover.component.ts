import { Component, input } from '@angular/core';

import { BrioButtonDirective } from './button.directive';
import { BrioIconComponent } from './icon.component';
import { BrioPopoverDirective } from './popover.directive';
import { BrioTooltipDirective } from './tooltip.directive';

/** A small help button that explains something beside it; `label` names it, such as "About the rate". */
@Component({
  selector: 'br-popover',
  imports: [BrioButtonDirective, BrioIconComponent, BrioPopoverDirective, BrioTooltipDirective],
  host: { class: 'inline-flex align-middle' },
  template: `
    <button type="button" brButton variant="icon" size="sm" [brTooltip]="label()" [brPopover]="content">
      <br-icon name="help" />
    </button>
    <ng-template #content><ng-content /></ng-template>
  `,
})
export class BrioPopoverComponent {
  readonly label = input.required<string>();
}
