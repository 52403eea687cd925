/*
 * Shows one bank account with its details and the payments and changes open to the viewer. The
 * account rules decide which payment options appear and are checked again on a click. Sending
 * money, editing and deleting close this panel and open the next one at once. The two withdrawals
 * first go through a shared lookup step, which closes this panel only when there is a payment to
 * open. Clicks and some failed lookups are reported to analytics on the way.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, input } from '@angular/core';

import { bankCodeName } from '@app/core/format/bank.text';
import { approvalOf, nameOf } from '@app/platform/beneficiaries/v4/account.approval';
import { isAccountOpen } from '@app/domain/wallets/account.status';
import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import { SWITCHED_OFF } from '@app/domain/payments/payment.stops';
import { fromBankAccountIn, fromWalletIn, paymentOptions } from '@app/domain/payments/payment.options';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import type { AccountOwner } from '@app/domain/wallets/recipient';
import type { AccountLine } from '@app/domain/wallets/account.lines';
import { isResponseLost, messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { fetchAllRows } from '@app/core/requests/responses';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { AccountAction, BeneficiaryAccount, accountRules, walletFirst } from './account.rules';
import { BeneficiaryFilters } from './beneficiary.filters';

interface PaymentOption {
  actionName: AccountAction;
  title: string;
  text: string;
  icon: IconName;
  action: () => void;
}

/** A bank account and its actions. Each action closes this panel and opens its own. */
@Component({
  selector: 'app-beneficiaries-options',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioIconComponent,
    BrioPanelComponent,
    DetailLinesComponent,
  ],
  templateUrl: './beneficiaries-options.component.html',
})
export class BeneficiariesOptionsComponent {
  readonly account = input.required<BeneficiaryAccount>();
  readonly owner = input.required<AccountOwner>();
  readonly allowEdit = input(true);
  readonly isAdmin = input(false);

  private readonly panel = inject(DialogRef);
  private readonly destroyRef = inject(DestroyRef);
  private readonly walletService = inject(WalletService);
  private readonly walletPanels = inject(WalletModalService);
  private readonly panels = new BeneficiaryFilters();
  private readonly analytics = inject(GoogleAnalytics);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  /**
   * Shared by both withdrawals, so their lookups go through the same runner.
   */
  private readonly payout = oneAtATime();
  /**
   * walletFirst() and accountRules() call inject(), so they have to run while the component is
   * being created, as they do in these fields.
   */
  private readonly sortOptions = walletFirst();
  /**
   * Passed as a function because inputs aren't set yet at this point. Each check then reads their
   * current values.
   */
  private readonly obstacleOf = accountRules(() => ({ allowEdit: this.allowEdit(), isAdmin: this.isAdmin() }));

  protected readonly name = computed(() => nameOf(this.account()));
  protected readonly approval = computed(() => approvalOf(this.account()));
  /**
   * The label of the national code depends on the account, hence the computed key. Lines without a
   * value are left out.
   */
  protected readonly details = computed(() => {
    const { currency, bankName, accountNumber, nationalId, country } = this.account();
    return linesOf({
      Bank: bankName,
      'Account number': accountNumber,
      [bankCodeName(this.account())]: nationalId,
      Country: country,
      Currency: currency.currencyName,
    });
  });
  /**
   * Empty when the account has none of these values.
   */
  protected readonly intermediary = computed(() => {
    const { ffcBankName, ffcBankAddress, ffcAccountNumber, ffcRoutingNumber } = this.account();
    return linesOf({
      Bank: ffcBankName,
      Address: ffcBankAddress,
      'Account number': ffcAccountNumber,
      'Routing number': ffcRoutingNumber,
    });
  });
  protected readonly SWITCHED_OFF = SWITCHED_OFF;
  /**
   * Options closed to the user are removed; the others keep their obstacle, so the template can
   * tell why one is unavailable. Paying from a bank account stays last, whatever the order of the
   * first two. For a EUR account and loaded wallets only in USD, the order is sendMoney,
   * withdrawMoneyWallet, withdrawMoneyAccount.
   */
  protected readonly paymentOptions = computed(() => {
    const code = this.account().currency.currencyName;
    const atLumraRate: PaymentOption = {
      actionName: 'sendMoney',
      ...paymentOptions.atLumraRate,
      action: () => this.sendMoney(),
    };
    const fromWallet: PaymentOption = {
      actionName: 'withdrawMoneyWallet',
      ...fromWalletIn(code),
      action: () => void this.withdrawMoneyWallet(),
    };
    const fromBankAccount: PaymentOption = {
      actionName: 'withdrawMoneyAccount',
      ...fromBankAccountIn(code),
      action: () => void this.withdrawMoneyAccount(),
    };
    return [...this.sortOptions(this.account(), fromWallet, atLumraRate), fromBankAccount]
      .map((option) => ({ ...option, obstacle: this.obstacleOf(option.actionName, this.account()) }))
      .filter(({ obstacle }) => obstacle !== 'user');
  });

  /**
   * True only without an obstacle, so a switched-off payment or a pending approval also gives
   * false.
   */
  protected can(action: AccountAction): boolean {
    return !this.obstacleOf(action, this.account());
  }

