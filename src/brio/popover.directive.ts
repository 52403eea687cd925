/*
 * Opens the given template as a CDK dialog that is attached to the button instead of centred on
 * the page. A click on the host calls `open`, which keeps the dialog's reference in `card` so that
 * `close` can end it from outside. The backdrop is transparent but still there: a click on it
 * closes the card, as does Escape, by the dialog's defaults.
 */
import { Dialog, type DialogRef } from '@angular/cdk/dialog';
import { createFlexibleConnectedPositionStrategy, createRepositionScrollStrategy } from '@angular/cdk/overlay';
import { Directive, ElementRef, Injector, TemplateRef, inject, input } from '@angular/core';

/** Makes a button open a small card beside it, such as an explanation, a menu or a few fields. */
@Directive({
  selector: 'button[brPopover]',
  host: { 'aria-haspopup': 'dialog', '(click)': 'open()' },
})
export class BrioPopoverDirective {
  readonly brPopover = input.required<TemplateRef<unknown>>();

  private readonly dialog = inject(Dialog);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * Undefined until the first click, which is why `close` does nothing before then.
   */
  private card?: DialogRef;

  close(): void {
    this.card?.close();
  }

  protected open(): void {
    // The name is read at each click, so it follows a changed label. For a button from 100 to 132
    // pixels down the window, the card starts at 136; if it doesn't fit there, it ends at 96,
    // above the button. If neither fits, it is pushed into view, with 8 pixels to the edge.
    this.card = this.dialog.open(this.brPopover(), {
      ariaLabel: this.element.ariaLabel || this.element.textContent.trim(),
      backdropClass: 'cdk-overlay-transparent-backdrop',
      panelClass: 'popover',
      positionStrategy: createFlexibleConnectedPositionStrategy(this.injector, this.element)
        .withPositions([
          { originX: 'start', originY: 'bottom', overlayX: 'start', overlayY: 'top', offsetY: 4 },
          { originX: 'start', originY: 'top', overlayX: 'start', overlayY: 'bottom', offsetY: -4 },
        ])
        .withPush()
        .withViewportMargin(8),
      scrollStrategy: createRepositionScrollStrategy(this.injector),
    });
  }
}
