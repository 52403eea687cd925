/*
 * Tests the rules behind the wallet lists: the query sent to the back end, the actions that a
 * request allows, its colour strip, and the rows in the store. Most cases call plain functions
 * with a small request from `request`. One test sets up Angular with a fake HTTP back end, to
 * control the order of two responses. The last covers the client details merged from the user's
 * record and the onboarding.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store, provideState } from '@ngrx/store';

import {
  type RequestAction,
  acknowledgeActionLabel,
  canDelete,
  canDispute,
  requestObstacle,
} from '@app/domain/wallets/request.rules';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { companyInformation, userInformation } from '../client.information';
import {
  ADMIN_WALLET_FEATURE,
  adminWalletReducer,
  initialAdminWalletState,
  setRequests,
  updateRequest,
} from './admin.wallets.feature';
import { getSatus } from './request.status';
import { TransferRequestFilters, defaultParams, transformParameters } from './transfer.request.filters';

/**
 * Holds just the fields that a case needs, which is why the cast is there. An empty object in the
 * tables below therefore means a requested IBAN transfer.
 */
const request = (fields: Partial<TransferRequest>) =>
  ({ type: 'iban_to_wallet', state: 'requested', ...fields }) as TransferRequest;

it('sends only the filters that are set, with whole days in local time', () => {
  const page = { page: 1, customPageSize: 10 };
  const funds = { ...defaultParams, type: 'add-funds' } as const;
  // Compares the whole object, so it also proves that the empty search, dates, currencies and
  // transaction type are left out. The currencies go because an empty array joins to ''.
  expect(transformParameters(page, funds)).toEqual({
    ...page,
    listAll: false,
    type: 'add-funds',
    state: 'requested',
  });
  // Months count from 0, so this is 5 March at local midnight. The same day as start and end must
  // span 00:00:00.000 to 23:59:59.999.
  const day = new Date(2026, 2, 5);
  expect(transformParameters(page, { ...funds, currencyId: [1, 3], days: { from: day, to: day } })).toMatchObject({
    currencyId: '1,3',
    dateFrom: day.getTime(),
    dateTo: new Date(2026, 2, 5, 23, 59, 59, 999).getTime(),
  });
});

// Each row has the changed fields, the label of the next step or `null`, and whether a dispute and
// a deletion are allowed. The three are independent: `account_to_wallet` without a transaction has
// no next step but can be disputed and deleted. The cast row stands for a state outside the type,
// for which nothing is offered.
it.each([
  [{}, 'ACKNOWLEDGE', true, true],
  [{ state: 'disputed' }, 'ACKNOWLEDGE', false, true],
  [{ state: 'completed' }, null, false, false],
  [{ state: 'refunded' }, null, false, false],
  [{ archive: true }, null, false, false],
  [{ state: 'under_review' as 'requested' }, null, false, false],
  [{ type: 'account_to_wallet' }, null, true, true],
  [{ type: 'account_to_wallet', transaction: {} }, 'TRANSFER', true, true],
  [{ type: 'wallet_topup' }, null, false, false],
  [{ type: 'wallet_deduction' }, null, false, false],
  [{ type: 'freeze' }, null, true, true],
] as [Partial<TransferRequest>, string | null, boolean, boolean][])(
  'for %o, offers the next step %s, a dispute: %s, and a deletion: %s',
  (fields, label, disputable, deletable) => {
    const testedRequest = request(fields);
    expect([acknowledgeActionLabel(testedRequest), canDispute(testedRequest), canDelete(testedRequest)]).toEqual([
      label,
      disputable,
      deletable,
    ]);
  },
);

// Each row has the action, the request, its context and a part of the expected message, where ''
// means that nothing stands in the way. The same action can turn on the context alone: `pay from
// order` passes with a confirmed remittance and is held back with a pending one.
it.each([
  ['take for order', { type: 'wallet_deduction' }, {}, ''],
  ['take for order', { type: 'wallet_deduction', state: 'disputed' }, {}, ''],
  ['take for order', { type: 'wallet_deduction', state: 'completed' }, {}, 'completed already'],
  // Once the money has been acknowledged at the order, it must not be taken again here.
  [
    'take for order',
    { type: 'wallet_deduction' },
    { orderState: 'inward_remittance_confirmed', orderPhaseText: 'This order has been paid already.' },
    'has been paid already',
  ],
  ['pay from order', { type: 'wallet_topup' }, { orderState: 'inward_remittance_confirmed' }, ''],
  ['pay from order', { type: 'wallet_topup' }, { orderState: 'inward_remittance_pending' }, 'can’t tell yet'],
  ['pay from order', { type: 'wallet_topup', archive: true }, {}, 'deleted'],
  ['refund', { type: 'wallet_to_account', state: 'completed' }, {}, ''],
  ['refund', { type: 'wallet_to_account', state: 'refunded' }, {}, ''],
  ['refund', { type: 'wallet_to_account' }, { isQueued: true }, 'is waiting in a queue'],
  ['refund', {}, {}, 'cannot be done'],
  ['delete', { type: 'wallet_to_account' }, { isQueued: true }, 'is waiting in a queue'],
  ['settle freeze', { type: 'freeze', state: 'disputed' }, {}, ''],
  ['settle freeze', { type: 'freeze', state: 'refunded' }, {}, 'refunded'],
] as [RequestAction, Partial<TransferRequest>, object, string][])(
  'for the action "%s" on %o in the context %o, reports the obstacle "%s"',
  (action, fields, context, expectedText) => {
    // No obstacle becomes '', so both branches below work on a string.
    const obstacle = requestObstacle(request(fields), action, context) ?? '';
    // An expected '' needs its own check, because `stringContaining('')` matches every string and
    // would let an unexpected obstacle pass.
    expect(expectedText ? obstacle : !obstacle).toEqual(expectedText ? expect.stringContaining(expectedText) : true);
  },
);

