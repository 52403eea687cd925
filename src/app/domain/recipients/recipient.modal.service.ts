import { Service, inject } from '@angular/core';
import { Subject, filter, take } from 'rxjs';

import type { AccountOwner, Recipient } from '@app/domain/wallets/recipient';
import type { PanelHandle } from '@brio/panel.service';
import type { Currency } from '@app/domain/currencies/currency';
import { SharedPanels } from '@app/core/panels/shared.panels';

/** What a panel needs to know before it changes an account. */
export interface AccountControls {
  owner: AccountOwner;
  /** Called before saving or deleting. Rejects with a message if the change no longer does what the host says. */
  recheck?: () => Promise<unknown>;
  /** The payment that the host is about, such as "The payout of 1,234.50 EUR". It can't be made without the account. */
  payment?: string;
}

export interface RecipientPanelConfig extends AccountControls {
  inEditMode?: boolean;
  /** The user's own bank account, or a recipient's. When editing, the saved `isSelfAccount` decides, if it's set. */
  entityName: 'account' | 'recipient';
  account?: Recipient;
  /** The currency of a new account. */
  defaultCurrency?: Currency;
  isMyAccount?: boolean;
  hideMyAccountSetting?: boolean;
  /** The reference of the order that a new account is for. */
  order?: string;
}

/** Opens the panels that add, change and delete bank accounts. */
@Service()
export class RecipientModalService {
  bsModalRef?: PanelHandle;
  protected readonly panels = inject(SharedPanels);
  /** Emits whether the last panel has changed anything, if that panel reports it. */
  private refreshed?: Subject<boolean>;

  show(config: RecipientPanelConfig): void {
    this.refreshed = undefined;
    const isOwn = config.inEditMode ? config.account?.isSelfAccount : undefined;
    const savedEntity = typeof isOwn === 'boolean' && {
      entityName: isOwn ? ('account' as const) : ('recipient' as const),
    };
    this.bsModalRef = this.openForm({ ...config, ...savedEntity });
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

  /** Lets an operator add an account for a client. */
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

  /** Runs the callback if the last panel reports a change. */
  refresh(callback?: () => void): void {
    if (callback) this.refreshed?.pipe(take(1), filter(Boolean)).subscribe(() => callback());
  }
}
