import { escapeHtml } from '@app/core/format/escape.html';

/** Removes the HTML comments that office programs add to pasted text. */
export function withoutComments(markup: string): string {
  return markup.replace(/<!--[\s\S]*?(-->|$)/g, '').replace(/<![^>]*>/g, '');
}

/** Whether the markup contains neither text nor images. */
export function isBlank(markup: string): boolean {
  return !(parse(markup).textContent ?? '').replace(/[\s\u200B]/g, '') && !/<img\b/i.test(markup);
}

/** Converts a message to plain text, and keeps its lines. */
export function plainTextOf(markup: string): string {
  if (!isMarkup(markup)) return markup.trim();
  const lines = markup.replace(/(<br\s*\/?>)?<\/(p|div|li|h\d|blockquote)>|<br\s*\/?>/gi, '$&\n');
  return (parse(lines).textContent ?? '').replaceAll('\u00a0', ' ').trim();
}

/** Converts plain text to markup. Special characters are escaped, and each line becomes a paragraph. */
export function paragraphsOf(text: string): string {
  return text
    .split('\n')
    .map((line) => `<p>${escapeHtml(line) || '<br>'}</p>`)
    .join('');
}

export function isMarkup(text: string): boolean {
  return /<[a-z]/i.test(text);
}

function parse(markup: string): HTMLElement {
  return new DOMParser().parseFromString(markup, 'text/html').body;
}
