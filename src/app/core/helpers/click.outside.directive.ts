import { Directive, ElementRef, inject, output } from '@angular/core';

/** Emits each click outside the element. */
@Directive({ selector: '[clickedOutside]', host: { '(document:click)': 'check($event)' } })
export class ClickOutsideDirective {
  readonly clickedOutside = output<Event>();
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected check(event: Event): void {
    // The path still contains the host if the click has removed its own target from the page.
    if (event.target && !event.composedPath().includes(this.host)) this.clickedOutside.emit(event);
  }
}
