/*
 * Builds the actions that open and archive a wallet, each pairing the request in `send` with a way
 * to find out whether its effect is already there. Both look for that effect in the wallet list,
 * which `findActiveWallets` reads in full. Opening looks for a wallet with the same currency, user
 * and label, or for a queued approval. Archiving compares the balance first, then takes the
 * wallet's absence from the list as success.
 */
import { firstValueFrom } from 'rxjs';

import { readAmount } from '@app/core/format/amount';
import { fetchAllRows } from '@app/core/requests/responses';
import type { OnceAction } from '@app/core/requests/once.only';
import { type ChangeCheck, type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { EClientRequestType } from '@app/domain/approvals/client.request';
import type { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import type { MayNeedApproval, Wallet } from './wallet';
import type { WalletService } from './wallet.service';

type OpenWalletResponse = MayNeedApproval & { wallet?: Wallet };

/** Opens a wallet, or requests one if a colleague has to approve it. */
export function openWalletAction(
  wallets: WalletService,
  approvalQueue: ApprovalQueue,
  newWallet: Parameters<WalletService['addWallets']>[0],
): OnceAction<OpenWalletResponse> {
  // Called while the action is being built, before `send` can run; `existing` calls the function
  // that it returns. `in` looks at the property names of the enum object.
  const findQueued = approvalQueue.since(({ action }) => !(action in EClientRequestType));
  return {
    actionKey: ['open a wallet', newWallet],
    send: () => firstValueFrom(wallets.addWallets(newWallet)),
    existing: async () => {
      const { currencyId, userRecordId, customReferenceLabel } = newWallet;
      const activeWallets = await findActiveWallets(wallets, { currencyId, userRecordId });
      // The label is compared here, exactly and with case, because the query covers currency and
      // user alone.
      const matching = activeWallets.filter((wallet) => wallet.customReferenceLabel === customReferenceLabel);
      // A wallet's user is the owner of the company, whoever opened the wallet.
      const opened = matching.map((wallet) => ({ ...wallet, userRecordId: undefined, userRecord: undefined, wallet }));
      return [...opened, ...(await findQueued())];
    },
    sent: newWallet,
  };
}

/** `show` receives the wallet if money has moved in it in the meantime. */
export function archiveWalletAction(
  wallets: WalletService,
  wallet: Wallet,
  show: ChangeCheck<Wallet>['show'],
): OnceAction<unknown, Seen<number>> {
  const { id, currencyId } = wallet;
  const read = async () => (await findActiveWallets(wallets, { currencyId })).find((current) => current.id === id);
  return {
    record: ['wallet', id],
    check: () =>
      ensureUnchanged(id, {
        recordLabel: 'wallet',
        shown: wallet,
        read,
        // A changed label doesn't count, as only the balance is listed.
        dependsOn: ({ balance }) => [readAmount(balance)],
        show,
      }),
    send: (seen) => firstValueFrom(wallets.deleteWallet(seen)),
    // A wallet that is still listed gives `undefined` rather than `false`; one that is gone gives
    // `true`.
    resultIfDone: async () => !(await read()) || undefined,
  };
}

function findActiveWallets(wallets: WalletService, filter: object): Promise<Wallet[]> {
  // `filter` comes last, so it can override these defaults.
  const query = { listAll: true, searchQuery: '', walletAccountMode: 'ALL', ...filter };
  return fetchAllRows((page) => wallets.getAllWallets({ ...page, ...query }));
}
