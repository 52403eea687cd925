import { Service, inject } from '@angular/core';
import { type Action, Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { mergeChanges } from '@app/core/helpers/changes';
import { isSameId } from '@app/core/lists/by.id';
import { fetchAllRows } from '@app/core/requests/responses';
import { AddAccount, UpdateAccount } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import {
  addMyAccount,
  addMyRecipient,
  deleteMyAccount,
  deleteMyRecipient,
  updateMyAccount,
  updateMyRecipient,
} from '@app/domain/recipients/beneficiaries.action';
import { AddRecipient, DeleteRecipient, UpdateRecipient } from '@app/domain/wallets/recipients.action';
import { type AccountOwner, type Recipient, type RecipientDraft, clientIdOf } from '@app/domain/wallets/recipient';
import { ConflictError } from '@app/core/requests/failure';
import { ensureUnchanged } from '@app/core/requests/seen';
import { changesOf } from '@app/domain/recipients/recipient.changes';
import { OnceOnly } from '@app/core/requests/once.only';
import { WalletService } from '@app/domain/wallets/wallet.service';

const GONE = 'We can’t find this account any more, so nothing was saved. A colleague may have deleted it.';

/** Saves and deletes bank accounts, and updates the lists in the store. Callers have to report failures. */
@Service()
export class RecipientSaves {
  private readonly wallet = inject(WalletService);
  private readonly admin = inject(AdminService);
  private readonly store = inject(Store);
  private readonly once = inject(OnceOnly);

  async add(record: RecipientDraft, owner: AccountOwner, code?: string): Promise<Recipient> {
    // Stored accounts have their currency as an object, not as a code.
    const { currency: _, ...sent } = record;
    const { accountNumber, currencyId, isSelfAccount } = sent;
    const { account } = await this.once.run({
      actionKey: ['add a recipient', owner],
      send: () => firstValueFrom(this.wallet.addAccount(record, code)),
      existing: async () =>
        (await this.list(owner, { currencyId, isSelfAccount, accountNumber }))
          .filter((one) => one.accountNumber === accountNumber)
          .map((account) => ({ ...account, account })),
      sent,
    });
    const addMine = isSelfAccount ? addMyAccount : addMyRecipient;
    if (owner === 'platform') this.tell(AddAccount(account));
    else this.tell(AddRecipient(account), addMine({ payload: account }));
    return account;
  }

  async update(saved: Recipient, record: RecipientDraft, owner: AccountOwner, code?: string): Promise<Recipient> {
    const { id, isSelfAccount: wasOwn } = saved;
    // Accounts are saved as a whole, and this one may have been changed or rejected since it was opened.
    const now = await this.now(saved, owner);
    if (!now) throw new ConflictError('recipient', GONE);
    const changed = mergeChanges<object>(byCode(now), byCode(saved), record) as RecipientDraft;
    const answer = await firstValueFrom(this.wallet.updateAccount({ ...changed, id }, code));
    const account = answer.account ?? { ...now, ...changed, id, currency: currencyOf(changed, now) };
    if (owner === 'platform') this.tell(UpdateAccount(account));
    else this.tell(UpdateRecipient(account), ...changesOfLists(account, !!wasOwn, !!record.isSelfAccount));
    return account;
  }

  async remove(shown: Recipient, owner: AccountOwner, code: string): Promise<void> {
    const { id, isSelfAccount } = shown;
    await this.once.run({
      record: ['recipient', id],
      check: () =>
        ensureUnchanged(id, {
          recordLabel: 'recipient',
          shown,
          read: () => this.now(shown, owner),
          dependsOn: (one) => [changesOf(shown, one)],
          show: (now) => now && this.keep(now),
        }),
      send: (seen) => firstValueFrom(this.wallet.deleteAccount(seen, code)),
      resultIfDoneByAnyone: async () => !(await this.now(shown, owner)) || undefined,
    });
    this.store.dispatch(DeleteRecipient(id));
    this.store.dispatch((isSelfAccount ? deleteMyAccount : deleteMyRecipient)({ id }));
  }

  private tell(...actions: Action[]): void {
    for (const action of actions) this.store.dispatch(action);
  }

  private keep(account: Recipient): void {
    this.store.dispatch(UpdateRecipient(account));
    this.store.dispatch((account.isSelfAccount ? updateMyAccount : updateMyRecipient)({ payload: account }));
  }

  /** The current state of the account, or `undefined` if it has been deleted. */
  private async now({ id, currencyId }: Recipient, owner: AccountOwner): Promise<Recipient | undefined> {
    if (owner !== 'platform') return this.wallet.getAccount(id, owner);
    return (await this.list(owner, { currencyId })).find((one) => isSameId(one.id, id));
  }

  /** Clients may have thousands of accounts, so search by account number if it's known. */
  private list(
    owner: AccountOwner,
    { currencyId, isSelfAccount, accountNumber: searchQuery }: Partial<Recipient>,
  ): Promise<Recipient[]> {
    if (owner === 'platform')
      return fetchAllRows((page) => this.admin.getAdminAccounts({ ...page, listAll: true, currencyId: [currencyId] }));
    const userId = clientIdOf(owner);
    const query = {
      ...(userId && { userId }),
      ...(currencyId && { currencyId }),
      ...(searchQuery && { searchQuery }),
      isSelfAccount,
    };
    return fetchAllRows((page) => this.wallet.getBeneficiariesSimple({ ...page, ...query }));
  }
}

/**
 * An account with its currency as a code, as it's sent. Otherwise, an unchanged currency would look edited and overwrite a
 * colleague's choice.
 */
const byCode = (account: Recipient) => ({ ...account, currency: account.currency?.currencyName });

const currencyOf = ({ currencyId, currency: currencyName }: RecipientDraft, { currency }: Recipient) =>
  currency?.currencyName === currencyName ? currency : { id: currencyId ?? undefined, currencyName };

/** An own account may have become a recipient, or the other way round. */
function changesOfLists(account: Recipient, wasOwn: boolean, isOwn: boolean): Action[] {
  if (isOwn === wasOwn) return [(isOwn ? updateMyAccount : updateMyRecipient)({ payload: account })];
  return [
    (isOwn ? deleteMyRecipient : deleteMyAccount)({ id: account.id }),
    (isOwn ? addMyAccount : addMyRecipient)({ payload: account }),
  ];
}
