import { DestroyRef, Directive, ElementRef, afterNextRender, inject, input, signal } from '@angular/core';

/** Is a stop for the keyboard, with a name, while it has something to scroll, and none while it has not. */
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
      // An element without a box has no size of its own.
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
