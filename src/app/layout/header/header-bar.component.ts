/*
 * Lays out the top bar from its inputs and reports clicks on the menu button and the bell to its
 * parent. The heading is the one part it works out itself, from the title service, the user's name
 * and the stored role. It is worked out again after each finished navigation, as well as when the
 * name or role changes. Content marked barStart goes before the heading, and other content goes
 * between the heading and the bell.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { filter } from 'rxjs';

import { BellComponent } from '@app/domain/messages/notifications/bell.component';
import { TitleService } from '@app/core/pages/title.service';
import { getAuthData } from '@app/core/session/auth.state';
import { BrioAvatarComponent } from '@brio/avatar.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';

/** The bar above the page: heading, bell and user menu. Each interface generation passes its own controls as content. */
@Component({
  selector: 'app-header-bar',
  imports: [BellComponent, BrioAvatarComponent, BrioIconButtonComponent, BrioIconComponent, BrioMenuComponent],
  template: `
    <header class="z-header flex min-h-header shrink-0 items-center gap-1 bg-surface pr-4 pl-gutter max-md:px-2">
      <br-icon-button class="md:hidden" label="Menu" icon="menu" (onClick)="menuClick.emit()" />
      <ng-content select="[barStart]" />
      <div class="mr-auto line-clamp-2 min-w-0 text-xl font-black max-md:text-lg">
        @if (heading(); as heading) {
          <span role="heading" aria-level="1" class="[&>p]:inline" [innerHTML]="heading"></span>
        }
      </div>
      <ng-content />
      <app-bell [unread]="unread()" (onClick)="bellClick.emit()" />
      <button
        type="button"
        class="ml-2 inline-flex h-control items-center gap-2.5 rounded-md px-1.5 text-left hover:bg-sunken max-md:ml-0"
        [attr.aria-label]="name() ? 'Profile, ' + name() : 'Profile'"
        [brMenu]="entries()"
      >
        <br-avatar size="sm" [avatars]="[name()]" />
        <span class="text-sm leading-tight max-md:hidden">
          <span class="block max-w-40 truncate font-bold">{{ name() }}</span>
          <span class="block max-w-40 truncate text-xs text-ink-soft first-letter:uppercase">{{ affiliation() }}</span>
        </span>
        <br-icon name="arrow_drop_down" class="text-ink-soft max-md:hidden" />
      </button>
    </header>
  `,
})
export class HeaderBarComponent {
  /**
   * While this is empty, the menu button's label is just "Profile", without a trailing comma.
   */
  readonly name = input('');
  readonly affiliation = input<string>();
  readonly unread = input(0);
  /**
   * Required, because the user menu has no entries of its own to fall back on.
   */
  readonly entries = input.required<readonly BrioMenuEntry[]>();
  readonly menuClick = output();
  readonly bellClick = output();

  private readonly titles = inject(TitleService);
  private readonly auth = inject(Store).selectSignal(getAuthData);
  /**
   * Undefined until the first navigation ends. The signal must be created in an injection context,
   * as here in a field initialiser, and its subscription ends with the component.
   */
  private readonly lastNavigation = toSignal(
    inject(Router).events.pipe(filter((event) => event instanceof NavigationEnd)),
  );

  protected readonly heading = computed(() => {
    // Read only to make the heading depend on navigation. Each NavigationEnd is a new object, so
    // the heading is computed again even when the name and role stay the same.
    this.lastNavigation();
    // Turns a null role into undefined.
    return this.titles.getDashboardHeading(this.name(), this.auth().role ?? undefined);
  });
}
