import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { readDate } from '@app/core/format/read.date';
import { isSameId } from '@app/core/lists/by.id';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getUserProfileData } from '@app/core/session/session.selector';
import { bidActions, onOfferChange } from '@app/domain/marketplace/bid.actions';
import { offerStatus } from '@app/domain/marketplace/marketplace.order';
import { NegotiateBlockComponent } from '@app/domain/marketplace/negotiate-block.component';
import { offerDetails } from '@app/domain/marketplace/offer.details';
import { OfferMessagesComponent } from '@app/domain/marketplace/offer-messages.component';
import { isBidder, turnOf } from '@app/domain/marketplace/turn.rules';
import type { MarketplaceOffer, OfferMessage } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';

/** One bid, as either side follows it: its terms, whose turn it is, and how it settles. */
@Component({
  selector: 'app-view-bids',
  imports: [
    BrioButtonComponent,
    BrioPanelComponent,
    DetailRowsComponent,
    NegotiateBlockComponent,
    OfferMessagesComponent,
  ],
  template: `
    <br-panel heading="Bid" [busy]="actions.busy() || isSending()">
      <span panelStatus [class]="'br-badge br-badge-' + status().class">{{ status().message }}</span>
      <app-detail-rows [rows]="offerDetails()" />
      @if (isExpired() && !showTransferStateView()) {
        <p class="text-ink-soft">The order has expired. Nobody can accept this bid any more.</p>
      } @else if (turn().showWaitingMessage) {
        <p class="text-ink-soft">The other business has your terms. You will see its answer here.</p>
      }
      @if (showNegotiateBlock() && turn().canNegotiate) {
        <app-negotiate-block
          [offer]="shown()"
          [order]="order()"
          [(busy)]="isSending"
          (onNegotiation)="negotiated($event)"
          (left)="showNegotiateBlock.set(false)"
        />
      }
      <app-offer-messages [isOwn]="isSent" [offer]="shown()" />
      <ng-container panelFooter>
        @if (allowPermission && !isExpired() && !showNegotiateBlock()) {
          @if (turn().canAccept) {
            <br-button
              variant="quiet-danger"
              class="mr-auto"
              label="Decline bid"
              [disabled]="actions.busy()"
              (onClick)="acceptOffer(false)"
            />
          }
          @if (turn().canNegotiate) {
            <br-button variant="secondary" label="Negotiate" [disabled]="actions.busy()" (onClick)="negotiate()" />
          }
          @if (turn().canAccept) {
            <br-button label="Accept bid" [busy]="actions.busy()" (onClick)="acceptOffer(true)" />
          }
        }
      </ng-container>
    </br-panel>
  `,
})
export class ViewBidsComponent {
  readonly order = input.required<Order>();
  readonly offer = input.required<MarketplaceOffer>();
  readonly emitBidUpdatedEvent = output<boolean>();

  private readonly user = inject(Store).selectSignal(getUserProfileData);
  protected readonly allowPermission = inject(AppDataService).checkIfPermissionExist(
    CorePermission.writeMarketPlaceMenu,
  );
  protected readonly actions = bidActions();
  protected readonly isSending = signal(false);

  /** As it stands now, whichever side has changed it. */
  protected readonly shown = linkedSignal(() => this.offer());
  protected readonly showNegotiateBlock = signal(false);
  protected readonly status = computed(() => offerStatus({ state: this.shown().state }));
  protected readonly showTransferStateView = computed(() => ['accepted', 'completed'].includes(this.shown().state));
  protected readonly turn = computed(() => turnOf(this.shown(), isBidder(this.shown(), this.user()?.company?.id)));
  protected readonly isExpired = computed(() => readDate(this.order().expiry).getTime() < Date.now());
  protected readonly offerDetails = computed(() =>
    offerDetails({ ...this.shown(), destinationOrder: this.shown().destinationOrder ?? this.order() }),
  );

  constructor() {
    onOfferChange((offer) => isSameId(offer.id, this.shown().id) && this.shown.set(offer));
  }

  protected readonly isSent = ({ senderUserRecordId }: OfferMessage) => isSameId(senderUserRecordId, this.user()?.id);

  protected negotiate(): void {
    this.showNegotiateBlock.set(true);
  }

  protected negotiated(offer: MarketplaceOffer): void {
    this.shown.set(offer);
    this.showNegotiateBlock.set(false);
    this.emitBidUpdatedEvent.emit(true);
  }

  protected async acceptOffer(isAccepted: boolean): Promise<void> {
    const answered = await this.actions.acceptOrDecline(this.shown(), isAccepted);
    if (!answered) return;
    this.emitBidUpdatedEvent.emit(true);
    this.shown.set(answered);
  }
}
