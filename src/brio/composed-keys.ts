import type { MaskitoElement, MaskitoPlugin } from '@maskito/core';

/**
 * Some keyboards, especially on Android, compose each key, and a mask is only notified after the text has changed. So the
 * composed change is undone, and entered again as typed keys.
 */
export const composedKeys: MaskitoPlugin = (element) => {
  const listening = new AbortController();
  /** The field's text before the current composition. */
  let before: string | undefined;

  element.addEventListener(
    'beforeinput',
    ({ inputType }) => {
      before = inputType === 'insertCompositionText' ? (before ?? element.value) : undefined;
    },
    listening,
  );

  element.addEventListener(
    'compositionend',
    () => {
      const [value, text, caret] = [before ?? element.value, element.value, element.selectionEnd!];
      before = undefined;
      if (text === value) return;
      // The changed part ends at the cursor.
      const end = value.length - (text.length - caret);
      let from = 0;
      while (from < Math.min(end, caret) && value[from] === text[from]) from++;

      element.value = value;
      element.setSelectionRange(from, end);
      const typed = text.slice(from, caret);
      if (typed) for (const key of typed) enter(element, 'insertText', key);
      else enter(element, 'deleteContentBackward');
    },
    listening,
  );
  return () => listening.abort();
};

function enter(element: MaskitoElement, inputType: string, data: string | null = null): void {
  const event = { inputType, data, bubbles: true, cancelable: true };
  if (element.dispatchEvent(new InputEvent('beforeinput', event))) {
    const [text, from, to] = [element.value, element.selectionStart!, element.selectionEnd!];
    const typed = data ?? '';
    element.value = text.slice(0, from) + typed + text.slice(to);
    element.setSelectionRange(from + typed.length, from + typed.length);
  }
  element.dispatchEvent(new InputEvent('input', event));
}