  protected sendMoney(): void {
    if (!this.trackAndCheck('sendMoney', GA_CATEGORY.BENEFICIARY_SEND_MONEY_AT_LUMRA)) return;
    const account = this.account();
    this.panel.close();
    this.panels.sendMoney(account);
  }

  protected editAccount(): void {
    this.track(GA_CATEGORY.EDIT_BENEFICIARY);
    this.panel.close();
    this.panels.editAccount(this.account(), this.owner());
  }

  protected deleteAccount(): void {
    this.track(GA_CATEGORY.DELETE_BENEFICIARY);
    this.panel.close();
    this.panels.deleteAccount(this.account(), this.owner());
  }

  protected async withdrawMoneyWallet(): Promise<void> {
    const category = GA_CATEGORY.BENEFICIARY_WITHDRAW_MONEY_FROM_WALLET;
    if (!this.trackAndCheck('withdrawMoneyWallet', category)) return;
    const account = this.account();
    // The failure is tracked here and thrown on, because prepare() is what shows it to the user.
    await this.prepare(() =>
      this.panels.payFromWallet(account).catch((failure) => {
        this.track(category, GA_EVENTS.FAILURE);
        throw failure;
      }),
    );
  }

  /** Pays from the company's own bank accounts in this account's currency. */
  protected async withdrawMoneyAccount(): Promise<void> {
    const category = GA_CATEGORY.BENEFICIARY_WITHDRAW_MONEY_FROM_BANK_ACCOUNT;
    if (!this.trackAndCheck('withdrawMoneyAccount', category)) return;
    const account = this.account();
    await this.prepare(async () => {
      // Reads every page, since an account in the right currency may be on a later one.
      const bankAccounts = await fetchAllRows(({ page }) => this.walletService.listVirtualAccounts(page));
      // Ids are compared with isSameId because they can arrive as a number or as text, such as 2
      // and "2".
      const sameCurrencyAccounts = bankAccounts.filter(
        (bankAccount) => isAccountOpen(bankAccount) && isSameId(bankAccount.currencyId, account.currency.id),
      );
      // Returns no function to open, which tells prepare() to stop after this message.
      if (!sameCurrencyAccounts.length) {
        this.track(category, GA_EVENTS.FAILURE);
        return this.toaster.error('Bank Account does not exist for this currency.');
      }
      // allSettled waits for every balance and keeps the successful ones. Promise.all would reject
      // on the first failure and lose the rest.
      const results = await Promise.allSettled(
        sameCurrencyAccounts.map(async (bankAccount) => {
          const { accountReference, currency } = bankAccount;
          return {
            ...bankAccount,
            ...(await this.walletService.getBalance(accountReference, 'clearbank', currency.currencyName)),
          };
        }),
      );
      // With three accounts and one ordinary failure, the other two are offered. If all three
      // fail, the first reason is thrown. A lost response is thrown even when other balances
      // arrived.
      const accountsWithBalance = results.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : []));
      const failures = results.flatMap((result) => (result.status === 'rejected' ? [result.reason] : []));
      // A bank may not know one of the accounts yet. That doesn't keep the others from paying, but a lost response does.
      const failure = failures.find(isResponseLost) ?? (accountsWithBalance.length ? undefined : failures[0]);
      if (failure) throw failure;
      // Returned instead of called, so that the payment opens only after prepare() has closed this
      // panel.
      return () => this.walletPanels.withdrawMoneyFromBeneficiaries(account, accountsWithBalance, true);
    });
  }

  /** Looks up what a payout needs, then opens it. If the lookup finds nothing or fails, this panel stays open. */
  private async prepare(lookUp: () => Promise<(() => void) | void>): Promise<void> {
    // The order matters: look up, check that this panel still exists, close it, then open the
    // payment. Errors from any of these steps end up in the same message.
    await this.payout.run(async () => {
      this.loader.setBusy();
      try {
        const openPayment = await lookUp();
        // The user may have closed the panel during the lookup. A payment must not open on its own
        // after that.
        if (!openPayment || this.destroyRef.destroyed) return;
        this.panel.close();
        openPayment();
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        // Also runs after the early return above, so the loader doesn't stay busy.
        this.loader.unsetBusy();
      }
    });
  }

  /** Whether the action can run. Tracks the click, unless the action is closed to this user or company. */
  private trackAndCheck(action: AccountAction, category: string): boolean {
    // Without an obstacle, the click is tracked and the action runs. With "approval", it is
    // tracked but the action doesn't run. With "user" or "company", neither happens.
    const obstacle = this.obstacleOf(action, this.account());
    if (!obstacle || obstacle === 'approval') this.track(category);
    return !obstacle;
  }

  private track(category: string, event: string = GA_EVENTS.CLICK): void {
    this.analytics.trackEvent(category, event, GA_LABEL.BENEFICIARY);
  }
}

/**
 * Drops null, undefined and empty values and keeps the order in which the details were written.
 */
function linesOf(details: Record<string, string | null | undefined>): AccountLine[] {
  return Object.entries(details).flatMap(([label, value]) => (value ? [{ label, value }] : []));
}
