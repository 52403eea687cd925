import DOMPurify from 'dompurify';

/** The markup of a letter, which the back end hands out escaped. The order matters: `&amp;lt;` stays a written "<". */
export function unescapeLetter(text: string | null | undefined): string {
  return (text ?? '').replaceAll('&lt;', '<').replaceAll('&gt;', '>').replaceAll('&amp;', '&');
}

/** What a letter says, in one line. */
export function textOfLetter(text: string | null | undefined): string {
  const spaced = unescapeLetter(text).replace(/<(?=\/?(p|div|li|br|h\d|t[dr])\b)/gi, ' <');
  const words = DOMPurify.sanitize(spaced, { RETURN_DOM_FRAGMENT: true });
  return (words?.textContent ?? '').replace(/\s+/g, ' ').trim();
}
