/*
 * Checks that `allTransactions` together with `fetchAllRows` reads a long statement completely,
 * with the wallet service's answer replaced by slices of a local array.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import type { BankAccount, BankTransaction } from '@app/domain/wallets/wallet';
import { fetchAllRows } from '@app/core/requests/responses';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { VirtualAccountRequests } from './virtual-account.requests';

it('reads a statement of 120 payments to the end, although the bank returns no total', async () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const payments = Array.from(
    { length: 120 },
    (_, index) => ({ transactionReference: `WR-${index}` }) as BankTransaction,
  );
  // Pages count from 1, so page 1 starts at index 0. A page past the end gives an empty list.
  const spy = vi
    .spyOn(TestBed.inject(WalletService), 'listVirtualAccountTransactions')
    .mockImplementation(async (_, page, size) => ({
      transactions: { transactions: payments.slice((page - 1) * size, page * size) },
    }));
  const account = { id: 7, accountReference: 'BA-7', currency: { currencyName: 'GBP' } } as BankAccount;
  expect(await fetchAllRows(TestBed.inject(VirtualAccountRequests).allTransactions(account))).toEqual(payments);
  // Reading has to stop by itself: at 50 rows a page, the pages hold 50, 50, 20 and 0 payments,
  // and the fourth ends the list.
  expect(spy).toHaveBeenCalledTimes(4);
});
