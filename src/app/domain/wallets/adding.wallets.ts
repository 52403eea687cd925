/*
 * Loads all pages of a user's wallets and hands them to the `open` callback, which shows the
 * panel. `addingWallets` must be called in an injection context; the returned `addFor` can be
 * called later, such as on a click, with `busy` showing that it's at work.
 */
import { inject } from '@angular/core';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import type { Wallet } from './wallet';
import { WalletService } from './wallet.service';

/** Opens the panel for a new wallet. It gets all of the owner's wallets, so that their currencies aren't offered again. */
export function addingWallets(open: (existingWallets: Wallet[], userRecordId: number) => void) {
  const wallets = inject(WalletService);
  const toaster = inject(ToasterService);
  const reading = oneAtATime();
  const hasLeftPage = watchPageLeave();
  return {
    busy: reading.busy,
    addFor: (userRecordId: number): Promise<void> =>
      reading.run(async () => {
        const query = { userRecordId, walletAccountMode: 'ALL', searchQuery: '' };
        try {
          const existingWallets = await fetchAllRows((page) => wallets.getAllWallets({ ...query, ...page }));
          // Checked only after the last page has loaded, as the user may leave during any of the
          // requests.
          if (!hasLeftPage()) open(existingWallets, userRecordId);
        } catch (failure) {
          // The promise resolves even then, so callers need no error handling but can't tell that
          // it failed.
          toaster.error(messageOf(failure));
        }
      }),
  };
}
