import { Directive } from '@angular/core';

/** The mouse wheel neither scrolls the page nor changes a number while the pointer is over the element. */
@Directive({ selector: '[brNoScroll]', host: { '(wheel)': '$event.preventDefault()' } })
export class NoScrollDirective {}
