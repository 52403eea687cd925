/*
 * Checks how a payment request is decided, from reserving usage to approving or rejecting, against
 * a simulated back end. The tests of an open request share the variables that beforeEach resets,
 * and each starts with the panel open and its first requests unanswered. They answer these in the
 * order the panel needs: countries, reservation, the list read again, then the decision. A DELETE
 * stands for released usage, so counting those shows whether usage is kept, released or released
 * twice. The last part covers finding a member's own new requests in the queue.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store, provideState } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';
import type { MockInstance } from 'vitest';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { setAvailableTeamPermissions } from '@app/core/permissions/client.team.permissions';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetProfile } from '@app/core/session/auth.action';
import type { EUserStatus } from '@app/core/session/user.profile';
import { EPlatformAccessType, type UserRecord } from '@app/core/session/user.record';
import { type ClientRequest, EClientRequestStatus, EClientRequestType } from '@app/domain/approvals/client.request';
import { ApprovalQueue } from '@app/domain/approvals/approval.queue';
import { RecipientCheck } from '@app/domain/recipients/recipient.check';
import type { UsageClaim } from '@app/domain/wallets/wallet';
import { PanelService } from '@brio/panel.service';
import { claimResponseOf, permissionsToDecide } from './request.rules';
import { teamRequestsFeature } from './store/team-requests.feature';
import { TeamRequestOptionsModalService } from './team-request-options-modal.service';

const { APPROVED, REJECTED, REQUESTED } = EClientRequestStatus;
/**
 * By default 4 usages stand against an allowance of 10, so some allowance is left and
 * deductOverageFee is expected to be false. Tests override single fields.
 */
const claim = (fields: Partial<UsageClaim> = {}): UsageClaim => ({
  usage: { insertedUsage: { id: 'U-1' }, allowances: { lumralocalUsages: 4, lumralocalSystemAddedUsages: 0 } },
  plan: { lumralocalAllowance: 10 },
  lfx_token: 'token',
  overageFee: 1.5,
  overageFeeType: 'local',
  expiry: 'later',
  activeSubscription: { id: 'S-1' },
  planType: 'PREPAID',
  ...fields,
});
const currency = { id: 1, currencyName: 'GBP' };
/**
 * The numbers matter: 1,250.50 plus the default fee of 1.50 is exactly the wallet's 1252.00. Most
 * tests can therefore approve without answering a request for the wallet's balance.
 */
const request: ClientRequest = {
  id: 7,
  action: EClientRequestType.WALLET_WITHDRAWAL,
  status: REQUESTED,
  requestPayload: {
    amount: '£1,250.50',
    account: { id: 9, currency, bankCountryCode: 'GB', representativeName: 'Tallow' },
    fromWallet: { id: 3, balance: '1252.00', currency },
  },
  requestor: { id: 2, companyId: 501 },
};

describe('usage reserved for a request', () => {
  it('is sent back with the decision as it was reserved', () => {
    expect(claimResponseOf(claim())).toEqual({
      usageId: 'U-1',
      token: 'token',
      overageFee: '1.5',
      expiry: 'later',
      subscriptionId: 'S-1',
      deductOverageFee: false,
    });
    // A fee of 0 stays a number, since only a fee other than zero is turned into text. An
    // allowance of 4 with 4 usages is used up, so the fee is to be deducted.
    expect(claimResponseOf(claim({ overageFee: 0, plan: { lumralocalAllowance: 4 } }))).toMatchObject({
      overageFee: 0,
      deductOverageFee: true,
    });
    // This action is neither a wallet transfer nor a withdrawal, so neither group of permissions
    // is left out.
    expect(permissionsToDecide('ADD_WALLET')).toEqual(
      expect.arrayContaining(['APPROVE_MAKE_PAYMENT_TO_ACCOUNT', 'APPROVE_MAKE_PAYMENT_TO_ANOTHER_BUSINESS']),
    );
  });
});

