/*
 * Tests how the details of a wallet request decide when it may be completed, and what is then
 * sent. `open` creates the component with a fake HTTP back end and a confirmation service that
 * only collects its calls. A test shows a request, answers the pending calls by URL, clicks the
 * button and runs the collected callback in the operator's place. An answer reaches only calls
 * that are already pending, so the order of these steps matters.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import type { UserRecord } from '@app/core/session/user.record';
import type { FraudMark } from '@app/domain/orders/order.service';
import { payerOf } from '@app/domain/payouts/payout.choice';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { AdminRequestDetailsComponent } from './admin-request-details.component';

const account = { id: 905, accountNumber: '20790001', representativeName: 'Tallow', adminVerified: 'approved' };
/**
 * The overrides are spread last, so a test can also take a default away: `account: undefined`
 * makes a deposit without an account to pay.
 */
const request = (id: number, fields: Partial<TransferRequest>): TransferRequest =>
  ({
    id,
    reference: `TO-${id}`,
    type: 'wallet_to_account',
    state: 'requested',
    amount: 99.5,
    createdAt: '',
    currency: { id: 3, currencyName: 'GBP' },
    currencyId: 3,
    walletId: 1,
    account,
    ...fields,
  }) as TransferRequest;

/**
 * Sets up one component per test. No dialog opens: nothing after the confirmation happens until
 * the test calls `confirmations[0].callback()` itself.
 */
async function open() {
  const confirmations: { transactionMonitoringWarning: boolean; callback: () => unknown }[] = [];
  TestBed.configureTestingModule({
    providers: [
      ...[provideHttpClient(), provideHttpClientTesting(), onceOnlyStub],
      { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
      { provide: ConfirmationModalService, useValue: { showWithCode: (config: any) => confirmations.push(config) } },
    ],
  });
  const backEnd = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(AdminRequestDetailsComponent);
  fixture.componentRef.setInput('allowWalletActions', true);
  fixture.componentRef.setInput('fraudMark', null);
  // Waits in real time, as no fake clock is installed, so that chains of promises and the
  // rendering after them can finish before the next step.
  const settled = () => new Promise((resolve) => setTimeout(resolve, 50));
  // Searched for anew on each call. If there is no such button, `button()?.disabled` is undefined,
  // which fails an expectation of `false` as well as one of `true`.
  const button = () =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')].find(({ textContent }) =>
      /Acknowledge|Transfer/.test(textContent),
    );
  return {
    page: fixture.nativeElement as HTMLElement,
    backEnd,
    confirmations,
    settled,
    button,
    component: fixture.componentInstance,
    close: () => fixture.destroy(),
    // The request is set before change detection is switched on, so the rendering that this starts
    // already has one to show.
    show: async (shown: TransferRequest) => {
      fixture.componentRef.setInput('request', shown);
      fixture.autoDetectChanges();
      await settled();
    },
    // `undefined` means that the mark isn't known yet, and `null` that there is none. `open`
    // starts with `null`, so that other tests needn't wait for it.
    setFraudMark: async (mark?: FraudMark | null) => {
      fixture.componentRef.setInput('fraudMark', mark);
      await settled();
    },
    respond: async (path: RegExp, body: object, options = {}) => {
      // `match` also takes the calls it finds off the pending list, so a later answer to the same
      // path goes to a newer call. If nothing matches, the loop does nothing and the test isn't
      // told.
      for (const pending of backEnd.match(({ url }) => path.test(url))) pending.flush(body, options);
      await settled();
    },
  };
}

