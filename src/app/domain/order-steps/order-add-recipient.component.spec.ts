import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, type TestRequest, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/coded.requests';
import { SetProfile } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import { HeldRequests } from '@app/domain/approvals/held.requests';
import type { Order } from '@app/domain/orders/order';
import { OrderAddRecipientComponent } from './order-add-recipient.component';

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
const claim = (id: string) => ({
  usage: { insertedUsage: { id } },
  activeSubscription: { id: 'sub' },
  overageFee: 2.5,
  lfx_token: `token ${id}`,
});

describe('the recipient of an order', () => {
  let backEnd: HttpTestingController;

  async function open(inputs: Record<string, unknown> = {}) {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        ...[provideHttpClient(), provideHttpClientTesting()],
        { provide: HeldRequests, useValue: { paymentOf: async () => undefined } },
      ],
    });
    TestBed.inject(NgxPermissionsService).loadPermissions([...CorePermission.writeExchangeLaterMenu]);
    backEnd = TestBed.inject(HttpTestingController);
    const fixture = TestBed.createComponent(OrderAddRecipientComponent);
    for (const [name, value] of Object.entries({ order, ...inputs })) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    const step = fixture.componentInstance as any;
    const settle = async () => {
      await new Promise((resolve) => setTimeout(resolve));
      await new Promise((resolve) => setTimeout(resolve));
      fixture.detectChanges();
    };
    await settle();
    const answer = async (path: string, reply: (request: TestRequest) => void) => {
      const found = backEnd.match(({ url }) => url.includes(path));
      expect(found).toHaveLength(1);
      reply(found[0]);
      await settle();
      return found[0].request;
    };
    return { step, settle, answer };
  }
  const refuse = (request: TestRequest) => request.flush({ message: 'Not now' }, { status: 400, statusText: 'No' });

  it('drops the fee of the previous account if usage for the new one cannot be reserved', async () => {
    const { step, settle, answer } = await open();
    step.onAccountSelectedCallback(account(1));
    await settle();
    await answer('usage-claims', (request) => request.flush(claim('first')));
    expect(step.totalAmount()).toBe('1003.00');
    step.onAccountSelectedCallback(account(2));
    await settle();
    const { body } = await answer('usage-claims', refuse);
    expect(body.existingUsage).toEqual({ id: 'first' });
    expect([step.totalAmount(), step.claimResponse()]).toEqual(['1000.50', undefined]);
  });

  it('keeps the reserved usage of an order that could not be cancelled', async () => {
    const { step, settle, answer } = await open();
    const ask = vi.spyOn(TestBed.inject(ConfirmationModalService), 'showWithCode').mockReturnValue();
    step.onAccountSelectedCallback(account(1));
    await settle();
    await answer('usage-claims', (request) => request.flush(claim('first')));
    step.onCancel();
    const cancelled = Promise.resolve(ask.mock.calls[0][0].callback('' as ConfirmationCode)).catch(
      (failure) => failure.status,
    );
    await answer('/orders/7', (request) => request.flush({ order }));
    await answer('/cancel', refuse);
    expect(await cancelled).toBe(400);
    expect(backEnd.match(({ method }) => method === 'DELETE')).toHaveLength(0);
    expect(step.claimResponse()).toBeDefined();
  });

  it('switches to the new rate once the order has it', async () => {
    const { step, answer } = await open({ fromTransactionHistory: true });
    await answer('/exchange-rate', (request) => request.flush({ rateAfterSpread: 1.205 }));
    expect(step.movedRate()).toBe(1.205);
    const asked = (rate: number) => answer('/orders/7', (request) => request.flush({ order: { ...order, rate } }));
    void step.updateOrderRate();
    await asked(1.2);
    await answer('/rate', refuse);
    expect([step.rate(), step.movedRate()]).toEqual([1.2, 1.205]);
    void step.updateOrderRate();
    await asked(1.2);
    await answer('/rate', (request) => request.flush({}));
    await asked(1.205);
    expect([step.rate(), step.movedRate()]).toEqual([1.205, undefined]);
  });

  it('passes only IDs back to the form, since the tab history outlives a session', async () => {
    const { step, settle } = await open();
    TestBed.inject(Store).dispatch(SetProfile({ id: 3 } as UserRecord));
    const go = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    void step.onPrevious();
    await settle();
    expect(go).toHaveBeenCalledWith('/platform/order', { state: { order: 7, of: 3 } });
  });

  it('prefers the chosen way of delivery to that of the order', async () => {
    const { step } = await open({ order: { ...order, deliverToWallet: true } });
    expect(step.deliverToWallet()).toBe('wallet');
    step.deliver('bank');
    expect(step.deliverToWallet()).toBe('bank');
  });
});
