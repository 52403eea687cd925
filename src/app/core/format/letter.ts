import DOMPurify from 'dompurify';

/** The markup of a letter, which the back end hands out escaped. The order matters: `&amp;lt;` stays a written "<". */
export function unescapeLetter(text: string | null | undefined): string {
  return (text ?? '').replaceAll('&lt;', '<').replaceAll('&gt;', '>').replaceAll('&amp;', '&');
}

/**
 * The editor escapes what was typed: tags, and parts like `<%= name %>`, are meant as such and turned back. All else stays
 * text, as the address in "Mara <mara@northgate.example>", which would vanish as a tag.
 */
export function withTypedTags(markup: string): string {
  const typed = /&lt;(%[^]*?%|!--[^]*?--|\/?([a-z]\w*)(?=\s|\/?&gt;)(?:(?!&[lg]t;)[^])*)&gt;/gi;
  return markup.replace(typed, (text, tag: string, name?: string) =>
    name && document.createElement(name) instanceof HTMLUnknownElement
      ? text
      : `<${tag.replaceAll('&lt;', '<').replaceAll('&gt;', '>')}>`,
  );
}

/** What a letter says, in one line. */
export function textOfLetter(text: string | null | undefined): string {
  return textOfMarkup(unescapeLetter(text));
}

/** The same of one that is being written. */
export function textOfMarkup(markup: string): string {
  const spaced = markup.replace(/<(?=\/?(p|div|li|br|h\d|t[dr])\b)/gi, ' <');
  const words = DOMPurify.sanitize(spaced, { RETURN_DOM_FRAGMENT: true });
  return (words?.textContent ?? '').replace(/\s+/g, ' ').trim();
}

/** Markup to go on writing: what could run in a page is gone, all else stands as it was, also parts like `<%= name %>`. */
export function withoutScripts(markup: string | null | undefined): string {
  const written = markup ?? '';
  // Between the rows of a table a parser leaves comments alone, but moves text away.
  const held: string[] = [];
  const marked = written.replace(/<%[^]*?%>/g, (part) => `<!--part ${held.push(part) - 1}-->`);
  const page = new DOMParser().parseFromString(marked, 'text/html');
  const letter = page.createElement('template');
  letter.innerHTML = marked;
  const isPage = /<(html|head|body)\b/i.test(marked);
  const found = [...(isPage ? page : letter.content).querySelectorAll('*')].filter(disarm);
  if (!found.length) return written;
  const [doctype = ''] = /^\s*<!doctype[^>]*>/i.exec(marked) ?? [];
  const left = isPage ? doctype + page.documentElement.outerHTML : letter.innerHTML;
  return left.replace(/(?:<|&lt;)!--part (\d+)--(?:>|&gt;)/g, (_, index) => held[index]);
}

/** Whether there was something to take away. */
function disarm(element: Element): boolean {
  if (element.localName === 'script') {
    element.remove();
    return true;
  }
  const runs = [...element.attributes].filter(
    ({ name, value }) => /^on/i.test(name) || /^(java|vb)script:/i.test(value.replace(/[\0- ]/g, '')),
  );
  for (const { name } of runs) element.removeAttribute(name);
  return !!runs.length;
}
