import { DestroyRef, Directive, ElementRef, afterNextRender, inject, output } from '@angular/core';

/** Placed after the last row of a growing list. Emits when it scrolls into view. */
@Directive({ selector: '[appAtEnd]' })
export class AtEndDirective {
  readonly appAtEnd = output<void>();

  constructor() {
    const place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const leaving = inject(DestroyRef);
    afterNextRender(() => {
      const watch = new IntersectionObserver(([{ isIntersecting }]) => isIntersecting && this.appAtEnd.emit());
      watch.observe(place);
      leaving.onDestroy(() => watch.disconnect());
    });
  }
}
