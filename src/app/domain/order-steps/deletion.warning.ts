import { type Signal, computed, inject, resource } from '@angular/core';

import { type Order, recipientIdOf } from '@app/domain/orders/order';
import { isStored } from '@app/domain/recipients/recipient.changes';
import type { Recipient } from '@app/domain/wallets/recipient';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { type Progress, recipientDeleted } from './transfer.progress';

/** The account that an order is paid out to, if it can be deleted; `undefined` for a wallet or a virtual account. */
export function deletableRecipientOf(
  order: Partial<Pick<Order, 'deliverToWallet' | 'depositAccount' | 'depositAccountId'>>,
): Recipient['id'] | undefined {
  const isOwnAccount = order.deliverToWallet || (order.depositAccount && !isStored(order.depositAccount));
  return isOwnAccount ? undefined : recipientIdOf(order);
}

/** The progress of a client's money, or a warning if its recipient was deleted in the meantime. */
export function withDeletionWarning<T extends Progress | undefined>(
  progress: () => T,
  recipient: () => Recipient['id'] | undefined,
): Signal<T | Progress> {
  const wallets = inject(WalletService);
  const storedRecipient = resource({
    params: () => (progress()?.mark === 'progress' ? recipient() : undefined),
    loader: async ({ params }) => (await wallets.getAccount(params, 'own')) ?? null,
  });
  return computed(() => (storedRecipient.hasValue() && !storedRecipient.value() ? recipientDeleted : progress()));
}