describe('an open request', () => {
  let backEnd: HttpTestingController;
  // Set once the code prompt has been opened; undefined proves that approval stopped before it.
  let enterCode: ((code: string) => Promise<unknown>) | undefined;
  let messages: string[];
  let checkRecipient: MockInstance<RecipientCheck['ensurePayableAsShown']>;
  const panel = () => document.querySelector('br-panel');

  // Loads the panel's code up front, with two minutes allowed, so that the first test doesn't
  // spend its own time on it.
  beforeAll(() => import('./team-request-options-modal.component'), 120_000);
  beforeEach(async () => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting(), provideState(teamRequestsFeature), onceOnlyStub],
    });
    backEnd = TestBed.inject(HttpTestingController);
    TestBed.inject(NgxPermissionsService).loadPermissions(['WRITE_ALL']);
    const store = TestBed.inject(Store);
    // Member 1 is not the requester, who is member 2, so approval is offered.
    store.dispatch(SetProfile({ id: 1 } as UserRecord));
    messages = [];
    const toaster = TestBed.inject(ToasterService);
    // Every kind of notice goes into one list in order, so comparing the whole list also shows
    // that nothing else was said.
    for (const kind of ['success', 'warning', 'error'] as const)
      vi.spyOn(toaster, kind).mockImplementation((text: string) => void messages.push(text));
    enterCode = undefined;
    checkRecipient = vi.spyOn(TestBed.inject(RecipientCheck), 'ensurePayableAsShown').mockResolvedValue({} as never);
    // Keeps the callback instead of showing a prompt, and returns a promise that never settles,
    // like a prompt left open. Tests enter a code by calling enterCode.
    vi.spyOn(TestBed.inject(OtpV2ModalService), 'open').mockImplementation(async ({ callbackFn }) => {
      enterCode = callbackFn;
      return new Promise<boolean>(() => undefined);
    });
    TestBed.inject(TeamRequestOptionsModalService).showTeamRequestDetailsModal({ clientRequest: request });
    await vi.waitUntil(panel);
    await settle();
  });
  // Panels are attached to the document, so one left open would be found by the next test.
  afterEach(() => TestBed.inject(PanelService).closeAll());

  // One turn isn't enough: an answer can start a promise, whose result changes a signal, whose
  // rendering starts more work. Each of the four turns lets pending callbacks run and then runs
  // change detection.
  async function settle(): Promise<void> {
    for (let turn = 0; turn < 4; turn++) {
      await new Promise((resolve) => setTimeout(resolve));
      TestBed.tick();
    }
  }
  async function clickButton(label: string): Promise<void> {
    // Takes the last match because a dialog opened over the panel comes later in the document.
    // Labels must match in full, so “Reject” doesn't find “Reject request”. A missing button makes
    // the test fail here.
    [...document.querySelectorAll('button')].findLast((button) => button.textContent.trim() === label)!.click();
    await settle();
  }
  // match also removes what it finds from the open requests, so each call counts only the releases
  // since the previous call.
  const releaseCount = () => backEnd.match(({ method }) => method === 'DELETE').length;
  /** The request is read again before the decision is sent. */
  async function expectDecision() {
    await settle();
    // The same request comes back unchanged, so the decision may go ahead.
    const clientRequests = { items: [request], metadata: { total: 1 } };
    for (const listRequest of backEnd.match(({ url }) => url.includes('/client-requests/list')))
      listRequest.flush({ clientRequests });
    await settle();
    // Fails if the decision was sent twice as well as if it wasn't sent.
    return backEnd.expectOne(({ method }) => method === 'PATCH');
  }
  const countriesRequests = () => backEnd.match(({ url }) => url.endsWith('/country-iso-codes.json'));
  /** The fee depends on the country, so the usage is reserved once the countries have loaded. */
  async function expectReservation() {
    // Does nothing if the countries were already loaded, so this also works for a second
    // reservation in the same test.
    for (const countriesRequest of countriesRequests()) countriesRequest.flush([['United Kingdom', 'GB']]);
    await settle();
    return backEnd.expectOne(({ url }) => url.endsWith('/usage-claims/withdrawal'));
  }
  async function reserve(response = claim()): Promise<void> {
    (await expectReservation()).flush(response);
    await settle();
  }
  const responseWith = (status: EClientRequestStatus) => ({ clientRequest: { ...request, status } });

  it('keeps its usage once a code is entered, even if the panel is closed, and after an approval', async () => {
    await reserve();
    await clickButton('Approve 1,250.50 GBP');
    // Holds the recipient check open, so that the panel can be closed after the code is entered
    // but before the decision is sent.
    const recipient = Promise.withResolvers<never>();
    checkRecipient.mockReturnValueOnce(recipient.promise);
    void enterCode!('246810');
    TestBed.inject(PanelService).closeAll();
    await settle();
    recipient.resolve({} as never);
    const sent = await expectDecision();
    expect(sent.request.body).toMatchObject({ otp: '246810', claimResponse: { usageId: 'U-1' } });
    // Checked before the answer and again after it: the decision uses this claim, so closing the
    // panel mustn't release it.
    expect(releaseCount()).toBe(0);
    sent.flush(responseWith(APPROVED));
    await settle();
    expect([releaseCount(), messages]).toEqual([0, ['Request approved']]);
  });

  it('releases its usage exactly once if the decision fails after the panel was closed', async () => {
    await reserve();
    await clickButton('Approve 1,250.50 GBP');
    // The failure is expected, so a rejected promise is caught here and doesn't fail the test.
    const decision = enterCode!('246810').catch(() => undefined);
    const sent = await expectDecision();
    // Closed while the decision is on its way. Nothing may be released until the answer shows that
    // the usage wasn't taken.
    TestBed.inject(PanelService).closeAll();
    await settle();
    sent.flush({ message: 'No.' }, { status: 400, statusText: 'No' });
    await decision;
    await settle();
    expect(releaseCount()).toBe(1);
  });

  it('sends nothing if a code is entered after the panel was closed', async () => {
    await reserve();
    const close = vi.spyOn(TestBed.inject(OtpV2ModalService), 'close');
    await clickButton('Approve 1,250.50 GBP');
    TestBed.inject(PanelService).closeAll();
    await settle();
    // Closing the panel closes the code prompt too, and releases the usage because no code had
    // been entered.
    expect([close.mock.calls.length, releaseCount()]).toEqual([1, 1]);
    await enterCode!('246810');
    backEnd.expectNone(({ method }) => method === 'PATCH');
  });

  it('releases usage if the reservation arrives after the panel was closed', async () => {
    const reservation = await expectReservation();
    TestBed.inject(PanelService).closeAll();
    await settle();
    // The usage can be released only now, as its id arrives with this answer.
    reservation.flush(claim());
    await settle();
    expect(releaseCount()).toBe(1);
  });

  it('loads the countries again if they are missing when it is approved', async () => {
    // The first load fails, so nothing is reserved until approval asks for the countries again.
    countriesRequests()[0].error(new ProgressEvent('error'));
    await settle();
    await clickButton('Approve 1,250.50 GBP');
    const reservation = await expectReservation();
    // The reservation needs the country's name, which comes from the list; the request itself has
    // only the code GB.
    expect(reservation.request.body).toMatchObject({ destinationCountry: 'United Kingdom' });
    reservation.flush(claim());
    await settle();
    expect(enterCode).toBeDefined();
  });

  it('is rejected without a code, and shows once why a rejection failed', async () => {
    const reservation = await expectReservation();
    await clickButton('Reject');
    // While the reservation is pending, the first click must not open the confirmation.
    expect(document.body.textContent).not.toContain('Reject this request?');
    reservation.flush(claim());
    await settle();
    await clickButton('Reject');
    await clickButton('Reject request');
    const failed = await expectDecision();
    expect(failed.request.body).not.toHaveProperty('otp');
    failed.flush({ message: 'Not now.' }, { status: 400, statusText: 'No' });
    await settle();
    // A failed rejection keeps the usage, since the request is still open and can be decided
    // again. Only the successful one below releases it.
    expect([messages, releaseCount()]).toEqual([['Not now.'], 0]);
    await clickButton('Reject');
    await clickButton('Reject request');
    (await expectDecision()).flush(responseWith(REJECTED));
    await settle();
    expect(releaseCount()).toBe(1);
  });

  // The columns are the status, whether the panel says the requester can't sign in, and whether it
  // says they can ask again. SUSPENDED isn't a status that canSignIn knows, so neither may be
  // claimed.
  it.each([
    ['BLOCKED', true, false],
    ['SUSPENDED', false, false],
    ['ACTIVE', false, true],
  ])('says only what is known about a requester who is %s', async (status, isLockedOut, canAskAgain) => {
    await reserve();
    // beforeEach has opened a panel for another requester, which has to go before this one is
    // shown.
    TestBed.inject(PanelService).closeAll();
    const requestor = { id: 3, profile: { firstName: 'Tomas', status: status as EUserStatus } };
    TestBed.inject(TeamRequestOptionsModalService).showTeamRequestDetailsModal({
      clientRequest: { ...request, requestor },
    });
    await settle();
    await reserve();
    expect(panel()!.textContent.includes('Tomas, who can no longer sign in')).toBe(isLockedOut);
    await clickButton('Reject');
    expect(document.body.textContent.includes('Tomas can ask again.')).toBe(canAskAgain);
  });

  it('can be rejected, but not approved, by its requester', async () => {
    // Member 2 made the request, so this is the requester looking at it.
    TestBed.inject(Store).dispatch(SetProfile({ id: 2 } as UserRecord));
    await settle();
    expect(panel()!.textContent).not.toContain('Approve 1,250.50 GBP');
    await reserve();
    await clickButton('Reject');
    await clickButton('Reject request');
    (await expectDecision()).flush(responseWith(REJECTED));
    await settle();
    backEnd.expectOne(({ method }) => method === 'DELETE').flush({});
    await settle();
    expect(messages).toEqual(['Request rejected']);
  });

  it('closes 15 minutes after usage was last reserved', async () => {
    const passMinutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000);
    // The simulated clock also moves along with real time; otherwise the timeouts that settle
    // waits for would never fire.
    vi.useFakeTimers({ shouldAdvanceTime: true });
    try {
      await reserve();
      await passMinutes(14);
      // A colleague has changed the amount: the reserved usage is released, and the new payment reserves its own.
      await clickButton('Reject');
      await clickButton('Reject request');
      // Differs from the amount shown, 1,250.50, so the decision stops when the list is read
      // again.
      const changed = { ...request, requestPayload: { ...request.requestPayload, amount: '1,251.00' } };
      const flushList = async () => {
        const list = backEnd.match(({ url }) => url.includes('/client-requests/list'));
        list.forEach((listRequest) =>
          listRequest.flush({ clientRequests: { items: [changed], metadata: { total: 1 } } }),
        );
        await settle();
      };
      await flushList();
      // Until then, a decision would take usage twice.
      await clickButton('Reject');
      expect(document.body.textContent).not.toContain('Reject this request?');
      backEnd.expectOne(({ method }) => method === 'DELETE').flush({});
      await settle();
      await reserve();
      // It is now 28 minutes since the first reservation but 14 since the second, so an open panel
      // proves that the limit started again. Two more minutes make 16 and pass it.
      await passMinutes(14);
      expect(panel()).not.toBeNull();
      await passMinutes(2);
      await flushList();
      expect(messages.at(-1)).toBe(
        'You have been idle for 15 minutes and so this transaction has been cancelled. The request is still waiting for a decision.',
      );
    } finally {
      // Runs even if an expectation fails, so that later tests don't inherit the simulated clock.
      vi.useRealTimers();
    }
  });

  it('cannot be approved while its wallet has too little money', async () => {
    const approveWith = async (balance: number) => {
      await clickButton('Approve 1,250.50 GBP');
      backEnd.expectOne(({ url }) => /wallets?\/\d+$/.test(url)).flush({ result: { balance } });
      await settle();
    };
    // 1,250.50 plus 1.51 is 1,252.01, a penny more than the 1252.00 in the request, so approval
    // reads the wallet's current balance. 1251 is too little and no code is asked for; 5000 is
    // enough.
    await reserve(claim({ overageFee: 1.51 }));
    await approveWith(1251);
    expect([messages, enterCode]).toEqual([['Sorry! Insufficient funds in the wallet.'], undefined]);
    await approveWith(5000);
    expect(enterCode).toBeDefined();
  });
});

