import { Signal, computed, inject, resource } from '@angular/core';

import type { Amount } from '@app/core/format/amount';
import { onMoneyMoved } from './money.moved';
import type { Wallet } from './wallet';
import { WalletService } from './wallet.service';

/** What of a wallet can be paid with: not what its open trades and bids hold back. Until that is known, all it holds. */
export function availableBalance(wallet: Signal<Pick<Wallet, 'id' | 'balance'> | null | undefined>): Signal<Amount> {
  const wallets = inject(WalletService);
  const free = resource({
    params: () => wallet() ?? undefined,
    loader: ({ params }) => wallets.getWalletBalance(params),
  });
  onMoneyMoved(() => free.reload());
  return computed(() => (free.hasValue() ? free.value().availableBalance : wallet()?.balance));
}
