/*
 * Tests a row of the offer table from the outside: what it shows, which buttons it has, and which
 * requests, navigation and store actions follow a click. `setUp` renders the row with a simulated
 * back end, whose requests the tests answer one by one. An action reloads its offer first, so
 * `expectAfterReload` answers that before it hands over the request of the action itself. These
 * steps are asynchronous, hence the calls of `vi.waitFor`.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetRole } from '@app/core/session/auth.action';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { ToggleSelectedOffer, UpdateOffer } from '@app/domain/people/admin.action';
import { OfferTableEntryComponent } from './offer-table-entry.component';

const order = { id: 7, currencyFrom: { currencyName: 'GBP' }, currencyTo: { currencyName: 'EUR' } } as Order;
/**
 * The figures belong together: 400 divided by 100 is the rate of 4. Tests that override one of
 * them should keep that in mind.
 */
const offer = (fields: Partial<MarketplaceOffer> = {}): MarketplaceOffer => ({
  id: 5,
  reference: 'B-5',
  state: 'offered',
  amount: 400,
  amountTo: 100,
  rate: 4,
  destinationOrderId: 7,
  ownerCanAccept: true,
  userRecordId: 3,
  ...fields,
});

/**
 * Permissions are loaded before the component is created, and inputs are set before the first
 * change detection, so the first rendering already has both. Entries in `inputs` replace the
 * default order and offer.
 */
function setUp(inputs: Record<string, unknown> = {}, permission = 'WRITE_EXCHANGE_LATER') {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [provideHttpClient(), provideHttpClientTesting(), onceOnlyStub],
  });
  TestBed.inject(NgxPermissionsService).loadPermissions([permission]);
  const backEnd = TestBed.inject(HttpTestingController);
  const routes = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
  const fixture = TestBed.createComponent(OfferTableEntryComponent);
  for (const [name, value] of Object.entries({ order, offer: offer(), ...inputs }))
    fixture.componentRef.setInput(name, value);
  const accepted = vi.fn();
  fixture.componentInstance.onOfferAccepted.subscribe(accepted);
  fixture.detectChanges();
  const row: HTMLElement = fixture.nativeElement;
  // Clicks the first button whose text contains `name`, and throws if there's none, so a click
  // also proves that the button is shown.
  const click = (name: string) =>
    [...row.querySelectorAll('button')].find((button) => button.textContent?.includes(name))!.click();
  return { fixture, backEnd, routes, accepted, row, click };
}

// As it stands, the offer shows `amountTo` (100) in GBP and `amount` (400) in EUR. Inverted, the
// two amounts change places and the rate of 4 becomes 1 / 4 = 0.25.
it.each([
  [false, ['100.00 GBP', '400.00 EUR', '4.0000']],
  [true, ['400.00 GBP', '100.00 EUR', '0.2500']],
])('shows an offer in the terms of the listing order (which made it: %s)', (inverted, figures) => {
  const { row } = setUp({ inverted });
  expect([...row.querySelectorAll(':scope > span')].slice(0, 3).map((cell) => cell.textContent)).toEqual(figures);
});

it('shows no actions to users who can only view the order', () => {
  const { row } = setUp({ showCheckbox: false }, 'READ_EXCHANGE_LATER');
  expect(row.querySelectorAll('br-button')).toHaveLength(0);
});

/** Answers the requests that reload the offer before an action and after a refusal, and returns the request to `path`. */
function expectAfterReload(backEnd: HttpTestingController, path: string, shown = offer()) {
  // `match` also removes the requests it finds from the pending ones, so a later call sees only
  // new reloads. Their number isn't fixed: after a refusal, there can be another one waiting.
  const reloads = backEnd.match(({ url }) => url.endsWith('/offers/5'));
  expect(reloads.length).toBeGreaterThan(0);
  for (const reload of reloads) reload.flush({ offer: shown });
  // The request of the action is sent only some time after the reload was answered, so it has to
  // be awaited.
  return vi.waitFor(() => backEnd.expectOne(({ url }) => url.endsWith(path)));
}

/**
 * The dialog isn't part of the row's element, so it's looked up in the whole document.
 */
const confirmButton = () => document.querySelector('br-dialog [data-main]') as HTMLElement;

