import { Injector, afterEveryRender } from '@angular/core';

import { isSentBy } from './faulty-fields';
import { controls, takeFocus } from './step-focus';

const fields = 'input, textarea, select, [contenteditable]';
const texts = 'h1, h2, h3, h4, [role=heading], [role=status], p, li:not(br-stepper li), th, td, dt, dd';

const isInert = (element: Element) => element.isConnected && !!element.closest('[inert]');

/**
 * A button may disappear with what it did: a row's action, "Try again", "Show more". The browser then drops the focus, and
 * whoever works by keyboard or by ear has lost the place. So the text before the button takes it, where a second press
 * of the key does nothing. A layer over the page keeps a place of its own.
 *
 * A part that is inert while an action runs drops it too. The text then says that something is under way, and afterwards
 * the focus comes back to the control.
 */
export function keepPlace(injector: Injector): void {
  /** The texts up to where the user was last, and that control itself. */
  const places = new WeakMap<Element, HTMLElement[]>();
  let last: Element | undefined;
  let waiting: { place: HTMLElement; control: HTMLElement } | undefined;
  let timer: ReturnType<typeof setTimeout>;
  let isDropped = false;

  const note = (target: Element) => {
    const control = target.closest<HTMLElement>(controls);
    const ground = control?.closest('cdk-dialog-container, main');
    if (!control || !ground) return;
    // Menus and panels are another place than the page's own text.
    const isBeside = (text: Element) => !(text.closest('aside') ?? ground).contains(control);
    const before = [...ground.querySelectorAll<HTMLElement>(texts)].filter(
      (text) =>
        text.compareDocumentPosition(control) & Node.DOCUMENT_POSITION_FOLLOWING &&
        text.textContent.trim() &&
        !isBeside(text),
    );
    places.set(ground, [...before, control]);
  };
  // An element that is still there was left on purpose: by a press beside it, or with the keyboard of a phone.
  const isLost = () =>
    document.activeElement === document.body &&
    !!last &&
    (!last.isConnected || last.matches(':disabled') || isInert(last) || !last.checkVisibility());
  const restore = () => {
    isDropped = false;
    if (document.activeElement !== document.body) return;
    const ground = [...document.querySelectorAll<HTMLElement>('main, cdk-dialog-container')].at(-1);
    if (!ground) return;
    const known = [ground, ...(places.get(ground) ?? [])];
    const place = known.findLast((place) => takeFocus(place, { preventScroll: true }));
    const control = known.at(-1)!;
    if (!place || !isInert(control)) return;
    place.ariaBusy = 'true';
    waiting = { place, control };
  };
  const comeBack = () => {
    if (!waiting || isInert(waiting.control)) return;
    const { place, control } = waiting;
    waiting = undefined;
    place.ariaBusy = null;
    if ([place, document.body].includes(document.activeElement as HTMLElement))
      takeFocus(control, { preventScroll: true });
  };

  document.addEventListener('focusin', (event) => {
    last = event.target as Element;
    note(last);
  });
  // Noted before the press changes the page. Enter in a field presses a button, but the focus stays in the field.
  const press = ({ target, detail }: MouseEvent) => {
    const { activeElement } = document;
    note(detail || !activeElement || activeElement === document.body ? (target as Element) : activeElement);
  };
  document.addEventListener('click', press, true);
  afterEveryRender(
    () => {
      clearTimeout(timer);
      comeBack();
      // A button that was disabled for only a moment has lost the focus all the same.
      isDropped = isLost() || (isDropped && document.activeElement === document.body);
      // Moves of the focus on purpose come first.
      if (isDropped) timer = setTimeout(restore, 100);
    },
    { injector },
  );
}

/** When the press of a main button finds something wrong in its form, the first wrong field takes the focus. */
export function focusRefused(): void {
  document.addEventListener('click', ({ target }) => {
    const button = (target as Element).closest<HTMLButtonElement>('[data-main], button[type=submit]');
    const ground = button?.closest('form, br-panel, cdk-dialog-container, main');
    if (!button || !ground) return;
    const { activeElement } = document;
    const look = () => {
      if (!button.isConnected) return;
      if (button.ariaBusy === 'true') return void setTimeout(look, 100);
      // Who has gone on elsewhere meanwhile is not called back.
      const isStill = [activeElement, button, document.body].includes(document.activeElement as HTMLElement);
      if (!isStill) return;
      const found = [...ground.querySelectorAll<HTMLElement>('[aria-invalid=true], [data-missing=true]')].find(
        (one) => one.checkVisibility() && isSentBy(button, one),
      );
      if (found) takeFocus(found.matches(fields) ? found : (found.querySelector<HTMLElement>(fields) ?? found));
    };
    setTimeout(look, 50);
  });
}

/**
 * What the keyboard reaches comes into sight whole, with the row or the words that it stands in: browsers are content when
 * an edge of it shows.
 */
export function showReached(): void {
  document.addEventListener('keyup', ({ key }) => {
    const reached = key === 'Tab' && document.activeElement;
    if (!reached || reached === document.body) return;
    for (const part of [reached.closest('label, tr'), reached])
      part?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  });
}
