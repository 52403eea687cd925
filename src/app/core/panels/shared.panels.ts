import { Service, Type, inject } from '@angular/core';

import { PanelHandle, PanelOptions, PanelService } from '@brio/panel.service';
import { ToasterService } from '@app/core/notices/toaster.service';

type Loader = () => Promise<Type<any>>;

/**
 * The side panels and dialogs that several areas open, by name. Their code is loaded on the first opening.
 * Those without a loader are not available yet: whoever builds one puts its loader here.
 */
const panels = {
  // Wallets and accounts, new interface
  AddFundsToWalletComponent: () =>
    import('@app/platform/e-wallets/v4/add-funds/add-funds-to-wallet.component').then(
      (m) => m.AddFundsToWalletComponent,
    ),
  AddWalletComponent: () => import('@app/platform/e-wallets/v4/add-wallet.component').then((m) => m.AddWalletComponent),
  ArchiveWalletModalComponent: () =>
    import('@app/platform/e-wallets/v4/archive-wallet-modal.component').then((m) => m.ArchiveWalletModalComponent),
  EditWalletComponent: () =>
    import('@app/platform/e-wallets/v4/edit-wallet.component').then((m) => m.EditWalletComponent),
  MakePaymentFlowComponent: () =>
    import('@app/platform/e-wallets/v4/make-payment/make-payment-flow.component').then(
      (m) => m.MakePaymentFlowComponent,
    ),
  ReceiveAccountDetailsComponent: () =>
    import('@app/platform/e-wallets/v4/receive-account-details.component').then(
      (m) => m.ReceiveAccountDetailsComponent,
    ),
  TransactionDetailsComponent: () =>
    import('@app/platform/e-wallets/v4/transaction-details.component').then((m) => m.TransactionDetailsComponent),
  WalletTransactionDetailsComponent: () =>
    import('@app/platform/e-wallets/v4/wallet-transaction-details.component').then(
      (m) => m.WalletTransactionDetailsComponent,
    ),
  // Sending and trading
  MarketplaceNewOrderComponent: null,
  OrderDetailsComponent: null,
  PlaceBidComponent: null,
  SendMoneyCoreComponent: () =>
    import('@app/platform/send-money/send-money-core.component').then((m) => m.SendMoneyCoreComponent),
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
    import('@app/domain/recipients/add-recipient-modal/add-recipient-modal.component').then(
      (m) => m.AddRecipientModalComponent,
    ),
  AddUserProfileModalComponent: () =>
    import('@app/domain/people/user-profile/add-user-profile-modal.component').then(
      (m) => m.AddUserProfileModalComponent,
    ),
  AddWalletModalComponent: () =>
    import('@app/domain/wallets/add-wallet-modal.component').then((m) => m.AddWalletModalComponent),
  AdminMessagePopupComponent: () =>
    import('@app/domain/messages/admin-message-popup.component').then((m) => m.AdminMessagePopupComponent),
  ChangeCompanyModalComponent: () =>
    import('@app/domain/people/company/change-company-modal.component').then((m) => m.ChangeCompanyModalComponent),
  ConfirmationModalComponent: () => import('./confirmation-modal.component').then((m) => m.ConfirmationModalComponent),
  DeleteAccountModalComponent: () =>
    import('@app/domain/recipients/delete-account-modal.component').then((m) => m.DeleteAccountModalComponent),
  NotificationRepliesCardComponent: () =>
    import('@app/domain/messages/notification-card/notification-replies-card.component').then(
      (m) => m.NotificationRepliesCardComponent,
    ),
  NotificationSidepanelComponent: () =>
    import('@app/layout/notification-sidepanel.component').then((m) => m.NotificationSidepanelComponent),
  ReportGenerationModalComponent: () =>
    import('@app/domain/history/report-generation-modal.component').then((m) => m.ReportGenerationModalComponent),
  SendMessagePopupComponent: () =>
    import('@app/domain/messages/send-message-popup/send-message-popup.component').then(
      (m) => m.SendMessagePopupComponent,
    ),
  TwoStepVerificationModalComponent: () =>
    import('@app/core/codes/two-step-verification-modal.component').then((m) => m.TwoStepVerificationModalComponent),
  VerifyComponent: () => import('@app/core/codes/verify.component').then((m) => m.VerifyComponent),
  // Currencies
  CurrencyTrendPanelComponent: null,
  // Team, referrals and feedback
  ClassicFeedbackComponent: null,
  FeedbackComponent: () => import('@app/domain/feedback/feedback.component').then((m) => m.FeedbackComponent),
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
