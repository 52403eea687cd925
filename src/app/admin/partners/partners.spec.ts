import { DialogRef } from '@angular/cdk/dialog';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import { layerStub } from '@brio/layer.testing';
import { VirtualAccountRequests } from '@app/admin/accounts/virtual-account.requests';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { findCreated } from '@app/core/requests/find.created';
import { OnceOnly } from '@app/core/requests/once.only';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { AdminVendorService } from '@app/domain/banks/vendors.service';
import { CSVUtils } from '@app/domain/exports/csv.utils';
import { AdminService } from '@app/domain/people/admin.service';
import { RecipientCheck } from '@app/domain/recipients/recipient.check';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { ClearbankAccountDetailComponent } from './clearbank/clearbank-account-detail.component';
import { ClearbankManualTransfersComponent } from './clearbank/clearbank-manual-transfers.component';
import { rowsOf, statements } from './flutterwave/statements';
import { payoutOf } from './manual-webhooks/payout.record';

describe('the partners area', () => {
  it('takes the amount and receiver of a payout from the fields for its type of order', () => {
    const [GBP, EUR] = ['GBP', 'EUR'].map((currencyName) => ({ currencyName }));
    const amounts = { amount: 100, currency: GBP, amountTo: 116, currencyTo: EUR };
    const accounts = { account: { id: 1, accountNumber: 'A' }, depositAccount: { id: 2, accountNumber: 'D' } };
    const paid = (reference: string) => {
      const { amount, currency, receiver } = payoutOf({ reference, ...amounts, ...accounts });
      return [amount, currency, receiver.accountNumber];
    };
    expect(paid('EN20391')).toEqual([116, 'EUR', 'D']);
    expect(paid('WR-7410')).toEqual([100, 'GBP', 'A']);
  });

  it('writes statements for the selected days, with 24-hour times', () => {
    const [transactions, transfers] = statements;
    const day = new Date(2026, 2, 5, 23, 30);
    expect(transactions.period(day, day)).toEqual({ from: '2026-03-05', to: '2026-03-05' });
    const [row] = rowsOf(transfers, [
      { date_created: new Date(2026, 2, 5, 15, 4, 5).getTime(), fullname: 'Calder,Iris', currency: 'NGN' },
    ]);
    expect(row).toContain('Thu - Mar 05 2026 15:04:05');
    expect(row).toContain('Calder Iris');
    expect(row).toContain('NGN Wallet');
  });
});

