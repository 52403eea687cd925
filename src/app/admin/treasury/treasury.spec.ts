/*
 * Tests treasury components against a real store and a fake HTTP backend, mostly for what happens
 * when answers come late, fail or overlap with an edit. Each test creates a component, answers its
 * requests by hand in a chosen order, and checks the screen, the form or the next request. The
 * setup before each test puts three currencies in the store, whose ids and names the tests rely
 * on.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { Type, WritableSignal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Store, provideState } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { layerStub } from '@brio/layer.testing';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { operatorEndpoints } from '@app/core/requests/operator.endpoints';
import type { UserRecord } from '@app/core/session/user.record';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';
import { setActiveUserObject } from '@app/domain/people/clients.action';
import { adminClientsReducer } from '@app/domain/people/clients.reducer';
import { ADMIN_CLIENTS_FEATURE, getActiveUserObject } from '@app/domain/people/clients.state';
import { AddRateModalComponent } from './custom-rates/add-rate-modal.component';
import { OnboardingModalService } from '../clients/onboarding.modal.service';
import { CurrencyRatesTableComponent } from './custom-rates/currency-rates-table.component';
import { CreateLedgerEntryComponent } from './ledgers/create-ledger-entry.component';
import { NO_RATE } from './ledgers/ledger';
import { OtcClientSettingsComponent } from './otc-deals/otc-client-settings.component';
import { OtcDealsListComponent } from './otc-deals/otc-deals-list.component';
import { ChannelFormComponent } from './processors/channel-form.component';
import { LiquidityProviderManagementComponent } from './processors/liquidity-provider-management.component';
import { SpreadRateSidepanelComponent } from './spread-rates/spread-rate-sidepanel.component';

describe('the treasury', () => {
  const warning = vi.fn();
  let fixture: ComponentFixture<unknown>;
  let http: HttpTestingController;
  // Finds a button by its label or by its exact text. Despite the `!`, the result is `undefined`
  // if there is none, which is what lets a test wait for a button to appear.
  const button = (name: string) =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')].find(
      (element) => element.getAttribute('aria-label') === name || element.textContent.trim() === name,
    )!;
  const open = async (component: Type<unknown>) => {
    fixture = TestBed.createComponent(component);
    await fixture.whenStable();
  };

  beforeEach(() => {
    // The spy is shared by the whole suite, so calls from an earlier test have to be forgotten.
    warning.mockClear();
    // Every permission check succeeds here, so the tests cover what someone who may edit gets to
    // see.
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideState(ADMIN_CLIENTS_FEATURE, adminClientsReducer),
        { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
        { provide: ToasterService, useValue: { warning, success: vi.fn(), error: vi.fn() } },
        { provide: DialogRef, useValue: layerStub() },
      ],
    });
    http = TestBed.inject(HttpTestingController);
    // Ids follow the order: GBP is 1, EUR is 2 and USD is 3.
    TestBed.inject(Store).dispatch(
      SetCurrencies(['GBP', 'EUR', 'USD'].map((currencyName, index) => ({ id: index + 1, currencyName }))),
    );
  });

  it('keeps the currencies of a new rate if they are loaded again', async () => {
    await open(AddRateModalComponent);
    const { from, to } = fixture.componentInstance as unknown as Record<'from' | 'to', WritableSignal<number>>;
    expect([from(), to()]).toEqual([1, 2]);
    from.set(3);
    // The same ids come back in another order. Choosing the first two again would give 2 and 3, so
    // the expected 3 and 2 show that the selection was kept.
    TestBed.inject(Store).dispatch(SetCurrencies([2, 3, 1].map((id) => ({ id, currencyName: `C${id}` }))));
    expect([from(), to()]).toEqual([3, 2]);
  });

  it("opens no client over the next page if a deal's client loads late", async () => {
    const showSingleClient = vi.spyOn(TestBed.inject(OnboardingModalService), 'showSingleClient').mockResolvedValue();
    const list = TestBed.createComponent(OtcDealsListComponent);
    // The promise is kept so that the test can wait for the whole method after the component is
    // gone.
    const opened = list.componentInstance['routeUser']({ companyReference: 'CL-1' } as OtcDeal);
    // Destroyed while the client's request is still open, as when someone leaves the page before
    // the answer comes.
    list.destroy();
    http.expectOne(({ url }) => url.includes('CL-1')).flush({ result: { id: 1 } });
    await opened;
    expect(showSingleClient).not.toHaveBeenCalled();
  });

  it("sends no invalid rate, and shows a row's stored rate again once another row is edited", async () => {
    await open(CurrencyRatesTableComponent);
    // Two rates from GBP, to EUR (2) and to USD (3). Both are stored as 5, so a row that shows
    // "5.0000" has its stored value.
    const rates = [2, 3].map((currencyToId) => ({
      id: currencyToId,
      currencyFromId: 1,
      currencyToId,
      overriddenRate: 5,
    }));
    http.expectOne(({ url }) => url.endsWith('/currency-rates/')).flush({ items: rates, metadata: { total: 2 } });
    await fixture.whenStable();
    // Setting the value from code raises no event, so the `input` event is sent by hand for the
    // form to notice it.
    const type = (text: string) => {
      const field = fixture.nativeElement.querySelector('td input') as HTMLInputElement;
      field.value = text;
      field.dispatchEvent(new Event('input'));
    };
    await vi.waitFor(() => expect(button('Edit GBP to EUR')).toBeTruthy());
    button('Edit GBP to EUR').click();
    await fixture.whenStable();
    type('-4');
    button('Save GBP to EUR').click();
    expect(warning).toHaveBeenCalledWith('Overridden rate is required');
    // Starts on the second row while the first still holds the rejected -4.
    button('Edit GBP to USD').click();
    await fixture.whenStable();
    // One input means that the first row has left edit mode. Its text must then be the stored rate
    // and not the typed one.
    expect(fixture.nativeElement.querySelectorAll('td input')).toHaveLength(1);
    expect(fixture.nativeElement.querySelector('tbody tr').textContent).toContain('5.0000');
    // Fails if any request is left unanswered, so it also proves that the invalid rate was never
    // sent.
    http.verify();
  });

  it('ignores a quote for a pair that the ledger line no longer has, and posts nothing before its rates have loaded', async () => {
    await open(CreateLedgerEntryComponent);
    const panel = fixture.componentInstance as any;
    const line = panel.lines.at(0);
    // `match` takes the requests it finds out of the queue, so each call returns only those made
    // since the last one.
    const quotes = () => http.match(({ url }) => url.endsWith('/orders/exchange-rate'));
    panel.chooseCurrency(line, { currencyName: 'GBP' });
    await fixture.whenStable();
    const [first] = quotes();
    panel.chooseCurrency(line, { currencyName: 'EUR' });
    await fixture.whenStable();
    const [second] = quotes();
    // The answer for GBP arrives when the line is already in EUR. If it were accepted, 1.33 would
    // be stored as the rate of the wrong currency.
    first.flush({ rate: 1.33 });
    await fixture.whenStable();
    expect(line.value.usdEquivalentFxRate).toBe(NO_RATE);
    // The line still has no rate of its own, so posting has to wait for the second answer.
    expect(button('Post entry').disabled).toBe(true);
    second.flush({ rate: 1.14 });
    await fixture.whenStable();
    expect(line.value.usdEquivalentFxRate).toBe(1.14);
    expect(button('Post entry').disabled).toBe(false);
  });

  it('offers every currency once a ledger line is no longer converted, and clears a source in the same currency', async () => {
    await open(CreateLedgerEntryComponent);
    const panel = fixture.componentInstance as any;
    const line = panel.lines.at(0);
    const offered = () =>
      panel.listCurrenciesTo(line).map(({ currencyName }: { currencyName: string }) => currencyName);
    // While the line is converted from GBP, that currency is not offered as the target, which
    // leaves EUR and USD.
    line.patchValue({ isConversionRequired: true, sourceCurrency: 'GBP', sourceAmount: '20' });
    expect(offered()).toEqual(['EUR', 'USD']);
    line.patchValue({ isConversionRequired: false });
    expect(offered()).toEqual(['GBP', 'EUR', 'USD']);
    // The line now has the same currency as its old source, so the source and its amount must both
    // be emptied.
    panel.chooseCurrency(line, { currencyName: 'GBP' });
    expect(line.value).toMatchObject({ currency: 'GBP', sourceCurrency: null, sourceAmount: null });
  });

  it('shows every switch of a currency as busy while one is being saved, so that no click is lost', async () => {
    fixture = TestBed.createComponent(SpreadRateSidepanelComponent);
    // The store already has a currency with id 2, and the panel prefers that record to this one.
    // It has no flags, so all three switches start off.
    const currency = { id: 2, currencyName: 'EUR', isPayinEnabled: false, isPayoutEnabled: true };
    fixture.componentRef.setInput('currency', currency);
    await fixture.whenStable();
    const switches = [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('[role=switch]')];
    // This switches pay-in on, which asks for no confirmation, so the save starts right away. Its
    // request is left unanswered to keep the panel busy.
    switches[0].click();
    const isBusy = (element: HTMLElement) => element.getAttribute('aria-busy') === 'true';
    await vi.waitFor(() => expect(switches.map(isBusy)).toEqual([true, true, true]));
  });

  it("shows the restrictions of a channel even if the industries don't load", async () => {
    const channel = { id: 1, deliveringCurrency: 'EUR', industryRestrictions: ['Gambling'] };
    fixture = TestBed.createComponent(ChannelFormComponent);
    for (const [name, value] of Object.entries({ channel, fxProcessorId: 1, type: 'fx' }))
      fixture.componentRef.setInput(name, value);
    const pending = await vi.waitFor(() => {
      const requests = http.match(({ method }) => method === 'GET');
      expect(requests).toHaveLength(2);
      return requests;
    });
    // Both requests fail, so the restriction expected below can only come from the channel that
    // was passed in.
    for (const request of pending) request.flush(null, { status: 500, statusText: 'Not now' });
    await fixture.whenStable();
    expect(fixture.nativeElement.textContent).toContain('Gambling');
  });

  it('lists a channel without restrictions, whose lists are missing', async () => {
    fixture = TestBed.createComponent(LiquidityProviderManagementComponent);
    fixture.componentRef.setInput('transactionType', 'fx');
    fixture.detectChanges();
    // Retries until exactly one request ends with the path. The wait is needed because the
    // channels are requested only after the processors have been answered.
    const respond = async (path: string, response: object) =>
      (await vi.waitFor(() => http.expectOne(({ url }) => url.endsWith(path)))).flush(response);
    // The one processor has id 1, the same as the component's initial selection, and no name.
    await respond(operatorEndpoints.liquidity.processors, { providers: [{ id: 1 }] });
    const channel = { id: 1, deliveringCurrency: 'EUR', originatingCurrencies: null, countryRestrictions: null };
    await respond(operatorEndpoints.liquidity.channels, { items: [channel], metadata: { total: 1 } });
    await fixture.whenStable();
    const cells = [...(fixture.nativeElement as HTMLElement).querySelectorAll('td')];
    expect(cells.map(({ textContent }) => textContent.trim())).toEqual(expect.arrayContaining(['All', '-']));
  });

  it("keeps a client's other settings changed in the meantime when the OTC settings are saved", async () => {
    const store = TestBed.inject(Store);
    // The store's copy of the client knows only the OTC setting, which is still off.
    const client = { id: 7, companySettings: { otcOfflineAccept: false } } as UserRecord;
    store.dispatch(setActiveUserObject({ user: client }));
    await open(OtcClientSettingsComponent);
    const panel = fixture.componentInstance as any;
    panel.change({ otcOfflineAccept: true });
    // Not awaited, because saving can't finish until the two requests below have been answered.
    void panel.save();
    // The answer has a setting that the store's copy lacks, as if someone had changed it since the
    // panel was opened. A save built from the store's copy would lose it.
    (await vi.waitFor(() => http.expectOne(({ method }) => method === 'GET'))).flush({
      user: { ...client, companySettings: { blockB2BTransfer: true } },
    });
    const save = await vi.waitFor(() => http.expectOne(({ method }) => method === 'PATCH'));
    const both = { otcOfflineAccept: true, blockB2BTransfer: true };
    // The update has to combine the setting just fetched with the change made in the panel.
    expect(save.request.body.companySettings).toMatchObject(both);
    // The sent client is returned as the saved one, so the check on the store below shows that the
    // answer was written back to it.
    save.flush({ user: save.request.body });
    await fixture.whenStable();
    expect(store.selectSignal(getActiveUserObject)()?.companySettings).toMatchObject(both);
  });
});
