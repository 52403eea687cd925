import {
  Component,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { Store } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { MarketplaceOffer, OfferMessage } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { companyPaymentObstacle } from '@app/domain/payments/company.switches';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { bidActions, bidSourceTrade, onOfferChange } from '@app/domain/marketplace/bid.actions';
import { acceptQuestion } from '@app/domain/marketplace/bid.terms';
import { NegotiateBlockComponent } from '@app/domain/marketplace/negotiate-block.component';
import { offerDetails } from '@app/domain/marketplace/offer.details';
import { OfferMessagesComponent } from '@app/domain/marketplace/offer-messages.component';
import { OfferSettlementComponent } from './offer-settlement.component';
import { isBidder, saleObstacle, turnOf } from '@app/domain/marketplace/turn.rules';

/** One bid in full, for one of its sides: the terms, whose turn it is, the history and the settlement. */
@Component({
  selector: 'app-offer-detail',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    DetailRowsComponent,
    MissingWalletComponent,
    NegotiateBlockComponent,
    OfferMessagesComponent,
    OfferSettlementComponent,
  ],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <app-detail-rows [rows]="offerDetails()" />
    @if (!forOperator()) {
      <app-offer-settlement [companyId]="companyId()" [canPay]="canWrite" [offer]="currentOffer()" />
    }
    @if (turn().showWaitingMessage) {
      <p class="text-ink-soft">The other business has your terms. You will see its answer here.</p>
    } @else if (turn().end; as end) {
      <p class="text-ink-soft">{{ end }}</p>
    } @else if (canWrite) {
      @if (showNegotiateBlock() && turn().canNegotiate) {
        <app-negotiate-block
          [offer]="currentOffer()"
          [order]="trade()"
          [asOwner]="!isBidder()"
          (onNegotiation)="showNewTerms($event)"
          (cancelled)="showNegotiateBlock.set(false)"
        />
      } @else if (turn().canAccept || turn().canNegotiate) {
        @if (paymentObstacle() ?? saleObstacle(); as text) {
          <br-banner kind="warning" [text]="text" />
        }
        @if (!forOperator() && !isPaidToBankAccount()) {
          <app-missing-wallet [currency]="receivedCurrency()" />
        }
        <div class="flex flex-wrap justify-end gap-3">
          @if (turn().canAccept) {
            <br-button
              variant="quiet-danger"
              class="mr-auto"
              label="Decline bid"
              [disabled]="actions.busy()"
              (onClick)="acceptOrDecline(false)"
            />
          }
          @if (turn().canNegotiate) {
            <br-button
              variant="secondary"
              label="Negotiate"
              [disabled]="actions.busy() || isDisabled()"
              (onClick)="negotiate()"
            />
          }
          @if (turn().canAccept) {
            <br-button
              label="Accept bid"
              [busy]="actions.busy()"
              [disabled]="isDisabled() || !!saleObstacle()"
              (onClick)="accept()"
            />
          }
        </div>
      }
    }
    <app-offer-messages [isOwn]="isOwnMessage" [offer]="currentOffer()" />
  `,
})
export class OfferDetailComponent {
  readonly order = input.required<Order>();
  readonly offer = input.required<MarketplaceOffer>();
  /** The company whose side is shown. */
  readonly companyId = input.required<number | string | undefined>();
  /** Whether only the user's own messages count as sent, and not those of colleagues. */
  readonly onlyOwnMessages = input(false, { transform: booleanAttribute });
  /** Whether an operator is viewing, who sees the settlement of both sides elsewhere. */
  readonly forOperator = input(false, { transform: booleanAttribute });
  /** Emits after an attempt to accept the bid. */
  readonly onOfferAccepted = output<void>();
  /** Emits the bid once it was answered or has new terms. */
  readonly onNegotiation = output<MarketplaceOffer>();

  private readonly confirmation = inject(ConfirmationModalService);
  private readonly hasLeftPage = watchPageLeave();
  private readonly user = inject(Store).selectSignal(getUserProfileData);
  protected readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeMarketPlaceMenu);
  protected readonly actions = bidActions();
  private readonly negotiation = viewChild(NegotiateBlockComponent);
  /** Keeps the surrounding panel open while an action runs. */
  readonly busy = computed(() => this.actions.busy() || !!this.negotiation()?.busy());

  /** The current bid, whichever side has changed it. */
  protected readonly currentOffer = linkedSignal(() => this.offer());
  protected readonly showNegotiateBlock = signal(false);
  protected readonly trade = computed(() => this.currentOffer().destinationOrder ?? this.order());
  protected readonly isBidder = computed(() => isBidder(this.currentOffer(), this.companyId()));
  private readonly sourceTrade = bidSourceTrade(() => (this.isBidder() ? this.currentOffer() : undefined));
  protected readonly offerDetails = computed(() =>
    offerDetails({ ...this.currentOffer(), destinationOrder: this.trade() }, this.isBidder()),
  );
  /** The currency that this side receives. */
  protected readonly receivedCurrency = computed(() => {
    const { currencyFrom, currencyTo } = this.trade();
    return this.isBidder() ? currencyFrom : currencyTo;
  });
  /** Whether this side owns the trade and receives its proceeds in a bank account. */
  protected readonly isPaidToBankAccount = computed(() => !this.isBidder() && this.trade().deliverToWallet === false);
  protected readonly paymentObstacle = companyPaymentObstacle('byTrade', 'Trades');
  private readonly missingWallet = viewChild(MissingWalletComponent);
  /** Whether the company can't trade or has no wallet for the proceeds, or its own trade is still loading. */
  protected readonly isDisabled = computed(
    () => !!this.paymentObstacle() || !!this.missingWallet()?.isMissing() || this.sourceTrade.loading(),
  );
  protected readonly turn = computed(() => turnOf(this.currentOffer(), this.isBidder(), this.trade()));

  /** Set if others have bought so much of the trade that the bid can only be changed, not accepted. */
  protected readonly saleObstacle = computed(() =>
    this.turn().canAccept ? saleObstacle(this.trade(), this.currentOffer().amountTo) : undefined,
  );

  constructor() {
    onOfferChange((offer) => isSameId(offer.id, this.currentOffer().id) && this.currentOffer.set(offer));
  }

  /** The company on the other side. Operators write on behalf of the side that they're viewing. */
  private readonly otherCompanyId = computed(() =>
    this.isBidder() ? this.trade().userRecord?.companyId : this.currentOffer().userRecord?.companyId,
  );

  protected readonly isOwnMessage = ({ senderUserRecordId, senderUserRecord }: OfferMessage) =>
    this.onlyOwnMessages()
      ? isSameId(senderUserRecordId, this.user()?.id)
      : !isSameId(senderUserRecord?.companyId, this.otherCompanyId());

  protected negotiate(): void {
    this.showNegotiateBlock.set(true);
  }

  protected showNewTerms(offer: MarketplaceOffer): void {
    this.currentOffer.set(offer);
    this.showNegotiateBlock.set(false);
    this.onNegotiation.emit(offer);
  }

  /** One click moves money: that of both sides if an operator accepts on behalf of one. */
  protected accept(): void {
    const offer = this.currentOffer();
    const deal = this.sourceTrade.dealText(this.trade(), offer, this.isBidder());
    this.confirmation.confirmWithCode({
      ...acceptQuestion(this.trade(), [offer]),
      ...(!this.forOperator() && {
        summary: `${deal} If your wallet holds enough, the money will leave it immediately.`,
      }),
      callback: (code) => this.acceptOrDecline(true, offer, code),
    });
  }

  protected async acceptOrDecline(
    shouldAccept: boolean,
    offer = this.currentOffer(),
    code?: ConfirmationCode,
  ): Promise<void> {
    const updated = await this.actions.acceptOrDecline(offer, shouldAccept, code);
    if (this.hasLeftPage()) return;
    if (updated) {
      this.currentOffer.set(updated);
      this.onNegotiation.emit(updated);
    }
    if (shouldAccept) this.onOfferAccepted.emit();
  }
}
