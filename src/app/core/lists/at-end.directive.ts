import { DestroyRef, Directive, ElementRef, afterNextRender, inject, output } from '@angular/core';

/** Placed after the last row of a growing list. Emits when it scrolls into view. */
@Directive({ selector: '[appAtEnd]' })
export class AtEndDirective {
  readonly appAtEnd = output<void>();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const observer = new IntersectionObserver(([{ isIntersecting }]) => isIntersecting && this.appAtEnd.emit());
      observer.observe(element);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }
}
