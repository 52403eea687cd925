/*
 * Maps names to functions that fetch a component's code with a dynamic import and resolve to its
 * class. Nothing is fetched by building the map: calling an entry starts the import, lazy wraps
 * it, and then picks one export out of the module. The same keys serve the compiler. Panels works
 * out the instance type behind each name, and the module declaration at the end merges the result
 * into PanelTypes. One new entry therefore makes a panel known both at run time, where the map is
 * handed over under PANEL_LOADERS, and in the types.
 */
import { lazy } from '@brio/lazy';

/** Loaders for the components of the shared panels, by panel name. */
export const panelLoaders = {
  // Wallets and accounts, new interface
  AddFundsToWalletComponent: () =>
    lazy(import('./platform/e-wallets/v4/add-funds/add-funds-to-wallet.component')).then(
      (m) => m.AddFundsToWalletComponent,
    ),
  // The arrow function matters in each entry. With a bare import as the value, evaluating this map
  // would start loading every panel at once. The path has to stay a literal too, because the
  // bundler finds the files to split off by reading it.
  AddWalletComponent: () =>
    lazy(import('./platform/e-wallets/v4/add-wallet.component')).then((m) => m.AddWalletComponent),
  ArchiveWalletModalComponent: () =>
    lazy(import('./platform/e-wallets/v4/archive-wallet-modal.component')).then((m) => m.ArchiveWalletModalComponent),
  EditWalletComponent: () =>
    lazy(import('./platform/e-wallets/v4/edit-wallet.component')).then((m) => m.EditWalletComponent),
  MakePaymentFlowComponent: () =>
    lazy(import('./platform/e-wallets/v4/make-payment/make-payment-flow.component')).then(
      (m) => m.MakePaymentFlowComponent,
    ),
  ReceiveAccountDetailsComponent: () =>
    lazy(import('./platform/e-wallets/v4/receive-account-details.component')).then(
      (m) => m.ReceiveAccountDetailsComponent,
    ),
  TransactionDetailsComponent: () =>
    lazy(import('./platform/e-wallets/v4/transaction-details.component')).then((m) => m.TransactionDetailsComponent),
  // A separate class from TransactionDetailsComponent above, with its own file. Keys are looked up
  // by their exact text, so a caller that mixes up the two names opens the other panel without an
  // error at this point.
  WalletTransactionDetailsComponent: () =>
    lazy(import('./platform/e-wallets/v4/wallet-transaction-details.component')).then(
      (m) => m.WalletTransactionDetailsComponent,
    ),
  // Sending and trading
  MarketplaceNewOrderComponent: () =>
    lazy(import('./platform/marketplace/v4/marketplace-new-order.component')).then(
      (m) => m.MarketplaceNewOrderComponent,
    ),
  OrderDetailsComponent: () =>
    lazy(import('./platform/marketplace/v4/order-details.component')).then((m) => m.OrderDetailsComponent),
  // Bids load from the classic folder, though the marketplace entries around them load from v4. A
  // key doesn't show which folder its component comes from; only the import path does.
  PlaceBidComponent: () =>
    lazy(import('./platform/marketplace/classic/place-bid.component')).then((m) => m.PlaceBidComponent),
  SendMoneyCoreComponent: () =>
    lazy(import('./platform/send-money/send-money-core.component')).then((m) => m.SendMoneyCoreComponent),
  ViewBidsComponent: () =>
    lazy(import('./platform/marketplace/classic/view-bids.component')).then((m) => m.ViewBidsComponent),
  ViewOtcComponent: () => lazy(import('./platform/marketplace/v4/view-otc.component')).then((m) => m.ViewOtcComponent),
  // Classic money panels
  AddMoneyComponent: () =>
    lazy(import('./platform/e-wallets/classic/add-money/add-money.component')).then((m) => m.AddMoneyComponent),
  ConvertMoneyComponent: () =>
    lazy(import('./platform/send-money/classic/convert-money.component')).then((m) => m.ConvertMoneyComponent),
  EditWalletLabelComponent: () =>
    lazy(import('./platform/e-wallets/classic/edit-wallet-label.component')).then((m) => m.EditWalletLabelComponent),
  // Three keys begin alike: SendMoneyCoreComponent from the send-money folder itself, and this one
  // and SendMoneyShellComponent from its classic folder. They are different classes, so one can't
  // stand in for another when an entry is moved or removed.
  SendMoneyComponent: () =>
    lazy(import('./platform/send-money/classic/send-money.component')).then((m) => m.SendMoneyComponent),
  SendMoneyShellComponent: () =>
    lazy(import('./platform/send-money/classic/send-money-shell.component')).then((m) => m.SendMoneyShellComponent),
  ShowBankDetailsComponent: () =>
    lazy(import('./domain/recipients/show-bank-details.component')).then((m) => m.ShowBankDetailsComponent),
  TransferMoneyComponent: () =>
    lazy(import('./platform/e-wallets/classic/transfer-money.component')).then((m) => m.TransferMoneyComponent),
  WalletExchangeComponent: () =>
    lazy(import('./platform/send-money/classic/wallet-exchange.component')).then((m) => m.WalletExchangeComponent),
  WithdrawFromWalletComponent: () =>
    lazy(import('./platform/e-wallets/classic/withdraw-from-wallet.component')).then(
      (m) => m.WithdrawFromWalletComponent,
    ),
  WithdrawMoneyComponent: () =>
    lazy(import('./platform/e-wallets/classic/withdraw-money.component')).then((m) => m.WithdrawMoneyComponent),
  // Shared widgets
  AddBeneficiaryComponent: () =>
    lazy(import('./domain/recipients/add-beneficiary/add-beneficiary.component')).then(
      (m) => m.AddBeneficiaryComponent,
    ),
  AddRecipientModalComponent: () =>
    lazy(import('./domain/recipients/add-recipient-modal/add-recipient-modal.component')).then(
      (m) => m.AddRecipientModalComponent,
    ),
  AddUserProfileModalComponent: () =>
    lazy(import('./domain/people/user-profile/add-user-profile-modal.component')).then(
      (m) => m.AddUserProfileModalComponent,
    ),
  // Comes from domain/wallets and is independent of AddWalletComponent, which loads from the v4
  // wallets folder. Both keys are needed.
  AddWalletModalComponent: () =>
    lazy(import('./domain/wallets/add-wallet-modal.component')).then((m) => m.AddWalletModalComponent),
  AdminMessagePopupComponent: () =>
    lazy(import('./domain/messages/admin-message-popup.component')).then((m) => m.AdminMessagePopupComponent),
  ChangeCompanyModalComponent: () =>
    lazy(import('./domain/people/company/change-company-modal.component')).then((m) => m.ChangeCompanyModalComponent),
  ConfirmationModalComponent: () =>
    lazy(import('./core/panels/confirmation-modal.component')).then((m) => m.ConfirmationModalComponent),
  DeleteAccountModalComponent: () =>
    lazy(import('./domain/recipients/delete-account-modal.component')).then((m) => m.DeleteAccountModalComponent),
  NotificationRepliesCardComponent: () =>
    lazy(import('./domain/messages/notification-card/notification-replies-card.component')).then(
      (m) => m.NotificationRepliesCardComponent,
    ),
  NotificationSidepanelComponent: () =>
    lazy(import('./layout/notification-sidepanel.component')).then((m) => m.NotificationSidepanelComponent),
  ReportGenerationModalComponent: () =>
    lazy(import('./domain/history/report-generation-modal.component')).then((m) => m.ReportGenerationModalComponent),
  SendMessagePopupComponent: () =>
    lazy(import('./domain/people/send-message-popup/send-message-popup.component')).then(
      (m) => m.SendMessagePopupComponent,
    ),
  TwoStepVerificationModalComponent: () =>
    lazy(import('./core/codes/two-step-verification-modal.component')).then((m) => m.TwoStepVerificationModalComponent),
  VerifyComponent: () => lazy(import('./core/codes/verify.component')).then((m) => m.VerifyComponent),
  // Currencies
  CurrencyTrendPanelComponent: () =>
    lazy(import('./layout/currency-trend-panel/currency-trend-panel.component')).then(
      (m) => m.CurrencyTrendPanelComponent,
    ),
  // Team, referrals and feedback
  ClassicFeedbackComponent: () =>
    lazy(import('./domain/feedback/classic-feedback.component')).then((m) => m.FeedbackComponent),
  // Two modules export a class called FeedbackComponent. An object can hold that key only once, so
  // the one from classic-feedback.component is listed as ClassicFeedbackComponent, and this key
  // stands for the other. Here the key, not the class name, decides which code is loaded.
  FeedbackComponent: () => lazy(import('./domain/feedback/feedback.component')).then((m) => m.FeedbackComponent),
  InviteBusinessComponent: () =>
    lazy(import('./domain/referrals/v4/invite-business.component')).then((m) => m.InviteBusinessComponent),
  ClassicRaiseTicketComponent: () =>
    lazy(import('./domain/cases/classic/raise-ticket.component')).then((m) => m.RaiseTicketComponent),
  // The same arrangement as for feedback: both modules export RaiseTicketComponent, the plain key
  // loads the v4 one and the key with the Classic prefix loads the other. Swapping the paths would
  // still compile if the two classes have matching inputs and outputs.
  RaiseTicketComponent: () =>
    lazy(import('./domain/cases/v4/raise-ticket.component')).then((m) => m.RaiseTicketComponent),
  TeamOptionsComponent: () => lazy(import('./domain/team/team-options.component')).then((m) => m.TeamOptionsComponent),
  // Operators
  AddNotesModalComponent: () =>
    lazy(import('./admin/notes/add-notes-modal.component')).then((m) => m.AddNotesModalComponent),
  AddUserAccountComponent: () =>
    lazy(import('./admin/clients/add-user-account.component')).then((m) => m.AddUserAccountComponent),
  ClearbankAccountDetailComponent: () =>
    lazy(import('./admin/partners/clearbank/clearbank-account-detail.component')).then(
      (m) => m.ClearbankAccountDetailComponent,
    ),
  CreateTicketComponent: () =>
    lazy(import('./domain/cases/operators/create-ticket.component')).then((m) => m.CreateTicketComponent),
  DetailsContainerComponent: () =>
    lazy(import('./admin/onboarding/profile/review/details-container.component')).then(
      (m) => m.DetailsContainerComponent,
    ),
  ArchiveSidepanelComponent: () =>
    lazy(import('./admin/clients/archive-sidepanel.component')).then((m) => m.ArchiveSidepanelComponent),
  BankRequestCardComponent: () =>
    lazy(import('./domain/banks/bank-request-card/bank-request-card.component')).then(
      (m) => m.BankRequestCardComponent,
    ),
  FraudOrderSidepanelComponent: () =>
    lazy(import('./admin/orders/fraud/fraud-order-sidepanel.component')).then((m) => m.FraudOrderSidepanelComponent),
  FreezingSidepanelComponent: () =>
    lazy(import('./admin/clients/freezing-sidepanel.component')).then((m) => m.FreezingSidepanelComponent),
  RefundPaymentSidepanelComponent: () =>
    lazy(import('./admin/orders/refund/refund-payment-sidepanel.component')).then(
      (m) => m.RefundPaymentSidepanelComponent,
    ),
  SpreadRateSidepanelComponent: () =>
    lazy(import('./admin/treasury/spread-rates/spread-rate-sidepanel.component')).then(
      (m) => m.SpreadRateSidepanelComponent,
    ),
  // Spelled SidePanel with a capital P, unlike the Sidepanel of the neighbouring keys. The lookup
  // is case-sensitive, so callers must use exactly this form.
  TransactionSidePanelComponent: () =>
    lazy(import('./admin/orders/panel/transaction-side-panel.component')).then((m) => m.TransactionSidePanelComponent),
  TransferActionSidepanelComponent: () =>
    lazy(import('./admin/transactions/wallet/transfer-action-sidepanel.component')).then(
      (m) => m.TransferActionSidepanelComponent,
    ),
  ResetAdminPasswordComponent: () =>
    lazy(import('./domain/people/reset-admin-password.component')).then((m) => m.ResetAdminPasswordComponent),
};

/** Declares the inputs and outputs of each panel for the lower layers, which know only the names. */
type Panels = {
  /**
   * Goes from loader to component instance in steps. For VerifyComponent, ReturnType gives the
   * promise the loader returns, Awaited gives the class it resolves to, and InstanceType gives the
   * object that class creates, whose fields include the inputs and outputs. This works because
   * panelLoaders has no type annotation: declaring it as a general record of strings to loaders
   * would reduce the keys to string and lose the class of each entry.
   */
  [Name in keyof typeof panelLoaders]: InstanceType<Awaited<ReturnType<(typeof panelLoaders)[Name]>>>;
};

/**
 * Declaration merging adds these members to the PanelTypes interface that shared.panels declares,
 * so code there can use the types without importing this file, which would make core depend on the
 * areas above it. The path must resolve to that very module, otherwise the members don't reach its
 * interface. The interface body stays empty because everything arrives through extends, which
 * accepts a mapped type as long as its keys are known. None of this exists at run time.
 */
declare module './core/panels/shared.panels' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface PanelTypes extends Panels {}
}