it.each(['requested', 'disputed'] as const)(
  'disables the button of a %s payout until its fraud mark is known, and that it is in no queue',
  async (state) => {
    const { show, respond, setFraudMark, button } = await open();
    await show(request(1, { state }));
    // Takes back the `null` that `open` has set, to put the component in the state before the mark
    // has loaded.
    await setFraudMark(undefined);
    await respond(/monitoring/, { response: { state: 'accepted' } });
    await respond(/accounts\/905/, { account });
    expect(button()?.disabled).toBe(true);
    await respond(/payment-approval/, {});
    expect(button()?.disabled).toBe(true);
    // The other answers have all arrived by now, so the mark alone accounts for the change from
    // disabled to enabled.
    await setFraudMark(null);
    expect(button()?.disabled).toBe(false);
    await show(request(2, { state }));
    await respond(/monitoring/, { response: null });
    await respond(/payment-approval/, { paymentApproval: { id: 7, reference: 'TO-2', status: 'pending' } });
    expect(button()?.disabled).toBe(true);
  },
);

it('offers Escrow once the countries have loaded, as it needs the payer’s', async () => {
  const { show, respond } = await open();
  await show(request(1, {}));
  await respond(/accounts\/905/, { account });
  await respond(/payment-approval/, {});
  // This failure uses up the first call for the countries. The successful answer below can
  // therefore only reach a call made after it.
  await respond(/country-iso-codes/, {}, { status: 500, statusText: '' });
  // An ng-select opens on `mousedown`, so a simulated `click` alone would not show its options.
  document.querySelector('.ng-select-container')!.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  await vi.waitUntil(() => document.querySelector('.ng-option'));
  const isOffered = () =>
    [...document.querySelectorAll('.ng-option:not(.ng-option-disabled)')].some(
      ({ textContent }) => textContent.trim() === 'Escrow',
    );
  expect(isOffered()).toBe(false);
  await respond(/country-iso-codes/, [['United Kingdom', 'GB']]);
  expect(isOffered()).toBe(true);
});

it('completes a deposit by hand, with a warning if the monitoring is unknown, and never the next request', async () => {
  const { show, respond, button, confirmations, backEnd, settled } = await open();
  const deposit = { type: 'iban_to_wallet', account: undefined } as const;
  await show(request(1, deposit));
  await respond(/payment-approval/, {});
  expect(button()?.disabled).toBe(true);
  // Until here the unanswered monitoring call kept the button disabled. A failure settles the
  // question as "unknown", which allows the click but must set the warning.
  await respond(/monitoring/, {}, { status: 500, statusText: '' });
  button()?.click();
  await settled();
  expect(confirmations[0].transactionMonitoringWarning).toBe(true);
  void confirmations[0].callback();
  await settled();
  await respond(/admin\/requests$/, { items: [request(1, deposit)] });
  const sent = backEnd.expectOne(({ url }) => url.endsWith('requests/1/acknowledge')).request.body;
  expect(sent).toMatchObject({ proceed: true, paymentMode: 'manual', flutterwaveBankCode: -1, sourceBankName: 'FW' });
  await show(request(2, deposit));
  // Runs the confirmation of request 1 again while request 2 is shown. It must not be carried over
  // to the request that happens to be open.
  void confirmations[0].callback();
  await settled();
  backEnd.expectNone(({ url }) => url.endsWith('requests/2/acknowledge'));
});

it('credits a disputed deposit with the transaction ID typed before the dispute, but asks for none', async () => {
  const { page, show, respond, button, confirmations, backEnd, settled } = await open();
  // By the request rules, a deposit of this type can be transferred only if it has a
  // `transaction`; an empty object is enough.
  const deposit = { type: 'account_to_wallet', account: undefined, transaction: {} } as const;
  const disputed = request(1, { ...deposit, state: 'disputed' });
  const field = () => page.querySelector<HTMLInputElement>('br-input input')!;
  const showLoaded = async (shown: TransferRequest) => {
    await show(shown);
    await respond(/payment-approval|monitoring/, {});
  };
  await showLoaded(request(1, deposit));
  button()?.click();
  await settled();
  expect(page.textContent).toContain('Enter the transaction ID');
  await showLoaded(disputed);
  expect(page.textContent).not.toContain('Enter the transaction ID');

  await showLoaded(request(1, deposit));
  field().value = 'TX-1';
  // Setting `value` from code fires no event, so the component learns of the text only through
  // this one.
  field().dispatchEvent(new Event('input'));
  // The ID is still 1 and only the state differs, so the typed text has to survive the change.
  await showLoaded(disputed);
  expect(field().value).toBe('TX-1');
  button()?.click();
  await settled();
  void confirmations[0].callback();
  await settled();
  await respond(/admin\/requests$/, { items: [disputed] });
  const sent = backEnd.expectOne(({ url }) => url.endsWith('requests/1/acknowledge')).request.body;
  expect(sent.gatewayTransactionID).toBe('TX-1');
});

