/*
 * Holds the filters and paging of an account picker and turns them into requests for rows. Setters
 * such as `setCurrencyTo` only store a value; `setPage`, `setPageSize`, `setSearchQuery` and
 * `restart` also reload. `refresh` sends the request and publishes rows, total, loading and
 * failure state. Beneficiaries are paged by the service, whereas virtual accounts are fetched in
 * full, then filtered and cut into pages here. Set the filters before the call that reloads, as
 * the parameters are read when the request is made.
 */
import { signal } from '@angular/core';
import { BehaviorSubject, Observable, Subscription, finalize, from, map } from 'rxjs';

import { isSameId, replaceById } from '@app/core/lists/by.id';
import { isAccountOpen } from '@app/domain/wallets/account.status';
import { type AccountOwner, type Recipient, clientIdOf } from '@app/domain/wallets/recipient';
import type { Currency } from '@app/domain/currencies/currency';
import type { Order } from '@app/domain/orders/order';
import { type Page, fetchAllRows } from '@app/core/requests/responses';
import type { LoaderService } from '@app/core/notices/loader.service';
import type { RecipientModalService } from './recipient.modal.service';
import type { WalletService } from '@app/domain/wallets/wallet.service';
import { AccountUtils } from './account.utils';

export interface NewRecipientConfig {
  /** Whether an operator is adding the account for the client whose order this is. */
  isAdminTryingToAddUserAccount?: boolean;
  order?: Order;
  /** The reference of the client's own order, if it's waiting for the recipient. */
  waitingOrder?: string;
  isEdit?: boolean;
  currency?: Currency;
  callback?: () => void;
}

/** Loads the bank accounts that money can go to, page by page. Each picker has its own instance. */
export class RecipientActions {
  /** The accounts on the current page. */
  readonly recipientsOutputStream = new BehaviorSubject<Recipient[]>([]);
  readonly recipientParams = {
    listAll: false,
    isSelfAccount: false,
    currencyId: null as number | null,
    searchQuery: '',
    accountId: null as number | string | null,
  };
  /**
   * Counts from 1, which the slice in `request` relies on.
   */
  page = 1;
  pageSize = 5;
  isVirtualAccount = false;
  order?: Order;
  owner: AccountOwner = 'own';
  total?: number;
  readonly loading = signal(false);
  readonly failed = signal(false);
  private running?: Subscription;

  constructor(
    private readonly wallets: WalletService,
    private readonly loader: LoaderService,
    private readonly panels: RecipientModalService,
  ) {}

  setPage(page: number): void {
    this.page = page;
    this.refresh();
  }

  setPageSize(size: number): void {
    // Set before `setPage`, which sends the request right away. Going back to page 1 avoids a page
    // that no longer exists with larger pages.
    this.pageSize = size;
    this.setPage(1);
  }

  setSearchQuery(query: string): void {
    this.recipientParams.searchQuery = query;
    this.setPage(1);
  }

  setEntityType(entity?: string): void {
    this.recipientParams.isSelfAccount = entity === 'account';
  }

  setCurrencyTo(id: number | null): void {
    this.recipientParams.currencyId = id;
  }

  setPreselectedRecipient(accountId: number | string | null): void {
    this.recipientParams.accountId = accountId;
  }

  setVirtualAccountRequest(isVirtualAccount: boolean): void {
    this.isVirtualAccount = isVirtualAccount;
  }

  sendOrderObject(order?: Order): void {
    this.order = order;
  }

  setOwner(owner: AccountOwner): void {
    this.owner = owner;
  }

  transformParameters(): Record<string, unknown> {
    const { isSelfAccount, searchQuery, currencyId, accountId, listAll } = this.recipientParams;
    // The owner's client id comes first. Without one, the client of the order is used, unless the
    // user's own accounts are listed.
    const userId = clientIdOf(this.owner) ?? (isSelfAccount ? undefined : this.order?.userRecord?.id);
    return {
      customPageSize: this.pageSize,
      page: this.page,
      listAll,
      isSelfAccount,
      ...(userId && { userId }),
      ...(searchQuery && { searchQuery }),
      ...(currencyId && { currencyId }),
      ...(accountId && { accountId }),
    };
  }

