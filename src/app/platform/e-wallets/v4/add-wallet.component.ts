/*
 * Offers the currencies in which no existing wallet is held and opens a wallet in the active one.
 * The store's currencies, less those in use, are narrowed by the search text, and the selection
 * picks from what is left; `add()` sends the outcome with a typed or derived name. A response with
 * a wallet puts it in the store, one with a client request only brings a notice, and either way
 * the panel closes. A failure leaves the panel open with its input intact.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import type { Currency } from '@app/domain/currencies/currency';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { WALLET_NAME_LENGTH, type Wallet } from '@app/domain/wallets/wallet';
import { ToasterService } from '@app/core/notices/toaster.service';
import { currencyLoader } from '@app/domain/wallets/currency.loader';
import { openWalletAction } from '@app/domain/wallets/wallet.changes';
import { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { messageOf } from '@app/core/requests/failure';
import { Mparticle } from '@app/core/analytics/mparticle';
import { onceOnly } from '@app/core/requests/once.only';
import { addEWallet } from '@app/domain/wallets/e-wallet.actions';
import { findCurrencies } from '@app/domain/currencies/currency.name';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioStateComponent } from '@brio/state.component';
import { RadioCurrencySelectorComponent } from './radio-currency-selector.component';

/** Opens a wallet in a currency that the company doesn't hold yet, or requests one if a colleague has to approve it. */
@Component({
  selector: 'v-add-wallet',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioStateComponent,
    RadioCurrencySelectorComponent,
  ],
  template: `
    <br-panel inSteps heading="Add wallet" [busy]="busy()">
      @if (loader.failure(); as text) {
        <br-state kind="failed" heading="The currencies did not load" [text]="text" (action)="loader.read()" />
      } @else {
        <br-input
          label="Name"
          [maxlength]="maxNameLength"
          [placeholder]="currencyLabel()"
          [(value)]="customReferenceLabel"
        />
        <v-radio-currency-selector
          [currencies]="currencies()"
          [activeCurrency]="activeCurrency()"
          [(searchText)]="searchText"
          (onClick)="selected.set($event)"
        />
      }
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="panel.close()" />
      <br-button panelFooter label="Add wallet" [busy]="busy()" [disabled]="!activeCurrency()" (onClick)="add()" />
    </br-panel>
  `,
})
export class AddWalletComponent {
  /** Their currencies aren't offered again. */
  readonly existingWallets = input<readonly Wallet[] | null>();
  readonly userId = input<string | null>();

  protected readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly wallets = inject(WalletService);
  private readonly approvalQueue = inject(ApprovalQueue);
  private readonly toaster = inject(ToasterService);
  private readonly action = onceOnly();
  private readonly allCurrencies = this.store.selectSignal(getCurrencyData);

  protected readonly maxNameLength = WALLET_NAME_LENGTH;
  protected readonly busy = this.action.busy;
  /**
   * Its `failure()` text replaces the name field and selector with a message and an action that
   * reads again. The currencies themselves come from the store, through `allCurrencies`.
   */
  protected readonly loader = currencyLoader();
  protected readonly customReferenceLabel = signal('');
  /**
   * With wallets in currencies 1 and 3, a store list of 1, 2 and 3 leaves 2. While the input is
   * null or undefined, the set is empty and nothing is filtered out.
   */
  protected readonly currencies = computed(() => {
    const usedIds = new Set(this.existingWallets()?.map(({ currency }) => currency?.id));
    return this.allCurrencies().filter(({ id }) => !usedIds.has(id));
  });
  /**
   * Reading `currencies()` only registers the dependency: when the offered list changes, the
   * selection starts again at undefined. Without that read, an old selection would outlive the
   * list it was made from.
   */
  protected readonly selected = linkedSignal<Currency | undefined>(() => {
    this.currencies();
    return undefined;
  });
  protected readonly searchText = signal('');
  private readonly foundCurrencies = computed(() => findCurrencies(this.currencies(), this.searchText()));
  /** The selected currency, as long as the search results include it, so that no hidden currency gets a wallet. */
  private readonly visibleSelection = computed(() =>
    this.foundCurrencies().find(({ id }) => id === this.selected()?.id),
  );
  /**
   * Falls back to the first currency found, so one is active before anything is clicked. If the
   * search hides a selected USD, the first match takes over, and clearing the search brings USD
   * back because `selected` is untouched. It is undefined when nothing matches, which disables the
   * button.
   */
  protected readonly activeCurrency = computed(
    (): Currency | undefined => this.visibleSelection() ?? this.foundCurrencies()[0],
  );
  /**
   * Follows an explicit selection, not the fallback: a selected USD gives "USD Wallet", while a
   * currency that is active by default leaves "Wallet name".
   */
  protected readonly currencyLabel = computed(() =>
    this.visibleSelection() ? `${this.visibleSelection()!.currencyName} Wallet` : 'Wallet name',
  );

  protected async add(): Promise<void> {
    const { ADD_WALLET_AND_FUNDS } = UserJourney;
    void Mparticle.track(
      ADD_WALLET_AND_FUNDS,
      UserSubJourney.ADDING_WALLETS,
      Page.COLLECT_AND_HOLD,
      'COMPLETED_ADD_WALLETS',
    );
    // The non-null assertion relies on the template, which disables the button while no currency
    // is active. An empty name is replaced by the field's placeholder, so selecting USD and typing
    // nothing sends "USD Wallet".
    const wallet = {
      currencyId: this.activeCurrency()!.id,
      userRecordId: `${this.userId()}`,
      customReferenceLabel: this.customReferenceLabel() || this.currencyLabel(),
    };
    try {
      const response = await this.action.run(openWalletAction(this.wallets, this.approvalQueue, wallet));
      if (response?.wallet) {
        this.store.dispatch(addEWallet({ ewallet: response.wallet }));
        this.toaster.success('New wallet added successfully');
      }
      if (response?.clientRequest) this.toaster.success('Request to add wallet submitted successfully');
      // Without a response there is neither a notice nor a close, so the user can still change the
      // entries or try again.
      if (response) this.panel.close();
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    }
  }
}