it('asks nothing once the request was closed', async () => {
  const { show, respond, button, confirmations, close } = await open();
  await show(request(1, {}));
  await respond(/monitoring/, { response: null });
  await respond(/accounts\/905/, { account });
  await respond(/payment-approval/, {});
  button()?.click();
  // Closes the details between the click and the answer to the check that the click started, so
  // the answer arrives after the component is destroyed.
  close();
  await respond(/accounts\/905/, { account });
  expect(confirmations).toEqual([]);
});

it('sends neither the source bank nor the payer of another payment mode', async () => {
  const { show, respond, button, confirmations, backEnd, settled, component } = await open();
  // The account and the approval are read on loading, again after the click and once more after
  // the confirmation, so this runs three times.
  const respondToCheck = async () => {
    await respond(/accounts\/905/, { account });
    await respond(/payment-approval/, {});
  };
  await show(request(1, {}));
  await respond(/monitoring/, { response: null });
  await respondToCheck();
  const currencyCloudWTR = payerOf({ company: { companyName: 'Alder' } as UserRecord['company'] }, []);
  // Bracket notation reaches a member that isn't public. The bank and the payer are filled in
  // although the mode chosen is `flutterwave`, as if left over from another one.
  component['choice'].update((choice) => ({
    ...choice,
    sourceBank: 'CLR',
    currencyCloudWTR,
    paymentMode: 'flutterwave',
  }));
  button()?.click();
  await settled();
  await respondToCheck();
  void confirmations[0].callback();
  await settled();
  await respond(/admin\/requests$/, { items: [request(1, {})] });
  await respond(/payment-tracking/, {});
  await respondToCheck();
  const sent = backEnd.expectOne(({ url }) => url.endsWith('requests/1/acknowledge')).request.body;
  expect([sent.paymentMode, sent.sourceBankName, sent.currencyCloudWTR.payerCompanyName]).toEqual([
    'flutterwave',
    '',
    '',
  ]);
  // The fields are emptied only in what is sent. The choice on the page keeps its bank.
  expect(component['choice']().sourceBank).toBe('CLR');
});

// Each row changes one answer of the check after the confirmation: the request itself, its routing
// or its approval. The check before it finds nothing unusual.
it.each([
  ['completed', { state: 'completed' }, {}, {}],
  ['taken by the routing queue', {}, { response: { queuingStatus: { isQueued: { paymentQueued: true } } } }, {}],
  ['waiting for approval', {}, {}, { paymentApproval: { id: 7, reference: 'TO-1', status: 'pending' } }],
] as const)('does not pay out by hand what is already %s', async (_, currentFields, routing, approval) => {
  const { show, respond, button, confirmations, backEnd, settled } = await open();
  const respondToRecheck = async (approvalResponse: object) => {
    await respond(/accounts\/905/, { account });
    await respond(/payment-approval/, approvalResponse);
  };
  await show(request(1, {}));
  await respond(/monitoring/, { response: { state: 'accepted' } });
  await respondToRecheck({});
  button()?.click();
  await settled();
  await respondToRecheck({});
  // The handler is attached before the answers arrive, so the expected rejection becomes a plain
  // message to compare and is never left unhandled.
  const result = Promise.resolve(confirmations[0].callback()).catch((failure: Error) => failure.message);
  await settled();
  await respond(/admin\/requests$/, { items: [request(1, currentFields)] });
  await respond(/payment-tracking/, routing);
  await respondToRecheck(approval);
  expect(await result).toContain('someone updated this request');
  backEnd.expectNone(({ method }) => method === 'POST');
});
