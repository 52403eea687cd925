/*
 * Checks that the panel for a new wallet opens after the wallets have loaded, unless the user is
 * on the way to another page by then.
 */
import { TestBed } from '@angular/core/testing';
import { type Navigation, Router } from '@angular/router';
import { of } from 'rxjs';

import { addingWallets } from './adding.wallets';
import { WalletService } from './wallet.service';

it.each([
  ['opens the panel for a new wallet', null, 1],
  ['opens no panel over the next page', {} as Navigation, 0],
])('%s once the existing wallets have loaded', async (_, navigation, count) => {
  const open = vi.fn();
  const getAllWallets = () => of({ items: [], metadata: { total: 0 } });
  TestBed.configureTestingModule({ providers: [{ provide: WalletService, useValue: { getAllWallets } }] });
  const added = TestBed.runInInjectionContext(() => addingWallets(open)).addFor(1);
  // Set before the first `await` in `addFor` can continue, so the navigation seems to begin while
  // the wallets load.
  vi.spyOn(TestBed.inject(Router), 'currentNavigation').mockReturnValue(navigation);
  await added;
  expect(open).toHaveBeenCalledTimes(count);
});
