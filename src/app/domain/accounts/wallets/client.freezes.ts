import { computed, inject, resource } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { fetchAllRows } from '@app/core/requests/answers';
import type { UserRecord } from '@app/core/session/user.record';
import { EAdminActionEntity, EFreezeLevel, EUserAction } from '@app/domain/people/admin.action.request';
import { AdminService } from '@app/domain/people/admin.service';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { Wallet } from '@app/domain/wallets/wallet';

interface Freeze {
  isWhole: boolean;
  /** "Frozen", or "Frozen up to 1,000.00 GBP". */
  text: string;
  reason: string;
}

/** The freezes that operators have placed on a client's wallets. Sends no request if there's no client. */
export function clientFreezes(client: () => Pick<UserRecord, 'id'> | null | undefined) {
  const admin = inject(AdminService);
  const answer = resource({
    params: () => client()?.id,
    loader: ({ params }) => fetchAllRows((page) => admin.listAdminActions(params, EUserAction.FREEZE, page)),
  });
  onMoneyMoved(() => answer.reload());
  const inForce = computed(() =>
    (answer.hasValue() ? answer.value() : []).filter(
      ({ state, entity }) => state && entity === EAdminActionEntity.WALLET,
    ),
  );
  return {
    /** Whether the freezes failed to load. It's then unknown which wallets are frozen. */
    failed: computed(() => !!answer.error()),
    loading: answer.isLoading,
    of: ({ id, currency }: Pick<Wallet, 'id' | 'currency'>): Freeze[] =>
      inForce()
        .filter(({ entityReference }) => isSameId(entityReference, id))
        .map(({ actionLabel, amount, reason }) => {
          const isWhole = actionLabel === EFreezeLevel.WALLET_FREEZE;
          const limit = !isWhole && amount ? ` up to ${amountText(amount, currency.currencyName)}` : '';
          return { isWhole, text: `Frozen${limit}`, reason };
        })
        .toSorted((one, other) => Number(other.isWhole) - Number(one.isWhole)),
  };
}
