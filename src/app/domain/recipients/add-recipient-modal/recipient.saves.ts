/*
 * Adds, changes and deletes bank accounts through the back end, then brings the store's lists up
 * to date. Adding and deleting go through `OnceOnly`, with callbacks that tell whether the request
 * has already taken effect. An update instead reads the current record and merges the edits into
 * it before sending it whole. The owner decides where accounts are read: the platform's come from
 * the admin service, a client's from the wallet service.
 */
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
  private readonly wallets = inject(WalletService);
  private readonly admin = inject(AdminService);
  private readonly store = inject(Store);
  private readonly once = inject(OnceOnly);

  async add(record: RecipientDraft, owner: AccountOwner, code?: string): Promise<Recipient> {
    // Stored accounts have their currency as an object, not as a code.
    const { currency: _, ...sent } = record;
    // `sent` is what stored accounts are compared with, while the request itself sends `record`,
    // including the currency code.
    const { accountNumber, currencyId, isSelfAccount } = sent;
    const { account } = await this.once.run({
      actionKey: ['add a recipient', owner],
      send: () => firstValueFrom(this.wallets.addAccount(record, code)),
      // Finds accounts that an earlier attempt may have created. The platform's list isn't
      // searched by number, so the exact number is compared here. Each match also carries itself
      // as `account`, which gives it the shape of a response.
      existing: async () =>
        (await this.list(owner, { currencyId, isSelfAccount, accountNumber }))
          .filter((account) => account.accountNumber === accountNumber)
          .map((account) => ({ ...account, account })),
      sent,
    });
    const addMine = isSelfAccount ? addMyAccount : addMyRecipient;
    if (owner === 'platform') this.dispatchAll(AddAccount(account));
    else this.dispatchAll(AddRecipient(account), addMine({ payload: account }));
    return account;
  }

  async update(saved: Recipient, record: RecipientDraft, owner: AccountOwner, code?: string): Promise<Recipient> {
    const { id, isSelfAccount: wasOwn } = saved;
    // Accounts are saved as a whole, and this one may have been changed or rejected since it was opened.
    const current = await this.readCurrent(saved, owner);
    // Nothing has been sent at this point, so the message is right that nothing was saved.
    if (!current) throw new ConflictError('recipient', GONE);
    // A field that is the same in `saved` and `record` takes its current value. If the account was
    // opened with number 31926819, only its city was edited and a colleague has since stored
    // 99998888, the result has 99998888 and the new city.
    const changed = mergeChanges<object>(withCurrencyCode(current), withCurrencyCode(saved), record) as RecipientDraft;
    const response = await firstValueFrom(this.wallets.updateAccount({ ...changed, id }, code));
    // If the response has no account, the stored state is put together from what was read and
    // sent, with the currency as an object again.
    const account = response.account ?? { ...current, ...changed, id, currency: currencyOf(changed, current) };
    // The opened record tells which list the account is in, and the edited one which list it
    // belongs in.
    if (owner === 'platform') this.dispatchAll(UpdateAccount(account));
    else this.dispatchAll(UpdateRecipient(account), ...listActions(account, !!wasOwn, !!record.isSelfAccount));
    return account;
  }

  async remove(shown: Recipient, owner: AccountOwner, code: string): Promise<void> {
    const { id, isSelfAccount } = shown;
    await this.once.run({
      record: ['recipient', id],
      // Compares the account on screen with its current state before deletion. A newer state also
      // goes to the store, unless the account is gone.
      check: () =>
        ensureUnchanged(id, {
          recordLabel: 'recipient',
          shown,
          read: () => this.readCurrent(shown, owner),
          dependsOn: (current) => [changesOf(shown, current)],
          show: (current) => current && this.updateStore(current),
        }),
      send: (seen) => firstValueFrom(this.wallets.deleteAccount(seen, code)),
      // `true` once the account can't be found, whoever deleted it. While it exists, `false`
      // becomes `undefined`, which means there's no result yet.
      resultIfDoneByAnyone: async () => !(await this.readCurrent(shown, owner)) || undefined,
    });
    this.store.dispatch(DeleteRecipient(id));
    this.store.dispatch((isSelfAccount ? deleteMyAccount : deleteMyRecipient)({ id }));
  }

  private dispatchAll(...actions: Action[]): void {
    for (const action of actions) this.store.dispatch(action);
  }

  private updateStore(account: Recipient): void {
    this.store.dispatch(UpdateRecipient(account));
    this.store.dispatch((account.isSelfAccount ? updateMyAccount : updateMyRecipient)({ payload: account }));
  }

  /** The current state of the account, or `undefined` if it has been deleted. */
  private async readCurrent({ id, currencyId }: Recipient, owner: AccountOwner): Promise<Recipient | undefined> {
    // A client's account can be read by id. For the platform, the list in the account's currency
    // is loaded and searched.
    if (owner !== 'platform') return this.wallets.getAccount(id, owner);
    return (await this.list(owner, { currencyId })).find((account) => isSameId(account.id, id));
  }

  /** Clients may have thousands of accounts, so search by account number if it's known. */
  private list(
    owner: AccountOwner,
    { currencyId, isSelfAccount, accountNumber: searchQuery }: Partial<Recipient>,
  ): Promise<Recipient[]> {
    // Only the currency narrows this list: the account number and `isSelfAccount` are ignored.
    if (owner === 'platform')
      return fetchAllRows((page) => this.admin.getAdminAccounts({ ...page, listAll: true, currencyId: [currencyId] }));
    const userId = clientIdOf(owner);
    // An empty user, currency or search is left out of the query instead of being sent as a blank
    // filter.
    const query = {
      ...(userId && { userId }),
      ...(currencyId && { currencyId }),
      ...(searchQuery && { searchQuery }),
      isSelfAccount,
    };
    return fetchAllRows((page) => this.wallets.getBeneficiariesSimple({ ...page, ...query }));
  }
}

/**
 * An account with its currency as a code, as it's sent. Otherwise, an unchanged currency would look edited and overwrite a
 * colleague's choice.
 */
const withCurrencyCode = (account: Recipient) => ({ ...account, currency: account.currency?.currencyName });

/**
 * Turns the code back into an object. If it's still GBP, the current object is kept as it is. A
 * change to EUR with id 2 gives `{ id: 2, currencyName: 'EUR' }`.
 */
const currencyOf = ({ currencyId, currency: currencyName }: RecipientDraft, { currency }: Recipient) =>
  currency?.currencyName === currencyName ? currency : { id: currencyId ?? undefined, currencyName };

/** An own account may have become a recipient, or the other way round. */
function listActions(account: Recipient, wasOwn: boolean, isOwn: boolean): Action[] {
  if (isOwn === wasOwn) return [(isOwn ? updateMyAccount : updateMyRecipient)({ payload: account })];
  // The account leaves one list and joins the other: an own account that becomes a recipient gives
  // `deleteMyAccount`, then `addMyRecipient`. An update alone would address only one of the lists.
  return [
    (isOwn ? deleteMyRecipient : deleteMyAccount)({ id: account.id }),
    (isOwn ? addMyAccount : addMyRecipient)({ payload: account }),
  ];
}
