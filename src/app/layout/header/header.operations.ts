/*
 * Gives the headers their shared state and actions: the user's name and role, the theme switch,
 * the menu entries, logout and the change of interface. Signals from the store feed the computed
 * values, and the methods dispatch actions or navigate in return. Construction starts the loading
 * of notifications and sets up the listeners that catch up after a lost connection. These need an
 * injection context, so subclasses must be created by Angular.
 */
import { computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { debounceTime, filter, firstValueFrom, fromEvent, merge } from 'rxjs';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { UserRecord } from '@app/core/session/user.record';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { LoaderService } from '@app/core/notices/loader.service';
import { SocketService } from '@app/core/session/socket.service';
import { ReminderService } from '@app/domain/messages/reminder.service';
import { MoneyTabs, moneyMoved } from '@app/domain/wallets/money.moved';
import { NotificationFeed, runAfterOpening } from '@app/domain/messages/notification.feed';
import { SentryService } from '@app/core/analytics/sentry.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { GENERIC_ERROR, connectionErrorOr } from '@app/core/requests/failure';
import { ToggleNotifications } from '@app/domain/messages/notifications.action';
import { SetPlatformTheme, ToggleMobileMenuState } from '@app/core/state/config.action';
import { interfaceChoice } from '@app/core/state/interface.choice';
import { getAuthData } from '@app/core/session/auth.state';
import { getUITheme } from '@app/core/state/interface.selector';
import type { IconName } from '@brio/icon-names';
import type { BrioMenuEntry } from '@brio/menu.component';
import { Unsaved } from '@brio/unsaved';
import { menuCategory } from '../menu.analytics';

/**
 * Lists, by onboarding version, the states in which a profile can be opened. A version without an
 * entry accepts only "complete".
 */
const statesWithProfile: Record<string, readonly (string | undefined)[]> = {
  V3: ['complete', 'user_completed', 'admin_approved'],
};

/** What the headers of both interface generations share. */
export abstract class HeaderOperations {
  protected readonly store = inject(Store);
  protected readonly router = inject(Router);
  protected readonly toaster = inject(ToasterService);
  protected readonly session = inject(AuthenticatorService);
  protected readonly feed = inject(NotificationFeed);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly loader = inject(LoaderService);
  private readonly unsaved = inject(Unsaved);
  private readonly chooseInterface = interfaceChoice();

  protected readonly auth = this.store.selectSignal(getAuthData);
  protected readonly profile = computed(() => this.auth().profile);
  /**
   * The stored role wins. The profile's access type is used only while the role is null or
   * undefined.
   */
  protected readonly isAdmin = computed(() => {
    const { role, profile } = this.auth();
    return UserRecord.isLumraAdmin(role ?? profile?.accessType);
  });
  /**
   * The method reads the profile signal, so the name is updated when the profile changes.
   */
  protected readonly name = computed(() => this.identification());
  /** Shown below the name: a client's company, or an operator's role. */
  protected readonly affiliation = computed(() => {
    // Turns a role name such as "SUPPORT_LEAD" into "support lead". The header bar's styles
    // capitalise the first letter.
    const role = this.auth().roleName?.replaceAll('_', ' ').toLowerCase();
    return this.isAdmin() ? role : this.profile()?.company?.companyName;
  });

  private readonly theme = this.store.selectSignal(getUITheme);
  /** The choice is remembered in this browser. */
  protected readonly themeEntry = computed((): BrioMenuEntry => {
    // Captured by the action below, so the title, the icon and the effect of a click always agree.
    // A theme change builds a new entry.
    const isDark = this.theme() === 'dark';
    const action = () => {
      const theme = isDark ? 'light' : 'dark';
      localStorage.setItem('theme', theme);
      this.store.dispatch(SetPlatformTheme(theme));
    };
    return { title: isDark ? 'Light theme' : 'Dark theme', icon: isDark ? 'light_mode' : 'dark_mode', action };
  });

  constructor() {
    runAfterOpening(() => this.loadRecords());
    this.catchUp();
  }

  /** Catches up on missed events when the browser is back online, and on each new page while the socket is closed. */
  private catchUp(): void {
    // These inject calls, and takeUntilDestroyed without an argument, work only in an injection
    // context, so this method must be called during construction.
    const socket = inject(SocketService);
    const reminders = inject(ReminderService);
    const online$ = fromEvent(window, 'online');
    // Dispatched at once for each event, unlike the debounced loading below.
    merge(online$, inject(MoneyTabs).moved$)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.store.dispatch(moneyMoved()));
    // The socket is checked at the end of each navigation, not once at the start, so page changes
    // stop causing requests as soon as it is open.
    const pageOpened$ = this.router.events.pipe(filter((event) => event instanceof NavigationEnd && !socket.isOpen()));
    // Triggers less than a second apart are merged: coming online and opening a page 300 ms later
    // loads once, one second after the page opened.
    merge(online$, pageOpened$)
      .pipe(debounceTime(1000), takeUntilDestroyed())
      .subscribe(() => {
        // A failure stays silent, as the user didn't ask for this. The next trigger tries again.
        this.feed.load().catch(() => undefined);
        // Read at this point because the profile may arrive after the subscription. Reminders are
        // loaded only for an operator whose id is known.
        const id = this.profile()?.id;
        if (this.isAdmin() && id) reminders.loadReminders(id, 1, false).catch(() => undefined);
      });
  }

  loadRecords(): Promise<void> {
    return this.feed.loadForBell();
  }

  /**
   * A first name takes precedence, and the trim removes the space left by a missing last name.
   * Otherwise the first 12 characters of the company name are used, or an empty string if there is
   * none.
   */
  identification(): string {
    const { profile, company } = this.profile() ?? {};
    if (profile?.firstName) return `${profile.firstName} ${profile.lastName ?? ''}`.trim();
    return company?.companyName?.slice(0, 12) ?? '';
  }

  /** Whether the user can open their own profile. */
  profileViewCheck(): boolean {
    const { company, onboardingData } = this.profile() ?? {};
    // A missing version is looked up as an empty string, finds no entry and falls back to
    // "complete".
    const states = statesWithProfile[onboardingData?.onboardingVersion ?? ''] ?? ['complete'];
    // A finished KYB check is enough in any onboarding state. Without it, a missing state is not
    // in the list and gives false.
    return !!company?.isKYBDone || states.includes(onboardingData?.onboardingState);
  }

  toggleMobileMenuState(): void {
    this.store.dispatch(ToggleMobileMenuState());
  }

  toggleNotifications(): void {
    this.trackGA(GA_CATEGORY.NOTIFICATION, GA_EVENTS.CLICK);
    this.store.dispatch(ToggleNotifications());
  }

  goToInbox(): void {
    this.trackGA(GA_CATEGORY.INBOX, GA_EVENTS.CLICK);
    void this.router.navigateByUrl('/profile/inbox');
  }

  /**
   * Resolves to false when a guard blocks the navigation.
   */
  goToDashboard(): Promise<boolean> {
    return this.router.navigateByUrl(this.isAdmin() ? '/admin/dashboard' : '/platform/dashboard');
  }

  async logout(): Promise<void> {
    // Asked before the loader starts, so a user who chooses to stay sees no busy state and keeps
    // the session.
    if (!(await this.unsaved.confirmLeave())) return;
    this.loader.setBusy();
    try {
      // Without the default, firstValueFrom would reject if the request completes without a value,
      // and a successful logout would be reported as an error.
      await firstValueFrom(this.session.logout(), { defaultValue: null });
      this.trackProfileDropdownMenu('logout');
      await this.router.navigateByUrl('/auth/logout');
    } catch (failure) {
      this.toaster.error(connectionErrorOr(failure, GENERIC_ERROR));
    } finally {
      // Runs after success and failure alike, so the loader can't stay on after an error.
      this.loader.unsetBusy();
    }
  }

  /**
   * Leaves out operators. Calls that go straight to trackGA, such as those for the bell and the
   * inbox, are counted for them too.
   */
  trackProfileDropdownMenu(name: string): void {
    if (!this.isAdmin()) this.trackGA(menuCategory(name, 'link'), GA_EVENTS.CLICK);
  }

  trackGA(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.NAVBAR_MENU);
  }

  /** The pages about the user and the company, as far as they're open yet. */
  protected profileEntries(): BrioMenuEntry[] {
    // Clients whose profile isn't open yet get no entries. Operators get the settings alone, and
    // other clients get the company details as well.
    if (!this.isAdmin() && !this.profileViewCheck()) return [];
    const company = this.pageEntry('Company details', 'domain', '/profile/details');
    return [this.pageEntry('Settings', 'settings', '/profile/settings'), ...(this.isAdmin() ? [] : [company])];
  }

  /** A page in the user's menu. */
  protected pageEntry(title: string, icon: IconName, path: string): BrioMenuEntry {
    const action = () => {
      this.trackProfileDropdownMenu(title);
      void this.router.navigateByUrl(path);
    };
    return { title, icon, action };
  }

  /**
   * Goes to the dashboard and switches to the other interface generation, even if a guard blocks the navigation. Users who stay
   * to keep unsaved input keep the interface too.
   */
  protected async showUI(isNew: boolean): Promise<void> {
    // Awaited first, so if it rejects, neither the page nor the interface changes.
    await SentryService.stopReplay();
    await this.goToDashboard();
    // Checked after the navigation, when a user who stayed on the page still has the unsaved
    // input. The result of the navigation itself isn't used.
    if (this.unsaved.hasChanges()) return;
    this.chooseInterface(isNew);
  }
}
