import { OverlayRef, createFlexibleConnectedPositionStrategy, createOverlayRef } from '@angular/cdk/overlay';
import { ComponentPortal } from '@angular/cdk/portal';
import { Component, Directive, ElementRef, Injector, OnDestroy, inject, input } from '@angular/core';

const delay = 400;

/** Only visual: the button itself has the same text for screen readers. */
@Component({
  selector: 'br-tooltip',
  host: { 'aria-hidden': 'true', class: 'block max-w-64 rounded-md bg-ink px-2.5 py-1.5 text-sm text-raised' },
  template: '{{ text() }}',
})
class BrioTooltipComponent {
  readonly text = input.required<string>();
}

/** Names a button that has only an icon, visually and for screen readers. Explanations go into a popover. */
@Directive({
  selector: '[brTooltip]',
  host: {
    '[attr.aria-label]': 'brTooltip()',
    '(mouseenter)': 'show(delay)',
    '(focus)': 'showOnFocus()',
    '(mouseleave)': 'hideSoon()',
    '(blur)': 'hide()',
    '(click)': 'hide()',
    '(document:keydown.escape)': 'hide()',
  },
})
export class BrioTooltipDirective implements OnDestroy {
  readonly brTooltip = input.required<string>();

  protected readonly delay = delay;
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private overlay?: OverlayRef;
  private timer?: ReturnType<typeof setTimeout>;

  ngOnDestroy(): void {
    this.hide();
  }

  protected showOnFocus(): void {
    if (this.element.matches(':focus-visible')) this.show(0);
  }

  protected show(delay: number): void {
    this.hide();
    this.timer = setTimeout(() => {
      const position = createFlexibleConnectedPositionStrategy(this.injector, this.element)
        .withPositions([
          { originX: 'center', originY: 'bottom', overlayX: 'center', overlayY: 'top', offsetY: 6 },
          { originX: 'center', originY: 'top', overlayX: 'center', overlayY: 'bottom', offsetY: -6 },
        ])
        .withPush()
        .withViewportMargin(8);
      this.overlay = createOverlayRef(this.injector, { positionStrategy: position });
      const tooltip = this.overlay.attach(new ComponentPortal(BrioTooltipComponent));
      tooltip.setInput('text', this.brTooltip());
      tooltip.changeDetectorRef.detectChanges();
      const { overlay } = this;
      const { overlayElement } = overlay;
      // The tooltip has no position until it is rendered, and would flash in the corner.
      overlayElement.style.visibility = 'hidden';
      requestAnimationFrame(() => {
        overlay.updatePosition();
        overlayElement.style.visibility = '';
      });
      overlayElement.addEventListener('mouseenter', () => clearTimeout(this.timer));
      overlayElement.addEventListener('mousemove', (event) => this.coversAnother(event) && this.hide());
      overlayElement.addEventListener('mouseleave', () => this.hideSoon());
    }, delay);
  }

  /** Whether the pointer, while on the tooltip, is above another clickable element. */
  private coversAnother({ clientX, clientY }: MouseEvent): boolean {
    const tooltip = this.overlay?.overlayElement;
    const below = document.elementsFromPoint(clientX, clientY).find((element) => !tooltip?.contains(element));
    const clickable = below?.closest('button, a, input, label, .cursor-pointer');
    return !!clickable && !this.element.contains(clickable);
  }

  /** Waits a moment, as the pointer may be on its way to the tooltip itself. */
  protected hideSoon(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.hide(), 150);
  }

  protected hide(): void {
    clearTimeout(this.timer);
    this.overlay?.dispose();
    this.overlay = undefined;
  }
}
