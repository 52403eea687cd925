import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { ConflictError } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { AccountOwner, Recipient } from '@app/domain/wallets/recipient';
import { UpdateRecipient } from '@app/domain/wallets/recipients.action';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { DELETED, awaitsReview, changesOf, warningOf } from './recipient.changes';

/**
 * Checks the recipient before a client's payment. The payment goes to the account as it's stored at that time, and a colleague
 * can change that, so only what the user has seen is paid.
 */
@Service()
export class RecipientCheck {
  private readonly wallets = inject(WalletService);
  private readonly store = inject(Store);

  /** Reads the account again. If it can't be paid as shown, passes its current state to `show` and rejects. */
  ensurePayableAsShown<T extends Pick<Recipient, 'id'>>(
    shown: T,
    owner: AccountOwner,
    show: (current: Recipient | undefined) => void,
  ): Promise<Seen<T>> {
    const warningFor = (account: Pick<Recipient, 'id'>) =>
      account === shown ? '' : warningOf(changesOf(shown, account), awaitsReview(account));
    return ensureUnchanged<T, Pick<Recipient, 'id'>>(shown, {
      recordLabel: 'recipient',
      shown,
      read: () => this.wallets.getAccount(shown.id, owner),
      dependsOn: (account) => [warningFor(account)],
      show: (current?: Recipient) => {
        if (current) this.store.dispatch(UpdateRecipient(current));
        show(current);
        throw new ConflictError('recipient', current ? warningFor(current) : DELETED);
      },
    });
  }
}
