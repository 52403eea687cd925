/*
 * Checks the recipient step of an order against a back end that answers nothing by itself, so each
 * test decides when a request succeeds or fails. setUp renders the step and answers the list of
 * countries. Most tests then select an account, settle so that the request for a usage claim goes
 * out, and answer it with respondTo before they look at the amount, the claim or the next request.
 * Answers have to be given in the order in which the step asks.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, type TestRequest, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { ConflictError } from '@app/core/requests/failure';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { SetProfile } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import type { Order } from '@app/domain/orders/order';
import { OrderAddRecipientComponent } from './order-add-recipient.component';

/**
 * The amount is text with a thousands separator, as the step has to parse it before it can add a
 * fee.
 */
const order = {
  id: 7,
  status: 'order_placed',
  amountFrom: '1,000.50',
  rate: 1.2,
  isLiveRate: false,
  expiry: '2027-01-04T23:59:59.000Z',
  currencyFrom: { id: 3, currencyName: 'GBP' },
  currencyTo: { id: 2, currencyName: 'EUR' },
} as Order;
const account = (id: number) => ({ id, companyId: 501, beneficiaryEmail: 'pay@oakline.example' });
/**
 * Pairs of name and code, in that order.
 */
const sendCountries = (request: TestRequest) => request.flush([['Germany', 'DE']]);
/**
 * The ID is part of both the usage and the token, so a test can tell which claim the step holds.
 */
const claim = (id: string) => ({
  usage: { insertedUsage: { id } },
  activeSubscription: { id: 'sub' },
  overageFee: 2.5,
  lfx_token: `token ${id}`,
});

