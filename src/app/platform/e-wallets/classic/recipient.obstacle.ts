/*
 * Turns the send-money flow's recipient options into a signal that holds the obstacle for one kind
 * of recipient and follows the user's profile and the wallet.
 */
import { Signal, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import { type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { recipientOptions } from '@app/platform/send-money/select-recipient/recipient.options';

/** Why this user can't pay from a wallet to a bank account or another business; `undefined` if they can. */
export function recipientObstacle(kind: 'account' | 'business', wallet: Signal<Wallet>): Signal<string | undefined> {
  // Both `inject` calls need an injection context, so call this function from a field initialiser
  // or a constructor.
  const user = inject(Store).selectSignal(getUserProfileData);
  const permissions = inject(AppDataService);
  return computed(() => {
    const context = {
      settings: user()?.companySettings,
      isFromFxBalance: wallet().type === WalletType.FX_BALANCE,
      hasPermission: (names: readonly string[]) => permissions.checkIfPermissionExist(names),
    };
    // A kind that's missing from the options also gives `undefined`, just like a kind without an
    // obstacle.
    return recipientOptions(false, context).find((option) => option.kind === kind)?.obstacle;
  });
}
