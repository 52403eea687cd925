/*
 * Shows a menu of settings beside the chosen section, and on narrow screens only one of the two.
 * The query parameter `section` is the single source of the choice: a click merely navigates, and
 * the signals derived from the URL then change what is shown. The groups come from the settings
 * menu, filtered by what the user may see, and a requested section is opened only if it survives
 * that filter. Whether the API section is allowed is learned from a request, so the menu can grow
 * after the first rendering.
 */
import { Location } from '@angular/common';
import { Component, afterRenderEffect, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { focusVisibleHalf } from '@app/core/helpers/focus.visible.half';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getAuthData } from '@app/core/session/auth.state';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { isClientSuperAdmin, isClientSuperOrSubAdmin } from '@app/core/session/session.selector';
import { UserRecord } from '@app/core/session/user.record';
import { EarningsComponent } from '@app/domain/referrals/earnings.component';
import { RewardsComponent } from '@app/domain/referrals/rewards.component';
import { getLumraPricingFeatureEnabled } from '@app/domain/subscriptions/subscriptions.feature';
import { TeamComponent } from '@app/domain/team/team.component';
import { ApiComponent } from '@app/profile/api/v4/api.component';
import { AuthenticatorComponent } from '@app/profile/authenticator/authenticator.component';
import { BillingComponent } from '@app/profile/billing/billing.component';
import { EditPasswordComponent } from '@app/profile/password/v4/edit-password.component';
import { SubscriptionComponent } from '@app/profile/subscription/subscription.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { SettingsTitle, settingsGroups } from './settings.menu';

/** The user's settings, one section at a time. Other pages can open a section by its title. */
@Component({
  selector: 'v-settings',
  imports: [
    ApiComponent,
    AuthenticatorComponent,
    BillingComponent,
    BrioButtonComponent,
    BrioIconComponent,
    EarningsComponent,
    EditPasswordComponent,
    RewardsComponent,
    SubscriptionComponent,
    TeamComponent,
  ],
  host: { class: 'flex flex-1 md:min-h-0' },
  template: `
    <nav
      aria-label="Settings"
      class="w-60 shrink-0 border-r border-line px-3 py-5 max-md:w-full max-md:border-0 md:overflow-y-auto"
      [class.max-md:hidden]="menuSelected()"
    >
      @for (group of groups(); track group.name) {
        <h2 class="px-3 pb-1 text-sm text-ink-soft not-first:mt-5">{{ group.name }}</h2>
        <ul>
          @for (item of group.items; track item.title) {
            <li>
              <button
                type="button"
                class="flex h-control w-full items-center rounded-md px-3 text-left text-control"
                [class]="
                  item.title === active() ? 'md:bg-brand-soft md:font-bold md:text-brand-strong' : 'hover:bg-sunken'
                "
                [attr.aria-current]="item.title === active() || null"
                (click)="changeActiveContent(item.title)"
              >
                {{ item.title }}
                <br-icon name="chevron_right" class="ml-auto text-ink-faint md:hidden" />
              </button>
            </li>
          }
        </ul>
      }
    </nav>
    <div class="flex min-w-0 flex-1 flex-col md:overflow-y-auto" [class.max-md:hidden]="!menuSelected()">
      <br-button
        class="w-fit px-1 pt-3 md:hidden"
        variant="quiet"
        icon="arrow_back"
        label="All settings"
        (onClick)="changeActiveContent(null)"
      />
      @switch (active()) {
        @case ('Team') {
          <v-team />
        }
        @case ('Earnings') {
          <v-earnings />
        }
        @default {
          <div class="flex flex-1 flex-col px-gutter py-6 max-md:pt-3">
            @switch (active()) {
              @case ('Password') {
                <v-edit-password />
              }
              @case ('Authenticator') {
                <v-authenticator />
              }
              @case ('Lumra API') {
                <v-api />
              }
              @case ('Referral') {
                <h2 class="mb-5 text-xl font-black">Refer a business</h2>
                <v-rewards class="max-w-3xl" />
              }
              @case ('Subscription') {
                <v-subscription (openBillingScreen)="changeActiveContent('Billing')" />
              }
              @case ('Billing') {
                <v-billing (openSubscriptionScreen)="changeActiveContent('Subscription')" />
              }
            }
          </div>
        }
      }
    </div>
  `,
})
export class SettingsComponent {
  private readonly store = inject(Store);
  private readonly appData = inject(AppDataService);
  private readonly auth = this.store.selectSignal(getAuthData);
  private readonly isClientSuperAdmin = this.store.selectSignal(isClientSuperAdmin);
  private readonly isClientSuperOrSubAdmin = this.store.selectSignal(isClientSuperOrSubAdmin);
  /**
   * False until checkApiEnbleStatus has its answer, so the API section stays out of the menu while
   * the request is under way.
   */
  private readonly isApiEnabled = signal(false);
  private readonly isPricingEnabled = this.store.selectSignal(getLumraPricingFeatureEnabled);