describe('the recipient of an order', () => {
  let backEnd: HttpTestingController;

  // The inputs are added to the default order or replace it. A test can pass its own answer for
  // the countries to let that first request fail.
  async function setUp(inputs: Record<string, unknown> = {}, respondWithCountries = sendCountries) {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        ...[provideHttpClient(), provideHttpClientTesting()],
        { provide: ApprovalQueue, useValue: { paymentOf: async () => undefined } },
      ],
    });
    TestBed.inject(NgxPermissionsService).loadPermissions([...CorePermission.writeExchangeLaterMenu]);
    backEnd = TestBed.inject(HttpTestingController);
    const fixture = TestBed.createComponent(OrderAddRecipientComponent);
    for (const [name, value] of Object.entries({ order, ...inputs })) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    const step = fixture.componentInstance as any;
    // The second timer turn is for work that only starts once the first has finished. The
    // rendering comes last, so that it shows the results of both.
    const settle = async () => {
      await new Promise((resolve) => setTimeout(resolve));
      await new Promise((resolve) => setTimeout(resolve));
      fixture.detectChanges();
    };
    // Unlike respondTo, this accepts that there may be no such request.
    backEnd.match(({ url }) => url.endsWith('country-iso-codes.json')).forEach(respondWithCountries);
    await settle();
    // Matching takes a request off the pending list, so the same path can be answered again later,
    // and the count catches a missing or repeated request. The path may be any part of the URL:
    // '/orders/7' also matches a longer URL that contains it, but '/rate' doesn't match
    // '/exchange-rate'.
    const respondTo = async (path: string, respond: (request: TestRequest) => void) => {
      const requests = backEnd.match(({ url }) => url.includes(path));
      expect(requests).toHaveLength(1);
      respond(requests[0]);
      await settle();
      return requests[0].request;
    };
    return { step, settle, respondTo, fixture };
  }
  const refuse = (request: TestRequest) => request.flush({ message: 'Not now' }, { status: 400, statusText: 'No' });

  it('drops the fee of the previous account if usage for the new one cannot be reserved', async () => {
    const { step, settle, respondTo } = await setUp();
    step.onAccountSelectedCallback(account(1));
    await settle();
    await respondTo('usage-claims', (request) => request.flush(claim('first')));
    // 1000.50 plus the overage fee of 2.50.
    expect(step.totalAmount()).toBe('1003.00');
    step.onAccountSelectedCallback(account(2));
    await settle();
    const { body } = await respondTo('usage-claims', refuse);
    // The request for the second account names the usage that the first one reserved. After the
    // refusal neither claim is left, so the total falls back to 1000.50 without a fee.
    expect(body.existingUsage).toEqual({ id: 'first' });
    expect([step.totalAmount(), step.claimResponse()]).toEqual(['1000.50', undefined]);
  });

  it('reserves usage for the right country, even if the countries failed to load at first', async () => {
    const { step, settle, respondTo } = await setUp({}, (request) => request.error(new ProgressEvent('error')));
    step.onAccountSelectedCallback({ ...account(1), bankCountryCode: 'DE' });
    await settle();
    // The selection asks for the countries again, and the claim has to wait for them, because it
    // sends the name 'Germany' rather than the code 'DE'.
    await respondTo('country-iso-codes', sendCountries);
    const { body } = await respondTo('usage-claims', (request) => request.flush(claim('first')));
    expect(body.destinationCountry).toBe('Germany');
  });

  it('keeps the reserved usage of an order that could not be cancelled', async () => {
    const { step, settle, respondTo } = await setUp();
    // Keeps the dialog closed; the test runs its callback itself, as if the user had confirmed.
    const showWithCode = vi.spyOn(TestBed.inject(ConfirmationModalService), 'showWithCode').mockReturnValue();
    step.onAccountSelectedCallback(account(1));
    await settle();
    await respondTo('usage-claims', (request) => request.flush(claim('first')));
    step.onCancel();
    // The failure is caught at once and reduced to its status, since the callback only settles
    // after the requests below are answered, and a rejection without a handler would fail the run.
    const cancelled = Promise.resolve(showWithCode.mock.calls[0][0].callback('' as ConfirmationCode)).catch(
      (failure) => failure.status,
    );
    await respondTo('/orders/7', (request) => request.flush({ order }));
    await respondTo('/cancel', refuse);
    expect(await cancelled).toBe(400);
    // No DELETE may go out after the refusal, and the claim has to stay with the step, since the
    // order still exists.
    expect(backEnd.match(({ method }) => method === 'DELETE')).toHaveLength(0);
    expect(step.claimResponse()).toBeDefined();
  });

  it('switches to the new rate once the order has it', async () => {
    const { step, respondTo } = await setUp({ fromTransactionHistory: true });
    await respondTo('/exchange-rate', (request) => request.flush({ rateAfterSpread: 1.205 }));
    expect(step.newRate()).toBe(1.205);
    const respondWithRate = (rate: number) =>
      respondTo('/orders/7', (request) => request.flush({ order: { ...order, rate } }));
    // Not awaited, because it can't finish before the requests below are answered.
    void step.updateOrderRate();
    await respondWithRate(1.2);
    await respondTo('/rate', refuse);
    // After a refusal the order keeps 1.2, and 1.205 is still on offer for another attempt.
    expect([step.rate(), step.newRate()]).toEqual([1.2, 1.205]);
    void step.updateOrderRate();
    await respondWithRate(1.2);
    await respondTo('/rate', (request) => request.flush({}));
    // The order is read again after the change, and only this answer moves the step to 1.205 and
    // clears the offer.
    await respondWithRate(1.205);
    expect([step.rate(), step.newRate()]).toEqual([1.205, undefined]);
  });

  it('sends only the amount that the code was entered for, although the rate changes', async () => {
    const { step, settle, respondTo, fixture } = await setUp({ fromTransactionHistory: true, virtualAccounts: [{}] });
    // The amount follows the rate: 1.3 gives 1,300 EUR and 1.4 gives 1,400.
    const at = (rate: number) => ({ ...order, rate, amountTo: 1000 * rate });
    fixture.componentRef.setInput('order', at(1.2));
    // Hands each changed order back as the input, as a parent would; otherwise the step would keep
    // the order at the old rate.
    step.changed.subscribe((current: Order) => fixture.componentRef.setInput('order', current));
    // The test calls callbackFn itself later, so it can change the order between the request for a
    // code and its entry.
    const openCode = vi.spyOn(TestBed.inject(OtpV2ModalService), 'open').mockResolvedValue(false);
    await respondTo('/exchange-rate', (request) => request.flush({ rateAfterSpread: 1.3 }));
    step.selectDelivery('virtual_account');
    step.onAccountSelectedCallback(account(1));
    step.purpose().paymentPurpose.set(21);
    await settle();
    await respondTo('usage-claims', (request) => request.flush(claim('first')));

    void step.updateOrderRate();
    await respondTo('/orders/7', (request) => request.flush({ order: at(1.2) }));
    // The new rate is still being stored, so no code may be requested yet: it would be for an
    // amount that is about to change.
    await step.onSubmit();
    expect(openCode).not.toHaveBeenCalled();
    await respondTo('/rate', (request) => request.flush({}));
    await respondTo('/orders/7', (request) => request.flush({ order: at(1.3) }));
    await step.onSubmit();
    const { authorises, callbackFn } = openCode.mock.calls[0][0];
    expect(authorises).toContain('send 1,300.00 EUR');

    // The code was requested for 1,300.00 EUR, but the order would now send 1,400.00, so the
    // callback has to end in a conflict.
    fixture.componentRef.setInput('order', at(1.4));
    const outcome = callbackFn('246810').catch((failure) => failure);
    await settle();
    // Answers the order if it's read again, without requiring that it is.
    backEnd.match(({ url }) => url.endsWith('/orders/7')).forEach((request) => request.flush({ order: at(1.4) }));
    expect(await outcome).toBeInstanceOf(ConflictError);
  });

  it('names no account if the money goes into the wallet after all', async () => {
    const { step, settle, respondTo } = await setUp();
    step.onAccountSelectedCallback(account(1));
    await settle();
    await respondTo('usage-claims', (request) => request.flush(claim('first')));
    // The account was selected first and its usage reserved, so this checks that the later choice
    // of the wallet clears the recipient from the request.
    step.selectDelivery('wallet');
    step.purpose().paymentPurpose.set(21);
    void step.onSubmit();
    await settle();
    backEnd.match(({ url }) => url.endsWith('/orders/7')).forEach((request) => request.flush({ order }));
    await settle();
    // Requests that were answered no longer match, so the claim can't be mistaken for the
    // submission.
    const [{ request }] = backEnd.match(({ method }) => method === 'POST');
    expect(request.body).toMatchObject({ recipient: null, deliverToWallet: true });
  });

  it('passes only IDs back to the form, since the tab history outlives a session', async () => {
    const { step, settle } = await setUp();
    TestBed.inject(Store).dispatch(SetProfile({ id: 3 } as UserRecord));
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    void step.onPrevious();
    await settle();
    // The state is compared in full, so a further field, such as the amount or the recipient,
    // would fail here. The 3 is the ID of the profile set above.
    expect(navigate).toHaveBeenCalledWith('/platform/order', { state: { order: 7, of: 3 } });
  });

  it('has to be selected again if a colleague has changed the currency', async () => {
    const { step, settle, respondTo, fixture } = await setUp({
      account: { ...account(1), currency: order.currencyTo },
    });
    // The account from the input gets its claim without being selected by hand.
    await respondTo('usage-claims', (request) => request.flush(claim('first')));
    step.onAccountSelectedCallback(account(2));
    await settle();
    await respondTo('usage-claims', (request) => request.flush(claim('second')));
    // A new order object with another rate but the same currency must not drop the selection.
    fixture.componentRef.setInput('order', { ...order, rate: 1.3 });
    await settle();
    expect([step.recipientFullAccount()?.id, step.claimResponse()]).toEqual([2, claim('second')]);
    fixture.componentRef.setInput('order', { ...order, currencyTo: { id: 1, currencyName: 'USD' } });
    await settle();
    // Account 1 from the input doesn't come back either: it's in EUR, and the order now pays out
    // USD.
    expect([step.recipientFullAccount(), step.claimResponse()]).toEqual([undefined, undefined]);
  });

  it('prefers the chosen way of delivery to that of the order', async () => {
    const { step } = await setUp({ order: { ...order, deliverToWallet: true } });
    // Without a choice, the order's own deliverToWallet decides.
    expect(step.deliverToWallet()).toBe('wallet');
    step.selectDelivery('bank');
    expect(step.deliverToWallet()).toBe('bank');
  });
});
