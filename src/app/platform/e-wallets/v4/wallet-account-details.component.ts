import { Component, computed, effect, inject, input, linkedSignal, signal, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { IbanAccountDetailsComponent } from '@app/domain/wallets/iban-account-details.component';
import { SsiBankMessageComponent } from '@app/domain/wallets/ssi-bank-message.component';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { BrioPillsComponent } from '@brio/pills.component';
import { SmartWalletDetailsComponent } from './smart-wallet-details.component';

type Way = 'LOCAL' | 'INTERNATIONAL' | 'SMART_WALLET';
const names: Record<Way, string> = { LOCAL: 'Local', INTERNATIONAL: 'Global', SMART_WALLET: 'Smart wallet' };

/** The accounts that others pay into so that the money lands in a wallet, one for each way. */
@Component({
  selector: 'v-wallet-account-details',
  imports: [BrioPillsComponent, IbanAccountDetailsComponent, SmartWalletDetailsComponent, SsiBankMessageComponent],
  host: { class: 'flex flex-col gap-4' },
  template: `
    @if (ways().length > 1) {
      <br-pills class="-ml-3" label="Ways to pay in" [options]="ways()" [(value)]="accountMode" />
    }
    @let way = accountMode();
    @if (way === 'SMART_WALLET') {
      <v-smart-wallet-details [bankDetail]="smartAccounts()" [primaryRef]="wallet().smartWalletRef" />
      <v-ssi-bank-message />
    } @else if (way) {
      <app-iban-account-details [wallet]="wallet()" [accountMode]="way" />
    }
  `,
})
export class WalletAccountDetailsComponent {
  readonly wallet = input.required<Wallet>();

  private readonly service = inject(WalletService);
  /** The platform's own accounts that take payments for smart wallets, by currency. */
  private readonly known = signal<Record<string, Recipient[]>>({});
  protected readonly smartAccounts = computed(() => this.known()[this.wallet().currencyId] ?? []);
  protected readonly ways = computed(() => {
    const linked = (this.wallet().walletAccounts ?? []).map(({ virtualAccount }) => virtualAccount.accountMode);
    const isSmart = !!this.wallet().smartWalletRef && !linked.includes('LOCAL') && !!this.smartAccounts().length;
    const ways: Way[] = ['LOCAL', 'INTERNATIONAL'];
    return [...ways.filter((way) => linked.includes(way as never)), ...(isSmart ? ['SMART_WALLET' as const] : [])].map(
      (value) => ({ name: names[value], value }),
    );
  });
  /** At first the smart wallet, else the kind of the last linked account. */
  protected readonly accountMode = linkedSignal<Way | undefined>(() => {
    const ways = this.ways().map(({ value }) => value);
    if (ways.includes('SMART_WALLET')) return 'SMART_WALLET';
    const last = this.wallet().walletAccounts?.findLast(({ virtualAccount }) =>
      ways.includes(virtualAccount.accountMode as Way),
    );
    return last?.virtualAccount.accountMode;
  });

  constructor() {
    effect(() => {
      const { currencyId, smartWalletRef } = this.wallet();
      if (smartWalletRef && !untracked(this.known)[currencyId]?.length) void this.load(currencyId);
    });
  }

  private async load(currencyId: number): Promise<void> {
    const answer = await firstValueFrom(this.service.getAdminAccount(currencyId)).catch(() => undefined);
    const accounts = AccountUtils.filterByFundTypeSmartWallet(answer?.accounts);
    this.known.update((known) => ({ ...known, [currencyId]: accounts }));
  }
}
