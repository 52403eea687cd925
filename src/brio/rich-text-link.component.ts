/*
 * Edits an address in a small form and reports the outcome through the value the dialog closes
 * with: a text to save, an empty text to remove the link, and undefined if cancelled. The typed
 * text flows through `target`, which completes it and also decides whether saving is possible. The
 * save button is in the footer, outside the form, and submits it through its `form` attribute.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal } from '@angular/core';

import { BrioButtonComponent } from './button.component';
import { BrioButtonDirective } from './button.directive';
import { BrioDialogComponent } from './dialog.component';
import { BrioInputComponent } from './input.component';

/** Asks for the address of a link. It closes with the address, or with an empty text if the link is to be removed. */
@Component({
  selector: 'br-rich-text-link',
  imports: [BrioButtonComponent, BrioButtonDirective, BrioDialogComponent, BrioInputComponent],
  template: `
    <br-dialog heading="Link">
      <form id="br-link" (submit)="save($event)">
        <br-input label="Address" placeholder="https://" [(value)]="typedAddress" />
      </form>
      <ng-container dialogFooter>
        @if (address()) {
          <br-button class="mr-auto" variant="quiet-danger" label="Remove link" (onClick)="dialog.close('')" />
        }
        <br-button variant="secondary" label="Cancel" (onClick)="dialog.close()" />
        <button type="submit" form="br-link" brButton [disabled]="!target()">Save link</button>
      </ng-container>
    </br-dialog>
  `,
})
export class BrioRichTextLinkComponent {
  readonly address = input('');

  protected readonly dialog = inject<DialogRef<string>>(DialogRef);
  /**
   * Starts as the current address and can be typed over; a new `address` replaces what was typed.
   */
  protected readonly typedAddress = linkedSignal(() => this.address());
  protected readonly target = computed(() => {
    const typed = this.typedAddress().trim();
    if (!typed || /^(https?|mailto|tel):/i.test(typed)) return typed;
    return typed.includes('@') ? `mailto:${typed}` : `https://${typed}`;
  });

  protected save(event: Event): void {
    // Otherwise the browser would submit the form itself and reload the page.
    event.preventDefault();
    // An empty target must not close the dialog, as the caller would take it for a request to
    // remove the link.
    if (this.target()) this.dialog.close(this.target());
  }
}
