import { DestroyRef, Directive, ElementRef, afterNextRender, inject, input, signal } from '@angular/core';

/** Makes an element reachable by keyboard, and names it, only while there is something to scroll. */
@Directive({
  selector: '[brScrollable]',
  host: {
    'data-scrollable': '',
    '[attr.tabindex]': 'isScrollable() ? 0 : null',
    '[attr.role]': "isScrollable() ? 'group' : null",
    '[attr.aria-label]': 'isScrollable() ? brScrollable() : null',
  },
})
export class BrioScrollableDirective {
  readonly brScrollable = input.required<string>();

  protected readonly isScrollable = signal(false);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const resizeObserver = new ResizeObserver(() => {
        const isLong = host.scrollHeight > host.clientHeight + 1 || host.scrollWidth > host.clientWidth + 1;
        if (isLong || host !== document.activeElement) this.isScrollable.set(isLong);
      });
      // An element with `display: contents` has no size of its own, so its children are observed.
      const containers = [host, ...host.querySelectorAll(':scope > .contents')];
      const observeSizes = () =>
        [host, ...containers.flatMap(({ children }) => [...children])].forEach((element) =>
          resizeObserver.observe(element),
        );
      const childObserver = new MutationObserver(observeSizes);
      for (const container of containers) childObserver.observe(container, { childList: true });
      observeSizes();
      destroyRef.onDestroy(() => {
        resizeObserver.disconnect();
        childObserver.disconnect();
      });
    });
  }
}
