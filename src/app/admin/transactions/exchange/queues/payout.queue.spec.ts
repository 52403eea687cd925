/*
 * Tests the rules of the payout queues at two levels. The first cases call plain functions for the
 * query, the sums and the obstacles. The last two create components against a simulated back end,
 * where the order in which requests are answered, or the selection is changed, is what is being
 * tested.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { endOfToday } from '@app/core/format/date.utils';
import { layerStub } from '@brio/layer.testing';
import { PanelService } from '@brio/panel.service';
import { ApprovalComponent } from './approval.component';
import { ManualPaymentsComponent, sumsOf } from './manual-payments.component';
import { queryOf } from './payout.queue';
import { QueuedPayouts, queueObstacleOf } from './queued.payouts';

/**
 * 10 March 2026 at 9:30 local time, as months count from 0. It stands for the moment when the
 * queue was opened.
 */
const opened = new Date(2026, 2, 10, 9, 30);
/**
 * The same values as the queue's default filters.
 */
const start = { filter: 'pending', days: { from: null, to: null }, searchQuery: '' };

// Four days before 10 March at 9:30 is 6 March at 9:30: the time of day is kept. The expected
// object has no `searchQuery`, so the test fails if the manual queue sends one, even an empty one.
it('requests the last four days up to the end of today, so that new payouts appear', () => {
  expect(queryOf('manual', start, opened)).toEqual({
    listAll: false,
    filter: 'pending',
    vendor: '["Manual"]',
    dateFrom: new Date(2026, 2, 6, 9, 30).getTime(),
    dateTo: endOfToday(),
  });
});

// Both days are given at 15:00, but the range must run from midnight on 3 March to the last
// millisecond of 5 March. For "all", no `filter` may be sent.
it('requests whole days and every status, and sends the search of the automatic queue even if it is empty', () => {
  const days = { from: new Date(2026, 2, 3, 15), to: new Date(2026, 2, 5, 15) };
  expect(queryOf('auto', { ...start, filter: 'all', days }, opened)).toEqual({
    listAll: false,
    searchQuery: '',
    vendor: '["Clearbank","Banking Circle","CAB","emq"]',
    dateFrom: new Date(2026, 2, 3).getTime(),
    dateTo: new Date(2026, 2, 5, 23, 59, 59, 999).getTime(),
  });
});

// 0.1 + 0.2 is 0.30000000000000004 in floating point, so a sum printed without rounding would
// fail.
it('adds up payouts by currency, to the penny', () => {
  const payout = (amount: number, currencyName: string) => ({ amount, currency: { currencyName } as never });
  expect(sumsOf([payout(0.1, 'GBP'), payout(1_000, 'EUR'), payout(0.2, 'GBP')])).toBe('0.30 GBP and 1,000.00 EUR');
});

it.each([
  ['pending', undefined],
  ['completed', undefined],
  ['suspended', 'We can’t tell yet where the money for this payout is.'],
])('a payout in the state "%s" stays in its queue because: %s', (status, reason) => {
  // Without the second argument, nothing is known about the order or request, and the payout's own
  // status decides.
  expect(queueObstacleOf({ status } as PaymentApproval)).toBe(reason);
});

// The columns are the case, the response body, its HTTP status and whether the warning must
// appear. The failure belongs here because the button waits for the end of loading, not for its
// success.
it.each([
  ['a fraud mark', { fraudOrder: { percentage: 80, loss: 'client', reason: 'fraud' } }, 200, true],
  ['no fraud mark', {}, 200, false],
  ['a failure', {}, 500, false],
])('offers the approval of a payout once its fraud mark has loaded: %s', async (_, response, status, warns) => {
  // Every permission is granted, so the transfer requests are read as well, and the test has to
  // answer that request too.
  TestBed.configureTestingModule({
    providers: [
      ...[provideHttpClient(), provideHttpClientTesting(), onceOnlyStub],
      { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
      { provide: DialogRef, useValue: layerStub() },
    ],
  });
  const fixture = TestBed.createComponent(ApprovalComponent);
  const account = { id: 905, representativeName: 'Tallow', adminVerified: 'approved' };
  fixture.componentRef.setInput('approval', { id: 7, reference: 'TO-1', amount: 5, status: 'pending', account });
  fixture.autoDetectChanges();
  const page: HTMLElement = fixture.nativeElement;
  // Searches the page at each call, so that it reads the button as currently rendered.
  const approveButton = () =>
    [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Approve'))!;
  const backEnd = TestBed.inject(HttpTestingController);
  // `expectOne` throws until the request has been made, so `waitFor` keeps trying. The pause
  // afterwards gives the component time to take in the response, and perhaps to send its next
  // request.
  const respond = async (path: string, body: object, options = {}) => {
    (await vi.waitFor(() => backEnd.expectOne(({ url }) => url.endsWith(path)))).flush(body, options);
    await new Promise((resolve) => setTimeout(resolve, 50));
  };
  await respond('accounts/905', { account });
  // The reference and type must match the payout, or the row isn't recognised as its request.
  await respond('admin/requests', { items: [{ reference: 'TO-1', type: 'wallet_to_account', state: 'requested' }] });
  // The fraud mark is the one answer held back at this point, so it is what keeps the button
  // disabled.
  expect(approveButton().disabled).toBe(true);
  await respond('TO-1/fraud', response, { status, statusText: '' });
  expect(approveButton().disabled).toBe(false);
  expect(page.textContent.includes('This payment is marked as fraud.')).toBe(warns);
});

it('approves no payout that was unselected while it was being checked', async () => {
  const openDialog = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      ...[provideHttpClient(), provideHttpClientTesting(), onceOnlyStub],
      { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
      { provide: PanelService, useValue: { openDialog } },
      { provide: QueuedPayouts, useValue: { check: async () => ({}) } },
    ],
  });
  const page = TestBed.createComponent(ManualPaymentsComponent).componentInstance;
  const payouts = ['TO-1', 'TO-2'].map((reference) => ({ reference, amount: 5 }) as PaymentApproval);
  page['selected'].set(payouts);
  // Not awaited yet: the selection must change while the checks are still running.
  const question = page.multipleSelection();
  // TO-2 is unselected after its check has started.
  page['selected'].set([payouts[0]]);
  const checks = TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith('/fraud'));
  // An empty body means that there is no fraud mark, so the checks themselves rule out neither
  // payout.
  for (const check of checks) check.flush({});
  await question;
  // The heading must count the one payout still selected, not the two that were checked.
  expect(openDialog.mock.calls[0][1].inputs.heading).toBe('Approve 1 payout?');
});
