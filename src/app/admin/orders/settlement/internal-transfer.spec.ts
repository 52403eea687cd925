/*
 * Tests the conversion widget against a simulated back end, with a fake clock that decides when
 * quotes expire. The dialogs are replaced by stubs that keep their callback, so a test can let
 * time pass before it confirms. Calls that wait for a response are started without `await`, then
 * the response is flushed, and `settled()` lets the widget catch up before anything is checked.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';

import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import type { Order } from '@app/domain/orders/order';
import { InternalTransferComponent } from './internal-transfer.component';

const currency = (id: number, currencyName: string) => ({ id, currencyName }) as Order['currencyFrom'];
/**
 * Holds just the fields these tests need, hence the cast. Without a second argument the order
 * isn't converted, so the widget starts at the `fresh` stage.
 */
const order = (id: number, executedRate: number | null = null) =>
  ({
    id,
    reference: `EN-${id}`,
    currencyFrom: currency(3, 'GBP'),
    currencyFromId: 3,
    currencyTo: currency(2, 'EUR'),
    currencyToId: 2,
    amountFrom: 1000,
    amountTo: 1150,
    rate: 1.15,
    executedRate,
    transactionState: 'inward_remittance_confirmed',
  }) as Order;

describe('conversion of an order’s escrow', () => {
  let backEnd: HttpTestingController;
  let fixture: ComponentFixture<InternalTransferComponent>;
  let widget: InternalTransferComponent;
  let confirm: () => Promise<unknown>;
  let emittedOrders: Order[];
  const warning = vi.fn();
  // Advancing by 0 ms runs pending promise callbacks and timers that are already due, without
  // using up a quote's lifetime.
  const settled = () => vi.advanceTimersByTimeAsync(0);
  const text = () => fixture.nativeElement.textContent as string;
  // `expectOne` also fails on a second matching request, so each use proves that the request was
  // sent just once.
  const request = (method: string, path: string) =>
    backEnd.expectOne((candidate) => candidate.method === method && candidate.url.includes(path));
  // Returns the request, so that a test can check the body that was sent.
  const respond = async (method: string, path: string, body: object) => {
    const sent = request(method, path);
    sent.flush(body);
    await settled();
    return sent.request;
  };
  const show = async (shown: Order) => {
    fixture.componentRef.setInput('order', shown);
    await settled();
  };
  // `getQuote()` can't be awaited here: it finishes only after the response on the next line.
  const quote = async (method: string, body: object) => {
    widget.onChangeOption(method);
    void widget.getQuote();
    await respond('GET', 'escrow-rates', body);
  };

  beforeEach(async () => {
    vi.useFakeTimers();
    warning.mockClear();
    emittedOrders = [];
    // Stores the latest dialog's callback instead of running it. The `async` wrapper turns an
    // exception into a rejected promise.
    const captureCallback = (callback: () => unknown) => void (confirm = async () => callback());
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        onceOnlyStub,
        { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
        { provide: ToasterService, useValue: { warning, success: () => undefined } },
        {
          provide: ConfirmationModalService,
          useValue: {
            showWithCode: ({ callback }: { callback: () => unknown }) => captureCallback(callback),
            confirm: ({ callback }: { callback: () => unknown }) => captureCallback(callback),
          },
        },
      ],
    });
    backEnd = TestBed.inject(HttpTestingController);
    fixture = TestBed.createComponent(InternalTransferComponent);
    fixture.componentRef.setInput('order', order(1));
    // Stands for a check that passes: it resolves to the ID it was given, which the conversion
    // then sends.
    fixture.componentRef.setInput('recheck', async (id: unknown) => id);
    fixture.autoDetectChanges();
    widget = fixture.componentInstance;
    widget.onOrderModifiedCallback.subscribe(({ order }) => emittedOrders.push(order));
    await settled();
  });
  afterEach(() => vi.useRealTimers());

  it('sends a quote with its own method and id, and reports the converted order', async () => {
    await quote('corpay', { rate: 1.25, quoteId: 'Q-1' });
    expect(text()).toContain('Convert 1,000.00 GBP');
    // Another vendor discards the quote, so the test has to get a new one before it can convert.
    widget.onChangeOption('sucden');
    await settled();
    expect(text()).not.toContain('Convert 1,000.00 GBP');
    await quote('corpay', { rate: 1.25, quoteId: 'Q-1' });
    widget.showConvertDialog();
    void confirm();
    // The recheck is asynchronous, so the conversion request exists only after this.
    await settled();
    const { body } = await respond('POST', 'escrow-conversion', { order: order(1, 1.25), rate: 1.25 });
    expect(body).toEqual({ exchangeMethod: 'corpay', quoteId: 'Q-1' });
    expect(emittedOrders).toEqual([order(1, 1.25)]);
    expect(text()).toContain('Reset rates');
  });

  // The last number is the expected lifetime in seconds. An expiry 45.8 seconds ahead is truncated
  // to 45, one that has passed gives 0, and a missing one falls back to 20. The 8 seconds for
  // `corpay` come from the partner's own entry.
  it.each([
    ['currencyCloud', {}, 20],
    ['corpay', {}, 8],
    ['bankingCircle', { expiry: 45_800 }, 45],
    ['bankingCircle', { expiry: -5 }, 0],
    ['bankingCircle', {}, 20],
  ])(
    'expires a quote from %s with %o after %d seconds, even while the dialog is open',
    async (method, quoteFields, validSeconds) => {
      // Computed inside the test because the table is built before the fake clock starts.
      const expiry = 'expiry' in quoteFields ? new Date(Date.now() + quoteFields.expiry).toISOString() : undefined;
      await quote(method, { rate: 1.25, expiry });
      widget.showConvertDialog();
      // Stops 1 ms before the end, when there must be no warning yet; the 2 ms below then pass it.
      // A lifetime of 0 has no such moment.
      if (validSeconds) await vi.advanceTimersByTimeAsync(validSeconds * 1000 - 1);
      if (validSeconds) expect(warning).not.toHaveBeenCalled();
      await vi.advanceTimersByTimeAsync(2);
      // The dialog still holds the old quote, which the widget has dropped by now, so confirming
      // only warns again and posts nothing.
      await confirm();
      backEnd.expectNone(({ method }) => method === 'POST');
      expect(warning).toHaveBeenLastCalledWith('Quote expired, please click on "Get Quote" to get live rate');
    },
  );

  it('keeps a quote and its vendor while the order is unchanged, except for a message to the client', async () => {
    await quote('corpay', { rate: 1.25, quoteId: 'Q-1' });
    // Neither field is part of the widget's `version`, so its effect doesn't run and the quote
    // survives.
    await show({ ...order(1), outwardAcknowledge: true, updatedAt: '2026-01-02' });
    expect(text()).toContain('Convert 1,000.00 GBP');
    expect(widget['exchangeMethod']()).toBe('corpay');
    // The amount is part of `version`. A quote for 1,000 must not be offered for 900.
    await show({ ...order(1), amountFrom: 900 });
    expect(text()).not.toContain('Convert 900.00 GBP');
  });

  it('warns that a vendor has already converted an order whose rates were reset', async () => {
    // The order has no executed rate but does have the audit entry of a vendor's conversion, which
    // is the state after a reset.
    await show({ ...order(1), audits: [{ subType: 'Convert From Escrow', createdAt: '2026-12-24' }] });
    await quote('corpay', { rate: 1.25, quoteId: 'Q-1' });
    expect(text()).toContain('already converted by a vendor on 24 Dec 2026');
    await show({ ...order(2), audits: [] });
    await quote('corpay', { rate: 1.25, quoteId: 'Q-2' });
    expect(text()).not.toContain('already');
  });

  it('keeps an order converted if resetting its rates fails', async () => {
    await show(order(1, 1.25));
    widget.showResetDialog();
    void confirm();
    await settled();
    request('PATCH', 'topUps/undo').flush({ message: 'Too late.' }, { status: 409, statusText: '' });
    await settled();
    // The widget searches for top-ups even after a failed reset, so this request must be answered
    // too.
    await respond('GET', 'topUps/available', { availableTopups: [] });
    expect(warning).toHaveBeenCalledWith('Too late.');
    expect(text()).toContain('Reset rates');
    expect(text()).not.toContain('Get Quote');
    expect(emittedOrders).toEqual([]);
  });

  it('starts over with another order, and drops stale responses for the previous one', async () => {
    widget.onChangeOption('manually');
    void widget.getQuote();
    const topUp = { id: 81, reference: 'LQ-1', currencyFromId: 3, sellRate: 1.2 };
    await respond('GET', 'topUps/available', { availableTopups: [topUp, { ...topUp, id: 82 }] });
    widget.getVendorRate(81);
    await show(order(2));
    widget.onChangeOption('sucden');
    void widget.getQuote();
    // Changing the order makes the pending quote request outdated, so the rate of 9 that arrives
    // next is ignored.
    await show(order(3));
    await respond('GET', 'escrow-rates', { rate: 9 });
    expect(text()).not.toContain('Current rate');
    // The top-up chosen for order 1 must not carry over. With no list and no selection, nothing is
    // sent.
    await widget.saveManualRate();
    expect(warning).toHaveBeenLastCalledWith('Please enter valid vendor');

    widget.onChangeOption('manually');
    void widget.getQuote();
    // Two top-ups are needed here, as a single one would be selected without the operator's
    // choice.
    await respond('GET', 'topUps/available', { availableTopups: [topUp, { ...topUp, id: 82 }] });
    widget.getVendorRate(82);
    await settled();
    expect(text()).toContain('Manual rate1 GBP = 1.2000 EUR');
    backEnd.verify();
  });

  it('claims nothing about the top-ups if searching for them again has failed', async () => {
    widget.onChangeOption('manually');
    void widget.getQuote();
    await respond('GET', 'topUps/available', { availableTopups: [] });
    expect(text()).toContain('No top-up holds enough');
    // The second search turns the empty list back into `null`, so the failure can't be mistaken
    // for a result without top-ups.
    void widget.getQuote();
    request('GET', 'topUps/available').flush({ message: 'Down' }, { status: 500, statusText: '' });
    await settled();
    expect(text()).toContain('The top-ups did not load');
    expect(text()).not.toContain('No top-up holds enough');
  });

  it('converts from a top-up that was paid in another currency', async () => {
    widget.onChangeOption('manually');
    void widget.getQuote();
    const topUp = { id: 81, reference: 'LQ-1', currencyFromId: 9, sellRate: 1.2 };
    await respond('GET', 'topUps/available', { availableTopups: [topUp] });
    // No top-up is selected first: saving picks the only one by itself. It was paid in currency 9
    // and the order in 3, so its rate of 1.2 isn't used, and the reported 1.18 comes from the
    // response.
    void widget.saveManualRate();
    await settled();
    expect((await respond('PATCH', 'executed-rate', { order: order(1, 1.18) })).body).toEqual({ rateId: 81 });
    expect(emittedOrders).toEqual([order(1, 1.18)]);
  });
});
