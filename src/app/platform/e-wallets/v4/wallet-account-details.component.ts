/*
 * Shows the account details with which others can pay into one wallet, with pills to switch
 * between the ways when there is more than one. The wallet input drives everything: its linked
 * accounts and, for a smart wallet, the platform's accounts loaded from WalletService are combined
 * into the list of modes, and the selected mode follows from that list. The template shows the
 * details of that mode, and without a mode it tries the failure, the loading rows and the empty
 * state, in that order. The parent is told when nothing can be shown.
 */
import { Component, computed, effect, inject, input, linkedSignal, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

import { openAccounts } from '@app/domain/wallets/account.status';
import { IbanAccountDetailsComponent } from '@app/domain/wallets/iban-account-details.component';
import { SsiBankMessageComponent } from '@app/domain/wallets/ssi-bank-message.component';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { NoAccLinkedComponent } from '@app/domain/accounts/wallets/no-acc-linked.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { SmartWalletDetailsComponent } from './smart-wallet-details.component';

type AccountMode = 'LOCAL' | 'INTERNATIONAL' | 'SMART_WALLET';
/**
 * These names appear on the pills. The hint above the smart wallet details quotes “Global”, so the
 * two texts have to change together.
 */
const modeNames: Record<AccountMode, string> = {
  LOCAL: 'Local',
  INTERNATIONAL: 'Global',
  SMART_WALLET: 'Smart wallet',
};

/** The accounts through which others can pay into a wallet, one for each way to pay. */
@Component({
  selector: 'v-wallet-account-details',
  imports: [
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    IbanAccountDetailsComponent,
    NoAccLinkedComponent,
    SmartWalletDetailsComponent,
    SsiBankMessageComponent,
  ],
  host: { class: 'flex flex-col gap-4' },
  template: `
    @if (accountModes().length > 1) {
      <br-pills class="-ml-3" label="Ways to pay in" [options]="accountModes()" [(value)]="accountMode" />
    }
    @let mode = accountMode();
    @if (mode === 'SMART_WALLET') {
      @if (accountModes().length > 1) {
        <p class="text-sm text-ink-soft">For payments from abroad, use the account under “Global”.</p>
      }
      <v-smart-wallet-details [bankDetail]="smartAccounts()" [primaryRef]="wallet().smartWalletRef" />
      <v-ssi-bank-message />
    } @else if (mode) {
      <app-iban-account-details [wallet]="wallet()" [accountMode]="mode" />
    } @else if (platformAccounts.error()) {
      <br-state kind="failed" heading="The accounts did not load" (action)="platformAccounts.reload()" />
    } @else if (platformAccounts.isLoading()) {
      <br-skeleton rows="4" />
    } @else {
      <app-no-acc-linked [wallet]="wallet()" />
    }
  `,
})
export class WalletAccountDetailsComponent {
  readonly wallet = input.required<Wallet>();

  /** Emitted if there are no details with which others could pay into this wallet directly. */
  readonly detailsMissing = output();

  private readonly wallets = inject(WalletService);
  /** The platform's own accounts that take payments for smart wallets. */
  protected readonly platformAccounts = rxResource({
    // A resource whose params are undefined stays idle, so a wallet without a smartWalletRef sends
    // no request and never counts as loading.
    params: () => (this.wallet().smartWalletRef ? this.wallet().currencyId : undefined),
    stream: ({ params: currencyId }) =>
      this.wallets
        .getAdminAccount(currencyId)
        .pipe(map(({ accounts }) => AccountUtils.filterByFundTypeSmartWallet(accounts))),
  });
  /**
   * Reading value() of a failed resource can throw, hence the check with hasValue() first. Loading
   * and failure both read as an empty list here.
   */
  protected readonly smartAccounts = computed(() =>
    this.platformAccounts.hasValue() ? this.platformAccounts.value() : [],
  );
  protected readonly accountModes = computed(() => {
    const open = openAccounts(this.wallet());
    const isLocal = open.some(({ virtualAccount }) => virtualAccount.accountMode === 'LOCAL');
    // An open local account takes the place of the smart wallet. Beside the smart wallet there can
    // therefore only be an INTERNATIONAL mode, which the hint about “Global” in the template
    // relies on.
    const isSmart = !!this.wallet().smartWalletRef && !isLocal && !!this.smartAccounts().length;
    // If there's no open way to pay in, the closed accounts are listed, and say that they're closed.
    const shownAccounts = open.length || isSmart ? open : (this.wallet().walletAccounts ?? []);
    const linkedModes = shownAccounts.map(({ virtualAccount }) => virtualAccount.accountMode);
    // This array sets the order of the pills, whatever the order of the accounts. Filtering it
    // also merges duplicates: two LOCAL accounts and one INTERNATIONAL account give Local and
    // Global, once each.
    const modes: AccountMode[] = ['LOCAL', 'INTERNATIONAL'];
    return [
      ...modes.filter((mode) => linkedModes.includes(mode as never)),
      ...(isSmart ? ['SMART_WALLET' as const] : []),
    ].map((value) => ({ name: modeNames[value], value }));
  });
  /** Initially the smart wallet, otherwise the kind of the last linked account. */
  protected readonly accountMode = linkedSignal<AccountMode | undefined>(() => {
    // A mode picked with the pills lasts until the modes or the wallet change, then it is derived
    // again. So the selection can move to the smart wallet when the platform's accounts arrive.
    const modes = this.accountModes().map(({ value }) => value);
    if (modes.includes('SMART_WALLET')) return 'SMART_WALLET';
    // The search runs over closed accounts too, but accepts only modes that have a pill. With an
    // open LOCAL account followed by a closed INTERNATIONAL one, the modes are just LOCAL, and
    // LOCAL is selected.
    const lastAccount = this.wallet().walletAccounts?.findLast(({ virtualAccount }) =>
      modes.includes(virtualAccount.accountMode as AccountMode),
    );
    return lastAccount?.virtualAccount.accountMode;
  });

  constructor() {
    // An empty list means something only once loading has ended without an error. Otherwise a
    // smart wallet without linked accounts would be reported before its platform accounts arrive.
    effect(() => {
      if (!this.accountModes().length && !this.platformAccounts.isLoading() && !this.platformAccounts.error())
        this.detailsMissing.emit();
    });
  }
}
