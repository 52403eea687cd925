import { Pipe, PipeTransform } from '@angular/core';
import DOMPurify from 'dompurify';

const words = [
  ...['p', 'div', 'br', 'b', 'strong', 'i', 'em', 'u', 's', 'strike', 'del'],
  ...['ul', 'ol', 'li', 'blockquote', 'pre', 'code', 'a'],
];

/**
 * Markup written by other people, for `[innerHTML]`: keeps their words and links, but nothing that could pass for a part of the
 * page, such as styles, forms or pictures. `withPictures` keeps embedded pictures, as our own editor inserts them.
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
    // Created in the sanitiser's own document: in the page's document, pictures would start to load.
    const box = written.ownerDocument.createElement('div');
    box.append(written);
    return box.innerHTML;
  }
}
