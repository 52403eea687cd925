import { computed, inject, resource } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { fetchAllRows } from '@app/core/requests/responses';
import type { UserRecord } from '@app/core/session/user.record';
import { EAdminActionEntity, EFreezeLevel, EUserAction } from '@app/domain/people/admin.action.request';
import { AdminService } from '@app/domain/people/admin.service';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { Wallet } from '@app/domain/wallets/wallet';

interface Freeze {
  isWholeWallet: boolean;
  /** "Frozen", or "Frozen up to 1,000.00 GBP". */
  text: string;
  reason: string;
}

/** The freezes that operators have placed on a client's wallets. Sends no request if there's no client. */
export function clientFreezes(client: () => Pick<UserRecord, 'id'> | null | undefined) {
  const admin = inject(AdminService);
  const response = resource({
    params: () => client()?.id,
    loader: ({ params }) => fetchAllRows((page) => admin.listAdminActions(params, EUserAction.FREEZE, page)),
  });
  onMoneyMoved(() => response.reload());
  const activeFreezes = computed(() =>
    (response.hasValue() ? response.value() : []).filter(
      ({ state, entity }) => state && entity === EAdminActionEntity.WALLET,
    ),
  );
  return {
    /** Whether the freezes failed to load. It's then unknown which wallets are frozen. */
    failed: computed(() => !!response.error()),
    loading: response.isLoading,
    of: ({ id, currency }: Pick<Wallet, 'id' | 'currency'>): Freeze[] =>
      activeFreezes()
        .filter(({ entityReference }) => isSameId(entityReference, id))
        .map(({ actionLabel, amount, reason }) => {
          const isWholeWallet = actionLabel === EFreezeLevel.WALLET_FREEZE;
          const limit = !isWholeWallet && amount ? ` up to ${amountText(amount, currency.currencyName)}` : '';
          return { isWholeWallet, text: `Frozen${limit}`, reason };
        })
        .toSorted((first, second) => Number(second.isWholeWallet) - Number(first.isWholeWallet)),
  };
}
