import { Service, inject } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { RouterStateSnapshot, TitleStrategy } from '@angular/router';

import { TitleService } from './title.service';

/** Titles the browser's tab after the route. Pages under `/auth` show their name alone. */
@Service()
export class PageTitles extends TitleStrategy {
  private readonly title = inject(Title);
  private readonly titles = inject(TitleService);

  override updateTitle(page: RouterStateSnapshot): void {
    const name = this.buildTitle(page);
    if (!name) return;
    if (page.url.startsWith('/auth')) this.title.setTitle(name);
    else this.titles.set(name);
  }
}
