/*
 * Checks which source pays for an order, and what is sent with the payment. An interceptor answers
 * the requests from the fixtures below, so the real services and the component's own calculations
 * run. setUp renders the step for one order, and settle has to follow any change that loads or
 * renders something before the results are read. The balances are shared by all tests, so a test
 * that changes one has to put it back.
 */
import { HttpInterceptorFn, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { OrderAddMoneyComponent } from './order-add-money.component';

const [gbp, usd] = [
  { id: 3, currencyName: 'GBP' },
  { id: 1, currencyName: 'USD' },
];
const balances: Record<string, number> = { MAIN: 5000, PAYROLL: 900, DOLLARS: 9000 };
/**
 * Its virtual account 11 is also in the list of accounts below. Both share the same money, so only
 * one of them may be offered.
 */
const wallet = {
  id: 7,
  customReferenceLabel: 'Main account',
  balance: '5000',
  currency: gbp,
  walletAccounts: [{ virtualAccount: { id: 11 } }],
};
const items = [
  { id: 11, name: 'Main account', accountReference: 'MAIN', currency: gbp },
  { id: 12, name: 'Payroll', accountReference: 'PAYROLL', currency: gbp },
  { id: 13, name: 'Dollars', accountReference: 'DOLLARS', currency: usd },
];
const account = { fundType: 'exchange', isAccountActive: true, rangeMinimumAmount: 0, rangeMaximumAmount: 0 };
const accounts = [
  { ...account, id: 21, incoming_capability: 'local' },
  { ...account, id: 22, incoming_capability: 'swift' },
];
/**
 * A URL that contains an account reference gets that account's balance, read at the time of the
 * request. Any other request gets one body with all the lists, from which each caller takes its
 * own part.
 */
const backEnd: HttpInterceptorFn = ({ url }) => {
  const reference = Object.keys(balances).find((key) => url.includes(key));
  const body = reference ? { balance: balances[reference] } : { wallet, items, accounts, metadata: { total: 3 } };
  return of(new HttpResponse({ status: 200, body }));
};

async function setUp(sendFrom: number | undefined, amountFrom: number, depositAccountId?: number) {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([backEnd])),
      { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
    ],
  });
  const fixture = TestBed.createComponent(OrderAddMoneyComponent);
  const order = {
    id: 5,
    status: 'recipient_added',
    amountFrom,
    currencyFrom: gbp,
    currencyTo: usd,
    depositAccountId,
  };
  fixture.componentRef.setInput('order', order);
  fixture.componentRef.setInput('sendFrom', sendFrom);
  // The timer turn lets promise chains such as loadWallet run to their end, and the second wait
  // covers the rendering that their results cause.
  const settle = async () => {
    await fixture.whenStable();
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  await settle();
  return { step: fixture.componentInstance as any, settle, page: fixture.nativeElement as HTMLElement };
}

// The columns are the title, the starting account, the amount, the offered names, the source that
// pays and the notice. With 1000 to pay, Payroll's 900 isn't enough, so the wallet with 5000 takes
// over. Account 11 stays selected under its own ID, because a starting account is listed in place
// of the wallet that it belongs to.
it.each([
  ['from an account with enough money', 12, 800, ['Main account', 'Payroll'], 12, ''],
  [
    'from an account without enough money',
    12,
    1000,
    ['Main account', 'Payroll'],
    'wallet',
    'Payroll has 900.00 GBP available',
  ],
  ['from the account of the default wallet', 11, 1000, ['Main account', 'Payroll'], 11, ''],
  ['from an account in another currency', 13, 1000, ['Main account', 'Payroll'], 'wallet', ''],
  ['without an account', undefined, 1000, ['Main account', 'Payroll'], 'wallet', ''],
])('chooses how to pay an order that was started %s', async (_, sendFrom, amountFrom, offered, selected, notice) => {
  const { step } = await setUp(sendFrom, amountFrom);
  expect(step.sources().map(({ name }: { name: string }) => name)).toEqual(offered);
  expect([step.virtualAccountId(), step.replacementNotice()]).toEqual([
    selected,
    notice && expect.stringContaining(notice),
  ]);
  // The mode depends on whether the starting account is offered, not on its balance: Payroll keeps
  // 'virtual_account' even when it can't cover 1000. Account 13 is in dollars, so it isn't offered
  // for an order in pounds.
  expect(step.paymentMode()).toBe(sendFrom && sendFrom < 13 ? 'virtual_account' : 'bank_transfer');
});

it('waits for the receiving account before a balance can pay', async () => {
  const { step, settle, page } = await setUp(12, 800);
  const { accounts } = step.transfer().receivingAccount();
  const isPayDisabled = async (loaded?: object[]) => {
    accounts.set(loaded);
    await settle();
    return page.querySelector<HTMLButtonElement>('.br-next button')!.disabled;
  };
  // Undefined is a list that hasn't loaded, and [] one that loaded empty. Only the first blocks
  // the payment, since a balance can pay without a receiving account.
  expect([await isPayDisabled(), await isPayDisabled([])]).toEqual([true, false]);
});

it('says which wallet pays instead if the selected one no longer can', async () => {
  const { step, settle } = await setUp(undefined, 800);
  const available = balances['PAYROLL'];
  step.selectSource(12);
  expect([step.virtualAccountId(), step.replacementNotice()]).toEqual([12, '']);
  balances['PAYROLL'] = 700;
  step.virtualAccounts.reload();
  await settle();
  // Restored before the expectations, so that a failure here can't spoil the tests that follow.
  balances['PAYROLL'] = available;
  expect([step.virtualAccountId(), step.replacementNotice()]).toEqual([
    'wallet',
    'Payroll has 700.00 GBP available, so Main account is selected instead.',
  ]);
});

it('names the receiving account if a balance pays, but sends nothing that was typed for a bank transfer', async () => {
  const { step } = await setUp(12, 800);
  const pay = vi.spyOn(step.funding, 'payOrReport').mockResolvedValue(undefined);
  step.transfer().accountForm.patchValue({ bankName: 'Northgate Bank', transactionID: 'TX-1' });
  // Makes account 22, the 'swift' one, the receiving account, which shows that the payment names
  // the account chosen now.
  step.transfer().receivingAccount().incoming_capability.set('international');
  await step.payFromBalance();
  expect(pay.mock.lastCall![1]).toMatchObject({
    virtualAccountId: 12,
    accountToID: 22,
    incoming_capability: 'international',
    accountFrom: { bankName: '', currency: gbp.id },
    transaction: { transactionID: '' },
  });
});

it('goes on at once after a deleted recipient was replaced', async () => {
  const { step } = await setUp(undefined, 800, 8);
  const changed = vi.fn();
  step.changed.subscribe(changed);
  // The stored fields win over those of the current order, so the amount becomes 802.5, while
  // currencyFrom is kept. The deleted recipient 8 has to go, or the order would still point to it.
  step.continueOrder({ id: 5, status: 'recipient_added', amountFrom: 802.5, deliverToWallet: true });
  const [order] = changed.mock.lastCall!;
  expect(order).toMatchObject({ amountFrom: 802.5, deliverToWallet: true, currencyFrom: gbp });
  expect(order.depositAccountId).toBeUndefined();
});
