const starts = 'h1, h2, h3, h4, input, textarea, select, [contenteditable], button, a[href]';
/** What takes the focus by itself. */
export const controls = 'a, button, input, textarea, select, [contenteditable], [tabindex]';

/** Puts the focus on the heading or control that comes first in the step after a stepper. */
export function focusStart(stepper: HTMLElement): void {
  const place = stepper.closest('br-panel')?.querySelector<HTMLElement>('[data-body]') ?? stepper.closest('main');
  focusFirst(place ?? document.body, (element) => comesAfter(stepper, element));
}

/** Puts it on the first heading or control that may take it, else on the place itself. */
export function focusFirst(place: HTMLElement, isMeant = (_: HTMLElement) => true): void {
  const candidates = [...place.querySelectorAll<HTMLElement>(starts)];
  if (!candidates.filter(isMeant).some((element) => takeFocus(element)) && place !== document.body) takeFocus(place);
}

function comesAfter(stepper: HTMLElement, element: HTMLElement): boolean {
  if (stepper.contains(element)) return !!element.closest('[data-step]');
  return !!(stepper.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING);
}

/** What is hidden or disabled does not take it. */
export function takeFocus(element: HTMLElement, options?: FocusOptions): boolean {
  if (!element.matches(controls)) element.tabIndex = -1;
  element.focus(options);
  return element === document.activeElement;
}
