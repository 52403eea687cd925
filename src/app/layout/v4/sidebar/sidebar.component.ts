/*
 * Turns the menus of the user's role into products, the pages of the selected product and the
 * entries of the phone drawer. The menus pass through a filter and then through computed signals,
 * which build entries whose callbacks lead back into this class. Two pieces of state drive the
 * display: the title of the selected product and whether its pages are open. Clicks change both,
 * and a finished navigation sets the title again from the address.
 */
import { Component, ElementRef, computed, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { filter } from 'rxjs';

import { LogoComponent } from '@app/core/pages/logo.component';
import { AdminFooterSideMenus, AdminSideMenus } from '@app/core/pages/admin.menu';
import { GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { ClickOutsideDirective } from '@app/core/helpers/click.outside.directive';
import type { SideMenu } from '@app/core/pages/side.menu';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { ToggleMobileMenuState, ToggleSidebarState } from '@app/core/state/config.action';
import { isSidebarCollapsed } from '@app/core/state/interface.selector';
import { BrioIconComponent } from '@brio/icon.component';
import { hasOneColumn } from '@brio/phone';
import { BrioSideMenuComponent, BrioSideMenuEntry } from '@brio/side-menu.component';
import { MenuDrawerComponent } from '../../menu-drawer.component';
import { menuCategory, trackMenu } from '../../menu.analytics';
import { menuFilter } from '../../menu.filter';
import { findOpenPath, openPath } from '../../open.path';
import { findTopMostNode } from './top-most-node';
import { ClientMainProducts, ClientProductsFooter } from './client.menu';
import { hasOperatorRole } from '@app/core/session/session.selector';
import { isMobileMenuOpen } from '@app/core/state/interface.selector';

/** The products, and beside them the pages of the selected one. On phones, both are in one drawer. */
@Component({
  selector: 'v-sidebar',
  imports: [BrioIconComponent, BrioSideMenuComponent, LogoComponent, MenuDrawerComponent, RouterLink],
  host: { class: 'relative z-menu flex shrink-0', '(keydown.escape)': 'leave()' },
  // On the host, so that clicks on the products don't count as outside: they select what appears beside them.
  hostDirectives: [ClickOutsideDirective],
  templateUrl: './sidebar.component.html',
})
export class SidebarComponent {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly visibleMenus = menuFilter();
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly isAdmin = this.store.selectSignal(hasOperatorRole);
  protected readonly isMobileMenuOpen = this.store.selectSignal(isMobileMenuOpen);
  private readonly allMenus = computed(() =>
    this.isAdmin()
      ? { main: AdminSideMenus, footer: AdminFooterSideMenus }
      : { main: ClientMainProducts, footer: ClientProductsFooter },
  );
  private readonly menus = computed(() => this.visibleMenus(this.allMenus().main));
  private readonly footerMenus = computed(() => this.visibleMenus(this.allMenus().footer));

  /**
   * Reads the filtered menus, so an entry the user can't see doesn't count as open. Footer entries
   * are included, as they have pages too.
   */
  private readonly openPath = openPath(() => [...this.menus(), ...this.footerMenus()]);
  /** The title of the highlighted product. */
  protected readonly selectedMenu = signal<string | undefined>(undefined);
  private readonly hasOneColumn = hasOneColumn();
  /** A client's offerings stay beside the page if there's room. Otherwise, and for operators, they float above it. */
  protected readonly isFloating = computed(() => this.isAdmin() || this.hasOneColumn());
  private readonly isCollapsed = this.store.selectSignal(isSidebarCollapsed);
  /**
   * Clicks can set it, but a change of layout resets it. While the pages float it starts closed,
   * and the collapsed flag isn't read, so changes of that flag don't touch it.
   */
  protected readonly isSubMenuOpen = linkedSignal(() => !this.isFloating() && !this.isCollapsed());
  /**
   * Undefined if no visible product has the selected title, or if the product is a page itself,
   * such as "Currency trends".
   */
  protected readonly offerings = computed(() => {
    const selected = [...this.menus(), ...this.footerMenus()].find(({ title }) => title === this.selectedMenu());
    return selected?.submenus?.map((menu) => this.offeringEntry(menu));
  });

  protected readonly products = computed(() => this.menus().map((menu) => this.productEntry(menu)));
  protected readonly footer = computed(() => this.footerMenus().map((menu) => this.productEntry(menu)));
  /**
   * In the drawer a group's callback just tracks the click and leaves selectedMenu alone. An entry
   * without submenus acts like an offering, so choosing it also closes the drawer.
   */
  protected readonly drawerEntries = computed(() =>
    [...this.menus(), ...this.footerMenus()].map((menu) =>
      menu.submenus
        ? { ...menu, children: menu.submenus.map((page) => this.offeringEntry(page)), callback: () => this.track(menu) }
        : this.offeringEntry(menu),
    ),
  );

  constructor() {
    // The first navigation may have ended before the sidebar exists, and its event would then be
    // missed.
    this.highlight();
    inject(ClickOutsideDirective).clickedOutside.subscribe(() => this.dismiss());
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.highlight());
  }

  /** Opens the pages of a product, or closes them on the second click. */
  selectedProductMenu(menu: SideMenu): void {
    const { title, path } = menu;
    // Has to be read before the selection changes, or a click on another product would pass for a
    // second click. With Pay open, clicking Convert gives false and opens its pages; clicking
    // Convert again gives true and closes them.
    const isOpen = this.isSubMenuOpen() && this.selectedMenu() === title;
    this.selectedMenu.set(title);
    // A product with a path has no pages to toggle, so it just closes a floating list left open by
    // another product.
    if (!path) this.showOfferings(!isOpen);
    else if (this.isFloating()) this.isSubMenuOpen.set(false);
    this.track(menu);
  }

  /**
   * Floating pages and the drawer cover the page, so they close after a choice, while pages beside
   * it stay. The drawer's state is checked first because the action toggles: on a closed drawer it
   * would open it.
   */
  selectProductSubMenu(menu: SideMenu): void {
    if (this.isFloating()) this.isSubMenuOpen.set(false);
    if (this.isMobileMenuOpen()) this.toggleMobileMenu();
    this.track(menu);
  }

  toggleMobileMenu(): void {
    this.store.dispatch(ToggleMobileMenuState());
  }

  protected showOfferings(isOpen: boolean): void {
    this.isSubMenuOpen.set(isOpen);
    // The store keeps the collapsed state, hence the inverted value. Floating pages are left out,
    // so opening them for a moment doesn't change how the sidebar starts in the wide layout.
    if (!this.isFloating()) this.store.dispatch(ToggleSidebarState(!isOpen));
  }

  /**
   * A click may have selected a product whose pages the user never visited, so closing the list
   * puts the highlight back on the product of the current address.
   */
  protected dismiss(): void {
    if (!this.isFloating() || !this.isSubMenuOpen()) return;
    this.isSubMenuOpen.set(false);
    this.highlight();
  }

  /** Returns the focus to the product whose pages were open. */
  protected leave(): void {
    // Must come before dismiss, which sets isSubMenuOpen to false and would make this condition
    // fail.
    if (this.isFloating() && this.isSubMenuOpen())
      this.host.querySelector<HTMLElement>('nav button[aria-current]')?.focus();
    this.dismiss();
  }

  /** A page without a menu entry highlights no product. */
  private highlight(): void {
    const { main, footer } = this.allMenus();
    const menus = [...main, ...footer];
    // Uses the unfiltered menus, so the result doesn't depend on permissions. It takes two steps
    // because findTopMostNode needs the exact path of an entry: /platform/cards?id=1 first becomes
    // /platform/cards, which then leads to "Collect & Hold".
    const path = findOpenPath(menus, this.router.url);
    this.selectedMenu.set(path && findTopMostNode(menus, path)?.title);
  }

  private productEntry(menu: SideMenu): BrioSideMenuEntry {
    const { title, icon, path } = menu;
    // Compared by title, as a group such as Pay has no path.
    const selected = title === this.selectedMenu();
    return { title, icon, path, selected, callback: () => this.selectedProductMenu(menu) };
  }

  private offeringEntry(menu: SideMenu): BrioSideMenuEntry {
    const { title, icon, path, submenus } = menu;
    // Without the check for a path, an entry that has none would be selected whenever no menu page
    // is open, since both sides would be undefined.
    const selected = !!path && path === this.openPath();
    const children = submenus?.map((page) => this.offeringEntry(page));
    return { title, icon, path, selected, children, callback: () => this.selectProductSubMenu(menu) };
  }

  /**
   * The title stands in if a menu has no event. Operators' clicks reach trackMenu but not Google
   * Analytics.
   */
  private track({ title, event = title }: SideMenu): void {
    trackMenu(event);
    if (!this.isAdmin()) this.analytics.trackEvent(menuCategory(event, 'menu'), GA_EVENTS.CLICK, GA_LABEL.SIDE_MENU);
  }
}
