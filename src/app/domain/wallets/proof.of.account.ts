import { inject } from '@angular/core';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { NewTab } from '@app/core/pages/new.tab';
import { messageOf } from '@app/core/requests/failure';
import { WalletService } from './wallet.service';

const FAILED = 'Some error occurred while downloading proof of accounts. Please try again.';

/** Opens the proof that a wallet's account belongs to the client, or shows why there is none. */
export function proofOfAccount() {
  const wallets = inject(WalletService);
  const tabs = inject(NewTab);
  const { run } = oneAtATime();
  return (walletId: number): Promise<void> =>
    run(() =>
      tabs.openFile(async () => (await wallets.getProofOfAccount(walletId)).response?.link, {
        missing: 'There is no proof of account for this wallet yet.',
        failed: (failure) => messageOf(failure, FAILED),
      }),
    );
}
