import { DestroyRef, Directive, ElementRef, afterNextRender, inject, input, signal } from '@angular/core';

/** Makes an element reachable by keyboard, and names it, only while there is something to scroll. */
@Directive({
  selector: '[brScrollable]',
  host: {
    'data-scrollable': '',
    '[attr.tabindex]': 'isStop() ? 0 : null',
    '[attr.role]': "isStop() ? 'group' : null",
    '[attr.aria-label]': 'isStop() ? brScrollable() : null',
  },
})
export class BrioScrollableDirective {
  readonly brScrollable = input.required<string>();

  protected readonly isStop = signal(false);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const sizes = new ResizeObserver(() => {
        const isLong = host.scrollHeight > host.clientHeight + 1 || host.scrollWidth > host.clientWidth + 1;
        if (isLong || host !== document.activeElement) this.isStop.set(isLong);
      });
      // An element with `display: contents` has no size of its own, so its children are observed.
      const holders = [host, ...host.querySelectorAll(':scope > .contents')];
      const watch = () =>
        [host, ...holders.flatMap(({ children }) => [...children])].forEach((one) => sizes.observe(one));
      const content = new MutationObserver(watch);
      for (const holder of holders) content.observe(holder, { childList: true });
      watch();
      destroyRef.onDestroy(() => {
        sizes.disconnect();
        content.disconnect();
      });
    });
  }
}
