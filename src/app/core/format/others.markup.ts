import { Pipe, PipeTransform } from '@angular/core';
import DOMPurify from 'dompurify';

const words = [
  ...['p', 'div', 'br', 'b', 'strong', 'i', 'em', 'u', 's', 'strike', 'del'],
  ...['ul', 'ol', 'li', 'blockquote', 'pre', 'code', 'a'],
];

/**
 * What other people have written, for `[innerHTML]`: their words and links, and nothing that could pass for a part of
 * the page, such as styles, forms or pictures. `withPictures` keeps those that our own editor has put into the text.
 */
@Pipe({ name: 'othersMarkup' })
export class OthersMarkupPipe implements PipeTransform {
  transform(markup: string | null | undefined, withPictures = false): string {
    const written = DOMPurify.sanitize(markup ?? '', {
      RETURN_DOM_FRAGMENT: true,
      ALLOWED_TAGS: withPictures ? [...words, 'img'] : words,
      ALLOWED_ATTR: ['href', 'src', 'alt'],
      ALLOW_ARIA_ATTR: false,
      ALLOW_DATA_ATTR: false,
      ALLOWED_URI_REGEXP: /^(https?|mailto):/i,
    });
    if (!written) return '';
    for (const link of written.querySelectorAll('a')) Object.assign(link, { target: '_blank', rel: 'noopener' });
    for (const picture of written.querySelectorAll('img:not([src^="data:image/"])')) picture.remove();
    // In the sanitizer's own document: in the page's, pictures would begin to load.
    const box = written.ownerDocument.createElement('div');
    box.append(written);
    return box.innerHTML;
  }
}
