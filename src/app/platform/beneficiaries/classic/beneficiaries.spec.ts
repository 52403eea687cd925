/*
 * Tests the recipient lists and the account panel with real state and effects, replacing only the
 * back end and the panels that would open next. Two tests follow the list's page, search and user
 * through its requests, across a change of client and across closing and reopening. The last one
 * clicks through a payout from a bank account and watches when the panel closes. Requests have to
 * be answered in the order the code sends them, since later ones depend on earlier responses.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { beneficiaryEffects } from '@app/domain/recipients/beneficiary.effects';
import { ReportService } from '@app/domain/history/report.service';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { beneficiaryFeature } from '@app/domain/recipients/beneficiaries.feature';
import { NoticesService } from '@brio/notices.service';
import { PanelHandle, PanelService } from '@brio/panel.service';
import type { BeneficiaryAccount } from './account.rules';
import { BeneficiariesOptionsComponent } from './beneficiaries-options.component';
import { RecipientAccountsComponent } from './recipient-accounts.component';

/**
 * Currency 2 is what the payout test matches bank accounts against.
 */
const oakline: BeneficiaryAccount = {
  id: 1,
  beneficiaryEntityType: 'company',
  beneficiaryCompanyName: 'Oakline',
  adminVerified: 'approved',
  isSelfAccount: false,
  currency: { id: 2, currencyName: 'EUR' },
};

