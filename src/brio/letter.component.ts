import { Component, ElementRef, effect, inject, input } from '@angular/core';
import DOMPurify from 'dompurify';

/** Letters are made for light paper, in both themes. */
const paper = `<style>
  :host { color-scheme: light; background: Canvas; color: CanvasText; overflow-x: auto }
  :host > div > :first-child { margin-top: 0 }
  :host > div > :last-child { margin-bottom: 0 }
</style>`;

/** Shows markup from outside as a mail program would: beyond the page's styles, and without what could run. */
export function showLetter(place: HTMLElement, markup: string): void {
  const root = place.shadowRoot ?? place.attachShadow({ mode: 'open' });
  root.innerHTML = `${paper}<div>${DOMPurify.sanitize(markup, { ADD_ATTR: ['target'], FORCE_BODY: true })}</div>`;
}

/** An e-mail as it has been or will be sent. */
@Component({ selector: 'br-letter', host: { class: 'block wrap-anywhere' }, template: '' })
export class BrioLetterComponent {
  readonly markup = input('');

  constructor() {
    const place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect(() => showLetter(place, this.markup()));
  }
}
