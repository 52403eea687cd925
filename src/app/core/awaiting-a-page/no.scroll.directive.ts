import { Directive } from '@angular/core';

/** Stops the mouse wheel from scrolling the page or changing a number while the pointer is over the element. */
@Directive({ selector: '[brNoScroll]', host: { '(wheel)': '$event.preventDefault()' } })
export class NoScrollDirective {}
