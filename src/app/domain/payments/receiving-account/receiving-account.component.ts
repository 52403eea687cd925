import { Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { Currency } from '@app/domain/currencies/currency';
import type { Recipient } from '@app/domain/wallets/recipient';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { AccountUtils, CollectionAccount } from '@app/domain/recipients/account.utils';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { type Amount, amountText } from '@app/core/format/amount';
import { messageOf } from '@app/core/requests/failure';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

type ReceivingAccount = Recipient & CollectionAccount;

const accountFilters = {
  wallets: AccountUtils.filterByFundTypeWallet,
  exchange: AccountUtils.filterByFundTypeExchange,
};
const originOptions = [
  { name: 'From a bank in the same country', value: 'local' },
  { name: 'From abroad', value: 'international' },
];

/** Finds the platform's account for a bank transfer. The content is shown once there is one, and can read it from `account`. */
@Component({
  selector: 'v-receiving-account',
  imports: [BrioPillsComponent, BrioSelectComponent, BrioSkeletonComponent, BrioStateComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <br-pills
      class="-ml-3"
      [label]="'Where ' + (isOperator ? 'the client sends' : 'you send') + ' from'"
      [options]="originOptions"
      [(value)]="incoming_capability"
    />
    @if (failure(); as text) {
      <br-state kind="failed" heading="Our account did not load" [text]="text" (action)="loadLumraAccounts()" />
    } @else if (isLoading()) {
      <br-skeleton rows="4" />
    } @else if (account()) {
      @if (suitableAccounts().length > 1) {
        <br-select
          label="Our bank"
          [options]="banks()"
          [value]="account()?.id"
          (valueChange)="selectedId.set($event)"
        />
      }
      <p class="text-ink-soft">
        {{ isOperator ? 'The client transfers' : 'Transfer' }} <b class="text-ink">{{ transferAmount() }}</b> from
        {{ isOperator ? 'their' : 'your' }} bank to this account, with the reference
        <b class="whitespace-nowrap text-ink">{{ reference() }}</b>.
        {{ isOperator ? 'Record here what was sent.' : 'Then tell us here that you have sent it.' }}
      </p>
      <ng-content />
    } @else {
      <br-state
        heading="No account for this payment"
        text="We can’t take this amount this way. Choose the other way, or contact our support team."
      />
    }
  `,
})
export class ReceivingAccountComponent {
  readonly fundType = input.required<keyof typeof accountFilters>();
  /** The currency, amount and reference of what the client has ordered or requested. The transfer has to show the reference. */
  readonly currency = input.required<Currency | undefined>();
  readonly amount = input.required<Amount>();
  readonly reference = input.required<string | undefined>();

  private readonly wallets = inject(WalletService);
  /** Operators record what a client has paid. */
  protected readonly isOperator = inject(AuthenticatorService).isAdmin();

  protected readonly transferAmount = computed(() => amountText(this.amount(), this.currency()?.currencyName));
  readonly incoming_capability = signal('local');
  protected readonly originOptions = originOptions;
  protected readonly failure = signal('');
  protected readonly accounts = signal<ReceivingAccount[] | undefined>(undefined);
  readonly isLoading = computed(() => !this.accounts() && !this.failure());
  protected readonly suitableAccounts = computed(() => {
    const accounts = this.accounts();
    // A host may read `account` before the amount is set.
    if (!accounts) return [];
    const accountsForAmount = AccountUtils.filterByAmount(accounts, this.amount());
    // The back end has several names for accounts that take money from abroad.
    const isLocal = this.incoming_capability() === 'local';
    return accountsForAmount.filter(
      ({ incoming_capability: capability }) =>
        capability === 'all' || (!!capability && (capability === 'local') === isLocal),
    );
  });
  protected readonly banks = computed(() =>
    this.suitableAccounts().map(({ id, bankName }) => ({ name: bankName ?? '', value: id })),
  );
  /** The account that the user has chosen, which counts whenever it's offered. */
  protected readonly selectedId = signal<ReceivingAccount['id'] | undefined>(undefined);
  /** `undefined` if no account takes payments from the selected origin. There is then no transfer to record either. */
  readonly account = computed(
    () => this.suitableAccounts().find(({ id }) => id === this.selectedId()) ?? this.suitableAccounts().at(0),
  );

  constructor() {
    effect(() => {
      if (this.currency()?.id) untracked(() => void this.loadLumraAccounts());
    });
  }

  protected async loadLumraAccounts(): Promise<void> {
    this.failure.set('');
    try {
      const { accounts } = await firstValueFrom(this.wallets.getAdminAccount(this.currency()!.id));
      this.accounts.set(accountFilters[this.fundType()](accounts as ReceivingAccount[]));
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }
}
