import { Pipe, PipeTransform, inject } from '@angular/core';
import { DomSanitizer, SafeHtml } from '@angular/platform-browser';
import DOMPurify from 'dompurify';

/** Markup from outside, ready for `[innerHTML]`: formatting and links stay, whatever could run goes. */
@Pipe({ name: 'sanitizeHtml' })
export class SanitizeHtmlPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform<T = undefined>(value: string | null | undefined, fallback?: T): SafeHtml | T | undefined {
    try {
      return this.sanitizer.bypassSecurityTrustHtml(DOMPurify.sanitize(value ?? '', { ADD_ATTR: ['target'] }));
    } catch {
      return fallback;
    }
  }
}
