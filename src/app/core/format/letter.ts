import DOMPurify from 'dompurify';

/** The markup of an email, which the back end sends escaped. The order matters: `&amp;lt;` has to stay a written "<". */
export function unescapeLetter(text: string | null | undefined): string {
  return (text ?? '').replaceAll('&lt;', '<').replaceAll('&gt;', '>').replaceAll('&amp;', '&');
}

/**
 * The editor escapes what was typed. Typed tags, and parts like `<%= name %>`, are meant as markup and restored. The rest stays
 * text, such as the address in "Mara <mara@northgate.example>", which would disappear as a tag.
 */
export function withTypedTags(markup: string): string {
  const typedTags = /&lt;(%[^]*?%|!--[^]*?--|\/?([a-z]\w*)(?=\s|\/?&gt;)(?:(?!&[lg]t;)[^])*)&gt;/gi;
  return markup.replace(typedTags, (text, tag: string, name?: string) =>
    name && document.createElement(name) instanceof HTMLUnknownElement
      ? text
      : `<${tag.replaceAll('&lt;', '<').replaceAll('&gt;', '>')}>`,
  );
}

/** The text of an email in one line. */
export function textOfLetter(text: string | null | undefined): string {
  return textOfMarkup(unescapeLetter(text));
}

/** The text of unescaped markup, such as a draft, in one line. */
export function textOfMarkup(markup: string): string {
  const spaced = markup.replace(/<(?=\/?(p|div|li|br|h\d|t[dr])\b)/gi, ' <');
  const fragment = DOMPurify.sanitize(spaced, { RETURN_DOM_FRAGMENT: true });
  return (fragment?.textContent ?? '').replace(/\s+/g, ' ').trim();
}

/** Removes what could run in a page from markup to be edited. All else stays as it was, including parts like `<%= name %>`. */
export function withoutScripts(markup: string | null | undefined): string {
  const original = markup ?? '';
  // Between the rows of a table, a parser keeps comments in place but moves text away.
  const templateParts: string[] = [];
  const withPlaceholders = original.replace(/<%[^]*?%>/g, (part) => `<!--part ${templateParts.push(part) - 1}-->`);
  const parsedPage = new DOMParser().parseFromString(withPlaceholders, 'text/html');
  const template = parsedPage.createElement('template');
  template.innerHTML = withPlaceholders;
  const isPage = /<(html|head|body)\b/i.test(withPlaceholders);
  const removed = [...(isPage ? parsedPage : template.content).querySelectorAll('*')].filter(removeScripts);
  if (!removed.length) return original;
  const [doctype = ''] = /^\s*<!doctype[^>]*>/i.exec(withPlaceholders) ?? [];
  const cleaned = isPage ? doctype + parsedPage.documentElement.outerHTML : template.innerHTML;
  return cleaned.replace(/(?:<|&lt;)!--part (\d+)--(?:>|&gt;)/g, (_, index) => templateParts[index]);
}

/** Removes what could run from an element, and returns whether there was anything. */
function removeScripts(element: Element): boolean {
  if (element.localName === 'script') {
    element.remove();
    return true;
  }
  const unsafeAttributes = [...element.attributes].filter(
    ({ name, value }) => /^on/i.test(name) || /^(java|vb)script:/i.test(value.replace(/[\0- ]/g, '')),
  );
  for (const { name } of unsafeAttributes) element.removeAttribute(name);
  return !!unsafeAttributes.length;
}
