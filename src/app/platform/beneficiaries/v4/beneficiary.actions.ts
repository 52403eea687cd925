/*
 * Builds the menu entries for paying to, editing and deleting a bank account, and opens the
 * matching forms. Each entry pairs an action name with a callback, and both groups pass through
 * the same rules before they are returned. The options come from a function that the owner of this
 * object supplies, so the flags and the client aren't copied at creation.
 */
import { inject } from '@angular/core';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { BeneficiaryModalService } from '@app/domain/recipients/beneficiary.modal.service';
import { fromWalletIn, paymentOptions } from '@app/domain/payments/payment.options';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import type { AccountOwner } from '@app/domain/wallets/recipient';
import type { BrioMenuEntry } from '@brio/menu.component';
import {
  AccountEntry,
  BeneficiaryAccount,
  accountRules,
  allowedEntries,
  walletFirst,
} from '@app/platform/beneficiaries/classic/account.rules';

/** What the user can do with a bank account, from its row or its details. Must be created in an injection context. */
export class BeneficiaryActions {
  private readonly panels = inject(BeneficiaryModalService);
  private readonly walletPanels = inject(WalletModalService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly sortOptions = walletFirst();
  private readonly obstacleOf: ReturnType<typeof accountRules>;

  /**
   * The type is taken from what accountRules expects, plus the owner. If the rules come to need
   * another option, callers that don't supply it stop compiling.
   */
  constructor(
    private readonly viewOptions: () => ReturnType<Parameters<typeof accountRules>[0]> & { owner: AccountOwner },
  ) {
    this.obstacleOf = accountRules(viewOptions);
  }

  paymentEntries(account: BeneficiaryAccount): BrioMenuEntry[] {
    const fromWallet: AccountEntry = {
      ...fromWalletIn(account.currency.currencyName),
      actionName: 'withdrawMoneyWallet',
      action: () => this.makePayment(account),
    };
    const atLumraRate: AccountEntry = {
      ...paymentOptions.atLumraRate,
      actionName: 'sendMoneyWallet',
      action: () => this.sendMoney(account),
    };
    // Only the order of the two payment entries is decided by sortOptions; whether they can be
    // used is left to entriesFor.
    return this.entriesFor(account, this.sortOptions(account, fromWallet, atLumraRate));
  }

  changeEntries(account: BeneficiaryAccount): BrioMenuEntry[] {
    return this.entriesFor(account, [
      { title: 'Edit', icon: 'edit', actionName: 'editAccount', action: () => this.editAccount(account) },
      {
        title: 'Delete',
        icon: 'delete',
        danger: true,
        actionName: 'deleteAccount',
        action: () => this.deleteAccount(account),
      },
    ]);
  }

  private entriesFor(account: BeneficiaryAccount, entries: AccountEntry[]): BrioMenuEntry[] {
    // Binds the rules to this account, as allowedEntries itself hands over nothing but the action
    // name.
    return allowedEntries(entries, (action) => this.obstacleOf(action, account));
  }

  /** Converts the money as part of the payment. */
  private sendMoney(beneficiary: BeneficiaryAccount): void {
    // Differs from makePayment only in the name, which tells the payment form which kind of
    // payment to open.
    this.walletPanels.sendMoneyV4({ name: 'new-beneficiary', beneficiary, fromWallet: true });
  }

  /** Pays from a wallet in the account's own currency. */
  private makePayment(beneficiary: BeneficiaryAccount): void {
    this.walletPanels.sendMoneyV4({ name: 'new-beneficiary-same-currency', beneficiary, fromWallet: true });
  }

  private editAccount(account: BeneficiaryAccount): void {
    this.trackGA(GA_CATEGORY.EDIT_BENEFICIARY);
    // The kind of form follows the account's own flag and not the list it was opened from. The
    // owner is read at the click, so it is the client being viewed at that moment.
    this.panels.show({
      inEditMode: true,
      entityName: account.isSelfAccount ? 'account' : 'recipient',
      account,
      owner: this.viewOptions().owner,
      hideMyAccountSetting: true,
    });
  }

  private deleteAccount(account: BeneficiaryAccount): void {
    this.trackGA(GA_CATEGORY.DELETE_BENEFICIARY);
    this.panels.showDeleteModal({ account, owner: this.viewOptions().owner });
  }

  private trackGA(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.BENEFICIARY);
  }
}
