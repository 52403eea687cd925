import { Component, ElementRef, effect, inject, input } from '@angular/core';
import DOMPurify from 'dompurify';

const paper = `<style>
  :host { overflow-x: auto }
  :host > div > :first-child { margin-top: 0 }
  :host > div > :last-child { margin-bottom: 0 }
</style>`;

/**
 * Shows markup from outside as a mail program would: beyond the page's styles, and without what could run. Its own styles
 * reach the sheet that it stands on, but not the box around that, which it cannot leave.
 */
export function showLetter(box: HTMLElement, markup: string): void {
  const sheet = box.firstElementChild ?? box.appendChild(document.createElement('div'));
  // Letters are made for light paper, in both themes.
  box.classList.add('contain-paint', 'scheme-light', 'bg-[Canvas]', 'text-[CanvasText]');
  const root = sheet.shadowRoot ?? sheet.attachShadow({ mode: 'open' });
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
