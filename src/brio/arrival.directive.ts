import { Directive, ElementRef, afterNextRender, inject } from '@angular/core';

import { takeFocus, whenUncovered } from './step-focus';

/** Moves the focus to a result or section that appears in place of the clicked button. */
@Directive({ selector: '[brArrival]' })
export class BrioArrivalDirective {
  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The delay lets a stepper that has just moved on set its focus first.
    const focus = () => takeFocus(host.querySelector<HTMLElement>('[data-heading]') ?? host);
    afterNextRender(() => setTimeout(() => whenUncovered(host, focus), 60));
  }
}
