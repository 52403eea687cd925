import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { Observable, Subject, of, throwError } from 'rxjs';

import { Logout, SetProfile, SetToken } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import { PanelHandle, PanelService } from '@brio/panel.service';
import { environment } from '@env';
import { sendMoney as sendMoneyRequest } from '@app/core/requests/send.money.testing';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import type { Seen } from '@app/core/requests/seen';
import type { Recipient } from '@app/domain/wallets/recipient';
import { EPostActionRq } from '@app/domain/onboarding/onboarding.record';
import { AdminService } from './admin.service';
import { CCValidationService } from '@app/domain/recipients/cc.validation';
import { DocumentService } from '@app/domain/documents/document.service';
import { OfferService } from '@app/domain/marketplace/offer.service';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { OrderService } from '@app/domain/orders/order.service';
import { OtcService } from '@app/domain/marketplace/otc.service';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { LumraPricingService } from '@app/domain/subscriptions/pricing.service';
import { RegistrationService } from './registration.service';
import { NotificationFeed } from '@app/domain/messages/notification.feed';
import { ReminderService } from '@app/domain/messages/reminder.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import type { PayingAccount } from '@app/domain/wallets/account.panels';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';

const { apiUrl, onboardingApiUrl, subscriptionsApiUrl, otcDealsLink } = environment;

