/*
 * Fills the shared header bar with the classic frame's buttons and account menu.
 * `HeaderOperations` supplies the store, session, router and common actions, while this class adds
 * the menu toggle, currency trends and the check for API access. The menu entries are computed, so
 * they follow the screen size, the kind of user and the result of that check.
 */
import { Component, computed, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { GA_CATEGORY, GA_EVENTS } from '@app/core/analytics/ga.tracker';
import { ToggleCurrencyTrendPanel } from '@app/core/state/common.action';
import { ToggleMenuState } from '@app/core/state/config.action';
import { isCompanyKYBApproved } from '@app/core/session/session.selector';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import type { BrioMenuEntry } from '@brio/menu.component';
import { isPhone } from '@brio/phone';
import { environment } from '@env';
import { CodeStateComponent } from '@app/layout/mfa-tracker/code-state.component';
import { HeaderBarComponent } from '@app/layout/header/header-bar.component';
import { HeaderOperations } from '@app/layout/header/header.operations';
import { isMenuCollapsed } from '@app/core/state/interface.selector';

/** The header of the classic frame. */
@Component({
  selector: 'app-header',
  imports: [BrioIconButtonComponent, CodeStateComponent, HeaderBarComponent],
  template: `
    <app-header-bar
      [name]="name()"
      [affiliation]="affiliation()"
      [unread]="feed.unread()"
      [entries]="entries()"
      (menuClick)="toggleMobileMenuState()"
      (bellClick)="toggleNotifications()"
    >
      <br-icon-button
        barStart
        class="-ml-2.5 max-md:hidden"
        [label]="isMenuCollapsed() ? 'Expand menu' : 'Collapse menu'"
        [icon]="isMenuCollapsed() ? 'left_panel_open' : 'left_panel_close'"
        (onClick)="toggleMenuState()"
      />
      @if (isAdmin()) {
        <app-code-state />
      }
      <br-icon-button
        class="max-md:hidden"
        label="Currency trends"
        icon="monitoring"
        (onClick)="showCurrencyTrendGraph()"
      />
    </app-header-bar>
  `,
})
export class HeaderComponent extends HeaderOperations {
  /** Whether the company's developer API is enabled; `false` until the back end has responded. */
  protected readonly isApiEnable = signal(false);
  protected readonly isMenuCollapsed = this.store.selectSignal(isMenuCollapsed);
  private readonly isPhone = isPhone();

  /**
   * Entries come and go with their conditions. The password entry appears only along with profile
   * entries, and currency trends move into this menu on phones, where the bar hides its own
   * button. Operators get no entry for support cases.
   */
  protected readonly entries = computed((): BrioMenuEntry[] => [
    ...this.profileEntries(),
    ...(this.profileEntries().length ? [this.pageEntry('Change password', 'lock', '/profile/password')] : []),
    { title: 'Inbox', icon: 'mail', action: () => this.goToInbox() },
    ...(this.isApiEnable() ? [this.pageEntry('Developer API', 'link', '/profile/api')] : []),
    ...(this.isPhone()
      ? [{ title: 'Currency trends', icon: 'monitoring' as const, action: () => this.showCurrencyTrendGraph() }]
      : []),
    ...(this.isAdmin()
      ? []
      : [{ title: 'Support cases', icon: 'support_agent' as const, action: () => this.goToMiloPage() }]),
    { title: 'Help centre', icon: 'help', action: () => this.goToSupportPage() },
    this.themeEntry(),
    { title: 'Try the new interface', icon: 'dashboard', action: () => void this.changeUI() },
    { title: 'Sign out', icon: 'logout', action: () => void this.logout() },
  ]);

  constructor() {
    super();
    // The emitted value itself isn't used: each change of the approval state is a reason to ask
    // again whether the API is enabled. The subscription ends with the component.
    this.store
      .select(isCompanyKYBApproved)
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.checkApiEnableStatus());
  }

  async checkApiEnableStatus(): Promise<void> {
    // Without a token there is no session to ask for, so no request is made.
    if (!this.session.getToken()) return;
    // A failed request becomes `undefined`, and the signal then keeps its last value. The menu
    // goes on without an error, and the API entry stays as it was.
    const response = await this.session.getWhitelistingApiDetails().catch(() => undefined);
    if (response?.apiKeyData) this.isApiEnable.set(response.apiKeyData.isApiEnabled);
  }

  toggleMenuState(): void {
    this.store.dispatch(ToggleMenuState());
  }

  showCurrencyTrendGraph(): void {
    this.trackGA(GA_CATEGORY.SHOW_CURRENCY_TREND, GA_EVENTS.CLICK);
    this.store.dispatch(ToggleCurrencyTrendPanel());
  }

  goToMiloPage(): void {
    void this.router.navigateByUrl('/platform/tickets');
  }

  goToSupportPage(): void {
    // With `noopener`, the opened page gets no reference to this window.
    window.open(environment.HELP_URL, '_blank', 'noopener');
  }

  changeUI(): Promise<void> {
    return this.showUI(true);
  }
}
