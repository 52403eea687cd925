import { AccordionGroup } from '@angular/aria/accordion';
import { Component } from '@angular/core';

/** Sections that open and close, one `br-accordion-item` each. With `[multi]="false"`, opening one closes the others. */
@Component({
  selector: 'br-accordion',
  hostDirectives: [{ directive: AccordionGroup, inputs: ['multiExpandable: multi'] }],
  host: { class: 'block divide-y divide-line border-y border-line' },
  template: '<ng-content />',
})
export class BrioAccordionComponent {}
