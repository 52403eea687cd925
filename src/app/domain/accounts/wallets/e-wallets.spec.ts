/*
 * Runs the component with the real wallet store and effects against a fake back end, and checks
 * which list requests come out. Each test answers requests in the order the component makes them,
 * then compares the kind, page, search text and client of the next one. For a client, the request
 * for the kinds must be answered first, since the list waits for it.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store, provideState } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { removeEWallet } from '@app/domain/wallets/e-wallet.actions';
import { eWalletEffects } from '@app/domain/wallets/e-wallet.effects';
import { eWalletFeature } from '@app/domain/wallets/e-wallet.feature';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { EWalletsComponent } from './e-wallets.component';

/**
 * The balance of 10 appears on screen as "10.00", which the operator's test looks for.
 */
const main = { id: 7, balance: '10', ledgerBalance: '10', currencyId: 1, currency: { id: 1, currencyName: 'GBP' } };

describe('the classic list of wallets', () => {
  let backEnd: HttpTestingController;
  let fixture: ComponentFixture<EWalletsComponent>;

  /** The latest request for the list. */
  async function latestRequest() {
    // Matching takes requests out of the queue, so each call sees only those made since the last
    // one. It polls until one appears, and if several are waiting it takes the newest.
    const request = await vi.waitUntil(() => backEnd.match(({ url }) => url.endsWith('/wallets/search')).at(-1));
    const { params } = request.request;
    // A parameter that wasn't sent reads as null, as the client does when no operator is involved.
    return {
      query: ['walletAccountMode', 'page', 'searchQuery', 'userRecordId'].map((name) => params.get(name)),
      // The default total of 30 exceeds the single wallet returned, so there are further pages to
      // move to.
      respond: async (total = 30, items = [main]) => {
        request.flush({ items, metadata: { total } });
        await fixture.whenStable();
      },
    };
  }
  // Fails unless exactly one such request is waiting.
  const kindsRequest = () => backEnd.expectOne(({ url }) => url.endsWith('/wallet-account-modes'));

  async function create(inputs: Record<string, unknown> = {}): Promise<void> {
    // Inputs are set before the first change detection, so ngOnInit and the effects already see
    // them.
    fixture = TestBed.createComponent(EWalletsComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideState(eWalletFeature),
        provideEffects(eWalletEffects),
        provideHttpClient(),
        provideHttpClientTesting(),
      ],
    });
    // Must come before the component is created, as it reads permissions in its field
    // initializers.
    TestBed.inject(NgxPermissionsService).loadPermissions(['WRITE_ALL']);
    backEnd = TestBed.inject(HttpTestingController);
  });

  it('loads each kind from its first page, and searches all kinds', async () => {
    await create();
    kindsRequest().flush({ accountModes: ['GLOBAL', 'ARCHIVED'] });
    const page = fixture.componentInstance;
    const first = await latestRequest();
    expect(first.query).toEqual(['INTERNATIONAL', '1', '', null]);
    await first.respond();
    // ARCHIVED is left out of the filters, while WALLETS is offered although the response didn't
    // name it.
    expect(page['filterLabels']().map(({ value }) => value)).toEqual(['GLOBAL', 'WALLETS']);

    // Moves away from page 1, so the search that follows shows that it resets the page.
    page['onPageChange'](3);
    await (await latestRequest()).respond();
    page['search']('eu');
    page['search']('eur');
    const searchRequest = await latestRequest();
    expect(searchRequest.query).toEqual(['ALL', '1', 'eur', null]);
    await searchRequest.respond();
    // The chosen kind was kept during the search, so clearing the text returns to INTERNATIONAL.
    page['search']('');
    expect((await latestRequest()).query).toEqual(['INTERNATIONAL', '1', '', null]);
  });

  it('shows all wallets if the kinds fail to load', async () => {
    await create();
    kindsRequest().flush(null, { status: 500, statusText: 'Broken' });
    expect((await latestRequest()).query).toEqual(['ALL', '1', '', null]);
  });

  it('shows the page before once the only wallet on the last one is archived', async () => {
    await create({ isAdmin: true, overrideUser: { id: 41 } });
    await (await latestRequest()).respond(11);
    fixture.componentInstance['onPageChange'](2);
    await (await latestRequest()).respond(11);
    // The component listens for this action and reloads page 2, which now comes back empty with a
    // total of 10.
    TestBed.inject(Store).dispatch(removeEWallet({ ewallet: main as never }));
    await (await latestRequest()).respond(10, []);
    expect((await latestRequest()).query).toEqual(['ALL', '1', '', '41']);
  });

  it('shows an operator the wallets of one client at a time, and adds a wallet for that client', async () => {
    await create({ isAdmin: true, overrideUser: { id: 41 } });
    const first = await latestRequest();
    expect(first.query).toEqual(['ALL', '1', '', '41']);
    await first.respond();
    expect(fixture.nativeElement.textContent).toContain('10.00');

    fixture.componentRef.setInput('overrideUser', { id: 42 });
    await fixture.whenStable();
    // The first client's wallet must disappear before the second client's list has been answered.
    expect(fixture.nativeElement.textContent).not.toContain('10.00');
    expect((await latestRequest()).query).toEqual(['ALL', '1', '', '42']);
    // Replaces the real panel, so only the arguments passed to it matter.
    const add = vi.spyOn(TestBed.inject(WalletModalService), 'addWallet').mockReturnValue();
    fixture.componentInstance['addWallet']();
    // The list request for client 42 was already taken above, so this one comes from adding a
    // wallet.
    const walletsRequest = await latestRequest();
    expect(walletsRequest.query).toEqual(['ALL', '1', '', '42']);
    await walletsRequest.respond(1);
    // The existing wallets are passed on, so that their currencies aren't offered again.
    expect(add.mock.calls).toEqual([[[main], '42']]);
  });
});
