import { CdkDialogContainer, DialogRef } from '@angular/cdk/dialog';
import { DestroyRef, Directive, afterNextRender, booleanAttribute, computed, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, merge } from 'rxjs';

let count = 0;

/**
 * What the frames of panels and dialogs share. The heading names the layer, and the user can't close it while `busy`, so that
 * nobody misses how an action ended. On a page, `layer` is null and there is nothing to close.
 */
@Directive()
export abstract class BrioFrame {
  readonly heading = input.required<string>();
  readonly busy = input(false, { transform: booleanAttribute });
  /** Keeps the fields editable while `busy`, as in a conversation, where the text is the next message. */
  readonly editableWhileBusy = input(false, { transform: booleanAttribute });

  /** Locks the fields while an action is sending them. */
  protected readonly areFieldsLocked = computed(() => this.busy() && !this.editableWhileBusy());
  protected readonly headingId = `br-heading-${++count}`;
  protected readonly layer = inject(DialogRef, { optional: true });

  constructor() {
    const { layer } = this;
    if (!layer) return;
    const container = layer.containerInstance as CdkDialogContainer;
    // A frame may appear later than its layer, whose name can't change while it is being rendered.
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

  /** Whether the layer has to stay open for now. */
  protected isBusy(): boolean {
    return this.busy();
  }

  /** Called when the user wants to leave, such as with the close button, Escape or a click outside. */
  protected leave(): void {
    if (!this.isBusy()) this.layer?.close();
  }
}

function isEscape(event: KeyboardEvent): boolean {
  if (event.key !== 'Escape' || event.altKey || event.shiftKey || event.ctrlKey || event.metaKey) return false;
  event.preventDefault();
  return true;
}
