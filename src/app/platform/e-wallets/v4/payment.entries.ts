import { Signal, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { AppDataService } from '@app/core/permissions/app-data.service';
import type { WorkflowName } from '@app/domain/wallets/send.workflow';
import { getUserProfileData } from '@app/core/session/session.selector';
import { isSwitchedOff, disabledIf } from '@app/domain/payments/company.switches';
import { paymentOptions } from '@app/domain/payments/payment.options';
import { canPay } from '@app/platform/send-money/send.types';
import type { BrioMenuEntry } from '@brio/menu.component';

/** This user's ways to pay from a wallet. `open` starts the selected workflow. */
export function paymentEntries(
  open: (workflow: WorkflowName, currencyField: 'currency' | 'currencyFrom') => void,
): Signal<BrioMenuEntry[]> {
  const appData = inject(AppDataService);
  const user = inject(Store).selectSignal(getUserProfileData);
  const isPayer = canPay();
  const canConvert = appData.checkIfPermissionExist(CorePermission.writeExchangeNowMenu);
  return computed(() => {
    const settings = user()?.companySettings;
    const arePaymentsOff = isSwitchedOff('fromWalletToAccount', settings) && isSwitchedOff('toBusiness', settings);
    const entries: (BrioMenuEntry & { isAllowed: boolean })[] = [
      {
        ...paymentOptions.fromWallet,
        isAllowed: isPayer,
        action: () => open('new-wallet', 'currency'),
        ...disabledIf(arePaymentsOff),
      },
      { ...paymentOptions.atLumraRate, isAllowed: isPayer, action: () => open('new-send-money', 'currencyFrom') },
      {
        ...paymentOptions.betweenWallets,
        isAllowed: canConvert,
        action: () => open('new-send-money-within-wallets', 'currency'),
      },
    ];
    // The first entry becomes the main button, so disabled ones go last.
    return entries.filter(({ isAllowed }) => isAllowed).toSorted((a, b) => +!!a.disabled - +!!b.disabled);
  });
}
