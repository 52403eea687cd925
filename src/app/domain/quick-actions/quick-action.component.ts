/*
 * Takes the viewer from the dashboard to pages and actions. The permitted shortcuts become tiles,
 * shown beside the menu or listed in it, and both ways lead to routeTo. The menu sends back only
 * the title of a chosen action, which selectedOption turns into a navigation for operators or a
 * side panel for clients. Page clicks with a label and opened client panels are reported through
 * trackGA.
 */
import { Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { UserRecord } from '@app/core/session/user.record';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { RecipientModalService } from '@app/domain/recipients/recipient.modal.service';
import { ReferralModalService } from '@app/domain/referrals/referral.modal.service';
import { paymentOptions } from '@app/domain/payments/payment.options';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { getAuthData } from '@app/core/session/auth.state';
import { getLumraPricingFeatureEnabled } from '@app/domain/subscriptions/subscriptions.feature';
import { BrioIconComponent } from '@brio/icon.component';
import { QuickActionDropdownComponent } from './quick-action-dropdown.component';
import { ADD_MONEY, PLANS, actionPermissionCheck, shortcuts } from './quick.actions';

/** The shortcuts on a dashboard: tiles that lead to pages, and a menu of actions. */
@Component({
  selector: 'app-quick-action',
  imports: [BrioIconComponent, QuickActionDropdownComponent],
  host: { class: 'flex flex-wrap items-center gap-2' },
  template: `
    @if (inMenu()) {
      <app-quick-action-dropdown
        variant="quiet"
        [role]="auth().role"
        [pages]="tiles()"
        (pageSelected)="routeTo($event.path, $event.label)"
        (emitActiveMenu)="selectedOption($event)"
      />
    } @else {
      <app-quick-action-dropdown
        variant="primary"
        class="max-md:w-full"
        [role]="auth().role"
        (emitActiveMenu)="selectedOption($event)"
      />
      <div
        class="flex gap-2 max-md:-mr-gutter max-md:w-full max-md:overflow-x-auto md:flex-wrap [scrollbar-width:none]"
      >
        @for (tile of tiles(); track tile.title) {
          <button
            type="button"
            class="inline-flex h-control shrink-0 items-center gap-2 rounded-md border border-line bg-raised px-3 text-control transition-colors duration-quick hover:border-line-strong hover:bg-sunken/50"
            (click)="routeTo(tile.path, tile.label)"
          >
            <br-icon class="text-ink-soft" [name]="tile.icon" />{{ tile.title }}
          </button>
        }
      </div>
    }
  `,
})
export class QuickActionComponent {
  /** Lists the pages in the menu instead of beside it. */
  readonly inMenu = input(false, { transform: booleanAttribute });

  /**
   * Initialisers run from top to bottom, so the store has to come before the signals selected from
   * it.
   */
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly session = inject(AuthenticatorService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly wallets = inject(WalletModalService);
  private readonly referrals = inject(ReferralModalService);
  private readonly recipients = inject(RecipientModalService);

  protected readonly auth = this.store.selectSignal(getAuthData);
  private readonly isPricingFeatureEnabled = this.store.selectSignal(getLumraPricingFeatureEnabled);
  private readonly isPermitted = actionPermissionCheck();
  /**
   * Runs again when the role, the permissions, the company's settings or the pricing feature
   * change. The plan tile needs the pricing feature as well as its permission; other tiles don't
   * depend on it.
   */
  protected readonly tiles = computed(() => {
    const isAdmin = UserRecord.isLumraAdmin(this.auth().role);
    const isOffered = (label: string) => label !== PLANS || this.isPricingFeatureEnabled();
    return shortcuts.filter((tile) => this.isPermitted(tile, isAdmin) && isOffered(tile.label));
  });

  /**
   * The keys must match the titles in quickActions exactly, as the title is all that the menu
   * sends. If one is renamed in a single place, choosing that action does nothing. The first title
   * is read from paymentOptions in both places, so it can't drift apart. The category type turns a
   * misspelt analytics key into a compile error.
   */
  private readonly clientActions = new Map<string, { category: keyof typeof GA_CATEGORY; open: () => void }>([
    [
      paymentOptions.atLumraRate.title,
      {
        category: 'SEND_MONEY_AT_LUMRA_RATE_SIDE_PANEL',
        open: () => this.wallets.sendMoney({ sendTo: 'bank', sendToMyAccount: true, sendToBeneficiaryAccount: true }),
      },
    ],
    ['Post a trade', { category: 'SEND_MONEY_AT_DESIRED_RATE_SIDE_PANEL', open: () => this.wallets.convertMoney() }],
    [
      'Convert between wallets',
      { category: 'CONVERT_WITHIN_WALLET_SIDE_PANEL', open: () => this.wallets.convertWithinWallet() },
    ],
    ['Refer a business', { category: 'INVITE_SIDE_PANEL', open: () => this.referrals.invite() }],
    [
      'Add beneficiary account',
      {
        category: 'ADD_BENEFICIARY_SIDE_PANEL',
        open: () => this.recipients.show({ owner: 'own', inEditMode: false, entityName: 'recipient' }),
      },
    ],
  ]);

  /** Runs the action with this title. */
  selectedOption(title: string): void {
    // The two operator titles have no entry in clientActions, so after navigating they end at the
    // check below, without an analytics event.
    if (title === 'Process order') void this.router.navigateByUrl('/admin/transactions');
    if (title === 'Process KYC') void this.router.navigateByUrl('/admin/users/onboarding');
    const action = this.clientActions.get(title);
    if (!action) return;
    // Reported before the panel opens, so the event is sent even if opening it throws.
    this.trackGA(GA_CATEGORY[action.category], GA_EVENTS.OPEN);
    action.open();
  }

  /**
   * The order matters: the click is reported while the viewer is still on the dashboard, then the
   * page changes, and a panel opens last.
   */
  async routeTo(path: string, label?: string): Promise<void> {
    if (label) this.trackGA(label, GA_EVENTS.CLICK);
    // The tab travels in the navigation state and not in the address. Paths other than the
    // transactions page get an empty tab.
    const tab = path === '/platform/transactions' ? 'at-lumra-rate' : '';
    await this.router.navigateByUrl(path, { state: { tab } });
    // 'Add money' and 'Wallets' lead to the same path, so the label tells them apart. Awaiting the
    // navigation first makes the panel open after the page change and not during it.
    if (path === '/platform/e-wallets' && label === ADD_MONEY) this.wallets.addMoney();
  }

  trackGA(category: string, action: string): void {
    // Read at each call, so the label follows the session. A returning user gives
    // 'dashboard_screen:existing_user'.
    const user = this.session.firstTimeLogin ? GA_LABEL.NEW_USER : GA_LABEL.EXISTING_USER;
    this.analytics.trackEvent(category, action, `${GA_LABEL.DASHBOARD_SCREEN}:${user}`);
  }
}
