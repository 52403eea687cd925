import type { PanelLoaders } from './core/panels/shared.panels';

/** What the names of the shared panels open. Without a loader a panel is not available yet: whoever builds it enters it here. */
export const panelLoaders: PanelLoaders = {
  // Wallets and accounts, new interface
  AddFundsToWalletComponent: () =>
    import('./platform/e-wallets/v4/add-funds/add-funds-to-wallet.component').then((m) => m.AddFundsToWalletComponent),
  AddWalletComponent: () => import('./platform/e-wallets/v4/add-wallet.component').then((m) => m.AddWalletComponent),
  ArchiveWalletModalComponent: () =>
    import('./platform/e-wallets/v4/archive-wallet-modal.component').then((m) => m.ArchiveWalletModalComponent),
  EditWalletComponent: () => import('./platform/e-wallets/v4/edit-wallet.component').then((m) => m.EditWalletComponent),
  MakePaymentFlowComponent: () =>
    import('./platform/e-wallets/v4/make-payment/make-payment-flow.component').then((m) => m.MakePaymentFlowComponent),
  ReceiveAccountDetailsComponent: () =>
    import('./platform/e-wallets/v4/receive-account-details.component').then((m) => m.ReceiveAccountDetailsComponent),
  TransactionDetailsComponent: () =>
    import('./platform/e-wallets/v4/transaction-details.component').then((m) => m.TransactionDetailsComponent),
  WalletTransactionDetailsComponent: () =>
    import('./platform/e-wallets/v4/wallet-transaction-details.component').then(
      (m) => m.WalletTransactionDetailsComponent,
    ),
  // Sending and trading
  MarketplaceNewOrderComponent: () =>
    import('./platform/marketplace/v4/marketplace-new-order.component').then((m) => m.MarketplaceNewOrderComponent),
  OrderDetailsComponent: null,
  PlaceBidComponent: null,
  SendMoneyCoreComponent: () =>
    import('./platform/send-money/send-money-core.component').then((m) => m.SendMoneyCoreComponent),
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
    import('./domain/recipients/add-recipient-modal/add-recipient-modal.component').then(
      (m) => m.AddRecipientModalComponent,
    ),
  AddUserProfileModalComponent: () =>
    import('./domain/people/user-profile/add-user-profile-modal.component').then((m) => m.AddUserProfileModalComponent),
  AddWalletModalComponent: () =>
    import('./domain/wallets/add-wallet-modal.component').then((m) => m.AddWalletModalComponent),
  AdminMessagePopupComponent: () =>
    import('./domain/messages/admin-message-popup.component').then((m) => m.AdminMessagePopupComponent),
  ChangeCompanyModalComponent: () =>
    import('./domain/people/company/change-company-modal.component').then((m) => m.ChangeCompanyModalComponent),
  ConfirmationModalComponent: () =>
    import('./core/panels/confirmation-modal.component').then((m) => m.ConfirmationModalComponent),
  DeleteAccountModalComponent: () =>
    import('./domain/recipients/delete-account-modal.component').then((m) => m.DeleteAccountModalComponent),
  NotificationRepliesCardComponent: () =>
    import('./domain/messages/notification-card/notification-replies-card.component').then(
      (m) => m.NotificationRepliesCardComponent,
    ),
  NotificationSidepanelComponent: () =>
    import('./layout/notification-sidepanel.component').then((m) => m.NotificationSidepanelComponent),
  ReportGenerationModalComponent: () =>
    import('./domain/history/report-generation-modal.component').then((m) => m.ReportGenerationModalComponent),
  SendMessagePopupComponent: () =>
    import('./domain/messages/send-message-popup/send-message-popup.component').then(
      (m) => m.SendMessagePopupComponent,
    ),
  TwoStepVerificationModalComponent: () =>
    import('./core/codes/two-step-verification-modal.component').then((m) => m.TwoStepVerificationModalComponent),
  VerifyComponent: () => import('./core/codes/verify.component').then((m) => m.VerifyComponent),
  // Currencies
  CurrencyTrendPanelComponent: null,
  // Team, referrals and feedback
  ClassicFeedbackComponent: null,
  FeedbackComponent: () => import('./domain/feedback/feedback.component').then((m) => m.FeedbackComponent),
  InviteBusinessComponent: null,
  RaiseTicketComponent: null,
  TeamOptionsComponent: null,
  // Operators
  AddNotesModalComponent: null,
  AddUserAccountComponent: null,
  CreateTicketComponent: null,
  ResetAdminPasswordComponent: null,
};
