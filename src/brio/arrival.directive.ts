import { Directive, ElementRef, afterNextRender, inject } from '@angular/core';

import { onceUncovered, takeFocus } from './step-focus';

/** For a result or a new part that appears in place of the pressed button: it takes the focus. */
@Directive({ selector: '[brArrival]' })
export class BrioArrivalDirective {
  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // A stepper that has moved on goes first.
    const arrive = () => takeFocus(host.querySelector<HTMLElement>('[data-heading]') ?? host);
    afterNextRender(() => setTimeout(() => onceUncovered(host, arrive), 60));
  }
}
