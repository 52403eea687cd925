/*
 * Fills the header bar with a profile menu, a support menu and a popover about the new interface,
 * and ties the notifications panel to a flag in the store. Both menus are computed, so they are
 * rebuilt when the role changes. Shared actions such as signing out are inherited, while support
 * entries go through openSupport, which tracks the click before it opens anything.
 */
import { Component, computed, inject } from '@angular/core';

import { Constants } from '@app/core/constants';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { ReferralModalService } from '@app/domain/referrals/referral.modal.service';
import { ToggleNotifications } from '@app/domain/messages/notifications.action';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';
import { PanelService } from '@brio/panel.service';
import { isPhone } from '@brio/phone';
import { BrioPopoverDirective } from '@brio/popover.directive';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { lazy } from '@brio/lazy';
import { environment } from '@env';
import { HeaderBarComponent } from '@app/layout/header/header-bar.component';
import { HeaderOperations } from '@app/layout/header/header.operations';
import { trackSupport } from '@app/layout/menu.analytics';
import { CodeStateComponent } from '@app/layout/mfa-tracker/code-state.component';
import { panelWhile } from '@app/layout/panel.while';
import { isNotificationsOpen } from '@app/domain/messages/notifications.state';

/** The header of the new frame. */
@Component({
  selector: 'v-header',
  imports: [
    BrioButtonDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioPopoverDirective,
    BrioTooltipDirective,
    CodeStateComponent,
    HeaderBarComponent,
  ],
  template: `
    <app-header-bar
      [name]="name()"
      [affiliation]="affiliation()"
      [unread]="feed.unread()"
      [entries]="entries()"
      (menuClick)="toggleMobileMenuState()"
      (bellClick)="toggleNotifications()"
    >
      @if (isAdmin()) {
        <app-code-state />
      }
      <button type="button" brButton variant="icon" class="max-md:hidden" brTooltip="What’s new" [brPopover]="updates">
        <br-icon name="campaign" />
      </button>
      <button
        type="button"
        brButton
        variant="icon"
        class="max-md:hidden"
        brTooltip="Support"
        [brMenu]="supportEntries()"
        (click)="track('SUPPORT_HUB_OPEN')"
      >
        <br-icon name="support_agent" />
      </button>
    </app-header-bar>
    <ng-template #updates>
      <p class="font-bold">What’s new</p>
      <p class="mt-1 text-sm text-ink-soft">
        Products are on the left, with their pages beside them. You can go back to the classic interface at any time,
        from your profile menu.
      </p>
      <p class="mt-3 text-xs text-ink-faint">Version {{ version }}</p>
    </ng-template>
  `,
})
export class HeaderComponent extends HeaderOperations {
  private readonly referrals = inject(ReferralModalService);
  /**
   * The template hides its support button with a max-md class, while this signal moves the same
   * entries into the profile menu. The two have to switch at the same width, or the entries would
   * show twice or not at all.
   */
  private readonly isPhone = isPhone();

  protected readonly version = Constants.VERSION;
  /**
   * A field, because a template reaches the members of its class and not imported functions.
   */
  protected readonly track = trackSupport;

  /**
   * The check runs once, when the header is created, so supportEntries follows later changes of
   * the role but not of this permission. An admin without it gets two entries, the meeting and the
   * feedback; a client without it still gets three.
   */
  private readonly canWatchCases = inject(AppDataService).checkIfPermissionExist(CorePermission.showCaseManagement);
  /** Clients can always see their own cases. */
  protected readonly supportEntries = computed((): BrioMenuEntry[] => [
    { title: 'Schedule a meeting', icon: 'calendar_month', action: () => this.openSupport('Meeting') },
    ...(this.isAdmin() && !this.canWatchCases
      ? []
      : [{ title: 'Support cases', icon: 'support_agent' as const, action: () => this.openSupport('Milo') }]),
    { title: 'Share your feedback', icon: 'edit', action: () => this.shareFeedback() },
  ]);
  /**
   * Conditional entries are spread from a filled or an empty array, which keeps the order of the
   * others. Admins get no "Early access", and the support entries join on phones.
   */
  protected readonly entries = computed((): BrioMenuEntry[] => [
    { title: 'Dashboard', icon: 'dashboard', action: () => void this.goToDashboard() },
    { title: 'Inbox', icon: 'mail', action: () => this.goToInbox() },
    ...this.profileEntries(),
    ...(this.isAdmin() ? [] : [this.pageEntry('Early access', 'bolt', '/profile/early-access')]),
    ...(this.isPhone() ? this.supportEntries() : []),
    this.themeEntry(),
    { title: 'Classic interface', icon: 'left_panel_open', action: () => void this.changeUI() },
    { title: 'Sign out', icon: 'logout', action: () => void this.logout() },
  ]);

  constructor() {
    super();
    const panels = inject(PanelService);
    // Stays in the constructor because panelWhile calls inject. It dispatches the action when the
    // panel closes while still current, not after the flag itself closed it, where a toggling
    // action would turn the flag on again. The callback runs at each opening, so the panel gets
    // the notifications of that moment, and its code isn't imported before the first one.
    panelWhile(isNotificationsOpen, ToggleNotifications(), () =>
      panels.open(
        () =>
          lazy(import('@app/layout/notification-sidepanel.component')).then((m) => m.NotificationSidepanelComponent),
        { inputs: { notifications: this.feed.notifications() }, size: 'xs' },
      ),
    );
  }

  shareFeedback(): void {
    trackSupport('SHARE_YOUR_FEEDBACK_OPEN');
    // Closes the modal that the service still refers to, if there is one, before the feedback is
    // asked for.
    this.referrals.bsModalRef?.close();
    this.referrals.feedback(false);
  }

  changeUI(): Promise<void> {
    return this.showUI(false);
  }

  /**
   * A meeting opens in a new tab, where noopener keeps that page from reaching this window. Cases
   * open inside the app, at /admin/cases/inbox for admins and /platform/tickets for clients.
   */
  private openSupport(kind: 'Meeting' | 'Milo'): void {
    trackSupport(kind === 'Meeting' ? 'SCHEDULE_A_MEETING_OPEN' : 'MILO_OPEN');
    if (kind === 'Meeting') window.open(environment.MEETING_URL, '_blank', 'noopener');
    else void this.router.navigateByUrl(this.isAdmin() ? '/admin/cases/inbox' : '/platform/tickets');
  }
}
