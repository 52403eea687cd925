import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { everyRow } from '@app/core/requests/answers';
import { hasDetails } from '@app/domain/wallets/statement.entry';
import { UserAccountsService } from '@app/domain/wallets/user.accounts.service';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { TransactionHistoryService } from './transaction-history.service';

/** Opens the details of what has moved in a wallet, by its reference. Made where services can be injected. */
export function movementDetails() {
  const [history, wallets] = [inject(TransactionHistoryService), inject(WalletService)];
  const [accounts, toaster] = [inject(UserAccountsService), inject(ToasterService)];
  return async (walletId: number | string | null | undefined, reference: string | null | undefined) => {
    const [found, wallet] = await Promise.all([
      everyRow(({ page, customPageSize }) =>
        history.search(`${walletId}`, { searchText: reference, customPageSize, currentPage: page }),
      ),
      // Without its name the details say the rest.
      firstValueFrom(wallets.getWalletById(`${walletId}`)).then(
        ({ result }) => result && nameOfWallet(result),
        () => undefined,
      ),
    ]);
    // Refunds have the reference of their payment too, and come after it.
    const entry = found.findLast(({ groupTransaction }) => groupTransaction === reference);
    if (entry && hasDetails(entry)) accounts.showDetails(entry, undefined, wallet);
    else toaster.info('There is no more to show of this transaction.');
  };
}
