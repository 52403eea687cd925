import {
  Component,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  resource,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { amountText, readAmount } from '@app/core/format/amount';
import { accountNumberText } from '@app/core/format/bank.text';
import { isSame } from '@app/core/helpers/changes';
import { isSameId } from '@app/core/lists/by.id';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { fetchAllRows } from '@app/core/requests/responses';
import { ConflictError } from '@app/core/requests/failure';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { OrderWithApproval } from '@app/domain/orders/approval.lookup';
import { type Order, recipientAccountOf } from '@app/domain/orders/order';
import { isSwitchedOff } from '@app/domain/payments/company.switches';
import { paymentObstacle } from '@app/domain/payments/payment.stops';
import { SetInternalOrder } from '@app/domain/people/admin.action';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { DELETED } from '@app/domain/recipients/recipient.changes';
import { RecipientCheck } from '@app/domain/recipients/recipient.check';
import { isAccountOpen } from '@app/domain/wallets/account.status';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { type AccountOwner, ofClient } from '@app/domain/wallets/recipient';
import type { BankAccount, UsageClaim, Wallet } from '@app/domain/wallets/wallet';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { AdminService } from '@app/domain/people/admin.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BankTransferComponent } from './bank-transfer.component';
import { deletableRecipientOf } from './deletion.warning';
import { OrderAddRecipientComponent, type ProceededOrder } from './order-add-recipient.component';
import { type Funding, orderFunding } from './order.funding';
import { orderPermissionCheck } from './order.permission.check';

interface Source {
  id: number | string;
  name: string;
  balance: number;
}

const WALLET = 'wallet';

/** How a client pays for an order: by bank transfer, or from a balance on the platform. */
@Component({
  selector: 'app-order-add-money',
  imports: [
    BankTransferComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    OrderAddRecipientComponent,
  ],
  host: { class: 'flex flex-col gap-5' },
  templateUrl: './order-add-money.component.html',
})
export class OrderAddMoneyComponent {
  readonly order = input.required<Order>();
  /** Whether an operator is paying the order of a client. */
  readonly isAdmin = input(false);
  /** Whether the order settles one side of a trade, and is kept in the store. */
  readonly managedByStore = input(false, { transform: booleanAttribute });
  readonly claimResponse = input<UsageClaim>();
  /** The virtual account to pay from, if the client started there. */
  readonly sendFrom = input<number | string>();
  /** Whether this is in the send panel of the new interface, which checks permissions itself and tracks results, not clicks. */
  readonly inSendPanel = input(false, { transform: booleanAttribute });
  readonly onProceedCallback = output<OrderWithApproval>();
  /** Emits the current order if someone else was quicker, or after it got another recipient or was cancelled here. */
  readonly changed = output<Order | undefined>();

  private readonly recipientCheck = inject(RecipientCheck);
  private readonly wallets = inject(WalletService);
  private readonly admin = inject(AdminService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly store = inject(Store);
  private readonly user = this.store.selectSignal(getUserProfileData);
  private readonly hasLeftPage = watchPageLeave();
  private readonly funding = orderFunding();
  private readonly permissionProblem = orderPermissionCheck();
  private readonly transfer = viewChild(BankTransferComponent);
  private readonly newRecipient = viewChild(OrderAddRecipientComponent);

  readonly busy = computed(() => this.funding.busy() || !!this.newRecipient()?.busy());
  private readonly settings = computed(() => (this.isAdmin() ? this.order().userRecord : this.user())?.companySettings);
  /** Payments to this destination may have been switched off since the order was placed. */
  protected readonly obstacle = computed(() => {
    const { deliverToWallet } = this.order();
    const problem = this.inSendPanel() ? '' : this.permissionProblem(this.order(), this.isAdmin());
    if (problem || deliverToWallet) return problem;
    const payee = recipientAccountOf(this.order());
    return paymentObstacle('toAccount', { settings: this.settings(), payee, isForOperator: this.isAdmin() });
  });
  /** The account that the order goes to; `undefined` for a wallet or a virtual account. */
  private readonly recipientAccount = computed(
    () => {
      const id = deletableRecipientOf(this.order());
      const owner: AccountOwner = this.isAdmin() ? ofClient(this.order()) : 'own';
      return id ? { id, owner } : undefined;
    },
    { equal: isSame },
  );
  /** The account as it's stored now; `null` if it was deleted. */
  private readonly storedRecipient = resource({
    params: () => this.recipientAccount(),
    loader: async ({ params: { id, owner } }) => (await this.wallets.getAccount(id, owner)) ?? null,
  });
  protected readonly recipient = computed(() => {
    const account = this.storedRecipient.hasValue() ? this.storedRecipient.value() : null;
    return account && { name: AccountUtils.getTitle(account), number: accountNumberText(account.accountNumber) };
  });
  /** Whether the recipient was deleted, so that another one has to be chosen before anyone pays. */
  protected readonly isRecipientDeleted = computed(
    () => this.storedRecipient.hasValue() && !this.storedRecipient.value(),
  );
  /** With the available balance, if known. */
  private readonly wallet = signal<Wallet | undefined>(undefined);
  /**
   * An order can be paid long after it was placed, and may not say which account it was started from, so all accounts in its
   * currency are offered. For trades and for operators, only the wallet is.
   */
  private readonly virtualAccounts = resource({
    params: () => (this.isAdmin() || this.order().isInternal ? undefined : this.order().currencyFrom.currencyName),
    loader: ({ params: code }) => this.readVirtualAccounts(code),
  });
  protected readonly isWalletOutEnabled = computed(
    () => !isSwitchedOff(this.order().isInternal ? 'byAgreedTrade' : 'fromWallet', this.settings()),
  );
  protected readonly sources = computed((): Source[] => {
    const wallet = this.wallet();
    const accounts = this.virtualAccounts.hasValue() ? this.virtualAccounts.value() : [];
    const isStartingAccount = ({ id }: Source) => isSameId(id, this.sendFrom());
    // A wallet and its accounts share the same money, so it's offered only once.
    const belongsToWallet = ({ id }: Source) =>
      !!wallet?.walletAccounts?.some(({ virtualAccount }) => isSameId(virtualAccount.id, id));
    const offeredAccounts = accounts.filter((account) => isStartingAccount(account) || !belongsToWallet(account));
    if (!wallet || offeredAccounts.some(belongsToWallet)) return offeredAccounts;
    return [{ id: WALLET, name: nameOfWallet(wallet), balance: readAmount(wallet.balance) }, ...offeredAccounts];
  });
  private readonly startingAccount = computed(() => this.sources().find(({ id }) => isSameId(id, this.sendFrom())));
  private readonly startsFromAccount = computed(() => !!this.startingAccount() && this.isWalletOutEnabled());
  /** Clients who started from an account pay from there by default. */
  protected readonly paymentMode = linkedSignal<'bank_transfer' | 'virtual_account'>(() =>
    this.startsFromAccount() ? 'virtual_account' : 'bank_transfer',
  );
  private readonly selectedSource = signal<Source | undefined>(undefined);
  /** The plan usage that was reserved for a newly chosen recipient. */
  private readonly newClaim = signal<UsageClaim | undefined>(undefined);
  /** The client's choice if it has enough money, otherwise the first source that does. */
  protected readonly virtualAccountId = computed(() => {
    const sufficientSources = this.sources().filter(({ balance }) => this.sufficientBalance(balance));
    const preferredIds = [this.selectedSource()?.id, this.sendFrom(), this.order().preselectPayment].map(
      (id) => `${id ?? ''}`,
    );
    const preferred = preferredIds
      .map((preferredId) => sufficientSources.find(({ id }) => `${id}` === preferredId))
      .find((source) => !!source);
    return (preferred ?? sufficientSources[0])?.id;
  });
  /** Tells the client if another source will pay than they have selected or would expect. */
  protected readonly replacementNotice = computed(() => {
    const [sources, selected] = [this.sources(), this.selectedSource()];
    const payingSource = sources.find(({ id }) => id === this.virtualAccountId());
    const defaultSource = this.startingAccount() ?? sources.find(({ id }) => id === WALLET);
    const expectedSource = selected ? sources.find(({ id }) => id === selected.id) : defaultSource;
    if (!payingSource || (expectedSource ? this.sufficientBalance(expectedSource.balance) : !selected)) return '';
    const reason = expectedSource
      ? `${expectedSource.name} has ${this.formatAmount(expectedSource.balance)} available`
      : `${selected!.name} can’t be used now`;
    return `${reason}, so ${payingSource.name} is selected instead.`;
  });
  protected readonly hasReceivingAccount = computed(() => !!this.transfer()?.account());
  protected readonly amount = computed(() => this.formatAmount(readAmount(this.order().amountFrom)));

  constructor() {
    effect(() => {
      this.order();
      untracked(() => void this.loadWallet());
    });
    onMoneyMoved(() => {
      void this.loadWallet();
      this.virtualAccounts.reload();
    });
  }

  protected formatAmount(amount: number): string {
    return amountText(amount, this.order().currencyFrom.currencyName);
  }

  protected sufficientBalance(balance: number): boolean {
    return balance >= readAmount(this.order().amountFrom);
  }

  protected selectSource(id: Source['id']): void {
    this.selectedSource.set(this.sources().find((source) => source.id === id));
  }

  protected async payFromBalance(): Promise<void> {
    const virtualAccountId = this.virtualAccountId();
    if (!virtualAccountId) return;
    await this.onSubmit({
      ...this.transfer()!.transferDetails(),
      paymentMode: virtualAccountId === WALLET ? WALLET : 'virtual_account',
      virtualAccountId,
    });
  }

  protected async onSubmit(funding: Funding): Promise<void> {
    if (this.busy() || this.obstacle()) return;
    const show = (current?: Order) => {
      this.updateStore(current);
      if (!this.hasLeftPage()) this.changed.emit(current);
    };
    const { reference, userRecord } = this.order();
    const code =
      funding.paymentMode === 'bank_transfer'
        ? null
        : await this.confirmation.codeFor({
            text: 'pay this order',
            summary: `${this.amount()} from the balance of ${userRecord?.company?.companyName ?? 'the client'}, order ${reference}`,
            confirmLabel: `Pay ${this.amount()}`,
          });
    if (code === undefined) return;
    if (!this.inSendPanel()) this.funding.trackClick(funding);
    // A bank transfer has already left, whatever has happened to the recipient's account.
    const recheckRecipient = funding.paymentMode === 'bank_transfer' ? undefined : () => this.recheckRecipient();
    const claim = this.newClaim() ?? this.claimResponse();
    const order = await this.funding.payOrReport(this.order(), funding, show, claim, code, recheckRecipient);
    if (!order) return;
    this.updateStore(order);
    if (!this.hasLeftPage()) this.onProceedCallback.emit(order);
  }

  /** Continues after another recipient was chosen, or the order was cancelled instead. */
  protected continueOrder({ claimResponse, ...stored }: ProceededOrder): void {
    this.newClaim.set(claimResponse);
    const order = { ...this.order(), depositAccount: undefined, depositAccountId: undefined, ...stored };
    this.updateStore(order);
    if (!this.hasLeftPage()) this.changed.emit(order);
  }

  private async recheckRecipient(): Promise<void> {
    const account = this.recipientAccount();
    if (!account) return;
    const { id, owner } = account;
    const shown = this.storedRecipient.hasValue()
      ? this.storedRecipient.value()
      : await this.wallets.getAccount(id, owner);
    const show = (current: object | undefined) => {
      if (isSame(account, this.recipientAccount())) this.storedRecipient.set((current as typeof shown) ?? null);
    };
    if (shown) return void (await this.recipientCheck.ensurePayableAsShown(shown, owner, show));
    show(undefined);
    throw new ConflictError('recipient', DELETED);
  }

  private updateStore(order?: Order): void {
    if (order && this.managedByStore()) this.store.dispatch(SetInternalOrder(order));
  }

  private async loadWallet(): Promise<void> {
    const { currencyFrom, userRecord, id } = this.order();
    const walletDetails = this.isAdmin()
      ? this.admin.getUserWalletDetails(`${userRecord!.id}`, currencyFrom.id)
      : this.wallets.getWalletDetails(currencyFrom.id);
    const { wallet } = await firstValueFrom(walletDetails).catch(() => ({ wallet: undefined }));
    const balance = wallet && (await this.wallets.getWalletBalance(wallet).catch(() => undefined));
    if (id !== this.order().id) return;
    this.wallet.set(wallet && { ...wallet, balance: balance?.availableBalance ?? wallet.balance });
  }

  private async readVirtualAccounts(code: string): Promise<Source[]> {
    const accounts = await fetchAllRows((page) => this.wallets.getAllVirtualAccounts(page));
    const openAccounts = accounts.filter((account) => isAccountOpen(account) && account.currency.currencyName === code);
    const readSource = async ({ id, name, accountReference }: BankAccount): Promise<Source[]> => {
      const response = await this.wallets.getBalance(accountReference, 'clearbank', code).catch(() => undefined);
      return response ? [{ id, name: name ?? 'Bank account', balance: response.balance }] : [];
    };
    return (await Promise.all(openAccounts.map(readSource))).flat();
  }
}