it('accepts once, and opens the order only if that succeeded', async () => {
  const { backEnd, routes, accepted, click } = setUp();
  const accept = async () => {
    click('Accept');
    await vi.waitFor(() => expect(confirmButton().textContent).toContain('Accept bid'));
    confirmButton().click();
    // The second click must have no effect: `expectOne` would fail if there were two requests to
    // accept the offer.
    confirmButton().click();
  };
  await accept();
  (await expectAfterReload(backEnd, '/offers/accept')).flush({ message: 'Gone' }, { status: 409, statusText: 'No' });
  // `onOfferAccepted` is emitted even though the back end refused. Only the navigation depends on
  // success.
  await vi.waitFor(() => expect(accepted).toHaveBeenCalledOnce());
  expect(routes).not.toHaveBeenCalled();
  await accept();
  (await expectAfterReload(backEnd, '/offers/accept')).flush({ offers: [offer({ state: 'accepted' })] });
  // The route ends with the id of the order, 7, and that of the offer, 5.
  await vi.waitFor(() => expect(routes).toHaveBeenCalledWith(['/platform/orders', 7, 5]));
});

it('shows why an offer could not be rejected, and updates it everywhere once it is', async () => {
  // Spying on the prototype reaches the toaster whichever instance the component gets.
  const error = vi.spyOn(ToasterService.prototype, 'error').mockImplementation(() => undefined);
  const { fixture, backEnd, row, click } = setUp();
  const dispatch = vi.spyOn(TestBed.inject(Store), 'dispatch');
  click('Reject');
  (await expectAfterReload(backEnd, '/offers/reject')).flush(
    { message: 'It has been answered.' },
    { status: 409, statusText: 'No' },
  );
  await vi.waitFor(() => expect(error).toHaveBeenCalledWith('It has been answered.'));
  // Rules out only the update to `rejected`; other actions may have been dispatched.
  expect(dispatch).not.toHaveBeenCalledWith(UpdateOffer(offer({ state: 'rejected' })));
  click('Reject');
  (await expectAfterReload(backEnd, '/offers/reject')).flush({ success: true });
  await vi.waitFor(() => expect(dispatch).toHaveBeenCalledWith(UpdateOffer(offer({ state: 'rejected' }))));
  await fixture.whenStable();
  expect(row.textContent).toContain('Rejected');
});

it('lets operators transfer an offer once both sides have paid, and then reloads it', async () => {
  // Only the owner has paid at first. `paid` adds the bidder's payment, the one difference that
  // makes the transfer possible.
  const accepted = offer({ state: 'accepted', fundsTransferredByOwner: true });
  const paid = { ...accepted, fundsTransferredByBidder: true };
  const { fixture, backEnd, click } = setUp({ offer: accepted });
  const store = TestBed.inject(Store);
  store.dispatch(SetRole('LUMRA_ADMIN' as never));
  const showWithCode = vi.spyOn(TestBed.inject(ConfirmationModalService), 'showWithCode').mockReturnValue();
  fixture.detectChanges();
  const dispatch = vi.spyOn(store, 'dispatch');
  click('Transfer');
  // With one payment outstanding, the click must not send any request, not even a reload.
  backEnd.expectNone(() => true);
  fixture.componentRef.setInput('offer', paid);
  fixture.detectChanges();
  click('Transfer');
  // `showWithCode` is mocked, so no panel opens. Calling the callback it was given takes the place
  // of entering a code.
  showWithCode.mock.lastCall![0].callback('246810' as ConfirmationCode);
  (await expectAfterReload(backEnd, '/orders/offer/transfer', paid)).flush({ success: true });
  // After the transfer, the offer is requested once more. The `completed` state that this returns
  // has to reach the store, not the one from before.
  await vi.waitFor(() =>
    backEnd.expectOne(({ url }) => url.endsWith('/offers/5')).flush({ offer: offer({ state: 'completed' }) }),
  );
  await vi.waitFor(() => expect(dispatch).toHaveBeenCalledWith(UpdateOffer(offer({ state: 'completed' }))));
});

it('has no "Accept" button while offers are selected', () => {
  const { fixture, row } = setUp();
  // The selected offer is number 9, not the one in this row: any selection hides the button.
  TestBed.inject(Store).dispatch(ToggleSelectedOffer(offer({ id: 9 }), true));
  fixture.detectChanges();
  expect(row.textContent).not.toContain('Accept');
});
