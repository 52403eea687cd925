import { DestroyRef, Directive, ElementRef, afterNextRender, inject, output } from '@angular/core';

/**
 * Tells when its element comes into view: at the end of a list, to load more. It tells once, so each page has one of its
 * own: `@for (count of [rows().length]; track count) { <div (brReached)="load()"></div> }`.
 */
@Directive({ selector: '[brReached]', host: { class: 'block h-px' } })
export class BrioReachedDirective {
  readonly brReached = output<void>();

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      const observer = new IntersectionObserver((entries) => {
        if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
        observer.disconnect();
        this.brReached.emit();
      });
      observer.observe(host);
      destroyed.onDestroy(() => observer.disconnect());
    });
  }
}
