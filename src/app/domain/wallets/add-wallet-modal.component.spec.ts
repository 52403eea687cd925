/*
 * Takes the panel for a new wallet through a failed load of the currencies, a retry, a refused
 * request and an accepted one, with a fake back end. The steps depend on their order, as each
 * continues with the panel that the one before left open.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NgxPermissionsModule } from 'ngx-permissions';

import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { NoticesService } from '@brio/notices.service';
import type { Wallet } from './wallet';
import { WalletModalService } from './wallet.modal.service';

/**
 * The ids start at 1: GBP is 1, EUR is 2 and USD is 3.
 */
const currencies = ['GBP', 'EUR', 'USD'].map((currencyName, index) => ({ id: index + 1, currencyName }));

// Loading the panel's code takes a while the first time.
it('reloads the currencies on request, adds a wallet in the first free one, and stays open when that is refused', async () => {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [provideHttpClient(), provideHttpClientTesting(), onceOnlyStub],
  });
  const backEnd = TestBed.inject(HttpTestingController);
  const notice = () => TestBed.inject(NoticesService).lastText;
  // The client already holds GBP, so EUR is the first free currency, which is why the request
  // below has a `currencyId` of 2.
  TestBed.inject(WalletModalService).addWallet([{ currency: currencies[0] } as Wallet], '102');
  const panel = () => document.querySelector('app-add-wallet-modal');
  const add = async () => {
    // "Add wallet" comes after "Cancel" in the panel's footer.
    const button = panel()!.querySelector<HTMLButtonElement>('br-button:last-of-type button')!;
    // After a refusal the button can still be busy for a moment, and a click would then send no
    // second request.
    await vi.waitFor(() => expect(button.ariaBusy).toBeNull());
    button.click();
    return backEnd.expectOne(({ method }) => method === 'POST');
  };

  await vi.waitFor(() => expect(panel()).not.toBeNull(), { timeout: 15_000 });
  const currencyRequest = () => backEnd.expectOne(({ method }) => method === 'GET');
  currencyRequest().flush(null, { status: 500, statusText: 'failed' });
  await vi.waitFor(() => expect(panel()!.textContent).toContain('The currencies did not load'));
  panel()!.querySelector<HTMLButtonElement>('br-state button')!.click();
  currencyRequest().flush({ currencies });
  await vi.waitFor(() => expect(panel()!.textContent).toContain('EUR'));
  const first = await add();
  expect(first.request.body).toEqual({ currencyId: 2, userRecordId: '102', customReferenceLabel: 'EUR Wallet' });
  first.flush({ message: 'Your plan has no room for it.' }, { status: 422, statusText: 'Refused' });
  await vi.waitFor(() => expect(notice()).toBe('Your plan has no room for it.'));
  // A `clientRequest` without a `wallet` stands for a change that must be approved first, so the
  // notice speaks of a request.
  (await add()).flush({ clientRequest: { id: 4 } });
  await vi.waitFor(() => expect(panel()).toBeNull());
  expect(notice()).toBe('Request to add wallet submitted successfully');
});
