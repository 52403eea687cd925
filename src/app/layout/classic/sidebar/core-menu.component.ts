/*
 * Builds the classic menu for the user's role and reports what is picked in it. The role chooses
 * the admin or the client list, the shared filter reduces it, and the open page and the collapsed
 * icons are derived from what is left, so they are worked out again when the role changes. Picking
 * an entry goes through select, which records the click and then emits selected; invite and
 * feedback emit it first and then call the referral service.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';

import { GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { SideMenu } from '@app/core/pages/side.menu';
import { ReferralModalService } from '@app/domain/referrals/referral.modal.service';
import { ToggleMenuState } from '@app/core/state/config.action';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioSideMenuComponent, BrioSideMenuEntry } from '@brio/side-menu.component';
import { menuCategory } from '@app/layout/menu.analytics';
import { menuFilter } from '@app/layout/menu.filter';
import { openPath } from '@app/layout/open.path';
import { AdminSideMenus } from './admin.menu';
import { ClientSideMenus } from './client.menu';
import { CollapseMenuComponent } from './collapse-menu.component';
import { hasOperatorRole } from '@app/core/session/session.selector';

const entryClass =
  'flex min-h-10 w-full items-center gap-3 rounded-md px-3 text-left text-base transition-colors duration-quick hover:bg-rail-active/50 hover:text-rail-ink';

/** The entries of the classic menu. */
@Component({
  selector: 'app-core-menu',
  imports: [BrioIconComponent, BrioSideMenuComponent, CollapseMenuComponent, NgTemplateOutlet, RouterLink],
  host: { class: 'flex flex-1 flex-col gap-1' },
  templateUrl: './core-menu.component.html',
})
export class CoreMenuComponent {
  /** Shows entries as icons with titles, like the products of the new interface. */
  readonly isCollapsed = input(false, { transform: booleanAttribute });
  /**
   * Tells the host that the user is done with the menu. The sidebar's phone drawer closes on it.
   */
  readonly selected = output();

  private readonly store = inject(Store);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly referrals = inject(ReferralModalService);
  private readonly visibleMenus = menuFilter();

  protected readonly entryClass = entryClass;
  protected readonly isAdmin = this.store.selectSignal(hasOperatorRole);
  protected readonly menus = computed(() => this.visibleMenus(this.isAdmin() ? AdminSideMenus : ClientSideMenus));
  /**
   * Runs a stand-alone entry through the same filter as the menu, so the permission rule stays in
   * one place. The entry either survives or not, giving a length of 1 or 0; its title and path
   * serve no display.
   */
  protected readonly canInvite = computed(
    () => !!this.visibleMenus([{ title: 'Refer', path: '/', permissions: CorePermission.writeReferralsMenu }]).length,
  );
  /**
   * Receives a function and not a list, so the current menus can be read whenever they are needed.
   */
  protected readonly openPath = openPath(() => this.menus());
  protected readonly collapsedEntries = computed(() =>
    this.menus().map((menu): BrioSideMenuEntry => {
      const { title, icon, path } = menu;
      // An entry with a path only needs its click recorded. A group such as Accounts has no path,
      // so its icon dispatches the menu toggle instead.
      const callback = () => (path ? this.select(title) : this.store.dispatch(ToggleMenuState()));
      return { title, icon, path, callback, selected: this.containsOpenPage(menu) };
    }),
  );

  protected containsOpenPage({ path, submenus = [] }: SideMenu): boolean {
    // Matches the entry's own page or one below it, so Accounts is marked while '/platform/cards'
    // is open. The fallback for no open path is a string, because undefined would match every
    // group that has no path of its own.
    return [path, ...submenus.map((page) => page.path)].includes(this.openPath() ?? '');
  }

  select(title: string): void {
    this.trackOnGoogleAnalytics(title);
    this.selected.emit();
  }

  /**
   * Clicks by operators are not recorded.
   */
  trackOnGoogleAnalytics(name: string): void {
    if (!this.isAdmin()) this.trackGA(menuCategory(name, 'menu'), GA_EVENTS.CLICK);
  }

  trackGA(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.SIDE_MENU);
  }

  /**
   * Emits before it opens anything, so a drawer around the menu is told to close first.
   */
  invite(): void {
    this.selected.emit();
    this.referrals.invite();
  }

  feedback(): void {
    this.selected.emit();
    this.referrals.feedback(true);
  }
}
