import { DestroyRef, Directive, ElementRef, afterNextRender, inject } from '@angular/core';

/** Is a stop for the keyboard while it has something to scroll, and none while it has not. */
@Directive({ selector: '[brScrollable]' })
export class BrioScrollableDirective {
  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const sizes = new ResizeObserver(() => {
        const isLong = host.scrollHeight > host.clientHeight + 1 || host.scrollWidth > host.clientWidth + 1;
        if (isLong) host.tabIndex = 0;
        else if (host !== document.activeElement) host.removeAttribute('tabindex');
      });
      const watch = () => [host, ...host.children].forEach((element) => sizes.observe(element));
      const content = new MutationObserver(watch);
      content.observe(host, { childList: true });
      watch();
      destroyRef.onDestroy(() => {
        sizes.disconnect();
        content.disconnect();
      });
    });
  }
}
