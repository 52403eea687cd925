/*
 * Leads the user from choosing a wallet to the outcome of a request to fund it. The state is
 * shared with the `WalletFunding` base class, and `request` drives the flow: without one `view` is
 * the form, and once `onRequestPlaced` sets it, `view` picks the next step from its type and
 * state. Wallets come from the store, are checked against the client they belong to, and one is
 * preselected where possible. Operators use the same component to fund a client's wallets.
 */
import { Component, OnInit, computed, effect, input, linkedSignal, untracked, viewChild } from '@angular/core';

import { isSameId } from '@app/core/lists/by.id';
import { ShowCardFeeComponent } from '@app/domain/cards/show-card-fee.component';
import { PaymentInfoComponent } from '@app/domain/payments/payment-info.component';
import { PurposeOfPaymentComponent } from '@app/domain/payments/purpose-of-payment.component';
import { RequestAddMoneyComponent } from '@app/domain/payments/request-add-money.component';
import { WalletFunding } from '@app/domain/payments/wallet.funding';
import { NoWalletsComponent } from '@app/domain/wallets/no-wallets.component';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { loadUserWallets } from '@app/domain/wallets/user.wallets.actions';
import { getUserWallets } from '@app/domain/wallets/user.wallets.feature';
import { WalletSelectComponent } from '@app/domain/wallets/wallet-select.component';
import { type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { WalletAccountDetailsComponent } from '@app/platform/e-wallets/v4/wallet-account-details.component';
import { defaultOf } from '@app/platform/send-money/choose-amount/wallet.choice';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { RequestStatusComponent } from './request-status.component';
import { RequestTrackComponent } from './request-track.component';
import { TopupViaCardComponent } from './topup-via-card.component';

/** Adds money to a wallet: places a request, then shows its payment and outcome. */
@Component({
  selector: 'app-add-money',
  imports: [
    BrioAmountInputComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    PaymentInfoComponent,
    PurposeOfPaymentComponent,
    RequestAddMoneyComponent,
    RequestStatusComponent,
    NoWalletsComponent,
    RequestTrackComponent,
    ShowCardFeeComponent,
    TopupViaCardComponent,
    WalletAccountDetailsComponent,
    WalletSelectComponent,
  ],
  templateUrl: './add-money.component.html',
})
export class AddMoneyComponent extends WalletFunding implements OnInit {
  /** The currency whose wallet is preselected. */
  readonly selectedCurrencyId = input<number | string | null>();

  private readonly userWallets = this.store.selectSignal(getUserWallets);
  /** ID of the client whose wallets an operator funds; `undefined` for clients, who fund their own. */
  protected readonly clientId = computed(() => (this.isAdmin() ? this.overrideUser()?.id : undefined));
  protected readonly clientName = computed(() => (this.isAdmin() ? this.overrideUser()?.company?.companyName : ''));
  protected readonly failure = computed(() => this.userWallets().error);
  protected readonly loading = computed(() => this.userWallets().loading);
  /** The store may still hold another client's wallets, which must never be offered. */
  protected readonly offeredWallets = computed(() => {
    // A wallet that is already given is the only one offered, whatever the store holds.
    const activeWallet = this.activeWallet();
    if (activeWallet) return [activeWallet];
    const { items, userId } = this.userWallets();
    // For clients `clientId` is undefined, which matches a list loaded without a user ID; a list
    // stored under their own ID counts as well. Operators get only the list of the client they are
    // acting for.
    const isOwn = userId === this.clientId() || (!this.isAdmin() && isSameId(userId, this.user()?.id));
    return isOwn ? items.filter(({ type }) => type !== WalletType.FX_BALANCE) : [];
  });
  /**
   * Can be set by hand, but starts over when its sources change: the wallet of the previous
   * request if it is in the store, else the active one. Without a previous request the store is
   * not read, so loading wallets does not undo a choice.
   */
  protected override readonly wallet = linkedSignal<Wallet | undefined>(() => {
    const previous = this.previousRequest();
    const requestWallet = previous && this.userWallets().items.find(({ id }) => isSameId(id, previous.walletId));
    return requestWallet ?? this.activeWallet();
  });
  /** Smart wallets are funded with their own reference, others mostly by a request. */
  protected override readonly showLinkedAccounts = linkedSignal(() => !!this.wallet()?.smartWalletRef);

  /**
   * The order of the checks matters: an archived request is tracked whatever its type or state. A
   * card payment goes from `card` to `outcome` once there is a transaction response, and is
   * tracked until then.
   */
  protected readonly view = computed(() => {
    const request = this.request();
    if (!request) return 'form';
    if (request.archive) return 'track';
    if (request.type === 'card_to_wallet') {
      if (request.state === 'requested') return 'card';
      return this.outcome().transactionResponse ? 'outcome' : 'track';
    }
    // Only a bank request that still has no transaction shows the transfer step. With a
    // transaction it is tracked, even if its state is still `requested`.
    return request.type === 'account_to_wallet' && request.state === 'requested' && !request.transaction
      ? 'transfer'
      : 'track';
  });
  /**
   * These two are undefined while their step is not rendered, hence the `?.` and the `!!` where
   * `card` is read.
   */
  protected readonly card = viewChild(TopupViaCardComponent);
  protected readonly transfer = viewChild(RequestAddMoneyComponent);

  constructor() {
    super();
    this.watchCharge(
      computed(() => !!this.card()?.isPaying()),
      () => this.card()?.selectCard(),
    );
    // Runs again when the offered wallets or the selected currency change, so the preselection
    // also works for wallets that load late.
    effect(() => {
      const wallets = this.offeredWallets();
      const matching = wallets.filter(({ currencyId }) => isSameId(currencyId, this.selectedCurrencyId()));
      // A sole wallet is taken whatever its currency. Among several, only those in the selected
      // currency are candidates, and without a match nothing is preselected by this line unless
      // `defaultOf` returns one.
      const preselected = wallets.length === 1 ? wallets[0] : defaultOf(matching);
      // A wallet already chosen is kept. It is read untracked so that the effect does not run
      // again each time the choice changes.
      if (preselected && !untracked(this.wallet)) this.wallet.set(preselected);
    });
  }

  ngOnInit(): void {
    // Wallets may have been opened, renamed or archived since the store was filled.
    if (this.isAdmin() || !this.activeWallet()) this.load();
  }

  protected load(): void {
    // For clients the ID is undefined, which `offeredWallets` accepts as their own list.
    this.store.dispatch(loadUserWallets({ userId: this.clientId() }));
  }

  protected onRequestPlaced(request: TransferRequest): void {
    this.request.set(request);
  }
}
