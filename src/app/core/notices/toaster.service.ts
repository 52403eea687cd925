import { Service, inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';

import { escapeHtml } from '@app/core/format/escape.html';
import type { Notice } from '@brio/notice.component';
import { NoticesService } from '@brio/notices.service';

type Kind = 'success' | 'warning' | 'error' | 'info';

const titles: Record<Kind, string | undefined> = {
  success: 'Success!',
  warning: 'Warning!',
  error: 'Error!',
  info: undefined,
};

/** Shows notices that tell the user how something went. */
@Service()
export class ToasterService {
  private readonly notices = inject(NoticesService);
  private latestId?: string;
  private lastCopyId?: string;
  private fallbackId?: string;

  constructor() {
    // Notices shown while the next page loads belong to that page.
    inject(Router)
      .events.pipe(filter((event) => event instanceof NavigationStart))
      .subscribe(() => this.notices.count() && this.notices.clear());
  }

  /** Only use `markup` for our own texts. Texts from the back end or a user are shown as they are. */
  success(message: string, { markup = false } = {}): void {
    this.show('success', message, { markup });
  }

  /** Shows the copied text in place of the previous one. Clicks pass through, as the next thing to copy may be underneath. */
  copied(text: string): void {
    if (this.lastCopyId) this.notices.close(this.lastCopyId);
    const markup = `Copied to Clipboard<br/>${escapeHtml(text).replaceAll('\n', '<br/>')}`;
    this.show('success', markup, { markup: true, passive: true });
    this.lastCopyId = this.latestId;
  }

  warning(message: string): void {
    this.showOnce('warning', message);
  }

  /** A warning that gives way to the page's own notice about the same failure. */
  fallbackWarning(message: string): void {
    this.warning(message);
    this.fallbackId = this.latestId;
    setTimeout(() => (this.fallbackId = undefined));
  }

  error(message: string): void {
    this.showOnce('error', message);
  }

  info(message: string): void {
    this.showOnce('info', message);
  }

  /** Whether the latest notice said the same and notices are still on screen. */
  checkForDuplicate(message: string): boolean {
    return this.notices.count() > 0 && this.notices.lastText === withoutPrefix(message);
  }

  /** The body of a failed response may lack a message. */
  private showOnce(kind: Kind, message: string | null | undefined): void {
    const text = withoutPrefix(message || 'Something went wrong. Please try again.');
    if (!this.checkForDuplicate(text)) this.show(kind, text);
  }

  private show(kind: Kind, text: string, options: Pick<Notice, 'markup' | 'passive'> = {}): void {
    const stayAfterHover = kind !== 'success';
    if (this.fallbackId) this.notices.close(this.fallbackId);
    this.fallbackId = undefined;
    this.latestId = this.notices.show({ kind, title: titles[kind], text, duration: 3000, stayAfterHover, ...options });
  }
}

function withoutPrefix(message: string): string {
  return message.replace('Error: ', '');
}
