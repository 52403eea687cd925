/*
 * Draws a heading bar above projected content and switches the block between viewing and editing.
 * Edit and Cancel both flip `editMode`, which is a two-way model, so a parent can drive it as
 * well. Save only emits `onUpdate`; the mode stays on until the parent or Cancel turns it off.
 * Clicks and input that bubble up to the host mark the block as touched, and that flag together
 * with the mode decides whether it counts as unsaved.
 */
import { Component, ElementRef, booleanAttribute, input, linkedSignal, model, output, viewChild } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { headingLevel } from '@brio/heading-level';
import { Unsaved } from '@brio/unsaved';

/** A titled block of data that permitted users can edit. Inside a form, its Save button submits the form. */
@Component({
  selector: 'app-edit-panel',
  imports: [BrioButtonComponent],
  host: { class: 'block', '(input)': 'touch($event.target)', '(click)': 'touch($event.target)' },
  template: `
    <div #head class="flex min-h-10 flex-wrap items-center gap-x-2 border-b border-line py-1">
      <div role="heading" class="mr-auto text-base font-bold" [attr.aria-level]="level">{{ heading() }}</div>
      <ng-content select="[editTools]" />
      @if (editMode()) {
        <br-button size="sm" variant="quiet" label="Cancel" [disabled]="busy()" (onClick)="cancel()" />
        <br-button size="sm" type="submit" [label]="saveLabel()" [busy]="busy()" (onClick)="onUpdate.emit()" />
      } @else if (allowEdit()) {
        <br-button class="-mr-3" size="sm" variant="quiet" label="Edit" (onClick)="closeEditMode()">
          <span class="sr-only">{{ heading() }}</span>
        </br-button>
      }
    </div>
    <div class="contents" [inert]="busy()"><ng-content /></div>
  `,
})
export class EditPanelComponent {
  readonly heading = input.required<string>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
  readonly editMode = model(false);
  readonly busy = input(false, { transform: booleanAttribute });
  readonly saveLabel = input('Save');
  readonly onUpdate = output<void>();
  readonly onCancel = output<void>();

  protected readonly level = headingLevel();
  private readonly head = viewChild.required<ElementRef<HTMLElement>>('head');
  /** Whether the user has clicked or typed in the fields since editing started. */
  private readonly isTouched = linkedSignal({ source: this.editMode, computation: () => false });

  constructor() {
    // An open editor in which nothing has been touched doesn't count as unsaved.
    Unsaved.register(() => this.editMode() && this.isTouched());
  }

  /** Toggles edit mode. */
  closeEditMode(): void {
    // Each flip also resets `isTouched`, which is linked to this model.
    this.editMode.update((isOn) => !isOn);
  }

  protected touch(target: EventTarget | null): void {
    // Clicks in the heading bar, projected `editTools` included, aren't edits.
    if (!this.head().nativeElement.contains(target as Node)) this.isTouched.set(true);
  }

  protected cancel(): void {
    // Cancel is rendered in edit mode only, so the toggle turns it off, and does so before the
    // parent hears of it.
    this.closeEditMode();
    this.onCancel.emit();
  }
}
