/*
 * Shows one bid as a row under an order and lets the viewer select it, open it, accept it, reject
 * it or transfer its money. Figures and the activity badge come straight from the `offer` and
 * `order` inputs, while state, turn and end come from a local copy of the offer that a rejection
 * can replace at once. Accepting and transferring go through a confirmation that hands back a
 * code, and rejecting runs directly. The three share the `action` guard, which also drives the
 * busy and disabled states of their buttons. The selection lives in the store, so choosing one row
 * affects the Accept button of the others.
 */
import { Component, booleanAttribute, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { amountText, readAmount } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { hasOperatorRole, getUserProfileData } from '@app/core/session/session.selector';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { type MarketplaceOffer, type OfferState, isPaidByBoth } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { ToggleSelectedOffer } from '@app/domain/people/admin.action';
import { getAdmin } from '@app/domain/people/admin.state';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { bidActions } from '../bid.actions';
import { acceptQuestion, bidText } from '../bid.terms';
import { OfferService } from '../offer.service';
import { OrderOfferState, bidEnd, endLabel, hasFallenThrough, isAgreed, turnOf } from '../turn.rules';

/**
 * `satisfies` makes the build fail if an `OfferState` has no label here, and the lookup in
 * `status` still falls back to an empty text for a state that the types don't know.
 */
const labels = {
  pending: 'Pending',
  offered: 'Offered',
  accepted: 'Accepted',
  rejected: 'Rejected',
  partially_accepted: 'Partially Accepted',
  partially_accepted_to_creator: 'Transferred to Creator',
  partially_accepted_to_bidder: 'Transferred to Bidder',
  completed: 'Completed',
} satisfies Record<OfferState, string>;

/** One bid listed under an order, with its actions. */
@Component({
  selector: 'app-offer-table-entry',
  imports: [BrioButtonComponent, BrioCheckboxComponent],
  host: { class: 'flex flex-wrap items-center gap-x-4 gap-y-2 border-b border-line py-2' },
  template: `
    @if (showCheckbox()) {
      <br-checkbox
        hideLabel
        [label]="'Select offer ' + offerRef()"
        [checked]="isOfferSelected()"
        (checkedChange)="onSelectCheckbox($event)"
      />
    }
    <button type="button" class="min-w-40 flex-1 text-left" [attr.aria-expanded]="isOpen()" (click)="onClicked()">
      <b>{{ offerRef() }}</b>&ngsp;<span class="text-ink-soft">{{ reference() }}</span>
      @if (showActivity()) {
        &ngsp;<span class="br-badge br-badge-info">New</span>
      }
    </button>
    <span>{{ amountFrom() }}</span>
    <span>{{ amountTo() }}</span>
    <span>{{ rate() }}</span>
    <span>{{ status() }}</span>
    @if (canAnswer && showAcceptButton()) {
      <br-button size="sm" label="Accept" [busy]="action.busy()" (onClick)="accept()" />
    }
    @if (canAnswer && isOpenOffer()) {
      <br-button size="sm" variant="quiet-danger" label="Reject" [disabled]="action.busy()" (onClick)="rejectOffer()" />
    }
    @if (canAnswer && isAdmin() && isAccepted()) {
      @if (!isPaidByBoth()) {
        <span class="text-ink-soft">Both businesses have to pay first</span>
      }
      <br-button
        size="sm"
        variant="secondary"
        label="Transfer"
        [busy]="action.busy()"
        [disabled]="!isPaidByBoth()"
        (onClick)="transfer()"
      />
    }
  `,
})
export class OfferTableEntryComponent {
  readonly showCheckbox = input(true, { transform: booleanAttribute });
  readonly offer = input.required<MarketplaceOffer>();
  /** The order that the bid is listed under. */
  readonly order = input.required<Order>();
  /** Whether that order made the bid itself, on another order. */
  readonly inverted = input(false, { transform: booleanAttribute });
  /** Emits after an attempt to accept the bid, whether or not it succeeded. */
  readonly onOfferAccepted = output<object>();
  /**
   * Emits on each click of the row button, whether that opens or closes the row. The payload is
   * empty, so a listener has to know from its own context which row it was.
   */
  readonly onClick = output<object>();
  /**
   * Carries the id of the settled offer. Nothing is emitted when the settlement gives no result or
   * the user has left the page by then.
   */
  readonly onTransferSuccess = output<MarketplaceOffer['id']>();

  private readonly offers = inject(OfferService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly bids = bidActions();
  private readonly hasLeftPage = watchPageLeave();
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly user = this.store.selectSignal(getUserProfileData);
  private readonly admin = this.store.selectSignal(getAdmin);
  /**
   * Checked once when the row is created and kept as a plain value, so a later change of
   * permissions doesn't reach an existing row.
   */
  protected readonly canAnswer = inject(AppDataService).checkIfPermissionExist([
    ...CorePermission.writeExchangeLater,
    ...CorePermission.writeMarketPlaceMenu,
  ]);
  protected readonly isAdmin = this.store.selectSignal(hasOperatorRole);
  /** Allows one action on this offer at a time. */
  protected readonly action = oneAtATime();
  protected readonly isOpen = signal(false);

  /** Whether the user made the bid. A colleague of the bidder counts as the owner's side here. */
  private readonly isOwn = computed(() => isSameId(this.user()?.id, this.offer().userRecordId));
  /**
   * A writable copy of the input. `rejectOffer` overwrites it with the server's result, and the
   * next offer that the parent passes in replaces it again.
   */
  private readonly currentOffer = linkedSignal(() => this.offer());
  /** The trade that the bid is on. The listing order may have made the bid on another one. */
  private readonly trade = computed(() => this.currentOffer().destinationOrder ?? this.order());
  /**
   * A bid that has ended can still carry the state `offered`, so an end takes precedence over the
   * state in both `isOpenOffer` and `status`.
   */
  private readonly end = computed(() => bidEnd(this.currentOffer(), this.trade()));
  /**
   * The second argument is true if the listing order made the bid or the user did. In an inverted
   * list, a colleague of the bidder therefore still counts as the bidder's side.
   */
  private readonly turn = computed(() => turnOf(this.currentOffer(), this.inverted() || this.isOwn(), this.trade()));
  /** Selected offers are accepted together, and no single one can be accepted meanwhile. */
  private readonly isNoneSelected = computed(() => !this.admin().selectedOffers.length);
  /**
   * A selection in any row hides this button, since `isNoneSelected` looks at the whole list in
   * the store and not at this offer.
   */
  readonly showAcceptButton = computed(() => this.turn().canAccept && this.isNoneSelected());
  readonly canNegotiate = computed(() => this.turn().canNegotiate && this.isNoneSelected());
  /**
   * Compares ids and not objects, so the box stays ticked when a reload replaces the offer object.
   */
  protected readonly isOfferSelected = computed(() =>
    this.admin().selectedOffers.some(({ id }) => isSameId(id, this.offer().id)),
  );
  /**
   * Depends on state and end but not on whose turn it is, so Reject can be shown while Accept is
   * hidden.
   */
  protected readonly isOpenOffer = computed(() => this.currentOffer().state === OrderOfferState.OFFERED && !this.end());
  protected readonly isAccepted = computed(() => isAgreed(this.currentOffer()));
  /**
   * Inside the arrow function the bare name is the imported function, not this field, which would
   * need `this.`.
   */
  protected readonly isPaidByBoth = computed(() => isPaidByBoth(this.currentOffer()));

  /**
   * The order of the checks matters: an end wins, then a bid that fell through, then the plain
   * state. An `offered` bid with an end shows the end's label and not "Offered".
   */
  protected readonly status = computed(() => {
    const end = this.end();
    if (end) return endLabel(end);
    return hasFallenThrough(this.currentOffer()) ? 'Fell through' : (labels[this.currentOffer().state] ?? '');
  });
  protected readonly reference = computed(() => this.offer().userRecord?.company?.reference ?? '');
  protected readonly offerRef = computed(() => this.offer().reference ?? '');
  /**
   * An inverted row looks at the trade from the other order, so the rate is turned around: 1.25 is
   * shown as 0.8.
   */
  protected readonly rate = computed(() => {
    const { rate } = this.offer();
    return rateFigure(this.inverted() ? 1 / rate : rate);
  });
  /** In the currency that the listing order sells; `amountTo` is in the one that it buys. */
  protected readonly amountFrom = computed(() => this.amountIn('amountTo', 'amount', this.order().currencyFrom));
  /**
   * Mirrors `amountFrom`. For a bid with `amount` 100 and `amountTo` 80, a normal row shows 80 and
   * then 100, and an inverted row shows 100 and then 80.
   */
  protected readonly amountTo = computed(() => this.amountIn('amount', 'amountTo', this.order().currencyTo));
  /**
   * Each side has its own flag. It's read from the input, so the badge stays after a click until
   * the parent passes an offer with the flag cleared.
   */
  protected readonly showActivity = computed(() => {
    const { activityForBidder, activityForOwner } = this.offer();
    return this.inverted() ? activityForBidder : activityForOwner;
  });

  /**
   * The offer is read before the dialog opens and handed to the callback. What gets accepted is
   * the bid that the question described, even if the input changes in the meantime.
   */
  protected accept(): void {
    const offer = this.offer();
    this.confirmation.confirmWithCode({
      ...acceptQuestion(offer.destinationOrder ?? this.order(), [offer]),
      callback: (code) => this.acceptNow(offer, code),
    });
  }

  /**
   * Runs once the user has confirmed. `navigate` is handed over as a function, so whether the user
   * has left the page is checked when it's called and not when the request starts.
   */
  private acceptNow(offer: MarketplaceOffer, code: ConfirmationCode): Promise<void> {
    return this.action.run(async () => {
      const { id: orderId } = this.order();
      // Operators see the result here, and the client's page isn't for them.
      const navigate = () =>
        this.isAdmin() || this.hasLeftPage()
          ? undefined
          : this.router.navigate(['/platform/orders', orderId, offer.id]);
      // The emit has to wait for the answer and is skipped once the page is left, because Angular
      // throws when a destroyed component's output emits.
      await this.bids.acceptOrDecline(offer, true, code, navigate);
      if (!this.hasLeftPage()) this.onOfferAccepted.emit({});
    });
  }

  /**
   * Asks for no confirmation. A returned offer goes into `currentOffer`, so the status and the
   * buttons change without waiting for the parent. Without one, the row stays as it was.
   */
  protected rejectOffer(): Promise<void> {
    return this.action.run(async () => {
      const rejected = await this.bids.reject(this.offer());
      if (rejected) this.currentOffer.set(rejected);
    });
  }

  protected transfer(): void {
    const offer = this.offer();
    this.confirmation.showWithCode({
      text: 'pay both sides',
      summary: `${bidText(offer, offer.destinationOrder ?? this.order())}.`,
      callback: (code) =>
        this.action.run(async () => {
          // A missing result means that nothing was settled, so the parent isn't told of a
          // success.
          const settled = await this.bids.settle(offer, this.order().id, code);
          if (settled && !this.hasLeftPage()) this.onTransferSuccess.emit(settled.id);
        }),
    });
  }

  /**
   * Clearing the activity flag isn't awaited and its failure is ignored, so the row opens either
   * way. Viewers who can't answer bids leave the flag as it is.
   */
  protected onClicked(): void {
    if (this.canAnswer) this.offers.clearActivity(this.offer().id).catch(() => undefined);
    this.isOpen.update((open) => !open);
    this.onClick.emit({});
  }

  /**
   * Changes only the store. The tick comes back through `isOfferSelected`.
   */
  protected onSelectCheckbox(selected: boolean): void {
    this.store.dispatch(ToggleSelectedOffer(this.offer(), selected));
  }

  /**
   * Inverting swaps which field is read but not the currency, which the caller already took from
   * the listing order.
   */
  private amountIn(
    field: 'amount' | 'amountTo',
    invertedField: 'amount' | 'amountTo',
    { currencyName }: Order['currencyFrom'],
  ) {
    return amountText(readAmount(this.offer()[this.inverted() ? invertedField : field]), currencyName);
  }
}
