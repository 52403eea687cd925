import { Service, inject } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { SharedPanels } from '@app/core/panels/shared.panels';
import type { UserRecord } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';
import type { MoneyPlace } from '@app/domain/orders/money.place';
import type { FraudMark } from '@app/domain/orders/order.service';
import type { RefundPair } from '@app/domain/wallets/refunds';
import type { EAdminActionEntity } from './admin.action.request';

export interface FreezingConfig {
  /** The client; unknown where a frozen amount is released. */
  user?: UserRecord | null;
  /** The account; chosen in the panel when left out. */
  entityType?: EAdminActionEntity;
  entityReference?: number | string;
  withdrawalReference?: string;
  /** Releases what is frozen. */
  unfreeze?: boolean;
  walletId?: number;
  /** The whole wallet, in place of an amount. */
  walletDisable?: boolean;
}

interface RecordConfig {
  /** Begins with the notes. */
  notesView?: boolean;
}

/** Opens the side panels that several screens of the back office share. */
@Service()
export class OperationsModalService {
  private readonly panels = inject(SharedPanels);
  private readonly appData = inject(AppDataService);

  /** Whether this operator may act on a client's money: correct it, hold it back, release it. */
  get mayAct(): boolean {
    return this.appData.checkIfPermissionExist(CorePermission.adminActionsWrite);
  }

  /** The order that is the active one of the operators' orders. */
  showTransactionSidePanel({ notesView }: RecordConfig = {}): PanelHandle {
    return this.panels.open('TransactionSidePanelComponent', { inputs: { notesView }, size: 'full' });
  }

  /** `changed` hears of a mark that was made or removed. */
  showFraudSidePanel(config: {
    reference: string;
    modalType: 'mark-order-fraud' | 'revert-order-fraud';
    /** The mark that the operator sees. */
    mark?: FraudMark | null;
    changed?: () => void;
  }): void {
    const { changed, ...inputs } = config;
    const outputs = changed && { onChanged: changed };
    this.panels.open('FraudOrderSidepanelComponent', { inputs, outputs });
  }

  /** `changed` hears that the money has gone back. */
  showRefundSidePanel(config: {
    /** Of the order or the request. */
    id: number | string;
    reference: string;
    client?: string;
    /** Where it is: it may have been paid out already. */
    money: MoneyPlace;
    currencyAmountPairsRefund: readonly RefundPair[];
    changed?: () => void;
  }): void {
    const { changed, ...inputs } = config;
    const outputs = changed && { onChanged: changed };
    this.panels.open('RefundPaymentSidepanelComponent', { inputs, outputs });
  }

  /** `type` is the kind of list that it is opened from. */
  showTransferRequestSidePanel({ notesView }: RecordConfig, type?: string): PanelHandle {
    const inputs = { notesView, type };
    return this.panels.open('TransferActionSidepanelComponent', { inputs, size: 'full' });
  }

  showSpreadRateSidePanel({ currency }: { currency: Currency }): void {
    this.panels.open('SpreadRateSidepanelComponent', { inputs: { currency } });
  }

  /** Without an action, the operator chooses one there. */
  showArchiveSidepanel(config: {
    user: UserRecord;
    entity?: string;
    userAction?: 'revoke' | 'archive' | 'delete';
  }): PanelHandle {
    const { user, entity, userAction } = config;
    return this.panels.open('ArchiveSidepanelComponent', { inputs: { user, entity, userAction } });
  }

  /** A transfer request at a banking partner. */
  showCloudCurrencySidepanel({ request }: { request: { id: number | string } }): PanelHandle {
    const inputs = { activeRequestID: request.id, request };
    return this.panels.open('BankRequestCardComponent', { inputs, size: 'lg' });
  }

  showFreezingSidepanel({ unfreeze, ...config }: FreezingConfig): PanelHandle {
    return this.panels.open('FreezingSidepanelComponent', { inputs: { ...config, isUnfreeze: !!unfreeze } });
  }
}
