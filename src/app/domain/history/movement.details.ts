import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { readAmount } from '@app/core/format/amount';
import { readDate } from '@app/core/format/read.date';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { fetchAllRows } from '@app/core/requests/responses';
import { type StatementEntry, hasDetails } from '@app/domain/wallets/statement.entry';
import { UserAccountsService } from '@app/domain/wallets/user.accounts.service';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { directionOf } from './movements/movement.rules';
import type { WalletMovement } from './movements/wallet.movement';
import { TransactionHistoryService } from './transaction-history.service';

/**
 * Returns a function that finds a wallet movement by its reference and opens its details: those of the clicked `row` or, without
 * one, of the payment itself. Needs an injection context.
 */
export function movementDetails() {
  const [history, wallets] = [inject(TransactionHistoryService), inject(WalletService)];
  const [accounts, toaster] = [inject(UserAccountsService), inject(ToasterService)];
  const hasLeftPage = watchPageLeave();
  return async (
    walletId: number | string | null | undefined,
    reference: string | null | undefined,
    row?: WalletMovement,
  ) => {
    const [matches, walletName] = await Promise.all([
      fetchAllRows(({ page, customPageSize }) =>
        history.search(`${walletId}`, { searchText: reference, customPageSize, currentPage: page }),
      ),
      // The details can be shown without the wallet's name.
      firstValueFrom(wallets.getWalletById(`${walletId}`)).then(
        ({ result }) => result && nameOfWallet(result),
        () => undefined,
      ),
    ]);
    if (hasLeftPage()) return;
    // Refunds have their payment's reference too. The newest entry comes first, so the payment is the last one.
    const entries = matches.filter(({ groupTransaction }) => groupTransaction === reference);
    const entry = row ? entryOf(row, entries) : entries.at(-1);
    if (entry && hasDetails(entry)) accounts.showDetails(entry, undefined, walletName);
    else toaster.info('There are no more details for this transaction.');
  };
}

/** The two lists may use different IDs, so this finds the entry in the same direction that's closest in amount, then in time. */
function entryOf(row: WalletMovement, entries: StatementEntry[]): StatementEntry | undefined {
  const direction = directionOf(row);
  const amountDifference = ({ amount }: StatementEntry) =>
    Math.abs(Math.abs(readAmount(amount)) - readAmount(row.amount));
  const timeDifference = ({ createdAt }: StatementEntry) => Math.abs(+readDate(createdAt) - +readDate(row.createdAt));
  return entries
    .filter(({ type }) => !direction || direction === (type === 1 ? 'in' : 'out'))
    .sort((a, b) => amountDifference(a) - amountDifference(b) || timeDifference(a) - timeDifference(b))[0];
}