describe('ClearBank', () => {
  const currency = { id: 1, currencyName: 'GBP' };
  const platformAccount = { id: 1, name: 'Operating', accountReference: 'A-1', currency, currencyId: 1 };
  const clientAccount = {
    ...platformAccount,
    id: 2,
    name: 'Northgate',
    accountReference: 'C-2',
    iban: 'GB29CLRB1',
    userRecordId: 77,
  };
  const vendors = { listClearbankAccounts: () => of({ accounts: [clientAccount], metadata: { total: 1 } }) };
  const admin = {
    listAdminVirtualAccounts: () => of({ accounts: [platformAccount] }),
    transferFromAdminVirtualAccount: vi.fn(() => of({})),
    getUserDetails: vi.fn((id: number) =>
      of({
        accounts: [
          { id: id * 10, currency },
          { id: id * 10 + 1, currency: { id: 2, currencyName: 'EUR' } },
        ],
      }),
    ),
  };
  const wallets = {
    getCurrencies: async () => [],
    getBalance: async () => ({ balance: 500 }),
    listVirtualAccountTransactions: vi.fn(async (_: string, page: number, size: number) => ({
      transactions: {
        transactions: Array.from({ length: page < 3 ? size : +(page === 3) }, (_, index) => ({ page, index })),
      },
    })),
  };

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        onceOnlyStub,
        { provide: AdminVendorService, useValue: vendors },
        { provide: AdminService, useValue: admin },
        { provide: WalletService, useValue: wallets },
        { provide: DialogRef, useValue: layerStub() },
        { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
        { provide: AuthenticatorService, useValue: { isAdmin: () => true } },
        { provide: ConfirmationModalService, useValue: { codeFor: async () => '246810', bsModalRef: undefined } },
      ],
    });
  });

  it('pays the typed receiver, not the one selected before', async () => {
    const fixture = TestBed.createComponent(ClearbankManualTransfersComponent);
    const form = fixture.componentInstance;
    await fixture.whenStable();
    form['chooseSender'](platformAccount.id);
    form['chooseDestination']('Beneficiary');
    form['chooseReceiver'](clientAccount.id);
    form['amount'].set(20);
    form['chooseDestination']('IBAN');
    await fixture.whenStable();
    await form['transfer']();
    expect(admin.transferFromAdminVirtualAccount).not.toHaveBeenCalled();
    form['changeReceiver']('name', 'Harbour Print');
    form['changeReceiver']('iban', ' ');
    form['changeReceiver']('accountNumber', '55779911');
    form['changeReceiver']('sortCode', '040605');
    await form['transfer']();
    const receiver = { name: 'Harbour Print', accountNumber: '55779911', sortCode: '040605' };
    expect(admin.transferFromAdminVirtualAccount).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ amount: 20, receiver }),
      '246810',
    );
  });

  it('keeps a typed receiver if the currency is corrected, but no selected account', async () => {
    const form = TestBed.createComponent(ClearbankManualTransfersComponent).componentInstance;
    form['changeReceiver']('name', 'Harbour Print');
    form['currencySelected']('EUR');
    expect(form['receiver']().name).toBe('Harbour Print');
    form['chooseDestination']('LumraAccount');
    form['changeReceiver']('name', 'Operating');
    form['currencySelected']('GBP');
    expect(form['receiver']().name).toBe('');
  });

  it.each([
    ['HARBOUR PRINT LTD', true],
    ['H. Print', false],
  ])('never calls an unanswered transfer undone if the bank names its receiver "%s"', async (accountName, isKnown) => {
    const run = vi.spyOn(TestBed.inject(OnceOnly), 'run');
    const fixture = TestBed.createComponent(ClearbankManualTransfersComponent);
    const form = fixture.componentInstance;
    await fixture.whenStable();
    form['chooseSender'](platformAccount.id);
    form['amount'].set(20);
    form['changeReceiver']('name', 'Harbour Print');
    form['changeReceiver']('iban', 'GB33BUKB20201555555555');
    await form['transfer']();
    const sent = {
      transactionReference: 'MT-1',
      debitCreditCode: 'DBIT',
      transactionTime: new Date().toISOString(),
      counterpartAccount: { identification: { accountName } },
      amount: { instructedAmount: 20 },
    };
    const find = await findCreated(run.mock.calls[0][0] as Parameters<typeof findCreated>[0], null);
    wallets.listVirtualAccountTransactions.mockResolvedValueOnce({ transactions: { transactions: [sent] as never[] } });
    if (isKnown) await expect(find!()).resolves.toMatchObject({ reference: 'MT-1' });
    else await expect(find!()).rejects.toThrow();
  });

  it('offers the recipients of the account’s owner that have the account’s currency', async () => {
    const fixture = TestBed.createComponent(ClearbankAccountDetailComponent);
    fixture.componentRef.setInput('account', clientAccount);
    await fixture.whenStable();
    expect(admin.getUserDetails).toHaveBeenCalledExactlyOnceWith(77, { accounts: true });
    expect(fixture.componentInstance['activeRecipients']()?.map(({ id }) => id)).toEqual([770]);
  });

  it('warns of a duplicate withdrawal once per panel', async () => {
    const request = { id: 1, recipient: 770, amount: 50, createdAt: new Date().toISOString() };
    const create = vi.fn(async () => ({}));
    Object.assign(TestBed.inject(WalletService), {
      getVirtualAccountRequests: async () => ({ items: [request], metadata: { total: 1 } }),
      createVirtualAccountRequests: create,
    });
    vi.spyOn(TestBed.inject(RecipientCheck), 'ensurePayableAsShown').mockImplementation(
      async (recipient) => recipient as never,
    );
    for (const count of [1, 2]) {
      const fixture = TestBed.createComponent(ClearbankAccountDetailComponent);
      const panel = fixture.componentInstance;
      fixture.componentRef.setInput('account', clientAccount);
      await fixture.whenStable();
      panel['recipient'].set(770);
      panel['withdrawAmount'].set('50');
      await panel['submitWithdrawRequest']();
      expect(create).toHaveBeenCalledTimes(count - 1);
      await panel['submitWithdrawRequest']();
      expect(create).toHaveBeenCalledTimes(count);
      fixture.destroy();
    }
  });

  it('shows the account without actions if `showAllOptions` is off', async () => {
    const fixture = TestBed.createComponent(ClearbankAccountDetailComponent);
    const page: HTMLElement = fixture.nativeElement;
    const texts = (selector: string) =>
      [...page.querySelectorAll(selector)].map((element) => element.textContent.trim());
    fixture.componentRef.setInput('account', clientAccount);
    await fixture.whenStable();
    expect(texts('[role=tab]')).toContain('Withdraw');
    expect(texts('button')).toContain('Close account');
    fixture.componentRef.setInput('showAllOptions', false);
    await fixture.whenStable();
    expect(texts('[role=tab]')).toEqual(['Details', 'Transactions', 'Statement']);
    expect(texts('br-button')).toEqual([]);
  });

  it('writes all transactions of a month into one statement', async () => {
    const save = vi.spyOn(CSVUtils, 'dowloadClearbankTransactionsAsCSV').mockImplementation(() => undefined);
    await TestBed.inject(VirtualAccountRequests).downloadStatement(clientAccount, new Date(2026, 2, 5));
    expect(save).toHaveBeenCalledOnce();
    expect(save.mock.calls[0][0]).toHaveLength(101);
    expect(save.mock.calls[0][1]).toBe('Bank Account Statement - March.csv');
  });
});
