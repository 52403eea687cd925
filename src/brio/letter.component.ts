import { Component, ElementRef, effect, inject, input } from '@angular/core';
import DOMPurify from 'dompurify';

const baseStyles = `<style>
  :host { overflow-x: auto }
  :host > div > :first-child { margin-top: 0 }
  :host > div > :last-child { margin-bottom: 0 }
</style>`;

/**
 * Shows external markup like a mail program: isolated from the page's styles, and without active content. Its own styles apply to
 * the sheet that it is on, but not to the surrounding box, which it can't leave.
 */
export function showLetter(box: HTMLElement, markup: string): void {
  const content = box.firstElementChild ?? box.appendChild(document.createElement('div'));
  // Letters are designed for a light background, in both themes.
  box.classList.add('contain-paint', 'scheme-light', 'bg-[Canvas]', 'text-[CanvasText]');
  const root = content.shadowRoot ?? content.attachShadow({ mode: 'open' });
  root.innerHTML = `${baseStyles}<div>${DOMPurify.sanitize(markup, { ADD_ATTR: ['target'], FORCE_BODY: true })}</div>`;
}

/** An email as it was or will be sent. */
@Component({ selector: 'br-letter', host: { class: 'block wrap-anywhere' }, template: '' })
export class BrioLetterComponent {
  readonly markup = input('');

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect(() => showLetter(host, this.markup()));
  }
}
