/*
 * Opens the panels for moving money, viewing account details and archiving a wallet, and keeps the
 * handle of the latest one in `bsModalRef`. Each method maps its arguments to the inputs of a
 * panel, which is chosen by its component's name. Most open the panel at once, but `withdrawMoney`
 * first waits for a balance, so it also has to deal with repeated clicks, a page that was left and
 * a failed load. The fields call `inject`, so subclasses must be created in an injection context.
 */
import { inject } from '@angular/core';
import { Observable, Subscription, take } from 'rxjs';

import type { PanelHandle } from '@brio/panel.service';
import type { Currency } from '@app/domain/currencies/currency';
import type { UserRecord } from '@app/core/session/user.record';
import type { Recipient } from './recipient';
import type { TransferRequest } from './transfer.request';
import type { BankAccount, Wallet } from './wallet';
import { SendAndExchangeOptions, SendOptions, sendAndExchangeFields, sendFields } from './send.options';
import { pageLeaveWatcher } from '@app/core/pages/watch.page.leave';
import { SharedPanels, onceTrue } from '@app/core/panels/shared.panels';
import { ToasterService } from '@app/core/notices/toaster.service';

/** A bank account, with an observable that loads its balance. */
export interface PayingAccount extends BankAccount {
  balance: Observable<number>;
}

export interface AddMoneyOptions {
  activeWallet?: Wallet;
  selectedCurrencyId?: number | string | null;
  previousRequest?: TransferRequest;
  isAdmin?: boolean;
  overrideUser?: UserRecord;
}

/** The panels for wallets and bank accounts that are the same wherever they are opened. */
export abstract class AccountPanels {
  /** The panel opened last. */
  bsModalRef?: PanelHandle;

  /**
   * Protected, so that subclasses can open further panels with it.
   */
  protected readonly panels = inject(SharedPanels);
  private readonly toaster = inject(ToasterService);
  private readonly watchPageLeave = pageLeaveWatcher();
  /** The balance being loaded for `withdrawMoney`. */
  private loadingBalance?: Subscription;

  transferMoney(activeWallet: Wallet): void {
    this.bsModalRef = this.panels.open('TransferMoneyComponent', { inputs: { activeWallet } });
  }

  sendAndExchange(options: SendAndExchangeOptions = {}): void {
    this.bsModalRef = this.panels.open('SendMoneyShellComponent', {
      inputs: sendAndExchangeFields(options),
      size: 'md',
    });
  }

  /** Sends money at the platform's rate. */
  sendMoney(options: SendOptions = {}): void {
    // The callback isn't an input of the panel: it's attached to the `emitRefreshEvent` output.
    this.bsModalRef = this.panels.open('SendMoneyComponent', {
      inputs: sendFields(options),
      outputs: onceTrue('emitRefreshEvent', options.callback),
    });
  }

  convertWithinWallet(currencyFrom?: Currency, balance?: number | string): void {
    // The panel's input is called `currencyFromProp`, unlike the parameter.
    const inputs = { currencyFromProp: currencyFrom, balance };
    this.bsModalRef = this.panels.open('WalletExchangeComponent', { inputs });
  }

  /** Loads the account's balance first, as an empty account has nothing to withdraw. Only the last click opens a panel. */
  withdrawMoney(account: PayingAccount, isSelfAccount?: boolean, transferToSelfWallet?: boolean): void {
    // Taken before the balance is requested, so that it covers the whole time of loading.
    const hasLeftPage = this.watchPageLeave();
    // Otherwise a slow response for an earlier account could still open its panel after a click on
    // another one.
    this.loadingBalance?.unsubscribe();
    // An observable may emit again when the balance changes. With `take(1)`, a later value can't
    // open a second panel.
    this.loadingBalance = account.balance.pipe(take(1)).subscribe({
      next: (bal) => {
        if (hasLeftPage()) return;
        // `Number` also handles a balance that arrives as text: "0.00" becomes 0 and stops here,
        // "12.50" goes on. A missing balance becomes NaN or 0 and stops here too.
        if (!Number(bal))
          return this.toaster.warning('Balance is zero, please add money to account before withdrawing.');
        // Passes on the balance just loaded, next to the account, whose own `balance` is an
        // observable.
        const inputs = { account, bal, isSelfAccount, transferToSelfWallet };
        this.bsModalRef = this.panels.open('WithdrawMoneyComponent', { inputs });
      },
      error: () => this.toaster.warning('Error loading balance for this account'),
    });
  }

  withdrawMoneyFromBeneficiaries(
    accountTo: Recipient,
    accountsFrom: (BankAccount & { balance: number })[],
    fromBeneficiaries: boolean,
  ): void {
    // The balances are already numbers here, so nothing is loaded and an empty account isn't
    // refused. The panel is the same as for `withdrawMoney`, but gets a list of accounts to choose
    // from instead of `account` and `bal`.
    const inputs = { accountsFrom, fromBeneficiaries, accountTo };
    this.bsModalRef = this.panels.open('WithdrawMoneyComponent', { inputs });
  }

  /**
   * `isSelfAccount` is true unless the caller says otherwise, whereas `withdrawMoney` passes on
   * undefined.
   */
  withdrawMoneyFromWallet(wallet: Wallet, isSelfAccount = true, account?: Recipient): void {
    const inputs = { activeWallet: wallet, isSelfAccount, account };
    this.bsModalRef = this.panels.open('WithdrawFromWalletComponent', { inputs });
  }

  viewDetails(account: BankAccount | Recipient): void {
    this.bsModalRef = this.panels.open('ShowBankDetailsComponent', { inputs: { account } });
  }

  /** `owner` is the client for whom an operator orders the statement. */
  downloadBankStatement(account: BankAccount, owner?: string): void {
    // The panel is the same as for `viewDetails`; `downloadStatement` tells it that a statement is
    // wanted.
    const inputs = { account, owner, downloadStatement: true };
    this.bsModalRef = this.panels.open('ShowBankDetailsComponent', { inputs });
  }

  deleteWallet(activeWallet: Wallet, allowEdit = true): void {
    this.bsModalRef = this.panels.open('ArchiveWalletModalComponent', {
      inputs: { activeWallet, allowEdit },
      dialog: true,
    });
  }
}
