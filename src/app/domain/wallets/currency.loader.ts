import { inject, signal } from '@angular/core';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { messageOf } from '@app/core/requests/failure';
import { WalletService } from './wallet.service';

/** Loads the currencies that a form offers. If that fails, the form can show why and retry. */
export function currencyLoader() {
  const wallets = inject(WalletService);
  const reading = oneAtATime();
  const failure = signal('');
  const read = () => {
    failure.set('');
    return reading.run(() => wallets.getCurrencies().catch((reason) => failure.set(messageOf(reason))));
  };
  void read();
  return { busy: reading.busy, failure: failure.asReadonly(), read };
}
