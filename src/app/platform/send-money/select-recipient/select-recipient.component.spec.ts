/*
 * Runs the whole send panel against a fake back end, to check what happens to an order's payment
 * when it's accepted, lost, edited or replaced. An interceptor answers the HTTP requests: tests
 * queue the successive states of the order in `orders`, and find the posted payments in
 * `payments`. The setup opens order 5 and selects the client's own wallet and a purpose, so a test
 * starts one click short of paying. Tests about bank accounts switch to the first radio button
 * before they go on.
 */
import {
  HttpErrorResponse,
  HttpInterceptorFn,
  HttpResponse,
  provideHttpClient,
  withInterceptors,
} from '@angular/common/http';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';
import { Subject, of, throwError } from 'rxjs';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { DocumentService } from '@app/domain/documents/document.service';
import { OrderAddRecipientComponent, type ProceededOrder } from '@app/domain/order-steps/order-add-recipient.component';
import type { Order, OrderResponse } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { PanelService } from '@brio/panel.service';
import { RegistrationService } from '@app/domain/people/registration.service';
import { LumraSubscriptionsService } from '@app/domain/subscriptions/subscriptions.service';
import type { UsageClaim, Wallet } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { SendMoneyCoreComponent } from '@app/platform/send-money/send-money-core.component';
import { ConversionSourceType } from '@app/platform/send-money/send.types';

/**
 * The ids are 1 for GBP and 2 for EUR, which the fake wallet search compares with its `currencyId`
 * parameter.
 */
const [gbp, eur] = ['GBP', 'EUR'].map((currencyName, index) => ({ id: index + 1, currencyName }));
const order = {
  id: 5,
  reference: 'EN-5',
  status: 'order_placed',
  currencyFrom: gbp,
  currencyTo: eur,
  amountFrom: 100,
  amountTo: 116,
};
/**
 * The order as the back end returns it once it has been paid from a wallet into a wallet.
 */
const paid = { ...order, status: 'deposit_recorded', isInitiatedFromWallet: true, deliverToWallet: true };
/**
 * Oakline has id 9 and a bank in Ireland, Tallow has id 10 and no country for its bank. Both are
 * in Germany themselves, so the tests can tell which of the two countries was used.
 */
const [oakline, tallow] = ['Oakline', 'Tallow'].map((representativeName, index) => ({
  id: 9 + index,
  reference: representativeName,
  representativeName,
  currency: eur,
  adminVerified: 'approved',
  isSelfAccount: false,
  country: 'Germany',
  bankCountryCode: ['IE', null][index],
}));
/**
 * A wallet is the default one unless `more` is passed, as that replaces the whole object with
 * `isDefault`.
 */
const wallet = (id: number, currency: object, more: object = { isDefault: true }) => ({
  id,
  currency,
  balance: '500.00',
  ...more,
});
/**
 * Wallet 6 isn't a default, so payments come from wallet 7 unless the client selects another.
 * Wallet 8 is the only one that can receive EUR.
 */
const wallets = [wallet(6, gbp, { customReferenceLabel: 'Payroll' }), wallet(7, gbp), wallet(8, eur)];

