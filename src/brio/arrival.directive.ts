import { Directive, ElementRef, afterNextRender, inject } from '@angular/core';

import { onceUncovered, takeFocus } from './step-focus';

/** Has come in place of the button that asked for it, and takes the focus: how something ended, or a new part. */
@Directive({ selector: '[brArrival]' })
export class BrioArrivalDirective {
  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // A stepper that has moved on goes first.
    const arrive = () => takeFocus(host.querySelector<HTMLElement>('[data-heading]') ?? host);
    afterNextRender(() => setTimeout(() => onceUncovered(host, arrive), 60));
  }
}
