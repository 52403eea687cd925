import { Service, Type, inject } from '@angular/core';

import { PanelHandle, PanelOptions, PanelService } from '@brio/panel.service';
import { ToasterService } from './toaster.service';

type Loader = () => Promise<Type<any>>;

/**
 * The side panels and dialogs that several areas open, by name. Their code is loaded on the first opening.
 * Those without a loader are not available yet: whoever builds one puts its loader here.
 */
const panels = {
  // Wallets and accounts, new interface
  AddFundsToWalletComponent: () =>
    import('@app/platform/v4/containers/user-accounts/components/add-funds/add-funds-to-wallet.component').then(
      (m) => m.AddFundsToWalletComponent,
    ),
  AddWalletComponent: () =>
    import('@app/platform/v4/containers/user-accounts/components/add-wallet.component').then(
      (m) => m.AddWalletComponent,
    ),
  ArchiveWalletModalComponent: () =>
    import('@app/platform/v4/containers/user-accounts/components/archive-wallet-modal.component').then(
      (m) => m.ArchiveWalletModalComponent,
    ),
  EditWalletComponent: () =>
    import('@app/platform/v4/containers/user-accounts/components/edit-wallet.component').then(
      (m) => m.EditWalletComponent,
    ),
  MakePaymentFlowComponent: () =>
    import('@app/platform/v4/containers/user-accounts/components/make-payment/make-payment-flow.component').then(
      (m) => m.MakePaymentFlowComponent,
    ),
  ReceiveAccountDetailsComponent: () =>
    import('@app/platform/v4/containers/user-accounts/components/receive-account-details.component').then(
      (m) => m.ReceiveAccountDetailsComponent,
    ),
  TransactionDetailsComponent: () =>
    import('@app/platform/v4/containers/user-accounts/components/transaction-details.component').then(
      (m) => m.TransactionDetailsComponent,
    ),
  WalletTransactionDetailsComponent: () =>
    import('@app/platform/v4/containers/user-accounts/components/wallet-transaction-details.component').then(
      (m) => m.WalletTransactionDetailsComponent,
    ),
  // Sending and trading
  MarketplaceNewOrderComponent: null,
  OrderDetailsComponent: null,
  PlaceBidComponent: null,
  SendMoneyCoreComponent: () =>
    import('@app/platform/v4/components/send-money-core/send-money-core.component').then(
      (m) => m.SendMoneyCoreComponent,
    ),
  ViewBidsComponent: null,
  ViewOtcComponent: null,
  // Classic money panels
  AddMoneyComponent: null,
  ConvertMoneyComponent: null,
  EditWalletLabelComponent: null,
  SendMoneyComponent: null,
  SendMoneyShellComponent: null,
  ShowBankDetailsComponent: null,
  TransferMoneyComponent: null,
  WalletExchangeComponent: null,
  WithdrawFromWalletComponent: null,
  WithdrawMoneyComponent: null,
  // Shared widgets
  AddRecipientModalComponent: () =>
    import('../components/add-recipient-modal/add-recipient-modal.component').then((m) => m.AddRecipientModalComponent),
  AddUserProfileModalComponent: () =>
    import('../components/user-profile/add-user-profile-modal.component').then((m) => m.AddUserProfileModalComponent),
  AddWalletModalComponent: () =>
    import('../components/add-wallet-modal/add-wallet-modal.component').then((m) => m.AddWalletModalComponent),
  AdminMessagePopupComponent: () =>
    import('../components/admin-message-popup/admin-message-popup.component').then((m) => m.AdminMessagePopupComponent),
  ChangeCompanyModalComponent: () =>
    import('../components/company/change-company-modal.component').then((m) => m.ChangeCompanyModalComponent),
  ConfirmationModalComponent: () =>
    import('../components/confirmation-modal.component').then((m) => m.ConfirmationModalComponent),
  DeleteAccountModalComponent: () =>
    import('../components/delete-account-modal.component').then((m) => m.DeleteAccountModalComponent),
  NotificationRepliesCardComponent: () =>
    import('../components/notification-card/notification-replies-card.component').then(
      (m) => m.NotificationRepliesCardComponent,
    ),
  NotificationSidepanelComponent: () =>
    import('@app/layout/notification-sidepanel/notification-sidepanel.component').then(
      (m) => m.NotificationSidepanelComponent,
    ),
  ReportGenerationModalComponent: () =>
    import('../components/report-generation-modal.component').then((m) => m.ReportGenerationModalComponent),
  SendMessagePopupComponent: () =>
    import('../components/send-message-popup/send-message-popup.component').then((m) => m.SendMessagePopupComponent),
  TwoStepVerificationModalComponent: () =>
    import('../components/two-step-verification-modal.component').then((m) => m.TwoStepVerificationModalComponent),
  VerifyComponent: () => import('../components/verify.component').then((m) => m.VerifyComponent),
  // Currencies
  CurrencyTrendPanelComponent: null,
  // Team, referrals and feedback
  ClassicFeedbackComponent: null,
  FeedbackComponent: () =>
    import('@app/platform/v4/components/feedback/feedback.component').then((m) => m.FeedbackComponent),
  InviteBusinessComponent: null,
  RaiseTicketComponent: null,
  TeamOptionsComponent: null,
  // Operators
  AddNotesModalComponent: null,
  AddUserAccountComponent: null,
  CreateTicketComponent: null,
  ResetAdminPasswordComponent: null,
} satisfies Record<string, Loader | null>;

export type SharedPanel = keyof typeof panels;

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
  private readonly panelService = inject(PanelService);
  private readonly toaster = inject(ToasterService);

  /** Opens a panel above those that are open; gives nothing while it is not available. */
  open(name: SharedPanel, { dialog, size, ...options }: SharedPanelOptions = {}): PanelHandle | undefined {
    const load = panels[name] as Loader | null;
    if (load)
      return dialog ? this.panelService.openDialog(load, options) : this.panelService.open(load, { ...options, size });
    this.toaster.info('This is not available yet.');
    return undefined;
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
