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
