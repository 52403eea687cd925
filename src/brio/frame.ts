import { CdkDialogContainer, DialogRef } from '@angular/cdk/dialog';
import { DestroyRef, Directive, afterNextRender, booleanAttribute, effect, inject, input } from '@angular/core';

let count = 0;

/**
 * What the frames of panels and dialogs share: the heading names what is open, and while `busy` it stays open, so that
 * nobody misses how an action ended. On a page, `layer` is null and there is nothing to close.
 */
@Directive()
export abstract class BrioFrame {
  readonly heading = input.required<string>();
  readonly busy = input(false, { transform: booleanAttribute });

  protected readonly headingId = `br-heading-${++count}`;
  protected readonly layer = inject(DialogRef, { optional: true });

  constructor() {
    if (!this.layer) return;
    const { config, containerInstance } = this.layer;
    const container = containerInstance as CdkDialogContainer;
    // A frame that appears later than its layer would go unheard while that is being drawn.
    afterNextRender(() => container._addAriaLabelledBy(this.headingId));
    inject(DestroyRef).onDestroy(() => container._removeAriaLabelledBy(this.headingId));
    effect(() => (this.layer!.disableClose = this.holds() || config.disableClose));
  }

  /** Whether it must stay open now. */
  protected holds(): boolean {
    return this.busy();
  }
}
