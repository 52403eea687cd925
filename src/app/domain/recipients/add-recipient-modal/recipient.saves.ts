import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { AddAccount, UpdateAccount } from '@app/domain/people/admin.action';
import {
  addMyAccount,
  addMyRecipient,
  deleteMyAccount,
  deleteMyRecipient,
  updateMyAccount,
  updateMyRecipient,
} from '@app/domain/recipients/beneficiaries.action';
import { AddRecipient, DeleteRecipient, UpdateRecipient } from '@app/domain/wallets/recipients.action';
import type { Recipient, RecipientDraft } from '@app/domain/wallets/recipient';
import { WalletService } from '@app/domain/wallets/wallet.service';

/** Saves and deletes bank accounts, and tells the lists that are open. A failure is the caller's to show. */
@Service()
export class RecipientSaves {
  private readonly wallet = inject(WalletService);
  private readonly store = inject(Store);

  async add(record: RecipientDraft, code?: string): Promise<void> {
    const { account } = await firstValueFrom(this.wallet.addAccount(record, code));
    if (record.isAdminAccount) return this.store.dispatch(AddAccount(account));
    this.store.dispatch(AddRecipient(account));
    this.store.dispatch((record.isSelfAccount ? addMyAccount : addMyRecipient)({ payload: account }));
  }

  async update(record: RecipientDraft & Pick<Recipient, 'id'>, code?: string): Promise<void> {
    const { account } = await firstValueFrom(this.wallet.updateAccount(record, code));
    if (record.isAdminAccount) return this.store.dispatch(UpdateAccount(account));
    this.store.dispatch(UpdateRecipient(account));
    this.store.dispatch((record.isSelfAccount ? updateMyAccount : updateMyRecipient)({ payload: account }));
  }

  async remove({ id, isSelfAccount }: Recipient, code: string): Promise<void> {
    await firstValueFrom(this.wallet.deleteAccount(id, code));
    this.store.dispatch(DeleteRecipient(id));
    this.store.dispatch((isSelfAccount ? deleteMyAccount : deleteMyRecipient)({ id }));
  }
}
