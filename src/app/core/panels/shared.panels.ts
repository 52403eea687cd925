import { InjectionToken, Service, Type, inject } from '@angular/core';

import { PanelHandle, PanelOptions, PanelService } from '@brio/panel.service';

type Loader = () => Promise<Type<any>>;

/** The side panels and dialogs that several areas open. */
export type SharedPanel =
  // Wallets and accounts, new interface
  | 'AddFundsToWalletComponent'
  | 'AddWalletComponent'
  | 'ArchiveWalletModalComponent'
  | 'EditWalletComponent'
  | 'MakePaymentFlowComponent'
  | 'ReceiveAccountDetailsComponent'
  | 'TransactionDetailsComponent'
  | 'WalletTransactionDetailsComponent'
  // Sending and trading
  | 'MarketplaceNewOrderComponent'
  | 'OrderDetailsComponent'
  | 'PlaceBidComponent'
  | 'SendMoneyCoreComponent'
  | 'ViewBidsComponent'
  | 'ViewOtcComponent'
  // Classic money panels
  | 'AddMoneyComponent'
  | 'ConvertMoneyComponent'
  | 'EditWalletLabelComponent'
  | 'SendMoneyComponent'
  | 'SendMoneyShellComponent'
  | 'ShowBankDetailsComponent'
  | 'TransferMoneyComponent'
  | 'WalletExchangeComponent'
  | 'WithdrawFromWalletComponent'
  | 'WithdrawMoneyComponent'
  // Shared widgets
  | 'AddRecipientModalComponent'
  | 'AddUserProfileModalComponent'
  | 'AddWalletModalComponent'
  | 'AdminMessagePopupComponent'
  | 'ChangeCompanyModalComponent'
  | 'ConfirmationModalComponent'
  | 'DeleteAccountModalComponent'
  | 'NotificationRepliesCardComponent'
  | 'NotificationSidepanelComponent'
  | 'ReportGenerationModalComponent'
  | 'SendMessagePopupComponent'
  | 'TwoStepVerificationModalComponent'
  | 'VerifyComponent'
  // Currencies
  | 'CurrencyTrendPanelComponent'
  // Team, referrals and feedback
  | 'ClassicFeedbackComponent'
  | 'ClassicRaiseTicketComponent'
  | 'FeedbackComponent'
  | 'InviteBusinessComponent'
  | 'RaiseTicketComponent'
  | 'TeamOptionsComponent'
  // Operators
  | 'AddNotesModalComponent'
  | 'AddUserAccountComponent'
  | 'ArchiveSidepanelComponent'
  | 'BankRequestCardComponent'
  | 'ClearbankAccountDetailComponent'
  | 'CreateTicketComponent'
  | 'DetailsContainerComponent'
  | 'FraudOrderSidepanelComponent'
  | 'FreezingSidepanelComponent'
  | 'RefundPaymentSidepanelComponent'
  | 'SpreadRateSidepanelComponent'
  | 'TransactionSidePanelComponent'
  | 'TransferActionSidepanelComponent'
  | 'ResetAdminPasswordComponent';

export type PanelLoaders = Record<SharedPanel, Loader>;

/** The root knows where the panels live. */
export const PANEL_LOADERS = new InjectionToken<PanelLoaders>('panel loaders');

/**
 * They show the record that an operator has in hand, of which there is one of a kind. When the next is opened, the panel of
 * the last one goes, with all that was opened from it.
 */
const ofRecordInHand: readonly SharedPanel[] = [
  'DetailsContainerComponent',
  'TransactionSidePanelComponent',
  'TransferActionSidepanelComponent',
];

interface SharedPanelOptions {
  inputs?: Record<string, unknown>;
  outputs?: Record<string, (event: any) => void>;
  size?: PanelOptions<unknown>['size'];
  /** A centred dialog in place of a side panel. */
  dialog?: boolean;
  /** A click outside and Escape do not close it, since they would lose what has been written. */
  staticBackdrop?: boolean;
}

@Service()
export class SharedPanels {
  private readonly loaders = inject(PANEL_LOADERS);
  private readonly panelService = inject(PanelService);
  private readonly inHand = new Map<SharedPanel, PanelHandle>();

  /** Opens a panel above those that are open. */
  open(name: SharedPanel, { dialog, size, ...options }: SharedPanelOptions = {}): PanelHandle {
    const load = this.loaders[name];
    const last = this.inHand.get(name);
    if (last) this.panelService.closeFrom(last);
    const panel = dialog
      ? this.panelService.openDialog(load, options)
      : this.panelService.open(load, { ...options, size });
    if (ofRecordInHand.includes(name)) this.inHand.set(name, panel);
    return panel;
  }

  /** Has its code loaded, so that it opens at once later. */
  preload(name: SharedPanel): void {
    this.loaders[name]().catch(() => undefined);
  }
}

/** Listens to how a panel ended: only its first word counts, and only a true one calls back. */
export function onceTrue(event: string, callback?: () => void): Record<string, (value: boolean) => void> {
  if (!callback) return {};
  let isOver = false;
  return {
    [event]: (value) => {
      if (value && !isOver) callback();
      isOver = true;
    },
  };
}
