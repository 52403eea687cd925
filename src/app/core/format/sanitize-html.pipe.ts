import { Pipe, PipeTransform, inject } from '@angular/core';
import { DomSanitizer, SafeHtml } from '@angular/platform-browser';
import DOMPurify from 'dompurify';

const options = {
  ADD_ATTR: ['target'],
  FORBID_ATTR: ['style'],
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea'],
};

/**
 * Our own markup, such as terms, for `[innerHTML]`: keeps formatting, classes and links, and removes whatever could run. Markup
 * from clients and their partners goes through `othersMarkup`.
 */
@Pipe({ name: 'sanitizeHtml' })
export class SanitizeHtmlPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform<T = undefined>(value: string | null | undefined, fallback?: T): SafeHtml | T | undefined {
    try {
      return this.sanitizer.bypassSecurityTrustHtml(DOMPurify.sanitize(value ?? '', options));
    } catch {
      return fallback;
    }
  }
}
