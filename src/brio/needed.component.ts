import { Component, ElementRef, booleanAttribute, inject, input, signal } from '@angular/core';

import { FaultyFields, type ValidatedField } from './faulty-fields';
import { BrioIconComponent } from './icon.component';

/**
 * A required choice that isn't a form field, such as an account from a list. Until it is made, a click on the main button leads
 * here and shows a message.
 */
@Component({
  selector: 'br-needed',
  imports: [BrioIconComponent],
  host: { class: 'block' },
  template: `
    <ng-content />
    @if (isErrorShown() && missing()) {
      <p role="alert" class="mt-1.5 flex items-start gap-1 text-sm text-error">
        <br-icon name="error" class="mt-px size-4!" />{{ text() }}
      </p>
    }
  `,
})
export class BrioNeededComponent implements ValidatedField {
  readonly missing = input.required({ transform: booleanAttribute });
  /** Says what is missing. */
  readonly text = input.required<string>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly isErrorShown = signal(false);

  constructor() {
    FaultyFields.register(this);
  }

  get isFaulty(): boolean {
    return this.missing();
  }

  showError(): void {
    this.isErrorShown.set(true);
    const choices = [...this.host.querySelectorAll<HTMLElement>('[role=radio], input, button')];
    const choice = choices.find(({ role }) => role === 'radio') ?? choices[0];
    choice?.focus();
  }
}
