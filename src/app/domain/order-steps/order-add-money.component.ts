import {
  Component,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { amountText, readAmount } from '@app/core/format/amount';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { HeldOrder } from '@app/domain/orders/held.order';
import type { Order } from '@app/domain/orders/order';
import { isSwitchedOff } from '@app/domain/payments/company.switches';
import { type Road, stopOn } from '@app/domain/payments/payment.stops';
import { SetInternalOrder } from '@app/domain/people/admin.action';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { BankAccount, UsageClaim, Wallet } from '@app/domain/wallets/wallet';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { AdminService } from '@app/domain/people/admin.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BankTransferComponent } from './bank-transfer.component';
import { type Funding, orderFunding } from './order.funding';
import { orderRights } from './order.rights';

interface Source {
  id: number | string;
  name: string;
  balance: number;
}

const WALLET = 'wallet';

/** How a client pays an order: by bank transfer, or from what it holds on the platform. */
@Component({
  selector: 'app-order-add-money',
  imports: [
    BankTransferComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
  ],
  host: { class: 'flex flex-col gap-5' },
  templateUrl: './order-add-money.component.html',
})
export class OrderAddMoneyComponent {
  readonly order = input.required<Order>();
  /** An operator pays the order of a client. */
  readonly isAdmin = input(false);
  /** The order settles one side of a trade, and is kept in the store. */
  readonly managedByStore = input(false, { transform: booleanAttribute });
  readonly claimResponse = input<UsageClaim>();
  /** The virtual account to pay from, where the client has started there. */
  readonly sendFrom = input<number | string>();
  readonly tempVirtualAccounts = input<readonly BankAccount[]>([]);
  readonly onProceedCallback = output<HeldOrder>();
  /** Someone else was quicker: the order as it is by now. */
  readonly changed = output<Order | undefined>();

  private readonly wallets = inject(WalletService);
  private readonly admin = inject(AdminService);
  private readonly store = inject(Store);
  private readonly user = this.store.selectSignal(getUserProfileData);
  private readonly funding = orderFunding();
  private readonly rights = orderRights();
  private readonly transfer = viewChild(BankTransferComponent);

  protected readonly busy = this.funding.busy;
  private readonly settings = computed(() => (this.isAdmin() ? this.order().userRecord : this.user())?.companySettings);
  /** Where it goes may have been switched off since the order was placed. */
  protected readonly refusal = computed(() => {
    const { isInternal, deliverToWallet } = this.order();
    const roads: Road[] = [
      ...(isInternal ? ['byTrade' as const] : []),
      ...(deliverToWallet ? [] : ['toAccount' as const]),
    ];
    const settings = this.settings();
    const stops = roads.map((road) => stopOn(road, { settings }));
    return this.rights(this.order(), this.isAdmin()) || stops.find((stop) => !!stop);
  });
  /** With what of it is available. */
  private readonly wallet = signal<Wallet | undefined>(undefined);
  private readonly virtualAccounts = signal<readonly Source[]>([]);
  protected readonly isWalletOutEnabled = computed(() => !isSwitchedOff('fromWallet', this.settings()));
  protected readonly sources = computed((): Source[] => {
    const wallet = this.wallet();
    const own = wallet ? [{ id: WALLET, name: nameOfWallet(wallet), balance: readAmount(wallet.balance) }] : [];
    return [...own, ...this.virtualAccounts()];
  });
  /** Who has started at an account pays from there. */
  protected readonly paymentMode = linkedSignal<'bank_transfer' | 'virtual_account'>(() =>
    this.sendFrom() && this.isWalletOutEnabled() && this.virtualAccounts().length ? 'virtual_account' : 'bank_transfer',
  );
  private readonly picked = signal<Source['id'] | undefined>(undefined);
  /** The client's choice, else the first that holds enough. */
  protected readonly virtualAccountId = computed(() => {
    const able = this.sources().filter(({ balance }) => this.sufficientBalance(balance));
    const wanted = [this.picked(), this.sendFrom(), this.order().preselectPayment].map((id) => `${id ?? ''}`);
    const found = wanted.map((wish) => able.find(({ id }) => `${id}` === wish)).find((source) => !!source);
    return (found ?? able[0])?.id;
  });
  protected readonly hasAccount = computed(() => !!this.transfer()?.account());
  protected readonly amount = computed(() => this.text(readAmount(this.order().amountFrom)));

  constructor() {
    effect(() => {
      this.order();
      untracked(() => void this.loadWallet());
    });
    effect(() => {
      this.tempVirtualAccounts();
      untracked(() => void this.loadVirtualBalance());
    });
    onMoneyMoved(() => void this.loadWallet());
  }

  protected text(amount: number): string {
    return amountText(amount, this.order().currencyFrom.currencyName);
  }

  protected sufficientBalance(balance: number): boolean {
    return balance >= readAmount(this.order().amountFrom);
  }

  protected pick(id: Source['id']): void {
    this.picked.set(id);
  }

  protected async payFromBalance(): Promise<void> {
    const virtualAccountId = this.virtualAccountId();
    if (!virtualAccountId) return;
    await this.onSubmit({
      ...this.transfer()!.told(),
      paymentMode: virtualAccountId === WALLET ? WALLET : 'virtual_account',
      virtualAccountId,
    });
  }

  protected async onSubmit(funding: Funding): Promise<void> {
    if (this.busy() || this.refusal()) return;
    const show = (now?: Order) => {
      this.keep(now);
      this.changed.emit(now);
    };
    this.funding.trackPress(funding);
    const order = await this.funding.record(this.order(), funding, show, this.claimResponse());
    if (!order) return;
    this.keep(order);
    this.onProceedCallback.emit(order);
  }

  private keep(order?: Order): void {
    if (order && this.managedByStore()) this.store.dispatch(SetInternalOrder(order));
  }

  private async loadWallet(): Promise<void> {
    const { currencyFrom, userRecord, id } = this.order();
    const found = this.isAdmin()
      ? this.admin.getUserWalletDetails(`${userRecord!.id}`, currencyFrom.id)
      : this.wallets.getWalletDetails(currencyFrom.id);
    const { wallet } = await firstValueFrom(found).catch(() => ({ wallet: undefined }));
    const available = wallet && (await this.wallets.getWalletBalance(wallet).catch(() => undefined));
    if (id !== this.order().id) return;
    this.wallet.set(wallet && { ...wallet, balance: available?.availableBalance ?? wallet.balance });
  }

  private async loadVirtualBalance(): Promise<void> {
    const { currencyName } = this.order().currencyFrom;
    const read = async (account: BankAccount): Promise<Source[]> => {
      const answer = await this.wallets
        .getBalance(account.accountReference!, 'clearbank', currencyName)
        .catch(() => undefined);
      return answer ? [{ id: account.id!, name: account.name ?? 'Bank account', balance: answer.balance }] : [];
    };
    this.virtualAccounts.set((await Promise.all(this.tempVirtualAccounts().map(read))).flat());
  }
}
