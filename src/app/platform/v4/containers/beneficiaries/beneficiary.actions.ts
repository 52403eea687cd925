/*
 * Builds the menu entries for a bank account and carries out what they offer. The two public
 * methods return lists of entries whose actions call the private methods, which open a panel or a
 * modal. A missing permission leaves an entry out altogether, while an account that is not
 * approved keeps its payment entries but disables them. The fields use inject(), so creating an
 * instance outside an injection context throws.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { CorePermission } from '@app/shared/data/core.permissions';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/shared/data/ga.tracker';
import type { IBankAccount } from '@app/shared/models/bank.account';
import { AppDataService } from '@app/shared/services/app-data.service';
import { BeneficiaryModalService } from '@app/shared/services/beneficiary.modal.service';
import { GoogleAnalytics } from '@app/shared/services/google.analytics';
import { WalletModalService } from '@app/shared/services/wallet.modal.service';
import { getUserProfileData } from '@app/store/index.selector';
import type { BrioMenuEntry } from '@brio/menu.component';

/** What the user may do with a bank account, from its row and from its details. Made where services can be injected. */
export class BeneficiaryActions {
  private readonly appData = inject(AppDataService);
  private readonly panels = inject(BeneficiaryModalService);
  private readonly money = inject(WalletModalService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly user = inject(Store).selectSignal(getUserProfileData);

  /** Money goes only to accounts that operators have approved. */
  paymentsTo(account: IBankAccount): BrioMenuEntry[] {
    // Without a profile or company settings both flags are undefined, which counts as not
    // disabled. The permissions alone then decide.
    const { bankOutDisabled, walletOutDisabled } = this.user()?.companySettings ?? {};
    const disabled = account.adminVerified !== 'approved';
    const maySend = this.allowPermission(CorePermission.writeExchangeNowMenu) && !bankOutDisabled;
    const mayPay = this.allowPermission(CorePermission.makePaymentToAccount) && !walletOutDisabled;
    // For an approved account, a user with both permissions and `walletOutDisabled` set gets `Send
    // money` alone. If nothing is allowed, the list is empty.
    return [
      ...(maySend
        ? [{ title: 'Send money', icon: 'send' as const, disabled, action: () => this.sendMoney(account) }]
        : []),
      ...(mayPay
        ? [{ title: 'Make payment', icon: 'north_east' as const, disabled, action: () => this.makePayment(account) }]
        : []),
    ];
  }

  /**
   * Approval plays no part here, so an account that is still waiting for it can be edited or
   * deleted.
   */
  changesOf(account: IBankAccount): BrioMenuEntry[] {
    const mayEdit = this.allowPermission(CorePermission.updateBeneficiaryAccount);
    const mayDelete = this.allowPermission(CorePermission.deleteBeneficiaryAccount);
    return [
      ...(mayEdit ? [{ title: 'Edit', icon: 'edit' as const, action: () => this.editAccount(account) }] : []),
      ...(mayDelete
        ? [{ title: 'Delete', icon: 'delete' as const, danger: true, action: () => this.deleteAccount(account) }]
        : []),
    ];
  }

  /** In another currency than the recipient's. */
  private sendMoney(beneficiary: IBankAccount): void {
    this.money.sendMoneyV4({ name: 'new-beneficiary', beneficiary, fromWallet: true });
  }

  /**
   * The counterpart of sendMoney for a payment in the recipient's own currency. The name of the
   * workflow is what tells the two apart.
   */
  private makePayment(beneficiary: IBankAccount): void {
    this.money.sendMoneyV4({ name: 'new-beneficiary-same-currency', beneficiary, fromWallet: true });
  }

  private editAccount(account: IBankAccount): void {
    // Tracked before the panel opens, so this counts clicks on the entry and not saved changes.
    this.trackGA(GA_CATEGORY.EDIT_BENEFICIARY);
    this.panels.show({
      inEditMode: true,
      entityName: account.isSelfAccount ? 'account' : 'recipient',
      account,
      isAdminAccount: false,
      hideMyAccountSetting: true,
    });
  }

  private deleteAccount(account: IBankAccount): void {
    // As with editing, this counts the click. The account is not deleted here: the next call opens
    // a modal for it.
    this.trackGA(GA_CATEGORY.DELETE_BENEFICIARY);
    this.panels.showDeleteModal({ account });
  }

  /**
   * Takes a list, as each CorePermission entry used here is one. How several permissions in a list
   * combine is up to the service.
   */
  private allowPermission(permissions: string[]): boolean {
    return this.appData.checkIfPermissionExist(permissions);
  }

  private trackGA(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.BENEFICIARY);
  }
}
