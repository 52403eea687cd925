import { escapeHtml } from '@app/core/format/escape.html';

/** What an editor wrote, without the comments that office programs paste along. */
export function withoutComments(markup: string): string {
  return markup.replace(/<!--[\s\S]*?(-->|$)/g, '').replace(/<![^>]*>/g, '');
}

/** Whether it says nothing: only blanks, line breaks and empty paragraphs. */
export function isBlank(markup: string): boolean {
  return !(parsed(markup).textContent ?? '').replace(/[\s\u200B]/g, '') && !/<img\b/i.test(markup);
}

/** What a message says, line by line, without its markup. */
export function plainOf(markup: string): string {
  if (!isMarkup(markup)) return markup.trim();
  const lines = markup.replace(/(<br\s*\/?>)?<\/(p|div|li|h\d|blockquote)>|<br\s*\/?>/gi, '$&\n');
  return (parsed(lines).textContent ?? '').replaceAll('\u00a0', ' ').trim();
}

/** Plain text for where markup is read: what only looks like markup stays text, and each line stays a line. */
export function paragraphsOf(text: string): string {
  return text
    .split('\n')
    .map((line) => `<p>${escapeHtml(line) || '<br>'}</p>`)
    .join('');
}

export function isMarkup(text: string): boolean {
  return /<[a-z]/i.test(text);
}

function parsed(markup: string): HTMLElement {
  return new DOMParser().parseFromString(markup, 'text/html').body;
}
