import { WritableSignal, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { WalletService } from '@app/domain/wallets/wallet.service';

/**
 * Fills a field with what was last written to the chosen account. A text that was typed before any account was chosen
 * stays; later ones say nothing of another account.
 */
export function lastReference(field: WritableSignal<string>) {
  const wallets = inject(WalletService);
  const loader = inject(LoaderService);
  let hasLooked = false;
  let found = '';
  let latest = 0;

  return async ({ reference }: { reference?: string }): Promise<void> => {
    const turn = ++latest;
    if (!reference || (field() && !hasLooked)) return;
    hasLooked = true;
    if (field() === found) field.set('');
    const before = field();
    loader.setBusy();
    const answer = await firstValueFrom(wallets.getLastReference(reference)).catch(() => undefined);
    loader.unsetBusy();
    if (!answer || turn !== latest || field() !== before) return;
    found = answer.customReferenceLabel ?? '';
    field.set(found);
  };
}
