/** What an editor wrote, without the comments that office programs paste along. */
export function withoutComments(markup: string): string {
  return markup.replace(/<!--[\s\S]*?(-->|$)/g, '').replace(/<![^>]*>/g, '');
}

/** Whether it says nothing: only blanks, line breaks and empty paragraphs. */
export function isBlank(markup: string): boolean {
  const text = new DOMParser().parseFromString(markup, 'text/html').body.textContent ?? '';
  return !text.replace(/[\s\u200B]/g, '') && !/<img\b/i.test(markup);
}
