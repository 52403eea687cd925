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
export function restoreLostFocus(injector: Injector): void {
  /** For each page or layer, the texts before the control that was used last, and that control itself. */
  const focusTargets = new WeakMap<Element, HTMLElement[]>();
  let lastFocused: Element | undefined;
  let pendingReturn: { place: HTMLElement; control: HTMLElement } | undefined;
  let timer: ReturnType<typeof setTimeout>;
  let isFocusDropped = false;

  const rememberPlace = (target: Element) => {
    const control = target.closest<HTMLElement>(controls);
    const container = control?.closest('cdk-dialog-container, main');
    if (!control || !container) return;
    // Skips texts in an `aside` that doesn't contain the control, such as a menu.
    const isBeside = (text: Element) => !(text.closest('aside') ?? container).contains(control);
    const textsBefore = [...container.querySelectorAll<HTMLElement>(texts)].filter(
      (text) =>
        text.compareDocumentPosition(control) & Node.DOCUMENT_POSITION_FOLLOWING &&
        text.textContent.trim() &&
        !isBeside(text),
    );
    focusTargets.set(container, [...textsBefore, control]);
  };
  // If the element is still there, the user left it on purpose: by clicking elsewhere, or with a phone's keyboard.
  const isFocusLost = () =>
    document.activeElement === document.body &&
    !!lastFocused &&
    (!lastFocused.isConnected ||
      lastFocused.matches(':disabled') ||
      isInert(lastFocused) ||
      !lastFocused.checkVisibility());
  const restore = () => {
    isFocusDropped = false;
    if (document.activeElement !== document.body) return;
    const container = [...document.querySelectorAll<HTMLElement>('main, cdk-dialog-container')].at(-1);
    if (!container) return;
    const candidates = [container, ...(focusTargets.get(container) ?? [])];
    const focused = candidates.findLast((element) => takeFocus(element, { preventScroll: true }));
    const control = candidates.at(-1)!;
    if (!focused || !isInert(control)) return;
    focused.ariaBusy = 'true';
    pendingReturn = { place: focused, control };
  };
  const returnToControl = () => {
    if (!pendingReturn || isInert(pendingReturn.control)) return;
    const { place, control } = pendingReturn;
    pendingReturn = undefined;
    place.ariaBusy = null;
    if ([place, document.body].includes(document.activeElement as HTMLElement))
      takeFocus(control, { preventScroll: true });
  };

  document.addEventListener('focusin', (event) => {
    lastFocused = event.target as Element;
    rememberPlace(lastFocused);
  });
  // Remembered before the click changes the page. Enter in a field clicks a button, but the focus stays in the field.
  const handleClick = ({ target, detail }: MouseEvent) => {
    const { activeElement } = document;
    rememberPlace(detail || !activeElement || activeElement === document.body ? (target as Element) : activeElement);
  };
  document.addEventListener('click', handleClick, true);
  afterEveryRender(
    () => {
      clearTimeout(timer);
      returnToControl();
      // A button that was disabled for only a moment has still lost the focus.
      isFocusDropped = isFocusLost() || (isFocusDropped && document.activeElement === document.body);
      // Deliberate focus changes come first.
      if (isFocusDropped) timer = setTimeout(restore, 100);
    },
    { injector },
  );
}

/** If a click on a main button finds errors in its form, the first invalid field takes the focus. */
export function focusInvalidField(): void {
  document.addEventListener('click', ({ target }) => {
    const button = (target as Element).closest<HTMLButtonElement>('[data-main], button[type=submit]');
    const container = button?.closest('form, br-panel, cdk-dialog-container, main');
    if (!button || !container) return;
    const { activeElement } = document;
    const checkForErrors = () => {
      if (!button.isConnected) return;
      if (button.ariaBusy === 'true') return void setTimeout(checkForErrors, 100);
      // A user who has moved on in the meantime isn't called back.
      const hasUserStayed = [activeElement, button, document.body].includes(document.activeElement as HTMLElement);
      if (!hasUserStayed) return;
      const invalidField = [
        ...container.querySelectorAll<HTMLElement>('[aria-invalid=true], [data-missing=true]'),
      ].find((field) => field.checkVisibility() && isSentBy(button, field));
      if (invalidField)
        takeFocus(
          invalidField.matches(fields)
            ? invalidField
            : (invalidField.querySelector<HTMLElement>(fields) ?? invalidField),
        );
    };
    setTimeout(checkForErrors, 50);
  });
}

/**
 * Scrolls what the keyboard reaches fully into view, together with its row or label. Browsers are content if an edge of it is
 * visible.
 */
export function scrollToFocused(): void {
  document.addEventListener('keyup', ({ key }) => {
    const focused = key === 'Tab' && document.activeElement;
    if (!focused || focused === document.body) return;
    for (const part of [focused.closest('label, tr'), focused])
      part?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  });
}
