const headingsAndFields = 'h1, h2, h3, h4, input, textarea, select, [contenteditable]';
const buttonsAndLinks = 'button, a[href]';
/** Elements that can take the focus as they are; others need a `tabindex` first. */
export const controls = 'a, button, input, textarea, select, [contenteditable], [tabindex]';

/** Focuses the first heading or field of the step that follows a stepper. */
export function focusStart(stepper: HTMLElement): void {
  const container = stepper.closest('br-panel')?.querySelector<HTMLElement>('[data-body]') ?? stepper.closest('main');
  whenUncovered(stepper, () => focusFirst(container ?? document.body, (element) => comesAfter(stepper, element)));
}

/** Waits for a dialog that is about to close, such as the one for a code. If the user stays in it, the focus does too. */
export function whenUncovered(element: HTMLElement, action: () => void, timeLeft = 1000): void {
  const top = [...document.querySelectorAll('cdk-dialog-container')].at(-1);
  if (!top || top.contains(element)) action();
  else if (element.isConnected && timeLeft > 0) setTimeout(() => whenUncovered(element, action, timeLeft - 50), 50);
}

/** Focuses the first heading or field that can take the focus, otherwise a button or link, otherwise the container itself. */
function focusFirst(container: HTMLElement, matches: (element: HTMLElement) => boolean): void {
  const candidates = [headingsAndFields, buttonsAndLinks].flatMap((selector) => [
    ...container.querySelectorAll<HTMLElement>(selector),
  ]);
  if (!candidates.filter(matches).some((element) => takeFocus(element)) && container !== document.body)
    takeFocus(container);
}

function comesAfter(stepper: HTMLElement, element: HTMLElement): boolean {
  if (stepper.contains(element)) return !!element.closest('[data-step]');
  return !!(stepper.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING);
}

/** Returns whether it worked: hidden and disabled elements can't take the focus. */
export function takeFocus(element: HTMLElement, options?: FocusOptions): boolean {
  if (!element.matches(controls)) element.tabIndex = -1;
  element.focus(options);
  return element === document.activeElement;
}
