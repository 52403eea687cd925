import { Directive, ElementRef, afterNextRender, inject } from '@angular/core';

import { onceUncovered, takeFocus } from './step-focus';

/** Tells how something ended, and takes the focus as it comes, since the button that began it has gone. */
@Directive({ selector: '[brArrival]' })
export class BrioArrivalDirective {
  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // A stepper that has moved on goes first.
    const arrive = () => takeFocus(host.querySelector<HTMLElement>('[data-heading]') ?? host);
    afterNextRender(() => setTimeout(() => onceUncovered(host, arrive), 60));
  }
}
