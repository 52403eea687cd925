import { Signal, computed, inject, resource } from '@angular/core';

import type { Amount } from '@app/core/format/amount';
import { onMoneyMoved } from './money.moved';
import type { Wallet } from './wallet';
import { WalletService } from './wallet.service';

/** How much of a wallet can be spent, without the locked part. Until that is known, the whole balance. */
export function availableBalance(wallet: Signal<Pick<Wallet, 'id' | 'balance'> | null | undefined>): Signal<Amount> {
  const wallets = inject(WalletService);
  const balance = resource({
    params: () => wallet() ?? undefined,
    loader: ({ params }) => wallets.getWalletBalance(params),
  });
  onMoneyMoved(() => balance.reload());
  return computed(() => (balance.hasValue() ? balance.value().availableBalance : wallet()?.balance));
}
