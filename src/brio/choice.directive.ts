import { Directive, ElementRef, booleanAttribute, inject, input } from '@angular/core';

const stepByKey: Record<string, number> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };

/**
 * One option in an element with the role "radiogroup". A click selects it; the arrow keys only move the focus, since selecting
 * may call the back end.
 */
@Directive({
  selector: 'button[brChoice]',
  host: { type: 'button', role: 'radio', '[attr.aria-checked]': 'brChoice()', '(keydown)': 'moveFocus($event)' },
})
export class BrioChoiceDirective {
  readonly brChoice = input(false, { transform: booleanAttribute });

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected moveFocus(event: KeyboardEvent): void {
    const [step, group] = [stepByKey[event.key], this.host.closest('[role=radiogroup]')];
    if (!step || !group) return;
    const choices = [...group.querySelectorAll<HTMLElement>('[role=radio]')];
    choices.at((choices.indexOf(this.host) + step) % choices.length)!.focus();
    event.preventDefault();
  }
}
