/*
 * Puts together the screen for a paid order: its progress, a table of details, a prompt to refer
 * others and buttons for what to do next. What appears depends on the `order` input, the profile
 * in the store and two permissions; an operator's view drops the prompt and the buttons. Views of
 * the prompt make a round trip: the block emits a count, which is written to the profile in the
 * store, while this screen goes on deciding by the count it started with.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { amountText } from '@app/core/format/amount';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { SetProfile } from '@app/core/session/auth.action';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { Order } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { isPaidOut } from '@app/domain/orders/order.rules';
import { rateText } from '@app/domain/currencies/rate.text';
import { InvitationsBlockComponent } from '@app/domain/referrals/invitations-block.component';
import { ReferralModalService } from '@app/domain/referrals/referral.modal.service';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { PLAN_FEE } from '@app/domain/subscriptions/pricing.utils';
import { BrioButtonComponent } from '@brio/button.component';
import { OrderCompletionStatusComponent } from './order-completion-status.component';

/** The referral prompt is hidden once it has been viewed more often than this. */
const MAX_INVITE_VIEWS = 5;

/** Tracks a paid order until it's completed. */
@Component({
  selector: 'app-order-track',
  imports: [BrioButtonComponent, DetailRowsComponent, InvitationsBlockComponent, OrderCompletionStatusComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <app-order-completion-status [order]="order()" />
    <app-detail-rows [rows]="rows()" />
    @if (showReferralScreen()) {
      <app-invitations-block [loggedInUser]="user()!" (emitViewCount)="updateInviteCount($event)" />
    }
    @if (!isAdmin()) {
      <div class="flex flex-wrap gap-3">
        <br-button variant="secondary" label="All transactions" (onClick)="routeToTransactionHistory()" />
        @if (canRefer) {
          <br-button variant="secondary" label="Refer a business" (onClick)="refer()" />
        }
        @if (canSend) {
          <br-button
            label="Send more money"
            [variant]="isSidePanel() ? 'secondary' : 'primary'"
            (onClick)="panels.sendMoney()"
          />
        }
      </div>
    }
  `,
})
export class OrderTrackComponent {
  readonly order = input.required<Order>();
  readonly isSidePanel = input(false, { transform: booleanAttribute });
  /** Whether an operator is viewing the order of a client. */
  readonly isAdmin = input(false);

  private readonly router = inject(Router);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly referrals = inject(ReferralModalService);
  /**
   * Is `null` when the component isn't inside a dialog, hence the `?.` where it's closed.
   */
  private readonly dialog = inject(DialogRef, { optional: true });
  private readonly store = inject(Store);
  /**
   * A signal, so the prompt disappears if the profile is removed from the store while the screen
   * is open.
   */
  protected readonly user = this.store.selectSignal(getUserProfileData);
  /** The count when this screen opened, so that viewing the prompt doesn't hide it. */
  private readonly inviteViewCount = this.user()?.profile?.inviteScreenViewCount ?? 0;
  private readonly permissions = inject(AppDataService);
  protected readonly panels = inject(WalletModalService);
  /**
   * Read once on creation, like the permission below. A permission granted or withdrawn later has
   * no effect until the component is created again.
   */
  protected readonly canSend = this.permissions.checkIfPermissionExist(CorePermission.writeExchangeNowMenu);
  protected readonly canRefer = this.permissions.checkIfPermissionExist(CorePermission.writeReferralsMenu);

  /**
   * The limit is inclusive: a count of 5 on opening still shows the prompt, 6 doesn't. The check
   * of the profile also backs the `user()!` in the template, which is only evaluated when this is
   * true.
   */
  protected readonly showReferralScreen = computed(
    () => !this.isAdmin() && this.canRefer && !!this.user()?.profile && this.inviteViewCount <= MAX_INVITE_VIEWS,
  );
  /**
   * The labels follow the state of the order: "From" and "To" become "Converted" and "Bought" once
   * it's paid out, without a change to the order of the rows.
   */
  protected readonly rows = computed(() => {
    const order = this.order();
    const [from, to] = [order.currencyFrom.currencyName, order.currencyTo.currencyName];
    // Until then, the order may fall through or be refunded.
    const isDone = isPaidOut(order);
    // Optional rows are spread from an array that's empty if there's nothing to show. `Number`
    // turns a fee of "0.00" into 0 and a missing one into `NaN`, both falsy, so neither adds a
    // row, while "2.50" does.
    return [
      { key: 'Reference', value: order.reference, isCopyable: true },
      { key: isDone ? 'Converted' : 'From', value: amountText(fxAmount(order), from) },
      ...(Number(order.overageFee) ? [{ key: PLAN_FEE, value: amountText(order.overageFee, from) }] : []),
      { key: 'Rate', value: rateText(order.rate, order) },
      { key: isDone ? 'Bought' : 'To', value: amountText(order.amountTo, to) },
      ...(order.customPaymentReference ? [{ key: 'Payment reference', value: order.customPaymentReference }] : []),
    ];
  });

  /**
   * Takes the new total, not an increment. The user and the profile are copied with their other
   * fields, as the action carries the whole user and leaving fields out would lose them.
   */
  protected updateInviteCount(inviteScreenViewCount: number): void {
    const user = this.user();
    // A count of 0 is ignored as well, so this can't reset the stored count.
    if (!user || !inviteScreenViewCount) return;
    this.store.dispatch(SetProfile({ ...user, profile: { ...user.profile, inviteScreenViewCount } }));
  }

  /**
   * The click is tracked before the invitation opens, so it counts even if the user then abandons
   * it.
   */
  protected refer(): void {
    this.analytics.trackEvent(GA_CATEGORY.REFERRAL_BUTTON, GA_EVENTS.CLICK, GA_LABEL.EXCHANGE_NOW);
    this.referrals.invite();
  }

  /**
   * The navigation isn't awaited, so a side panel is told to close without waiting for the history
   * to load. Outside a side panel only the route changes.
   */
  protected routeToTransactionHistory(): void {
    void this.router.navigateByUrl('/platform/transactions');
    if (this.isSidePanel()) this.dialog?.close();
  }
}
