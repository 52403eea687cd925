import type { MaskitoElement, MaskitoPlugin } from '@maskito/core';

/**
 * Some keyboards, especially on Android, compose each key, and a mask is only notified after the text has changed. So the
 * composed change is undone, and entered again as typed keys.
 */
export const composedKeys: MaskitoPlugin = (element) => {
  const abortController = new AbortController();
  /** The field's text before the current composition. */
  let textBefore: string | undefined;

  element.addEventListener(
    'beforeinput',
    ({ inputType }) => {
      textBefore = inputType === 'insertCompositionText' ? (textBefore ?? element.value) : undefined;
    },
    abortController,
  );

  element.addEventListener(
    'compositionend',
    () => {
      const [oldText, newText, caret] = [textBefore ?? element.value, element.value, element.selectionEnd!];
      textBefore = undefined;
      if (newText === oldText) return;
      // The changed part ends at the cursor.
      const end = oldText.length - (newText.length - caret);
      let from = 0;
      while (from < Math.min(end, caret) && oldText[from] === newText[from]) from++;

      element.value = oldText;
      element.setSelectionRange(from, end);
      const typed = newText.slice(from, caret);
      if (typed) for (const key of typed) simulateInput(element, 'insertText', key);
      else simulateInput(element, 'deleteContentBackward');
    },
    abortController,
  );
  return () => abortController.abort();
};

function simulateInput(element: MaskitoElement, inputType: string, data: string | null = null): void {
  const event = { inputType, data, bubbles: true, cancelable: true };
  if (element.dispatchEvent(new InputEvent('beforeinput', event))) {
    const [text, from, to] = [element.value, element.selectionStart!, element.selectionEnd!];
    const typed = data ?? '';
    element.value = text.slice(0, from) + typed + text.slice(to);
    element.setSelectionRange(from + typed.length, from + typed.length);
  }
  element.dispatchEvent(new InputEvent('input', event));
}
