import { Service, inject } from '@angular/core';
import { RouterStateSnapshot, TitleStrategy } from '@angular/router';

import { TitleService } from './title.service';

/** Names the browser's tab after the route. */
@Service()
export class PageTitles extends TitleStrategy {
  private readonly titles = inject(TitleService);

  override updateTitle(page: RouterStateSnapshot): void {
    const name = this.buildTitle(page);
    if (name) this.titles.set(name);
  }
}
