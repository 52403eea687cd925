import { Service, inject } from '@angular/core';
import { Subject, filter, take } from 'rxjs';

import type { AccountOwner, Recipient } from '@app/domain/wallets/recipient';
import type { PanelHandle } from '@brio/panel.service';
import type { Currency } from '@app/domain/currencies/currency';
import { SharedPanels } from '@app/core/panels/shared.panels';

/** What has to be known of an account before it is changed. */
export interface AccountControls {
  owner: AccountOwner;
  /** Looks at the save whether the change still does what its host says, and fails in words where it does not. */
  look?: () => Promise<unknown>;
  /** The payment that its host is about, as "The payout of 1,234.50 EUR": it cannot be made without the account. */
  payment?: string;
}

export interface RecipientPanelConfig extends AccountControls {
  inEditMode?: boolean;
  /** The user's own bank account, or somebody else's. One that is edited stays what it is. */
  entityName: 'account' | 'recipient';
  account?: Recipient;
  /** The currency of a new account. */
  defaultCurrency?: Currency;
  isMyAccount?: boolean;
  hideMyAccountSetting?: boolean;
  /** The order that a new one is for, by its reference. */
  order?: string;
}

/** Opens the panels that add, change and delete bank accounts. */
@Service()
export class RecipientModalService {
  bsModalRef?: PanelHandle;
  protected readonly panels = inject(SharedPanels);
  /** What the last panel says of its changes, if it says anything. */
  private refreshed?: Subject<boolean>;

  show(config: RecipientPanelConfig): void {
    this.refreshed = undefined;
    const isOwn = config.inEditMode ? config.account?.isSelfAccount : undefined;
    const stored = typeof isOwn === 'boolean' && { entityName: isOwn ? ('account' as const) : ('recipient' as const) };
    this.bsModalRef = this.openForm({ ...config, ...stored });
  }

  protected openForm(config: RecipientPanelConfig): PanelHandle {
    const { inEditMode, entityName, account, defaultCurrency, isMyAccount, payment: _, ...rest } = config;
    return this.panels.open('AddRecipientModalComponent', {
      inputs: {
        ...rest,
        inEditMode,
        entity: isMyAccount ? 'account' : entityName,
        ...(inEditMode ? { account } : { currency: defaultCurrency }),
      },
    });
  }

  showDeleteModal(inputs: AccountControls & { account: Recipient }): void {
    this.refreshed = undefined;
    this.bsModalRef = this.panels.open('DeleteAccountModalComponent', { inputs, dialog: true });
  }

  /** For an operator, who adds an account for a client. */
  showAdminAddAccount(userId: string, currency: Currency, callback?: () => void): void {
    const refreshed = new Subject<boolean>();
    this.refreshed = refreshed;
    this.bsModalRef = this.panels.open('AddUserAccountComponent', {
      inputs: { userId, currency },
      outputs: { emitRefreshEvent: (isChanged) => refreshed.next(isChanged) },
      size: 'xl',
    });
    this.refresh(callback);
  }

  /** Calls back once the last panel has changed something. */
  refresh(callback?: () => void): void {
    if (callback) this.refreshed?.pipe(take(1), filter(Boolean)).subscribe(() => callback());
  }
}