describe('a service', () => {
  let backEnd: HttpTestingController;
  let store: Store;
  const state = () => store.selectSignal((slices: any) => slices)();
  const send = (call: unknown) =>
    call instanceof Observable
      ? call.subscribe({ error: () => undefined })
      : Promise.resolve(call).catch(() => undefined);

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    backEnd = TestBed.inject(HttpTestingController);
    store = TestBed.inject(Store);
  });

  const account = { id: 9, name: 'Oakline' } as Seen<Recipient>;
  const payout = { walletID: 4, amount: 12.5, account, purposeId: 3, key: null };

  it.each<[string, () => unknown, string, string, unknown]>([
    [
      'a withdrawal',
      () => TestBed.inject(WalletService).requestRefundUnifiedApi({ ...payout, otp: '123456' }),
      'POST',
      `${apiUrl}/profile/payments`,
      {
        paymentType: 'walletPayout',
        sourceWalletId: 4,
        sourceAmount: 12.5,
        targetAccountId: 9,
        purposeId: 3,
        supportingDocS3Key: null,
        verificationOTP: '123456',
      },
    ],
    [
      'a conversion between wallets',
      () => TestBed.inject(OrderService).convertWithinWalletUnified({ paymentType: 'x', sourceWalletId: 1 } as any),
      'POST',
      `${apiUrl}/profile/payments/convertWithinWallets`,
      { paymentType: 'convertWithinWallets', sourceWalletId: 1 },
    ],
    [
      'the orders that operators see',
      () => TestBed.inject(OrderService).getOrdersForAdmin({ currencyFromIds: [1, 2, 3] }),
      'GET',
      `${apiUrl}/orders/active?currencyFromIds=1,2,3`,
      null,
    ],
    [
      'a search for a whole transaction',
      () => TestBed.inject(TransactionHistoryService).searchByGroupTxn('a/../b ?'),
      'GET',
      `${apiUrl}/profile/transaction-history/search-by-group-txn/a%2F..%2Fb%20%3F`,
      null,
    ],
    [
      'allowances from January on',
      () => TestBed.inject(LumraPricingService).getAllowancesBySubscriptionId('s1', 0),
      'GET',
      `${subscriptionsApiUrl}/subscriptions/s1/usages/allowances?zeroBasedMonthStart=0`,
      null,
    ],
    [
      'a settlement that is not forced',
      () =>
        TestBed.inject(OtcService).markInwardSettle(5 as Seen<number>, { forceDebit: false }, '' as ConfirmationCode),
      'POST',
      `${otcDealsLink}/deals/5/inwardSettle?forceDebit=false`,
      { body: { forceDebit: false } },
    ],
    [
      'a company search',
      () => TestBed.inject(OnboardingService).searchCompanies({ companyName: 'A&B', countryCode: 'GB' }),
      'POST',
      `${onboardingApiUrl}/companies/search?companyName=A%26B&countryCode=GB`,
      {},
    ],
    [
      'shareholders’ documents',
      () => TestBed.inject(OnboardingService).addShareholderDocuments(7, [{ id: 1 }, { id: 2 }]),
      'POST',
      `${onboardingApiUrl}/companies/7`,
      {
        shareholderDocuments: [
          { action: EPostActionRq.ADD, data: { id: 1 } },
          { action: EPostActionRq.ADD, data: { id: 2 } },
        ],
      },
    ],
    [
      'a link to a supporting document',
      () => TestBed.inject(DocumentService).download(null, 3, 'stored-key', 'supportingDocs'),
      'POST',
      `${apiUrl}/profile/kyc/generate-download-link`,
      { user: 3, token: 'stored-key', type: 'supportingDocs' },
    ],
    [
      'the platform’s accounts in some currencies',
      () => TestBed.inject(AdminService).getAdminAccounts({ currencyId: [3, 7], fundType: undefined, searchQuery: '' }),
      'GET',
      `${apiUrl}/admin/accounts?currencyId=3,7&searchQuery=`,
      null,
    ],
    [
      'disputing a transfer request',
      () => TestBed.inject(AdminService).acknowledgeTransferRequest(5 as Seen<number>, false, null),
      'POST',
      `${apiUrl}/admin/requests/5/acknowledge`,
      {
        proceed: false,
        paymentMode: null,
        currencyCloudWTR: null,
        error: null,
        flutterwaveBankCode: null,
        fcmbBankCode: null,
        gatewayTransactionID: null,
        sendPurpose: null,
        sourceBankName: null,
      },
    ],
  ])('sends the right request for %s', (_, call, method, url, body) => {
    send(call());
    const { request } = backEnd.expectOne({ method, url });
    expect(request.body).toEqual(body);
  });

  it('sends a code only if there is one', () => {
    const wallets = TestBed.inject(WalletService);
    for (const otp of [undefined, '123456']) {
      void sendMoneyRequest(wallets.requestRefundUnifiedApi({ ...payout, otp }));
      const { headers, body } = backEnd.expectOne(`${apiUrl}/profile/payments`).request;
      expect([headers.get('X-MFA') ?? undefined, body.verificationOTP]).toEqual([otp, otp]);
    }
  });

  it.each([
    ['250.5', [{ amount: '100.25' }], { availableBalance: '150.25', totalBalance: '250.50' }],
    ['0', [{ amount: '5' }], { availableBalance: '0.00', totalBalance: '0.00' }],
    ['12', [], { availableBalance: '12.00', totalBalance: '12.00' }],
  ])('calculates the available part of a balance of %s with %o locked', async (balance, lockedBalance, expected) => {
    const result = TestBed.inject(WalletService).getWalletBalance({ id: 4, balance });
    backEnd.expectOne(`${apiUrl}/profile/wallet/4/locked-balance`).flush({ lockedBalance });
    expect(await result).toEqual(expected);
  });

  it('treats the recipients as loaded only after a complete list', () => {
    store.dispatch(SetToken('a'));
    const wallets = TestBed.inject(WalletService);
    const loadRecipients = (query: object, response: object, status = 200) => {
      wallets.getBeneficiaries(query as any).subscribe({ error: () => undefined });
      backEnd.expectOne(({ url }) => url.endsWith('/wallet/accounts')).flush(response, { status, statusText: '-' });
      return wallets.areAccountsFetched;
    };
    const items = [{ id: 1 }];
    expect(loadRecipients({ page: 1 }, { items, metadata: { total: 2 } })).toBe(false);
    expect(loadRecipients({ page: 1, searchQuery: '' }, { items, metadata: { total: 1 } })).toBe(true);
    expect(loadRecipients({}, {}, 500)).toBe(true);
    expect(loadRecipients({ searchQuery: 'oak' }, { items, metadata: { total: 1 } })).toBe(false);
    expect(state().config.recipients).toEqual(items);
  });

  it.each([
    [{}, 'success', 'Transfer successful'],
    [{ success: false, message: 'The offer has changed' }, 'warning', 'The offer has changed'],
    [{ success: false }, 'warning', 'Something went wrong. Please try again.'],
  ] as const)('reports the result of a settlement with the response %o', async (response, kind, text) => {
    const notice = vi.spyOn(TestBed.inject(ToasterService), kind);
    const transfer = TestBed.inject(OfferService).transfer(
      1 as Seen<number>,
      2,
      sendMoneyRequest,
      '246810' as ConfirmationCode,
    );
    backEnd.expectOne(`${apiUrl}/orders/offer/transfer`).flush(response);
    await transfer;
    expect(notice.mock.calls).toEqual([[text]]);
  });

  it('loads the countries once per session', () => {
    const registration = TestBed.inject(RegistrationService);
    const file = '/assets/json/country-iso-codes.json';
    registration.getCountryISOCodes();
    backEnd.expectOne(file).error(new ProgressEvent('error'));
    registration.getCountryISOCodes();
    backEnd.expectOne(file).flush([['United Kingdom', 'GB']]);
    registration.getCountryISOCodes();
    backEnd.expectNone(file);
    expect(state().config.countries).toEqual([['United Kingdom', 'GB']]);
  });

  it('counts the unseen reminders that an operator may see', async () => {
    const reminders = TestBed.inject(ReminderService);
    const loading = reminders.loadReminders('7', 1);
    const note = (id: number, showToAll: boolean, authorUserRecordId: number, isSeenByUser = false) => ({
      id,
      isSeenByUser,
      notes: { settings: { showToAll }, authorUserRecordId },
    });
    const page = [note(1, true, 3), note(2, false, 7), note(3, false, 3), note(4, true, 7, true)];
    backEnd.expectOne(`${apiUrl}/admin/reminders/1`).flush({ reminders: page });
    await loading;
    expect(reminders.reminders.map(({ id }) => id)).toEqual([1, 2, 4]);
    expect(state().common).toMatchObject({ reminders: page, unreadReminderCount: 2 });
    store.dispatch(Logout());
    expect(reminders.reminders).toEqual([]);
  });

  it('never shows data that the previous user requested', async () => {
    store.dispatch(SetProfile({ id: 7 } as UserRecord));
    const [notificationsLoading, reminders] = [
      TestBed.inject(NotificationFeed).load(),
      TestBed.inject(ReminderService),
    ];
    const remindersLoading = reminders.loadReminders('7', 1);
    store.dispatch(Logout());
    store.dispatch(SetProfile({ id: 8 } as UserRecord));
    for (const request of backEnd.match(() => true))
      request.flush({ notifications: [{ id: 1 }], reminders: [{ id: 2 }] });
    await Promise.all([notificationsLoading, remindersLoading]);
    expect(state().common).toMatchObject({ notifications: [], reminders: [], unreadNotificationCount: 0 });
  });

  it('labels account numbers in a fixed order', () => {
    const rules = {
      bankNumbers: [{ name: 'iban' }, { name: 'accountNumber' }],
      routingCodes: [{ name: 'sort_code', validation: 6 }],
    };
    const labels = TestBed.inject(CCValidationService);
    expect(labels.getAccountNumberLabel(rules, 'accountNumber')).toBe('A/c Number');
    expect(labels.getPrimaryValidation(rules, 'routing')).toBe(6);
    expect(labels.getPrimaryValidation(undefined, 'routing')).toBeUndefined();
  });

  it('reports that no code could be sent, and resolves to false', async () => {
    const error = vi.spyOn(TestBed.inject(ToasterService), 'error');
    const opened = TestBed.inject(OtpV2ModalService).open({
      authorises: 'delete a key',
      callbackFn: () => Promise.resolve(),
    });
    backEnd.expectOne(`${apiUrl}/profile/resend-otp`).flush(null, { status: 500, statusText: '-' });
    expect(await opened).toBe(false);
    expect(error).toHaveBeenCalledWith('Something went wrong. Please try again.');
  });

  it('does not open a withdrawal from an account with an empty or unknown balance', () => {
    const warning = vi.spyOn(TestBed.inject(ToasterService), 'warning');
    const open = vi.spyOn(TestBed.inject(PanelService), 'open');
    const panels = TestBed.inject(WalletModalService);
    for (const balance of [of(0), throwError(() => new Error())]) panels.withdrawMoney({ balance } as PayingAccount);
    expect(warning.mock.calls.flat()).toEqual([
      'Balance is zero, please add money to account before withdrawing.',
      'Error loading balance for this account',
    ]);
    expect(open).not.toHaveBeenCalled();
  });

  it('opens only the withdrawal that was clicked last, whose account may be another one', () => {
    const open = vi.spyOn(TestBed.inject(PanelService), 'open').mockReturnValue(new PanelHandle());
    const panels = TestBed.inject(WalletModalService);
    const accounts = [1, 2].map((id) => ({ id, balance: new Subject<number>() }));
    for (const account of accounts) panels.withdrawMoney(account as unknown as PayingAccount);
    for (const { balance } of accounts) balance.next(900);
    expect(open.mock.calls.map(([, options]) => options?.inputs)).toMatchObject([{ account: { id: 2 } }]);
  });
});
