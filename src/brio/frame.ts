import { CdkDialogContainer, DialogRef } from '@angular/cdk/dialog';
import { DestroyRef, Directive, afterNextRender, booleanAttribute, computed, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, merge } from 'rxjs';

let count = 0;

/**
 * What the frames of panels and dialogs share: the heading names what is open, and while `busy` it stays open, so that
 * nobody misses how an action ended. On a page, `layer` is null and there is nothing to close.
 */
@Directive()
export abstract class BrioFrame {
  readonly heading = input.required<string>();
  readonly busy = input(false, { transform: booleanAttribute });
  /** The fields stay open while it is busy, as in a conversation: the text is the next message. */
  readonly editableWhileBusy = input(false, { transform: booleanAttribute });

  /** Nobody changes the fields that an action is sending. */
  protected readonly isHeld = computed(() => this.busy() && !this.editableWhileBusy());
  protected readonly headingId = `br-heading-${++count}`;
  protected readonly layer = inject(DialogRef, { optional: true });

  constructor() {
    const { layer } = this;
    if (!layer) return;
    const container = layer.containerInstance as CdkDialogContainer;
    // A frame may appear later than its layer, which takes no new name while it is being drawn.
    afterNextRender(() => container._addAriaLabelledBy(this.headingId));
    layer.disableClose = true;
    merge(layer.backdropClick, layer.keydownEvents.pipe(filter(isEscape)))
      .pipe(takeUntilDestroyed())
      .subscribe(() => layer.config.disableClose || this.leave());
    inject(DestroyRef).onDestroy(() => {
      container._removeAriaLabelledBy(this.headingId);
      layer.disableClose = layer.config.disableClose;
    });
  }

  /** Whether it must stay open now. */
  protected holds(): boolean {
    return this.busy();
  }

  /** The user wants out: by the close button, Escape or a press beside it. */
  protected leave(): void {
    if (!this.holds()) this.layer?.close();
  }
}

function isEscape(event: KeyboardEvent): boolean {
  if (event.key !== 'Escape' || event.altKey || event.shiftKey || event.ctrlKey || event.metaKey) return false;
  event.preventDefault();
  return true;
}
