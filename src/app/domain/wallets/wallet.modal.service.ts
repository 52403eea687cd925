/*
 * Opens each panel by the name of its component and keeps the result in the inherited
 * `bsModalRef`, which therefore refers to the panel opened last. Data reaches a panel through
 * `inputs`, and `convertMoney` also passes handlers through `outputs`.
 */
import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { Subject } from 'rxjs';

import { getUIVersion } from '@app/core/state/interface.selector';
import type { Wallet } from './wallet';
import { AccountPanels, AddMoneyOptions } from './account.panels';
import { type ConvertOptions, convertFields } from './send.options';
import type { Workflow } from './send.workflow';
import { onceTrue } from '@app/core/panels/shared.panels';

/** Opens the side panels for wallets and bank accounts, from screens of both interface versions. */
@Service()
export class WalletModalService extends AccountPanels {
  readonly showNewUI = inject(Store).selectSignal(getUIVersion);
  /** Asks the panel that opened the send stepper to close. */
  readonly closeParentModal = new Subject<boolean>();

  addWallet(existingWallets: Wallet[], userId: string | null = null, currencyId?: number): void {
    // Without a currency, or with 0, the key is left out altogether, whereas a missing user is
    // passed on as `null`.
    const inputs = { existingWallets, userId, ...(currencyId && { currencyId }) };
    this.bsModalRef = this.panels.open('AddWalletModalComponent', { inputs });
  }

  addMoney(params: AddMoneyOptions = {}): void {
    // The signal is read at each call, so a switch of interface version applies from the next
    // opening.
    const panel = this.showNewUI() ? 'AddFundsToWalletComponent' : 'AddMoneyComponent';
    this.bsModalRef = this.panels.open(panel, { inputs: { ...params } });
  }

  sendMoneyV4(workflow: Workflow): void {
    this.bsModalRef = this.panels.open('SendMoneyCoreComponent', { inputs: { workflow, isSidepanel: true } });
  }

  /** Posts a trade at the client's own rate. */
  convertMoney(options: ConvertOptions = {}): void {
    // The caller's callback is attached to the panel's `newOrderEvent` and travels apart from the
    // inputs.
    const outputs = onceTrue('newOrderEvent', options.callback);
    this.bsModalRef = this.panels.open('MarketplaceNewOrderComponent', {
      inputs: convertFields(options),
      outputs,
    });
  }

  editLabel(activeWallet: Wallet): void {
    // Unlike the other panels here, this one is opened with `dialog: true`.
    this.bsModalRef = this.panels.open('EditWalletLabelComponent', { inputs: { activeWallet }, dialog: true });
  }
}
