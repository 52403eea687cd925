import { type Signal, computed, inject, linkedSignal, resource } from '@angular/core';
import { Store } from '@ngrx/store';
import { type Observable, firstValueFrom } from 'rxjs';

import { amountText, readAmount } from '@app/core/format/amount';
import { type Page, newRows } from '@app/core/requests/responses';
import { ConflictError } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { WalletMovement } from '@app/domain/history/movements/wallet.movement';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { updateEWallet } from '@app/domain/wallets/e-wallet.actions';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';

/** The `mode` of wallet entries that operators make manually. */
export const BY_OPERATOR = 'admin-initiated';

/** Operators' manual entries in a wallet. Detects those of colleagues, as two operators may be handling the same payment. */
export function walletCorrections(selectedWallet: Signal<Wallet>) {
  const history = inject(TransactionHistoryService);
  const store = inject(Store);
  const wallets = inject(WalletService);
  const wallet = linkedSignal(() => selectedWallet());

  /** Reads the manual entries made since the wallet was opened here. */
  const entryReader = computed(() => {
    const { id: walletId, userRecordId: userId } = selectedWallet();
    const movements = newRows<WalletMovement>((from) => (page) => {
      const query = { listAll: false, userId, walletId, dateFrom: from?.getTime(), ...page };
      return history.getTransactionHistory(query, 'e-wallet') as Observable<Page<WalletMovement>>;
    });
    return async () => (await movements()).filter(({ mode }) => mode === BY_OPERATOR);
  });
  const knownEntries = resource({ params: () => entryReader(), loader: ({ params: read }) => read() });

  const reloadWallet = async ({ id }: Wallet): Promise<void> => {
    const { result: ewallet } = await firstValueFrom(wallets.getWalletById(`${id}`));
    wallet.set(ewallet);
    store.dispatch(updateEWallet({ ewallet }));
  };

  return {
    /** The wallet as it was last read. */
    wallet: wallet.asReadonly(),
    reloadWallet: () => reloadWallet(selectedWallet()),
    /** Fails with a message if a colleague has added an entry since the wallet was opened here. Trying again then goes on. */
    async check(): Promise<Seen<Wallet['id']>> {
      const [checkedWallet, read] = [selectedWallet(), entryReader()];
      const previousEntries = knownEntries.hasValue() ? knownEntries.value() : await read();
      return ensureUnchanged<Wallet['id'], { all: WalletMovement[]; added: WalletMovement[] }>(checkedWallet.id, {
        recordLabel: 'wallet',
        shown: { all: previousEntries, added: [] },
        read: async () => {
          const all = await read();
          return { all, added: all.filter(({ id }) => !previousEntries.some((previous) => previous.id === id)) };
        },
        dependsOn: ({ added }) => [added.length],
        show: async (current) => {
          knownEntries.set(current!.all);
          await reloadWallet(checkedWallet).catch(() => undefined);
          const { isCredited, amount, comment } = current!.added[0];
          const change = `${isCredited ? 'credited' : 'debited'} ${amountText(amount, checkedWallet.currency.currencyName)}`;
          const text = `This wallet has changed: a colleague has ${change}, “${comment ?? ''}”. Enter yours only if it’s a different one.`;
          throw new ConflictError('wallet', text);
        },
      });
    },
    /**
     * Finds entries with this amount and reason, to recover from a lost response. Their `wallet` is incomplete, so it's left out
     * and can't replace the full one.
     */
    findEntries: async (amount: number, comment: string): Promise<Omit<WalletMovement, 'wallet'>[]> =>
      (await entryReader()())
        .filter((entry) => entry.comment === comment && readAmount(entry.amount) === amount)
        .map(({ wallet: _, ...entry }) => entry),
  };
}
