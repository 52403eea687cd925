/*
 * Puts projected content in a focus trap and emits `closed` on Escape, on a step through the
 * browser history and on a click beside the menu. It does not hide itself, so the parent has to
 * remove it.
 */
import { A11yModule } from '@angular/cdk/a11y';
import { Component, output } from '@angular/core';

/** The menu on phones, which slides over the page. Going back closes it. */
@Component({
  selector: 'app-menu-drawer',
  imports: [A11yModule],
  host: {
    class: 'fixed inset-0 z-menu flex md:hidden',
    '(keydown.escape)': 'closed.emit()',
    '(window:popstate)': 'closed.emit()',
  },
  template: `
    <div
      class="flex w-72 max-w-[85vw] flex-col overflow-y-auto transition-transform duration-slide starting:-translate-x-full"
      cdkTrapFocus
      cdkTrapFocusAutoCapture
    >
      <ng-content />
    </div>
    <button type="button" class="flex-1 bg-shade" aria-label="Close menu" (click)="closed.emit()"></button>
  `,
})
export class MenuDrawerComponent {
  readonly closed = output();
}
