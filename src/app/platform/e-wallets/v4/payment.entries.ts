import { Signal, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { AppDataService } from '@app/core/permissions/app-data.service';
import type { WorkflowName } from '@app/domain/wallets/send.workflow';
import { getUserProfileData } from '@app/core/session/session.selector';
import { mayPay } from '@app/platform/send-money/send.types';
import type { BrioMenuEntry } from '@brio/menu.component';

/**
 * Where money can go from a wallet, for this user and company. `open` starts the steps of the chosen way; with `payFromAny`
 * the user may also choose the wallet later.
 */
export function paymentEntries(
  open: (workflow: WorkflowName, currencyField: 'currency' | 'currencyFrom') => void,
  payFromAny?: () => void,
): Signal<BrioMenuEntry[]> {
  const appData = inject(AppDataService);
  const user = inject(Store).selectSignal(getUserProfileData);
  const isPayer = mayPay();
  const mayConvert = appData.checkIfPermissionExist(CorePermission.writeExchangeNowMenu);
  return computed(() => {
    const { walletOutDisabled, bankOutDisabled, blockB2BTransfer } = user()?.companySettings ?? {};
    const entries: (BrioMenuEntry & { isOpen: boolean })[] = [
      {
        title: 'Make payment',
        icon: 'north_east',
        isOpen: isPayer && !((walletOutDisabled || bankOutDisabled) && blockB2BTransfer),
        action: () => open('new-wallet', 'currency'),
      },
      { title: 'Send money', icon: 'send', isOpen: isPayer, action: () => open('new-send-money', 'currencyFrom') },
      {
        title: 'Convert between wallets',
        icon: 'swap_horiz',
        isOpen: mayConvert,
        action: () => open('new-send-money-within-wallets', 'currency'),
      },
      {
        title: 'Pay from any wallet',
        icon: 'account_balance_wallet',
        isOpen: isPayer && !!payFromAny,
        action: () => payFromAny?.(),
      },
    ];
    return entries.filter(({ isOpen }) => isOpen);
  });
}
