import { Service, inject } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { SharedPanels } from '@app/core/panels/shared.panels';
import type { UserRecord } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';
import type { MoneyLocation } from '@app/domain/orders/money.location';
import type { FraudMark } from '@app/domain/orders/order.service';
import type { CurrencyAmount } from '@app/domain/wallets/refunds';
import type { EAdminActionEntity } from './admin.action.request';

export interface FreezingConfig {
  /** The client; can be missing when a frozen amount is released. */
  user?: UserRecord | null;
  /** The type of the account. If omitted, the operator selects the account in the panel. */
  entityType?: EAdminActionEntity;
  entityReference?: number | string;
  withdrawalReference?: string;
  /** Whether to release the freeze. */
  unfreeze?: boolean;
  walletId?: number;
  /** Whether the whole wallet is concerned instead of an amount. */
  walletDisable?: boolean;
}

interface RecordConfig {
  /** Whether to open the panel at the notes. */
  notesView?: boolean;
}

/** Opens the side panels that several screens of the back office share. */
@Service()
export class OperationsModalService {
  private readonly panels = inject(SharedPanels);
  private readonly permissions = inject(AppDataService);

  /** Whether this operator may correct, freeze and release a client's money. */
  get canAct(): boolean {
    return this.permissions.checkIfPermissionExist(CorePermission.adminActionsWrite);
  }

  /** Shows the order that is active in the operators' list of orders. */
  showTransactionSidePanel({ notesView }: RecordConfig = {}): PanelHandle {
    return this.panels.open('TransactionSidePanelComponent', { inputs: { notesView }, size: 'full' });
  }

  /** `changed` is called after this operator or a colleague has changed the fraud mark. */
  showFraudSidePanel(config: {
    reference: string;
    modalType: 'mark-order-fraud' | 'revert-order-fraud';
    /** The mark that the operator currently sees. */
    mark?: FraudMark | null;
    changed?: () => void;
  }): void {
    const { changed, ...inputs } = config;
    const outputs = changed && { onChanged: changed };
    this.panels.open('FraudOrderSidepanelComponent', { inputs, outputs });
  }

  /** `changed` is called after the refund, and if the payment has changed since the panel opened. */
  showRefundSidePanel(config: {
    /** ID of the order or the request. */
    id: number | string;
    reference: string;
    client?: string;
    /** Where the money is, as it may have been paid out already. */
    money: MoneyLocation;
    currencyAmountPairsRefund: readonly CurrencyAmount[];
    changed?: () => void;
  }): void {
    const { changed, ...inputs } = config;
    const outputs = changed && { onChanged: changed };
    this.panels.open('RefundPaymentSidepanelComponent', { inputs, outputs });
  }

  /** `type` is the list that the request belongs to, which decides the permission needed. */
  showTransferRequestSidePanel({ notesView }: RecordConfig, type?: string): PanelHandle {
    const inputs = { notesView, type };
    return this.panels.open('TransferActionSidepanelComponent', { inputs, size: 'full' });
  }

  showSpreadRateSidePanel({ currency }: { currency: Currency }): void {
    this.panels.open('SpreadRateSidepanelComponent', { inputs: { currency } });
  }

  /** Without `userAction`, the operator selects an action in the panel. */
  showArchiveSidepanel(config: {
    user: UserRecord;
    entity?: string;
    userAction?: 'revoke' | 'archive' | 'delete';
  }): PanelHandle {
    const { user, entity, userAction } = config;
    return this.panels.open('ArchiveSidepanelComponent', { inputs: { user, entity, userAction } });
  }

  /** Shows a transfer request at a banking partner. */
  showCloudCurrencySidepanel({ request }: { request: { id: number | string } }): PanelHandle {
    const inputs = { activeRequestID: request.id, request };
    return this.panels.open('BankRequestCardComponent', { inputs, size: 'lg' });
  }

  showFreezingSidepanel({ unfreeze, ...config }: FreezingConfig): PanelHandle {
    return this.panels.open('FreezingSidepanelComponent', { inputs: { ...config, isUnfreeze: !!unfreeze } });
  }
}
