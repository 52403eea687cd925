import { Service, inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';

import { NoticesService } from '@brio/notices.service';

type Kind = 'success' | 'warning' | 'error' | 'info';

const titles: Record<Kind, string | undefined> = {
  success: 'Success!',
  warning: 'Warning!',
  error: 'Error!',
  info: undefined,
};

/** The one channel through which screens and services tell the user how something went. */
@Service()
export class ToasterService {
  private readonly notices = inject(NoticesService);

  constructor() {
    // What is said while the next page loads belongs to that page.
    inject(Router)
      .events.pipe(filter((event) => event instanceof NavigationStart))
      .subscribe(() => this.notices.count() && this.notices.clear());
  }

  /** Only words of our own may hold markup: those of the back end, or of a user, are shown as they are. */
  success(message: string, { markup = false } = {}): void {
    this.show('success', message, markup);
  }

  warning(message: string): void {
    this.showOnce('warning', message);
  }

  error(message: string): void {
    this.showOnce('error', message);
  }

  info(message: string): void {
    this.showOnce('info', message);
  }

  /** Whether the newest notice says the same and is still on screen. */
  checkForDuplicate(message: string): boolean {
    return this.notices.count() > 0 && this.notices.lastText === withoutPrefix(message);
  }

  /** The body of a failed call may come without a message. */
  private showOnce(kind: Kind, message: string | null | undefined): void {
    const text = withoutPrefix(message || 'Something went wrong. Please try again.');
    if (!this.checkForDuplicate(text)) this.show(kind, text);
  }

  private show(kind: Kind, text: string, markup = false): void {
    const stayAfterRest = kind !== 'success';
    this.notices.show({ kind, title: titles[kind], text, markup, duration: 3000, stayAfterRest });
  }
}

function withoutPrefix(message: string): string {
  return message.replace('Error: ', '');
}