describe('classic recipients', () => {
  let backEnd: HttpTestingController;

  // Inputs are set before the first change detection, so the component never renders without them.
  function create<T>(component: Type<T>, inputs: Record<string, unknown> = {}): ComponentFixture<T> {
    const fixture = TestBed.createComponent(component);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    return fixture;
  }

  /** The one pending request for a list. */
  async function expectListRequest(fixture: ComponentFixture<unknown>) {
    // Waits until the list has sent its request. expectOne then also fails if there is more than
    // one.
    await fixture.whenStable();
    const request = backEnd.expectOne(({ url }) => url.endsWith('/profile/wallet/accounts'));
    const { params } = request.request;
    // A parameter that wasn't sent reads as null, while an empty search reads as ''.
    return {
      query: ['page', 'userId', 'searchQuery'].map((name) => params.get(name)),
      respond: async (total: number, items: object[] = [oakline]) => {
        request.flush({ items, metadata: { total } });
        await fixture.whenStable();
      },
    };
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideState(beneficiaryFeature),
        provideEffects(beneficiaryEffects),
        provideHttpClient(),
        provideHttpClientTesting(),
      ],
    });
    TestBed.inject(NgxPermissionsService).loadPermissions(['WRITE_ALL']);
    backEnd = TestBed.inject(HttpTestingController);
  });

  // Page 3 is opened first, so that a page number carried over to the next client would show up.
  it('show and export nothing of the previous client once an operator moves on to another', async () => {
    const fixture = create(RecipientAccountsComponent, { isAdmin: true, overrideUser: { id: 7 } });
    await (await expectListRequest(fixture)).respond(30);
    fixture.componentInstance['onPageChange'](3);
    await (await expectListRequest(fixture)).respond(30);

    fixture.componentRef.setInput('overrideUser', { id: 8 });
    const next = await expectListRequest(fixture);
    expect(next.query).toEqual(['1', '8', '']);
    // The request for client 8 is still unanswered here, so the old rows must go at once and not
    // when the new ones arrive.
    expect(fixture.componentInstance['list']()).toMatchObject({ items: [], total: 0, pageNumber: 1 });

    const report = vi.spyOn(TestBed.inject(ReportService), 'request').mockReturnValue(new PanelHandle());
    fixture.componentInstance['export']();
    // The second argument is the user whose accounts are exported: already 8, though that list
    // hasn't loaded.
    expect(report.mock.calls[0][1]).toBe('8');
  });

  it('reopen on their last page, unless that page belonged to a search', async () => {
    const first = create(RecipientAccountsComponent);
    await (await expectListRequest(first)).respond(30);
    first.componentInstance['onPageChange'](2);
    await (await expectListRequest(first)).respond(30);
    // The first list has to be gone before the second is created, to show that the page number
    // outlives the component.
    first.destroy();

    const second = create(RecipientAccountsComponent);
    const secondRequest = await expectListRequest(second);
    expect(secondRequest.query).toEqual(['2', null, '']);
    await secondRequest.respond(30);
    // Starts from page 2, so the '1' expected below proves that a search goes back to the first
    // page.
    second.componentInstance['search']('oak');
    const searchRequest = await expectListRequest(second);
    expect(searchRequest.query).toEqual(['1', null, 'oak']);
    await searchRequest.respond(30);
    second.componentInstance['onPageChange'](3);
    await (await expectListRequest(second)).respond(30);
    second.destroy();

    // Page 3 belonged to the search for "oak", so neither the page nor the search text comes back.
    expect((await expectListRequest(create(RecipientAccountsComponent))).query).toEqual(['1', null, '']);
  });

  it('are paid from the bank accounts in their currency whose balances are known', async () => {
    // Replaced so that no payment panel opens; only the arguments matter.
    const open = vi.spyOn(TestBed.inject(WalletModalService), 'withdrawMoneyFromBeneficiaries').mockReturnValue();
    const closed = vi.fn();
    const panel = TestBed.inject(PanelService).open(async () => BeneficiariesOptionsComponent, {
      inputs: { account: oakline, owner: 'own' },
    });
    panel.closed.subscribe(closed);
    const bankAccount = (accountReference: string, currencyId: number | string) => ({
      accountReference,
      currencyId,
      currency: { currencyName: 'EUR' },
    });
    const payFromBankAccount = async (items: object[]) => {
      // The panel loads its component asynchronously and renders outside any fixture, so the
      // button is awaited and looked up in the whole document.
      const button = await vi.waitUntil(() =>
        [...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Pay from a bank')),
      );
      button.click();
      backEnd.expectOne(({ url }) => url.endsWith('/profile/bank-accounts')).flush({ items });
    };

    // The only bank account is in currency 1 and the recipient's is in currency 2, so nothing
    // matches and the panel must stay open.
    await payFromBankAccount([bankAccount('BA-1', 1)]);
    const notices = TestBed.inject(NoticesService);
    await vi.waitFor(() => expect(notices.lastText).toBe('Bank Account does not exist for this currency.'));
    expect(closed).not.toHaveBeenCalled();

    // Status 0 is how HttpClient reports a response that never arrived, while 404 is a real
    // answer. The first must stop the payment, the second only leaves out one account. The panel
    // stays open after the first round, so the same button can be clicked again.
    for (const status of [0, 404]) {
      await payFromBankAccount([
        bankAccount('BA-1', 1),
        bankAccount('BA-2', 2),
        bankAccount('BA-3', '2'),
        bankAccount('BA-4', 2),
      ]);
      // Balances are requested only after the bank accounts have arrived. An empty array is
      // truthy, so the length is checked to keep waiting.
      const balances = await vi.waitUntil(() => {
        const requests = backEnd.match(({ url }) => url.endsWith('/balance'));
        return requests.length && requests;
      });
      // BA-1 is in another currency and gets no request, so the last of the three is for BA-4.
      balances.pop()!.flush(null, { status, statusText: '' });
      // Answered in reverse: BA-3 gets balance 0 and then BA-2 gets 1. The accounts must still
      // come out in their original order.
      balances.toReversed().forEach((request, index) => request.flush({ balance: index }));
      if (status) continue;
      await vi.waitFor(() => expect(notices.lastText).toContain('Check your connection'));
      expect(closed).not.toHaveBeenCalled();
    }
    await vi.waitFor(() => expect(closed).toHaveBeenCalled());
    // Skips the first argument, the recipient's account. BA-1 is missing for its currency and BA-4
    // for its failed balance.
    expect(open.mock.calls[0].slice(1)).toEqual([
      [
        { ...bankAccount('BA-2', 2), balance: 1 },
        { ...bankAccount('BA-3', 2), balance: 0 },
      ],
      true,
    ]);
  });
});
