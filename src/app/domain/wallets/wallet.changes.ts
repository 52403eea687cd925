import { firstValueFrom } from 'rxjs';

import { readAmount } from '@app/core/format/amount';
import { fetchAllRows } from '@app/core/requests/responses';
import type { OnceAction } from '@app/core/requests/once.only';
import { type ChangeCheck, type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { EClientRequestType } from '@app/domain/approvals/client.request';
import type { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import type { MayNeedApproval, Wallet } from './wallet';
import type { WalletService } from './wallet.service';

type Opened = MayNeedApproval & { wallet?: Wallet };

/** Opens a wallet, or requests one if a colleague has to approve it. */
export function openWalletAction(
  wallets: WalletService,
  held: ApprovalQueue,
  wallet: Parameters<WalletService['addWallets']>[0],
): OnceAction<Opened> {
  const waiting = held.since(({ action }) => !(action in EClientRequestType));
  return {
    actionKey: ['open a wallet', wallet],
    send: () => firstValueFrom(wallets.addWallets(wallet)),
    existing: async () => {
      const { currencyId, userRecordId, customReferenceLabel } = wallet;
      const own = await activeIn(wallets, { currencyId, userRecordId });
      const named = own.filter((one) => one.customReferenceLabel === customReferenceLabel);
      // A wallet's user is the owner of the company, whoever opened the wallet.
      const opened = named.map((one) => ({ ...one, userRecordId: undefined, userRecord: undefined, wallet: one }));
      return [...opened, ...(await waiting())];
    },
    sent: wallet,
  };
}

/** `show` receives the wallet if money has moved in it in the meantime. */
export function archiveWalletAction(
  wallets: WalletService,
  wallet: Wallet,
  show: ChangeCheck<Wallet>['show'],
): OnceAction<unknown, Seen<number>> {
  const { id, currencyId } = wallet;
  const read = async () => (await activeIn(wallets, { currencyId })).find((one) => one.id === id);
  return {
    record: ['wallet', id],
    check: () =>
      ensureUnchanged(id, {
        recordLabel: 'wallet',
        shown: wallet,
        read,
        dependsOn: ({ balance }) => [readAmount(balance)],
        show,
      }),
    send: (seen) => firstValueFrom(wallets.deleteWallet(seen)),
    resultIfDone: async () => !(await read()) || undefined,
  };
}

function activeIn(wallets: WalletService, filter: object): Promise<Wallet[]> {
  const query = { listAll: true, searchQuery: '', walletAccountMode: 'ALL', ...filter };
  return fetchAllRows((page) => wallets.getAllWallets({ ...page, ...query }));
}