describe('the approval queue, after a lost response', () => {
  it('finds what the signed-in member has requested since, and nothing if the queue cannot be read', async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    const backEnd = TestBed.inject(HttpTestingController);
    const store = TestBed.inject(Store);
    store.dispatch(SetProfile({ id: 2 } as UserRecord));
    const permissions = [{ id: 1, name: 'Manage Team' }];
    store.dispatch(setAvailableTeamPermissions({ permissions, reArrangePermissions: false }));
    // The queue is read as two lists, by status. Only the first gets the items, so that none
    // appears in both.
    const flushList = (...items: ClientRequest[]) => {
      const listRequests = backEnd.match(({ url }) => url.endsWith('/client-requests/list'));
      expect(listRequests.map(({ request: { params } }) => params.get('status'))).toEqual(['REQUESTED', 'QUEUED']);
      for (const [index, listRequest] of listRequests.entries())
        listRequest.flush({ clientRequests: { items: index ? [] : items } });
    };

    // The first call records what is already in the queue and finds nothing; later calls return
    // what has been added. The condition accepts everything, so it leaves nothing out itself.
    const findNew = TestBed.inject(ApprovalQueue).since(() => true);
    const before = findNew();
    // Answered before the promise is awaited, which would otherwise never settle.
    flushList(request);
    expect(await before).toEqual([]);
    const after = findNew();
    const ownRequest = { ...request, id: 9 };
    // Request 8 is another member's and request 7 was there before, which leaves only request 9.
    flushList({ ...request, id: 8, requestor: { id: 3 } }, ownRequest, request);
    expect((await after).map(({ clientRequest }) => clientRequest)).toEqual([ownRequest]);

    const findWhenRefused = TestBed.inject(ApprovalQueue).since(() => true);
    const first = findWhenRefused();
    for (const listRequest of backEnd.match(({ url }) => url.endsWith('/client-requests/list')))
      listRequest.flush(null, { status: 418, statusText: 'No' });
    // The second call settles though nothing answers it: without a first reading, there is nothing
    // to compare new requests with.
    expect([await first, await findWhenRefused()]).toEqual([[], []]);

    // Operators can't read a client's queue, even after viewing the client's team.
    store.dispatch(SetProfile({ id: 4, accessType: EPlatformAccessType.LUMRA_ADMIN } as UserRecord));
    // No answer is given here either, and verify then confirms that no request was left open.
    expect(await TestBed.inject(ApprovalQueue).since(() => true)()).toEqual([]);
    backEnd.verify();
  });
});
