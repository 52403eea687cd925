/*
 * Shows a searchable, paged list of accounts to pay into and reports the one the user picks. The
 * inputs are folded into one computed filter; an effect copies it into RecipientActions and
 * restarts the list, and the rows come back to the template through the accounts signal. Searching
 * and paging go through the same RecipientActions object and are also reported to the host. The
 * picked account is kept apart from the list, so it survives a change of page, and an
 * UpdateRecipient action replaces both copies.
 */
import { Component, booleanAttribute, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { type AccountOwner, type Recipient, ofClient } from '@app/domain/wallets/recipient';
import { UpdateRecipient } from '@app/domain/wallets/recipients.action';
import type { Currency } from '@app/domain/currencies/currency';
import type { Order } from '@app/domain/orders/order';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import { LoaderService } from '@app/core/notices/loader.service';
import { RecipientModalService } from './recipient.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { onSearch } from '@app/core/lists/on.search';
import { isSameQuery } from '@app/core/lists/paged.list';
import { isSameId } from '@app/core/lists/by.id';
import { RecipientActions } from './recipient.actions';
import { BLOCKED } from './recipient.changes';
import { RecipientListComponent } from './recipient-list.component';
import { BrioNeededComponent } from '@brio/needed.component';

/** Lets the user choose where money goes: to a recipient, an own account or a virtual account of the client. */
@Component({
  selector: 'app-recipients',
  imports: [
    BrioNeededComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    RecipientListComponent,
  ],
  host: { class: 'flex flex-col gap-4' },
  templateUrl: './recipients.component.html',
})
export class RecipientsComponent {
  /** The id of the chosen account. */
  readonly activeAccount = input<Recipient['id'] | null>();
  /** "account" for the client's own accounts, else recipients. */
  readonly entityType = input<'account' | 'recipient'>('recipient');
  readonly showCountry = input(true, { transform: booleanAttribute });
  /** Whether an operator is working on a client's order. */
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /**
   * Fills in what the other inputs leave open: the currency, the client's id and the preselected
   * account. For an operator it also determines the owner and the company settings.
   */
  readonly order = input<Order>();
  /**
   * Takes precedence over the order's currencyTo. With neither, the filter's currencyId is null.
   */
  readonly currency = input<Currency>();
  /** The reference of the order that's waiting for a recipient. */
  readonly waitingOrder = input<string>();
  /**
   * Also lifts the blockBeneficiary obstacle, as paymentObstacle stays empty for virtual accounts.
   */
  readonly isVirtualAccount = input(false, { transform: booleanAttribute });
  readonly onAccountSelectedCallback = output<Recipient>();
  /** The account being edited: its details may change, and it may need approval again. */
  readonly edited = output<Recipient>();
  /** What the user does with the list, for the host's analytics. */
  readonly used = output<'PAGE_CHANGE' | 'PAGE_SIZE_CHANGE' | 'REFRESH_BENEFICIARY' | 'ADD_BENEFICIARY'>();

  private readonly panels = inject(RecipientModalService);
  private readonly permissions = inject(AppDataService);
  protected readonly actions = new RecipientActions(inject(WalletService), inject(LoaderService), this.panels);
  /**
   * The stream has to emit as soon as it's subscribed to, or requireSync makes toSignal throw. In
   * return, accounts() is never undefined, and unlisted can call some() on it directly.
   */
  protected readonly accounts = toSignal(this.actions.recipientsOutputStream, { requireSync: true });

  /**
   * Set by choose() alone and kept up to date by UpdateRecipient. An activeAccount that the host
   * sets without a choice made here therefore gives no unlisted account.
   */
  private readonly selected = signal<Recipient | undefined>(undefined);
  /** The chosen account, if it isn't on the current page. It stays visible, as it's the one that will be paid. */
  protected readonly unlisted = computed(() => {
    const selected = this.selected();
    const isListed = this.accounts().some(({ id }) => isSameId(id, selected?.id));
    // If account 7 is chosen on page 1 and the user moves to page 2, 7 is no longer listed but
    // still active, so it's returned. Once the host makes 9 the active account, the result is
    // undefined, even though 7 is still in selected.
    return selected && isSameId(selected.id, this.activeAccount()) && !isListed ? selected : undefined;
  });

  protected readonly searchQuery = signal('');
  protected readonly accountLabel = computed(() => (this.entityType() === 'account' ? 'account' : 'recipient'));
  protected readonly pageSizes = [5, 10, 25].map((value) => ({ value }));

  private readonly user = inject(Store).selectSignal(getUserProfileData);
  /** The settings of the company that pays. */
  protected readonly settings = computed(
    () => (this.isAdmin() ? this.order()?.userRecord : this.user())?.companySettings,
  );
  /** A warning that no recipient can be paid, not even a new one. */
  protected readonly paymentObstacle = computed(() =>
    this.entityType() === 'recipient' && !this.isVirtualAccount() && this.settings()?.blockBeneficiary ? BLOCKED : '',
  );

  /**
   * With isAdmin set, the host must also supply an order before this is read, which the filter
   * does when the effect first runs. The assertion checks nothing at run time.
   */
  protected readonly owner = computed((): AccountOwner => (this.isAdmin() ? ofClient(this.order()!) : 'own'));

  /** Only accounts in this currency are listed. */
  protected readonly currencyCode = computed(() => (this.currency() ?? this.order()?.currencyTo)?.currencyName);
  /** Whose accounts are listed, and in which currency. */
  private readonly filter = computed(
    () => ({
      entityType: this.entityType(),
      isVirtualAccount: this.isVirtualAccount(),
      owner: this.owner(),
      userId: this.order()?.userRecord?.id,
      currencyId: this.currency()?.id ?? this.order()?.currencyTo.id ?? null,
      accountId: this.order()?.preselectPayment ?? null,
    }),
    { equal: isSameQuery },
  );

  constructor() {
    onSearch(this.searchQuery, () => this.search());
    // takeUntilDestroyed() without an argument needs an injection context, so this subscription
    // has to stay in the constructor.
    inject(Actions)
      .pipe(ofType(UpdateRecipient), takeUntilDestroyed())
      .subscribe(({ recipient }) => {
        this.actions.replace(recipient);
        // The chosen account may be on another page, where replacing the list's rows wouldn't
        // reach it. Without this, the unlisted account would keep its old details.
        this.selected.update((selected) => (isSameId(selected?.id, recipient.id) ? recipient : selected));
      });
    // Depends on filter() alone: order and owner are read untracked, so a new order object that
    // leaves the filter equal doesn't restart the list. The setters come before restart(), which
    // should start from the new values.
    effect(() => {
      const { entityType, isVirtualAccount, currencyId, accountId } = this.filter();
      this.actions.sendOrderObject(untracked(this.order));
      this.actions.setOwner(untracked(this.owner));
      this.actions.setEntityType(entityType);
      this.actions.setCurrencyTo(currencyId);
      this.actions.setPreselectedRecipient(accountId);
      this.actions.setVirtualAccountRequest(isVirtualAccount);
      untracked(() => this.actions.restart());
    });
  }

  protected choose(account: Recipient): void {
    // Set before the host hears of it, so that unlisted can already match when the host answers
    // with a new activeAccount.
    this.selected.set(account);
    this.onAccountSelectedCallback.emit(account);
  }

  /** Ignores one or two characters, which are too few to search for. */
  search(): void {
    const text = this.searchQuery().trim();
    const isNew = text !== this.actions.recipientParams.searchQuery;
    // An empty text passes, which is how clearing the field brings back the full list. After
    // "abc", deleting one letter leaves "ab", which stops here, so the results for "abc" stay.
    if (!isNew || (text && text.length < 3)) return;
    this.actions.setSearchQuery(text);
    this.used.emit('REFRESH_BENEFICIARY');
  }

  protected setPage(page: number): void {
    this.actions.setPage(page);
    this.used.emit('PAGE_CHANGE');
  }

  protected setPageSize(size: number): void {
    this.actions.setPageSize(size);
    this.used.emit('PAGE_SIZE_CHANGE');
  }

  protected clearSearch(): void {
    this.searchQuery.set('');
    this.search();
  }

  addRecipient(): void {
    this.used.emit('ADD_BENEFICIARY');
    this.actions.addRecipient({
      isAdminTryingToAddUserAccount: this.isAdmin(),
      order: this.order(),
      isEdit: false,
      currency: this.currency(),
      waitingOrder: this.waitingOrder() ?? this.order()?.reference,
      // Goes through refresh(), not restart(), which is kept for a changed filter.
      callback: () => this.actions.refresh(),
    });
  }

  showEditModal(account: Recipient): void {
    // Emitted as the panel opens, whether or not the user goes on to save anything.
    this.edited.emit(account);
    this.panels.show({
      inEditMode: true,
      owner: this.owner(),
      account,
      entityName: this.entityType(),
      hideMyAccountSetting: true,
    });
    // Has to follow show(), to get the reference to the panel just opened. The closing result
    // isn't looked at, so cancelling refreshes the list too.
    this.panels.bsModalRef?.closed.subscribe(() => this.actions.refresh());
  }

  /**
   * An obstacle overrules the permission. For entityType "account" there's no obstacle, so the
   * permission alone decides.
   */
  allowPermission(): boolean {
    return !this.paymentObstacle() && this.permissions.checkIfPermissionExist(CorePermission.addBeneficiaryAccount);
  }

  /**
   * Ignores paymentObstacle, unlike allowPermission(): existing recipients stay editable while
   * payments to them are blocked.
   */
  protected allowEdit(): boolean {
    return this.permissions.checkIfPermissionExist(CorePermission.updateBeneficiaryAccount);
  }
}