  /** Reloads the page. Only the latest request counts. If it fails, the current rows stay. */
  refresh(): void {
    // Has to come first: unsubscribing runs the `finalize` of the previous request, which clears
    // the busy state. After `setBusy` and `loading.set(true)`, it would switch off the state of
    // the new request.
    this.running?.unsubscribe();
    this.loader.setBusy();
    this.loading.set(true);
    this.failed.set(false);
    this.running = this.request()
      .pipe(
        finalize(() => {
          // `finalize` runs on success, failure and unsubscribing alike, so each `setBusy` is
          // matched by one `unsetBusy`.
          this.loader.unsetBusy();
          this.loading.set(false);
        }),
      )
      .subscribe({
        next: ({ items, metadata }) => {
          if (!items.length && this.recipientParams.accountId) {
            // The preselected account wasn't found, but there may be others.
            this.setPreselectedRecipient(null);
            // Happens once at most per preselection, since the id is null by now. Returning here
            // keeps the empty page from being published.
            return this.refresh();
          }
          this.total = metadata?.total ?? 0;
          this.recipientsOutputStream.next([...items]);
        },
        error: () => this.failed.set(true),
      });
  }

  /**
   * Swaps a changed account into the current page without a request, so paging and total stay as
   * they are.
   */
  replace(changed: Recipient): void {
    this.recipientsOutputStream.next(replaceById(this.recipientsOutputStream.value, changed));
  }

  /** Loads the first page for another client or currency. The previous accounts can no longer be chosen. */
  restart(): void {
    this.total = 0;
    // Emptied before the request, because `refresh` keeps the current rows if it fails, and these
    // belong to the previous client or currency.
    this.recipientsOutputStream.next([]);
    this.setPage(1);
  }

  /** Opens the panel for an account. The callback runs once the list may have changed. */
  addRecipient(config: NewRecipientConfig): void {
    const { isAdminTryingToAddUserAccount, order, isEdit, currency, callback, waitingOrder } = config;
    // This panel reports whether it changed anything, and the callback runs only if it did. The
    // other panel runs its callback whenever it closes.
    if (isAdminTryingToAddUserAccount && order)
      return this.panels.showAdminAddAccount(`${clientIdOf(this.owner)}`, order.currencyTo, callback);
    this.panels.show({
      owner: this.owner,
      inEditMode: isEdit,
      defaultCurrency: order?.currencyTo ?? currency,
      entityName: this.recipientParams.isSelfAccount ? 'account' : 'recipient',
      order: waitingOrder,
    });
    // Must follow `show`, which replaces `bsModalRef` with the handle of the new panel.
    if (callback) this.panels.bsModalRef?.closed.subscribe(callback);
  }

  private request(): Observable<Page<Recipient>> {
    const query = this.transformParameters();
    if (!this.isVirtualAccount) return this.wallets.getBeneficiaries(query);
    const { currencyId } = this.recipientParams;
    // For page 2 with 5 rows a page, this gives 5 and 10, so the slice takes the sixth to the
    // tenth account.
    const [start, end] = [(this.page - 1) * this.pageSize, this.page * this.pageSize];
    // All rows are needed before slicing, because closed accounts and other currencies are dropped
    // first. Otherwise pages would have gaps and the total would count accounts that aren't
    // listed.
    return from(fetchAllRows((page) => this.wallets.getAllVirtualAccounts({ ...query, ...page }))).pipe(
      map((accounts) =>
        accounts.filter((account) => isAccountOpen(account) && isSameId(account.currencyId, currencyId)),
      ),
      map((accounts) => ({
        items: accounts.slice(start, end).map((account) => AccountUtils.convertVirtualAccountToRealAccount(account)),
        metadata: { total: accounts.length },
      })),
    );
  }
}
