import { Pipe, PipeTransform } from '@angular/core';
import DOMPurify from 'dompurify';

const textTags = [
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
    const fragment = DOMPurify.sanitize(markup ?? '', {
      RETURN_DOM_FRAGMENT: true,
      ALLOWED_TAGS: withPictures ? [...textTags, 'img'] : textTags,
      ALLOWED_ATTR: ['href', 'src', 'alt'],
      ALLOW_ARIA_ATTR: false,
      ALLOW_DATA_ATTR: false,
      ALLOWED_URI_REGEXP: /^(https?|mailto):/i,
    });
    if (!fragment) return '';
    for (const link of fragment.querySelectorAll('a')) Object.assign(link, { target: '_blank', rel: 'noopener' });
    for (const picture of fragment.querySelectorAll('img:not([src^="data:image/"])')) picture.remove();
    // Created in the sanitiser's own document: in the page's document, pictures would start to load.
    const container = fragment.ownerDocument.createElement('div');
    container.append(fragment);
    return container.innerHTML;
  }
}