describe('payment of an order', () => {
  let fixture: ComponentFixture<SendMoneyCoreComponent>;
  /** The back end's successive responses for the order. The last one is repeated. */
  let orders: (object | undefined)[];
  let payments: object[];
  let isResponseLost: boolean;

  // Angular reports status 0 if no response arrives, so the panel can't know whether the request
  // was carried out.
  const loseResponse = () => throwError(() => new HttpErrorResponse({ status: 0 }));
  const backEnd: HttpInterceptorFn = ({ url, method, body, params }) => {
    const respond = (value: object) => of(new HttpResponse({ status: 200, body: value }));
    if (url.endsWith('/orders/5')) {
      // With `[order, paid]`, the first read returns the unpaid order and each later one the paid
      // order. An `undefined` entry is a read whose response is lost.
      const current = orders.length > 1 ? orders.shift() : orders[0];
      return current ? respond({ order: current }) : loseResponse();
    }
    if (method === 'POST' && url.includes('/profile/payments/')) {
      // Recorded before the response can be lost, as a payment without a response may still have
      // reached the back end.
      payments.push(body as object);
      return isResponseLost ? loseResponse() : respond({ reference: 'EN-5' });
    }
    if (url.endsWith('/wallets/search'))
      return respond({
        items: wallets.filter(({ currency }) => `${(currency as typeof gbp).id}` === params.get('currencyId')),
      });
    if (url.endsWith('.json')) return respond([]);
    // This key should come back as `supportingDocS3Key` in a payment with a document.
    if (url.endsWith('/upload-link')) return respond({ link: '/stored', key: 'invoice.pdf' });
    if (url.endsWith('/profile/wallet/accounts')) return respond({ items: [oakline, tallow], metadata: { total: 2 } });
    // Answers the remaining requests with one body that has the fields of several responses.
    return respond({ wallet: wallet(7, gbp), currencies: [gbp, eur], items: [], metadata: { total: 0 } });
  };
  const text = () => fixture.nativeElement.textContent;
  const click = async (name: string) => {
    const buttons: HTMLElement[] = [...fixture.nativeElement.querySelectorAll('button')];
    // Takes the first button that contains the text and throws if there's none, so a missing
    // button fails the test right here.
    buttons.find(({ textContent }) => textContent!.includes(name))!.click();
    await settle();
  };
  const settle = async () => {
    // A timer runs after the promise callbacks that are already queued, so work they start is
    // under way before the fixture is asked whether it's stable.
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };

  beforeEach(async () => {
    [orders, payments, isResponseLost] = [[order], [], false];
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(withInterceptors([backEnd]))],
    });
    TestBed.inject(NgxPermissionsService).loadPermissions(['WRITE_ALL']);
    // The only purpose on offer, so the payments below are expected to have `purposeId` 21.
    TestBed.inject(DocumentService).setPurposeDocs([{ id: 21, title: 'Goods' }]);
    fixture = TestBed.createComponent(SendMoneyCoreComponent);
    fixture.componentRef.setInput('workflow', { name: 'existing-fx', id: 5 });
    await settle();
    // For an order, the second choice is the client's own wallet and the first is a bank account.
    fixture.nativeElement.querySelectorAll('[type=radio]')[1].click();
    await settle();
    const purpose = fixture.nativeElement.querySelector('app-purpose-of-payment ng-select input');
    // The first key opens the list and the second selects the marked entry.
    for (const key of ['ArrowDown', 'Enter']) {
      purpose.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
      await settle();
    }
  });

  it('is only read again, not repeated, once it was accepted', async () => {
    // Two reads find the order unpaid, the one after the payment is lost, and the last finds it
    // paid.
    orders = [order, order, undefined, paid];
    await click('Send to wallet');
    expect(text()).toContain('Your payment was sent');
    expect(text()).not.toContain('Edit amount');
    // Reads the order again. The list of payments below still has one entry, so this didn't send a
    // second one.
    await click('Show details');
    expect(text()).not.toContain('Show details');
    expect(payments).toEqual([
      expect.objectContaining({
        sourceWalletId: 7,
        targetWalletId: 8,
        sourceAmount: 100,
        targetAmount: 116,
        purposeId: 21,
      }),
    ]);
  });

  it('doesn’t offer a finished step again while the order is being read', async () => {
    // Keeps the response open until the test emits it, so that the state in between can be
    // checked.
    const response = new Subject<OrderResponse>();
    vi.spyOn(TestBed.inject(OrderService), 'getOrderByID').mockReturnValue(response);
    // Not awaited, as it can't finish before the response below is emitted.
    void fixture.componentInstance['proceed'](order as unknown as ProceededOrder);
    await settle();
    // While the order is read, the panel takes no input and the old step is gone, so it can't be
    // submitted twice.
    expect([fixture.nativeElement.inert, text().includes('Send to wallet')]).toEqual([true, false]);
    response.next({ order: { ...order, status: 'recipient_added' } } as unknown as OrderResponse);
    response.complete();
    await settle();
    expect([fixture.nativeElement.inert, text()]).toEqual([false, expect.stringContaining('How will you pay?')]);
  });

  it('is made from the wallet that the client selects if the order was booked earlier', async () => {
    const list = fixture.nativeElement.querySelector('app-wallet-select ng-select input');
    // Opens the list at the selected wallet 7, moves up to wallet 6 and selects it.
    for (const key of ['ArrowDown', 'ArrowUp', 'Enter']) {
      list.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
      await settle();
    }
    await click('Send to wallet');
    expect(payments).toEqual([expect.objectContaining({ sourceWalletId: 6, targetWalletId: 8 })]);
  });

  it('is looked up before anything else can happen if its response was lost', async () => {
    isResponseLost = true;
    // The payment is posted but its response is lost. The third read then finds the order paid,
    // which is enough for the confirmation, without a second request.
    orders = [order, order, paid];
    await click('Send to wallet');
    expect(fixture.nativeElement.querySelector('v-confirmation')).toBeTruthy();
    expect(payments.length).toBe(1);
  });

  it('goes to the recipient that was selected last, with everything that was entered, after the amount was edited', async () => {
    // This workflow brings Oakline along as the recipient. Tallow is selected by hand below and
    // has to win over it.
    fixture.componentRef.setInput('workflow', { name: 'new-beneficiary', beneficiary: oakline });
    fixture.nativeElement.querySelector('[type=radio]').click();
    await settle();
    fixture.nativeElement.querySelectorAll('app-account-row [role=radio]')[1].click();
    await settle();
    const step = fixture.componentInstance['step']() as any;
    step.customReferenceLabel.set('INV-7');
    await click('Edit amount');
    expect(text()).toContain('You send');
    // Editing the amount leads to a new order, here with id 6 and 232 EUR in place of 116.
    fixture.componentInstance['onUpdateOrder']({ ...order, id: 6, amountTo: 232 } as unknown as Order);
    await settle();
    // Resolving to false ends the step without a payment. The test only needs the text that the
    // client would authorise with the code.
    const openCode = vi.spyOn(TestBed.inject(OtpV2ModalService), 'open').mockResolvedValue(false);
    await click('Send to bank account');
    expect(openCode.mock.calls[0][0].authorises).toMatch(
      /send 232.00 EUR from .* to Tallow, with the reference “INV-7”/,
    );
  });

  it('goes on with the same order and recipient after the order failed to reload', async () => {
    fixture.componentRef.setInput('workflow', { name: 'new-beneficiary', beneficiary: oakline });
    fixture.nativeElement.querySelector('[type=radio]').click();
    await settle();
    fixture.nativeElement.querySelectorAll('app-account-row [role=radio]')[1].click();
    // The first read is lost and the retry finds a changed amount, so the text below shows that
    // the new order is used with the recipient selected before.
    orders = [undefined, { ...order, amountTo: 232 }];
    // Without an order to go on with, the panel has to read it, and that read fails.
    await fixture.componentInstance['continueOrder'](undefined);
    await settle();
    expect(text()).toContain('This payment did not load');
    expect(text()).not.toContain('Send to bank account');
    await click('Try again');
    const openCode = vi.spyOn(TestBed.inject(OtpV2ModalService), 'open').mockResolvedValue(false);
    await click('Send to bank account');
    expect(openCode.mock.calls[0][0].authorises).toMatch(/send 232.00 EUR from .* to Tallow/);
  });

  it.each([
    ['given back if the client leaves', false, 1],
    ['used up by the payment', true, 0],
  ])('reserves plan usage for the country of the bank, which is %s', async (_, isPaid, givenBack) => {
    // Each pair holds a name and a code. Oakline's bank has the code IE, so 'Ireland' shows that
    // the bank's country was used and not the recipient's own, Germany.
    vi.spyOn(TestBed.inject(RegistrationService), 'loadCountries').mockResolvedValue([['Ireland', 'IE']]);
    const claim = { usage: { insertedUsage: { id: 'U-1' } }, activeSubscription: { id: 'S-1' } } as UsageClaim;
    const reserve = vi.spyOn(TestBed.inject(WalletService), 'reserveClaimForExchange').mockResolvedValue(claim);
    const giveBack = vi.spyOn(TestBed.inject(LumraSubscriptionsService), 'reverseUsageAsync').mockResolvedValue({});
    fixture.nativeElement.querySelector('[type=radio]').click();
    await settle();
    fixture.nativeElement.querySelector('app-account-row [role=radio]').click();
    await settle();
    expect(reserve).toHaveBeenCalledWith(expect.objectContaining({ destinationCountry: 'Ireland' }));
    const openCode = vi.spyOn(TestBed.inject(OtpV2ModalService), 'open').mockResolvedValue(false);
    await click('Send to bank account');
    // Does what the code dialog would do once the client has entered a code, which sends the
    // payment.
    if (isPaid) await openCode.mock.calls[0][0].callbackFn('246810');
    fixture.destroy();
    // Usage is given back after the panel is destroyed, so the test waits for one more timer
    // before it counts the calls.
    await new Promise((resolve) => setTimeout(resolve));
    expect(giveBack).toHaveBeenCalledTimes(givenBack);
  });

  it('reserves plan usage for the recipient’s own country if the record has none for the bank', async () => {
    const reserve = vi.spyOn(TestBed.inject(WalletService), 'reserveClaimForExchange');
    fixture.nativeElement.querySelector('[type=radio]').click();
    await settle();
    // Selects Tallow, whose `bankCountryCode` is null.
    fixture.nativeElement.querySelectorAll('app-account-row [role=radio]')[1].click();
    await settle();
    expect(reserve).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ destinationCountry: 'Germany' }));
  });

  it('is never made with the plan usage of an order that it replaces', async () => {
    const { componentInstance: panel } = fixture;
    await panel['proceed']({ ...order, claimResponse: { lfx_token: 'claim' } } as unknown as ProceededOrder);
    expect(panel['claimResponse']()).toBeDefined();
    // The claim belongs to order 5. Order 6 replaces that order, so the claim must be gone before
    // a payment can use it.
    panel['onUpdateOrder']({ ...order, id: 6 } as unknown as Order);
    expect(panel['claimResponse']()).toBeUndefined();
  });

  it('keeps what was entered if a wallet covers only the edited amount', async () => {
    // More than the 500.00 in each wallet, so the panel asks for the recipient of an order that's
    // paid by bank transfer.
    orders = [{ ...order, amountFrom: 1000 }];
    fixture.componentInstance['onForceReload']();
    await settle();
    expect(text()).toContain('None of your wallets holds enough');
    fixture.nativeElement.querySelectorAll('app-account-row [role=radio]')[1].click();
    await settle();
    // The values are set on the form itself. It's removed when the amount is edited, so they
    // survive only if the panel takes them over first.
    const entered = fixture.debugElement.query(By.directive(OrderAddRecipientComponent)).componentInstance;
    entered.customReferenceLabel.set('INV-7');
    entered.purpose().paymentPurpose.set(21);
    entered.purpose().purposeDocument.set(new File(['-'], 'invoice.pdf'));
    await click('Edit amount');
    const { componentInstance: panel } = fixture;
    panel['setFundSource']({ sourceType: ConversionSourceType.Wallet, sourceWallet: wallets[1] as Wallet });
    // Back to 100, which wallet 7 covers, so the client pays from the wallet in a different step
    // from the one where the details were entered.
    orders = [order];
    panel['onUpdateOrder'](order as unknown as Order);
    await settle();
    const openCode = vi.spyOn(TestBed.inject(OtpV2ModalService), 'open').mockResolvedValue(false);
    await click('Send to bank account');
    await openCode.mock.calls[0][0].callbackFn('246810');
    // Id 10 is Tallow. Recipient, reference, purpose and document all come from the earlier form.
    expect(payments).toMatchObject([
      { targetAccountId: 10, customPaymentReference: 'INV-7', purposeId: 21, supportingDocS3Key: 'invoice.pdf' },
    ]);
  });

  it('is cancelled with a notice if its amount is edited', async () => {
    const notice = vi.spyOn(TestBed.inject(ToasterService), 'info');
    await click('Edit amount');
    // The notice names the order by its reference, so that the client can recognise it.
    expect(notice).toHaveBeenCalledWith('Order EN-5 was cancelled. A new order gets the current rate.');
  });

  it('is edited from the amount that was typed, also if that is what the recipient gets', async () => {
    const fields = (): HTMLInputElement[] => [...fixture.nativeElement.querySelectorAll('v-currency-selector input')];
    const editedAmounts = async () => {
      await click('Edit amount');
      return fields().map(({ value }) => value);
    };
    // Before anything is typed, editing starts from the amount that's sent, and the other field
    // stays empty.
    expect(await editedAmounts()).toEqual(['100.00', '']);
    fields()[1].value = '25000';
    // Setting the value from code fires no event, so the field wouldn't notice the new amount
    // without this.
    fields()[1].dispatchEvent(new InputEvent('input'));
    orders = [{ ...order, amountTo: 25_000 }];
    fixture.componentInstance['onUpdateOrder'](orders[0] as Order);
    await settle();
    // The typed side is kept: the recipient's 25,000.00 is filled in, and the sent amount is left
    // empty although the order has one.
    expect(await editedAmounts()).toEqual(['', '25,000.00']);
  });

  it('is found again if it waits for approval after its amount was edited', async () => {
    await click('Edit amount');
    const { componentInstance: panel } = fixture;
    panel['onUpdateOrder']({ ...order, id: 6 } as unknown as Order);
    // A response with `clientRequest` means that the payment waits for approval.
    panel['onUpdateRequest']({ clientRequest: {} } as object);
    await settle();
    const readOrder = vi.spyOn(TestBed.inject(OrderService), 'getOrderByID');
    await click('Refresh');
    // The workflow input still names order 5, so the panel has to remember the order that replaced
    // it.
    expect(readOrder).toHaveBeenCalledWith(6);
  });

  it('does not go to an account that was edited after it was selected', async () => {
    const selectedCount = () => fixture.nativeElement.querySelectorAll('app-account-row [aria-checked=true]').length;
    fixture.nativeElement.querySelector('[type=radio]').click();
    await settle();
    fixture.nativeElement.querySelector('app-account-row button').click();
    await settle();
    expect(selectedCount()).toBe(1);
    fixture.nativeElement.querySelector('app-account-row [aria-label^=Edit]').click();
    await settle();
    // Opening the editor is enough to clear the selection. The client has to select the account
    // again, and so sees its current details before paying.
    expect(selectedCount()).toBe(0);
    // Closes the editor, so that it isn't left open after the test.
    TestBed.inject(PanelService).closeAll();
  });
});
