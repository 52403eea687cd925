import { Injector, afterEveryRender } from '@angular/core';

import { isSentBy } from './faulty-fields';
import { controls, takeFocus } from './step-focus';

const fields = 'input, textarea, select, [contenteditable]';
const texts = 'h1, h2, h3, h4, [role=heading], [role=status], p, li:not(br-stepper li), th, td, dt, dd';

const isInert = (element: Element) => element.isConnected && !!element.closest('[inert]');

/**
 * A button may disappear along with what it did: a row's action, "Try again", "Show more". The browser then drops the focus, and
 * people who use a keyboard or a screen reader lose their place. So the text before the button takes the focus, where pressing
 * the key again does nothing. A layer above the page keeps a place of its own.
 *
 * An element that is inert while an action runs loses the focus too. The text is then marked as busy, and afterwards the focus
 * returns to the control.
 */
export function keepPlace(injector: Injector): void {
  /** For each page or layer, the texts before the control that was used last, and that control itself. */
  const places = new WeakMap<Element, HTMLElement[]>();
  let last: Element | undefined;
  let waiting: { place: HTMLElement; control: HTMLElement } | undefined;
  let timer: ReturnType<typeof setTimeout>;
  let isDropped = false;

  const note = (target: Element) => {
    const control = target.closest<HTMLElement>(controls);
    const ground = control?.closest('cdk-dialog-container, main');
    if (!control || !ground) return;
    // Skips texts in an `aside` that doesn't contain the control, such as a menu.
    const isBeside = (text: Element) => !(text.closest('aside') ?? ground).contains(control);
    const before = [...ground.querySelectorAll<HTMLElement>(texts)].filter(
      (text) =>
        text.compareDocumentPosition(control) & Node.DOCUMENT_POSITION_FOLLOWING &&
        text.textContent.trim() &&
        !isBeside(text),
    );
    places.set(ground, [...before, control]);
  };
  // If the element is still there, the user left it on purpose: by clicking elsewhere, or with a phone's keyboard.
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
  // Noted before the click changes the page. Enter in a field clicks a button, but the focus stays in the field.
  const press = ({ target, detail }: MouseEvent) => {
    const { activeElement } = document;
    note(detail || !activeElement || activeElement === document.body ? (target as Element) : activeElement);
  };
  document.addEventListener('click', press, true);
  afterEveryRender(
    () => {
      clearTimeout(timer);
      comeBack();
      // A button that was disabled for only a moment has still lost the focus.
      isDropped = isLost() || (isDropped && document.activeElement === document.body);
      // Deliberate focus changes come first.
      if (isDropped) timer = setTimeout(restore, 100);
    },
    { injector },
  );
}

/** If a click on a main button finds errors in its form, the first invalid field takes the focus. */
export function focusRefused(): void {
  document.addEventListener('click', ({ target }) => {
    const button = (target as Element).closest<HTMLButtonElement>('[data-main], button[type=submit]');
    const ground = button?.closest('form, br-panel, cdk-dialog-container, main');
    if (!button || !ground) return;
    const { activeElement } = document;
    const look = () => {
      if (!button.isConnected) return;
      if (button.ariaBusy === 'true') return void setTimeout(look, 100);
      // A user who has moved on in the meantime isn't called back.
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
 * Scrolls what the keyboard reaches fully into view, together with its row or label. Browsers are content if an edge of it is
 * visible.
 */
export function showReached(): void {
  document.addEventListener('keyup', ({ key }) => {
    const reached = key === 'Tab' && document.activeElement;
    if (!reached || reached === document.body) return;
    for (const part of [reached.closest('label, tr'), reached])
      part?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  });
}
