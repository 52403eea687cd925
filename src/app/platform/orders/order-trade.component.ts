/*
 * Shows how a trade at the client's own rate is doing: a heading, a line about the part that isn't
 * sold, and a settlement block for each bid that is being settled. Everything shown about the
 * trade is derived from the order input through computed signals, which build on each other from
 * the open and ended states up to the heading. Archiving goes through a confirmation and reports
 * back through the output, so the parent is the one to replace or reload the order.
 */
import { Component, DestroyRef, computed, inject, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';

import { amountText } from '@app/core/format/amount';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getCompanyId } from '@app/core/session/session.selector';
import { OrderOfferState, tradeEnd, endText, isOpenTrade, settlingBids } from '@app/domain/marketplace/turn.rules';
import { OfferSettlementComponent } from '@app/domain/offers/offer-settlement.component';
import { type Order, recipientAccountOf } from '@app/domain/orders/order';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { tradeArchive } from '@app/platform/marketplace/trade.archive';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';

/** An order at the client's own rate: the parts that are sold, each with its payment, and the rest that is still on offer. */
@Component({
  selector: 'app-order-trade',
  imports: [BrioButtonComponent, BrioButtonDirective, OfferSettlementComponent, RouterLink],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <div>
      <h2 class="text-lg font-bold">{{ heading() }}</h2>
      @if (isOpen()) {
        <p class="mt-1 text-ink-soft">
          {{ remaining() }} is waiting for a business to take your rate, or bid on it. You pay once you agree, and what
          you get goes to {{ destination() }}.
        </p>
      } @else if (endMessage(); as text) {
        <p class="mt-1 text-ink-soft">{{ text }} Nothing is locked for it any more.</p>
      } @else if (isUnknown()) {
        <p class="mt-1 text-ink-soft">We can’t tell yet whether it still takes bids.</p>
      } @else if (!settlingOffers().length) {
        <p class="mt-1 text-ink-soft">There is nothing left to pay.</p>
      }
    </div>
    @for (offer of settlingOffers(); track offer.id) {
      <app-offer-settlement [companyId]="companyId()" [canPay]="canWrite" [offer]="offer" />
    }
    <div class="flex flex-wrap gap-3">
      @if (canSeeBids) {
        <a brButton variant="secondary" [routerLink]="['/platform/bidding', order().id]">See the bids</a>
      }
      @if (archive.canArchive(order())) {
        <br-button variant="quiet-danger" label="Archive trade" [busy]="archive.busy()" (onClick)="archiveTrade()" />
      }
    </div>
  `,
})
export class OrderTradeComponent {
  readonly order = input.required<Order>();
  /** Emitted when the trade was archived or has changed, with its current state if that is known. */
  readonly changed = output<Order | undefined>();

  private readonly permissions = inject(AppDataService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly archive = tradeArchive();
  protected readonly companyId = inject(Store).selectSignal(getCompanyId);
  /**
   * Both permissions are read once, when the component is created, so a later change doesn't show
   * until it is created again.
   */
  protected readonly canSeeBids = this.permissions.checkIfPermissionExist(CorePermission.showMarketPlaceMenu);
  protected readonly canWrite = this.permissions.checkIfPermissionExist(CorePermission.writeMarketPlaceMenu);

  /**
   * Can include rejected bids, which is why the heading has to check their states before it calls
   * anything sold.
   */
  protected readonly settlingOffers = computed(() => settlingBids(this.order()));
  /**
   * Open, ended and unknown exclude each other in the template: a trade is unknown if it is
   * neither open nor ended.
   */
  protected readonly isOpen = computed(() => isOpenTrade(this.order()));
  /** Whether the trade is in a state that has no name here. */
  protected readonly isUnknown = computed(() => !this.isOpen() && !tradeEnd(this.order()));
  /** Whether part of the trade is sold, even if the order doesn't list the bids that have bought it. */
  private readonly isPartlySold = computed(
    () => !!this.settlingOffers().length || !!this.order().exchangeLaterStatus?.startsWith('partial'),
  );
  /** What happened to the rest, or to the whole trade if nothing was sold. */
  protected readonly endMessage = computed(() => {
    const end = tradeEnd(this.order());
    // A trade that is running or fully sold has no end to explain. The empty string lets the
    // template go on to its next branch.
    if (!end || end === 'sold') return '';
    // With nothing sold, the message is about the trade as a whole. Otherwise it must speak of the
    // rest, or it would contradict the heading.
    if (!this.isPartlySold()) return endText(end);
    return end === 'expired' ? 'Nobody took the rest in time.' : 'The rest was taken off the marketplace.';
  });
  /** Whether every sale fell through, so that the payers got their money back. */
  private readonly hasFallenThrough = computed(
    () =>
      !!this.settlingOffers().length && this.settlingOffers().every(({ state }) => state === OrderOfferState.REJECTED),
  );
  /**
   * The order of the checks matters. Sales that fell through come first, as the status alone would
   * still call them sold, and an unknown state comes before any wording that depends on the
   * status. A 'partial' trade that expired passes the "not sold" check because part of it is sold,
   * and ends at "Part of your trade is sold".
   */
  protected readonly heading = computed(() => {
    const { exchangeLaterStatus } = this.order();
    if (this.hasFallenThrough())
      return exchangeLaterStatus === 'complete' ? 'Your trade fell through' : 'Part of your trade fell through';
    if (this.isUnknown()) return 'Your trade';
    if (this.endMessage() && !this.isPartlySold()) return 'Your trade was not sold';
    // An archived trade can still have the status 'pending', so this has to follow the check for a
    // trade that ended unsold.
    if (exchangeLaterStatus === 'pending') return 'Your trade is on the marketplace';
    return exchangeLaterStatus === 'complete' ? 'Your trade is sold' : 'Part of your trade is sold';
  });
  /**
   * What is left, not the posted amount. The template shows it while the trade is open.
   */
  protected readonly remaining = computed(() =>
    amountText(this.order().pendingExchangeLaterAmountFrom, this.order().currencyFrom.currencyName),
  );
  /**
   * Without a recipient account, the money goes to the client's own wallet in the currency that
   * was bought.
   */
  protected readonly destination = computed(() => {
    const account = recipientAccountOf(this.order());
    return account ? AccountUtils.getTitle(account) : `your ${this.order().currencyTo.currencyName} wallet`;
  });

  protected archiveTrade(): void {
    // The first callback can arrive with the order's current state after the client has left, and
    // emitting from a destroyed component throws, hence the check. The second one emits undefined,
    // as there is no new state to pass on.
    this.archive.confirm(
      this.order(),
      (current) => this.destroyRef.destroyed || this.changed.emit(current),
      () => this.changed.emit(undefined),
    );
  }
}
