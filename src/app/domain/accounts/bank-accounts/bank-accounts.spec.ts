/*
 * Tests `BankAccountFilters` together with the real reducer and effect, replacing only the HTTP
 * back end. Each test drives the filters as a page would, answers the requests they cause and
 * checks the resulting list, notice or report. The order matters: a request must have been caused
 * before it can be expected and flushed.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NgxPermissionsModule } from 'ngx-permissions';

import { NoticesService } from '@brio/notices.service';
import { ReportService } from '@app/domain/history/report.service';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { PanelHandle } from '@brio/panel.service';
import { BankAccountFilters } from './bank-account.filters';
import { provideBankAccounts } from './bank-accounts.effects';

/**
 * Builds an account with just the fields that these tests need; the cast hides the absent ones.
 * Passed fields override the defaults.
 */
const account = (fields: Partial<BankAccount> = {}) =>
  ({ id: 1, accountReference: 'BA-1', currency: { currencyName: 'GBP' }, ...fields }) as BankAccount;

describe('BankAccountFilters', () => {
  let filters: BankAccountFilters;
  let backEnd: HttpTestingController;
  // `expectOne` fails on no match and on several, so each call also proves that exactly one
  // request is open. `url` excludes the query parameters, which is why `endsWith` works.
  const listRequest = () => backEnd.expectOne(({ url }) => url.endsWith('/profile/bank-accounts'));

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideBankAccounts(), provideHttpClient(), provideHttpClientTesting()],
    });
    backEnd = TestBed.inject(HttpTestingController);
    // The filters inject their dependencies, so they can't be constructed outside an injection
    // context.
    filters = TestBed.runInInjectionContext(() => new BankAccountFilters());
  });

  it('clears the list when the client changes, and starts at the first page', () => {
    filters.setUser('7');
    filters.setPage(3);
    // One row with a total of 30 shows that the total comes from the metadata and not from the
    // number of rows.
    listRequest().flush({ items: [account()], metadata: { total: 30 } });
    expect(filters.list().items).toHaveLength(1);
    filters.setUser('8');
    filters.refresh();
    // Checked before the second request is answered: the rows of client 7 must be gone while those
    // of client 8 are still loading.
    expect(filters.list()).toMatchObject({ items: [], total: 0 });
    const { params } = listRequest().request;
    // Page 3 was chosen for client 7, so '1' proves that the change of client reset it. Parameters
    // are strings.
    expect([params.get('userId'), params.get('page')]).toEqual(['8', '1']);
  });

  it('refuses a payout if the balance is unknown or zero, and says why', () => {
    const notices = TestBed.inject(NoticesService);
    // This account has no provider, and the filters must refuse it without asking for a balance.
    filters.withdrawMoney(account());
    backEnd.expectNone(({ url }) => url.endsWith('/balance'));
    expect(notices.lastText).toBe('Error loading balance for this account');
    const withBalance = (response: object | null) => {
      filters.withdrawMoney(account({ provider: 'Clearbank' }));
      backEnd.expectOne(({ url }) => url.endsWith('BA-1/balance')).flush(response);
      return notices.lastText;
    };
    // A balance of 0 is known and gets its own message. An empty response means unknown, so it
    // must not be reported as zero.
    expect(withBalance({ balance: 0 })).toContain('Balance is zero');
    expect(withBalance(null)).toBe('Error loading balance for this account');
  });

  it('exports all accounts until one is selected', () => {
    // The mock keeps the export from sending a request, and its recorded calls are compared below.
    const report = vi.spyOn(TestBed.inject(ReportService), 'request').mockReturnValue(new PanelHandle());
    filters.exportBankAccountList();
    filters.selectedAccount = account();
    filters.exportBankAccountList();
    // Picks the third argument of both calls. The first has no filter, and the second is limited
    // to the selected account's reference.
    expect(report.mock.calls.map(([, , fields]) => fields?.whereQueryFilters)).toEqual([
      {},
      { accountReference: 'BA-1' },
    ]);
  });
});