// The first row fixes the precedence: an archived request is black even if it is completed. The
// third shows that an account turns a requested one from gray to warning.
it.each([
  [{ archive: true, state: 'completed' }, 'strip-black'],
  [{}, 'strip-gray'],
  [{ account: { id: 1 } }, 'strip-warning'],
  [{ state: 'completed' }, 'strip-success'],
  [{ state: 'disputed' }, 'strip-danger'],
  [{ state: 'refunded' }, ''],
] as [Partial<TransferRequest>, string][])('marks %o with "%s"', (fields, strip) => {
  // `getSatus` can return several classes, and only the first is compared. Splitting '' gives ''
  // again, so the refunded case works too.
  expect(getSatus(request(fields)).split(' ')[0]).toBe(strip);
});

it('replaces a changed request in the list, but adds no new one', () => {
  const [first, second] = [request({ id: 1 }), request({ id: 2 })];
  const listed = adminWalletReducer(initialAdminWalletState, setRequests({ requests: [first, second] }));
  const disputed = request({ id: 2, state: 'disputed' });
  // The changed request keeps its place in the list.
  expect(adminWalletReducer(listed, updateRequest({ request: disputed })).items).toEqual([first, disputed]);
  // Starts from `listed` again, so the second request is still the one before the dispute.
  expect(adminWalletReducer(listed, updateRequest({ request: request({ id: 3 }) })).items).toEqual([first, second]);
});

it('keeps a request as it was changed while its list was loading', async () => {
  TestBed.configureTestingModule({
    providers: [
      ...[provideHttpClient(), provideHttpClientTesting()],
      provideState(ADMIN_WALLET_FEATURE, adminWalletReducer),
    ],
  });
  // The constructor calls `inject` and `effect`, which fail outside an injection context.
  const list = TestBed.runInInjectionContext(() => new TransferRequestFilters());
  // Not awaited yet, so that the update below arrives while this request is still open.
  const loading = list.load();
  const completed = request({ id: 1, state: 'completed' });
  // The list sees the update during loading and reloads, which sends a second GET.
  TestBed.inject(Store).dispatch(updateRequest({ request: completed }));
  // Both requests in the order they were sent: the first still describes the request as
  // `requested`.
  const [stale, current] = TestBed.inject(HttpTestingController).match(({ method }) => method === 'GET');
  stale.flush({ items: [request({ id: 1 })] });
  await loading;
  // The late answer must not become the rows, or it would put the old state back on screen.
  expect(list.shown()).toBeNull();
  current.flush({ items: [completed] });
  // The rows reach the store through an effect, which runs later than the response, so this has to
  // wait.
  await vi.waitFor(() => expect(list.shown()).toEqual([completed]));
});

it('fills gaps in the user’s record from the onboarding', () => {
  // Gaps are filled field by field, not address by address. The user's record lacks the name and
  // the city and has a blank street, so those three come from here, while its own postcode is
  // kept. The blank street shows that spaces alone count as a gap.
  const applicant = { company: { name: 'Brightwater', addresses: [{ addressLine1: 'Quay 1', city: 'Leith' }] } };
  const user = { company: { id: 1, address: [{ addressLine1: '  ', zipcode: 'EH6' }] } };
  const rows = [...userInformation(user, applicant as never), ...companyInformation(user, applicant as never)];
  // Searches the rows of both functions together, so the test doesn't depend on which of them
  // returns a field.
  const valueOf = (name: string) => rows.find(({ key }) => key === name)?.value;
  expect(['Company Name', 'Building no, Street name', 'Town / City', 'Zip/Post/Area code'].map(valueOf)).toEqual([
    'Brightwater',
    'Quay 1',
    'Leith',
    'EH6',
  ]);
  // With neither source, a value has to be '' and not undefined.
  expect(companyInformation(undefined, null).every(({ value }) => value === '')).toBe(true);
});
