/*
 * Lets the user pick a currency and an optional name, and sends them as a new wallet. The loader
 * starts the request for the currencies, but the list itself is read from the store, without the
 * currencies of `existingWallets`. The template follows from that list: a form if a currency is
 * free, a message if all are taken, and otherwise the loader's progress or failure. `add` sends
 * the choice, closes the panel on success and leaves it open on failure.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import type { Currency } from '@app/domain/currencies/currency';
import { reloadMultiWallets } from './e-wallet.actions';
import { WALLET_NAME_LENGTH, type Wallet } from './wallet';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { currencyLoader } from './currency.loader';
import { openWalletAction } from './wallet.changes';
import { WalletService } from './wallet.service';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';

/** Adds a wallet in a currency that the client doesn't hold yet. */
@Component({
  selector: 'app-add-wallet-modal',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    CurrencySelectorComponent,
  ],
  template: `
    <br-panel heading="Add wallet" [busy]="busy()">
      @if (activeCurrency(); as currency) {
        <div>
          <p class="mb-1.5 text-sm font-bold">Currency</p>
          <app-currency-selector
            insideSidepanel
            [activeCurrency]="currency"
            [currencies]="currencies()"
            [disableCurrencySelectors]="busy()"
            (onClick)="activeCurrency.set($event)"
          />
        </div>
        <br-input
          optional
          label="Wallet name"
          [maxlength]="maxNameLength"
          hint="Your team will see the wallet under this name."
          [placeholder]="defaultLabel()"
          [(value)]="customReferenceLabel"
        />
      } @else if (allCurrencies().length) {
        <br-state heading="No currencies left" text="There is already a wallet in every currency." />
      } @else if (loader.busy()) {
        <br-skeleton rows="2" />
      } @else {
        <br-state
          kind="failed"
          heading="The currencies did not load"
          [text]="loader.failure()"
          (action)="loader.read()"
        />
      }
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="panel.close()" />
        <br-button label="Add wallet" [busy]="busy()" [disabled]="!activeCurrency()" (onClick)="add()" />
      </ng-container>
    </br-panel>
  `,
})
export class AddWalletModalComponent {
  /**
   * Decides which currencies are left out. Without it, all of them are offered.
   */
  readonly existingWallets = input<readonly Wallet[]>();
  /** The user for whom the wallet is added; by default, the signed-in user. */
  readonly userId = input<number | string | null>();
  /** The currency that is selected at first. */
  readonly currencyId = input<number>();

  protected readonly panel = inject(DialogRef);
  private readonly wallets = inject(WalletService);
  private readonly approvalQueue = inject(ApprovalQueue);
  private readonly session = inject(AuthenticatorService);
  private readonly toaster = inject(ToasterService);
  /**
   * Runs the request in `add`. Its `busy` signal locks the selector and the buttons meanwhile.
   */
  private readonly action = onceOnly();
  protected readonly maxNameLength = WALLET_NAME_LENGTH;
  protected readonly busy = this.action.busy;
  /**
   * Begins to load as soon as the panel is created. Its progress or failure is shown only while
   * the store has no currencies, so a list that is already there can be used at once.
   */
  protected readonly loader = currencyLoader();

  private readonly store = inject(Store);
  protected readonly allCurrencies = this.store.selectSignal(getCurrencyData);
  protected readonly currencies = computed(() => {
    // Without existing wallets, `map` isn't called and the set is empty, so the filter below keeps
    // every currency.
    const existingCurrencyIds = new Set(this.existingWallets()?.map(({ currency }) => currency.id));
    return this.allCurrencies().filter(({ id }) => !existingCurrencyIds.has(id));
  });
  /**
   * Follows the inputs and the store until the user picks a currency, and again whenever the free
   * currencies or `currencyId` change, which replaces that pick. If GBP (1) is taken and EUR (2)
   * and USD (3) are free, a `currencyId` of 3 selects USD, while 1 isn't in the list and gives the
   * first one, EUR. It's undefined if no currency is free.
   */
  protected readonly activeCurrency = linkedSignal<Currency | undefined>(
    () => this.currencies().find(({ id }) => id === this.currencyId()) ?? this.currencies()[0],
  );
  protected readonly customReferenceLabel = signal('');
  /**
   * Both the placeholder and the name that is sent if the field stays empty, such as "EUR Wallet".
   */
  protected readonly defaultLabel = computed(() => `${this.activeCurrency()?.currencyName} Wallet`);

  /** If the company's team has to approve changes, this creates a request instead of a wallet. */
  protected async add(): Promise<void> {
    // The button is disabled without a currency, so `activeCurrency` has a value here. The user's
    // id is sent as text, such as "102", and a `userId` of null means the signed-in user, just
    // like a missing one. A name that consists only of spaces counts as empty.
    const wallet = {
      currencyId: this.activeCurrency()!.id,
      userRecordId: `${this.userId() ?? this.session.profile?.id}`,
      customReferenceLabel: this.customReferenceLabel().trim() || this.defaultLabel(),
    };
    try {
      const response = await this.action.run(openWalletAction(this.wallets, this.approvalQueue, wallet));
      // The list of wallets has changed only if there is a wallet now. A request that waits for
      // approval needs no reload.
      if (response.wallet) {
        this.toaster.success('New wallet added successfully');
        this.store.dispatch(reloadMultiWallets());
      }
      if (response.clientRequest) this.toaster.success('Request to add wallet submitted successfully');
      // Reached only if the request succeeded. After a failure, the panel stays open with the
      // currency and the name as they were, so that the user can try again.
      this.panel.close();
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    }
  }
}