  private readonly router = inject(Router);
  /**
   * The route's parameters are there on subscription, and requireSync relies on that. The
   * constructor already reads them through requestedSection, so the signal must not start out
   * undefined.
   */
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });
  /** The section requested by the user or by another page. It opens as soon as the user is known to have access. */
  private readonly requestedSection = computed(() => this.query().get('section'));
  /** Phones show either the menu or a section. */
  protected readonly menuSelected = computed(() => !!this.requestedSection());

  /**
   * Everything the visibility rules need is gathered in one object, and the result is worked out
   * again when a signal read here changes, such as the user's role or the API switch. The names
   * and order of the menu stay as they are in settingsGroups.
   */
  protected readonly groups = computed(() => {
    // The access type of the profile counts only while the role is null or undefined; an empty
    // role would not fall back to it.
    const { role, profile } = this.auth();
    const hasPermission = (names: string[]) => this.appData.checkIfPermissionExist(names);
    const access = {
      isAdmin: UserRecord.isLumraAdmin(role ?? profile?.accessType),
      isClientSuperAdmin: this.isClientSuperAdmin(),
      isClientSuperOrSubAdmin: this.isClientSuperOrSubAdmin(),
      isApiEnabled: this.isApiEnabled(),
      isPricingEnabled: this.isPricingEnabled(),
      canSeeTeam: hasPermission(CorePermission.showManageTeamMenu),
      canSeeSubscription: hasPermission(CorePermission.showSubscriptionsMenu),
      canSeeBilling: hasPermission(CorePermission.showBillingMenu),
    };
    // A group without a visible item goes as well, or its heading would stand alone. With pricing
    // off, for instance, both items of Plan are filtered out, and the length 0 then removes the
    // group.
    return settingsGroups
      .map(({ name, items }) => ({ name, items: items.filter(({ isVisible }) => isVisible(access)) }))
      .filter(({ items }) => items.length);
  });
  /**
   * A title that is unknown or not allowed falls back to Password, which is visible to everyone.
   * The URL keeps the request meanwhile: `?section=Lumra API` shows Password at first and switches
   * by itself once the API check has succeeded and the section is in the list. On a phone without
   * a section the menu is shown, although this still says Password.
   */
  protected readonly active = computed((): SettingsTitle => {
    const titles = this.groups().flatMap(({ items }) => items.map(({ title }) => title));
    return titles.find((title) => title === this.requestedSection()) ?? 'Password';
  });

  constructor() {
    // Another page can name a section in the navigation state, under `menu`. The state can be
    // null, hence the empty object.
    const { menu } = (inject(Location).getState() ?? {}) as { menu?: SettingsTitle };
    // A section in the URL wins over the one in the state. The history entry is replaced, since
    // the back button would otherwise lead to the address without a section first and not to the
    // page the user came from.
    if (menu && !this.requestedSection()) this.changeActiveContent(menu, true);
    // Injected here because inject() works only during construction, while the effect below runs
    // after a rendering.
    const titles = inject(TitleService);
    // Some sections are also used on other pages and set a heading of their own.
    afterRenderEffect(() => this.active() && titles.setDashboardHeader('Settings'));
    // Takes the signal itself, not its present value, so that later switches between menu and
    // section can be followed.
    focusVisibleHalf(this.menuSelected);
    void this.checkApiEnbleStatus(inject(AuthenticatorService));
  }

  /** Keeps the section in the URL, for reloads and the back button. */
  protected changeActiveContent(section: SettingsTitle | null, replaceUrl = false): void {
    // An empty list of commands keeps the current path. A null section is dropped from the URL,
    // which brings back the menu on phones, and other query parameters are not carried over.
    void this.router.navigate([], { queryParams: { section }, replaceUrl });
  }

  private async checkApiEnbleStatus(session: AuthenticatorService): Promise<void> {
    // A failed request counts as no access and stays silent. The strict comparison below gives
    // false for a missing answer or field too, so the section appears only on an explicit true.
    const response = await session.getWhitelistingApiDetails().catch(() => undefined);
    this.isApiEnabled.set(response?.apiKeyData?.isApiEnabled === true);
  }
}
