/*
 * Places the same menu component in two frames and lets store state decide how they look. The
 * column is always in the page, hidden by CSS on small screens, and narrows when the collapsed
 * flag is set. The drawer exists only while the mobile flag is set, and shows the menu in full
 * because it leaves isCollapsed at its default. Closing the drawer or choosing an entry in it
 * dispatches an action, and the changed flag then removes the drawer.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';

import { LogoComponent } from '@app/core/pages/logo.component';
import { ToggleMobileMenuState } from '@app/core/state/config.action';
import { isAdminUser } from '@app/core/session/session.selector';
import { MenuDrawerComponent } from '@app/layout/menu-drawer.component';
import { CoreMenuComponent } from './core-menu.component';
import { isMobileMenuOpen, isMenuCollapsed } from '@app/core/state/interface.selector';

/** The classic menu: a column beside the page that collapses to a narrow strip, or a drawer on phones. */
@Component({
  selector: 'app-sidebar',
  imports: [CoreMenuComponent, LogoComponent, MenuDrawerComponent, RouterLink],
  host: { class: 'contents' },
  template: `
    <nav
      aria-label="Menu"
      class="flex shrink-0 flex-col overflow-y-auto bg-rail text-rail-ink-soft transition-[width] duration-quick max-md:hidden"
      [class]="isCollapsed() ? 'w-rail px-1.5 pb-3' : 'w-60 px-3 pb-3'"
    >
      <a
        class="flex h-header shrink-0 items-center gap-2 text-lg font-black text-rail-ink"
        [class]="isCollapsed() ? 'justify-center' : 'px-3'"
        [routerLink]="isAdmin() ? '/admin/dashboard' : '/platform/dashboard'"
      >
        <app-logo class="size-7" />
        @if (!isCollapsed()) {
          <span aria-hidden="true">Lumra</span>
        }
        <span class="sr-only">Lumra, to the dashboard</span>
      </a>
      <app-core-menu [isCollapsed]="isCollapsed()" />
    </nav>
    @if (isMobileMenuOpen()) {
      <app-menu-drawer (closed)="toggleMobileMenu()">
        <nav aria-label="Menu" class="flex min-h-full flex-col bg-rail px-3 pb-4 text-rail-ink-soft">
          <div class="flex h-header shrink-0 items-center gap-2 px-3 text-lg font-black text-rail-ink">
            <app-logo class="size-7" />Lumra
          </div>
          <app-core-menu (selected)="toggleMobileMenu()" />
        </nav>
      </app-menu-drawer>
    }
  `,
})
export class SidebarComponent {
  private readonly store = inject(Store);

  /**
   * Decides only where the logo leads: to the admin dashboard or to the client's.
   */
  protected readonly isAdmin = this.store.selectSignal(isAdminUser);
  protected readonly isCollapsed = this.store.selectSignal(isMenuCollapsed);
  protected readonly isMobileMenuOpen = this.store.selectSignal(isMobileMenuOpen);

  /**
   * Flips the flag and does not set it to closed, so it has to run once per closing. Both bindings
   * that call it sit inside the open drawer, where a flip means closed.
   */
  toggleMobileMenu(): void {
    this.store.dispatch(ToggleMobileMenuState());
  }
}
