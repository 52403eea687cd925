/*
 * Tests how operators archive, revoke, freeze and unfreeze clients, from the table of action
 * details up to the requests that the panels send. The panels are real components, while the back
 * end is a testing controller that each test answers by hand. This lets a test decide the order in
 * which responses arrive and which of them fail. A typical test opens a panel, answers what it
 * loads, submits the form, answers the check made before sending, and then compares the request
 * body.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { ReplaySubject } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { OnceOnly } from '@app/core/requests/once.only';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { EClientStatus } from '@app/core/session/company';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { layerStub } from '@brio/layer.testing';
import type { PanelHandle } from '@brio/panel.service';
import { AdminActionsListComponent } from './admin-actions-list.component';
import { ArchiveSidepanelComponent } from './archive-sidepanel.component';
import { FreezingSidepanelComponent } from './freezing-sidepanel.component';
import { actionDetailsFor } from './action.details';

// The status decides whether an action is already in force. For example, "revoke" on an ACTIVE
// company is not in force and has five suggestions, while on a BLOCKED one it is in force and has
// none. "delete" differs: it counts as in force for an ACTIVE company and still has two
// suggestions.
it.each([
  ['revoke', 'ACTIVE', 'inactive', false, 'other', 5],
  ['revoke', 'BLOCKED', 'inactive', true, 'other', 0],
  ['archive', 'ACTIVE', 'archive', false, null, 3],
  ['archive', 'INACTIVE', 'archive', true, null, 0],
  ['delete', 'ACTIVE', 'delete', true, null, 2],
] as const)('describes "%s" for a company that is %s', (name, status, action, inForce, defaultLevel, suggestions) => {
  const details = actionDetailsFor(name, EClientStatus[status]);
  expect(details).toMatchObject({ action, inForce, defaultLevel });
  expect(details.suggestions).toHaveLength(suggestions);
});

describe('a panel that changes a client', () => {
  let backEnd: HttpTestingController;
  // The client is INACTIVE unless a test overrides the status, so a details response with this
  // record reports a client without access.
  const user = { id: 101, company: { companyName: 'Northgate', reference: 'C-1', status: 'INACTIVE' } };
  // Compares just the end of the address, so the API's base address does not matter. It throws
  // unless exactly one open request matches, which is why calls for later requests are wrapped in
  // `vi.waitFor`, which retries them.
  const expectRequest = (path: string) => backEnd.expectOne(({ url }) => url.endsWith(path));

  // Sets the inputs before the first wait, so that required inputs have a value when the panel
  // first renders.
  async function open<C>(panel: Type<C>, inputs: object): Promise<ComponentFixture<C>> {
    const fixture = TestBed.createComponent(panel);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    return fixture;
  }

  // Fills in and submits the form as an operator would. The keys of `typed` are CSS selectors
  // within the panel, and fields that are not listed keep what they already contain.
  async function submit(fixture: ComponentFixture<unknown>, typed: Record<string, string> = {}): Promise<void> {
    const page: HTMLElement = fixture.nativeElement;
    for (const [field, text] of Object.entries(typed)) {
      const input = page.querySelector<HTMLInputElement>(field)!;
      input.value = text;
      // Setting `value` from code fires no event, so without this one the form would not notice
      // the text.
      input.dispatchEvent(new Event('input'));
    }
    page.querySelector<HTMLButtonElement>('button[type=submit]')!.click();
    await fixture.whenStable();
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        onceOnlyStub,
        { provide: DialogRef, useValue: layerStub() },
        { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
      ],
    });
    backEnd = TestBed.inject(HttpTestingController);
  });

  // Selects "archive" and then "revoke", and only then answers the request made for "archive". The
  // body must still say "inactive" and "other": if the late "hard_archive" won, the client would
  // get an action that the operator had moved away from.
  it('submits the action selected last, even if the response for an earlier one arrives later', async () => {
    const panel = await open(ArchiveSidepanelComponent, { user });
    void panel.componentInstance.setAction('archive');
    void panel.componentInstance.setAction('revoke');
    expectRequest('/actions/archive/latest').flush({ item: { actionLabel: 'hard_archive' } });
    await panel.whenStable();
    await submit(panel);
    // The first submit has no reason typed in, and must not send an action.
    backEnd.expectNone(({ url }) => url.endsWith('/actions'));
    await submit(panel, { textarea: 'Reported' });
    // The panel reads the client's current details after the submit, and sends the action once
    // they have arrived.
    expectRequest('/users/101/details').flush({ user });
    const sent = await vi.waitFor(() => expectRequest('/clients/101/actions'));
    expect(sent.request.body).toEqual({
      entity: 'user',
      entityReference: 'C-1',
      action: 'inactive',
      actionLabel: 'other',
      reason: 'Reported',
      state: true,
      isCompany: true,
    });
  });

  // Tests the callback that tells whether an archiving has already taken effect. The status alone
  // is not enough: both rounds report the client as INACTIVE, but only the round whose latest
  // archive action is "hard_archive", the level requested, may give a result.
  it('counts a client as archived only at the requested level', async () => {
    const active = { ...user, company: { ...user.company, status: 'ACTIVE' } };
    const panel = await open(ArchiveSidepanelComponent, { user: active, userAction: 'archive' });
    // Bracket notation reaches a member that is not public, to choose the level without going
    // through the form.
    panel.componentInstance['level'].set('hard_archive');
    await panel.whenStable();
    // The promise never settles, so the submission stays open and the test can call the
    // `resultIfDone` that the panel handed over.
    const run = vi.spyOn(TestBed.inject(OnceOnly), 'run').mockReturnValueOnce(new Promise(() => undefined));
    await submit(panel, { textarea: 'Duplicate Profile' });
    const { resultIfDone } = run.mock.calls[0][0] as unknown as { resultIfDone: () => Promise<unknown> };
    for (const level of ['soft_archive', 'hard_archive']) {
      const result = resultIfDone();
      // The two requests are answered one after the other, each as soon as it appears, because the
      // second may depend on the response to the first.
      (await vi.waitFor(() => expectRequest('/users/101/details'))).flush({ user });
      (await vi.waitFor(() => expectRequest('/actions/archive/latest'))).flush({ item: { actionLabel: level } });
      expect(!!(await result)).toBe(level === 'hard_archive');
    }
  });

  // The wallet comes from the inputs, so the failed list of accounts must not prevent the freeze.
  // The typed "1,000" has to arrive as the number 1000, and the numeric reference 702 as the text
  // "702".
  it('freezes a preselected wallet up to an amount, even if the accounts did not load', async () => {
    const panel = await open(FreezingSidepanelComponent, { user, entityType: 'wallet', entityReference: 702 });
    expectRequest('/accounts/wallet').flush({}, { status: 500, statusText: '-' });
    await panel.whenStable();
    // Each submit asks for the existing freezes again. The submission is therefore started first,
    // then that request is answered, and only then is the submission awaited; awaiting it earlier
    // would leave the request unanswered.
    const freeze = async (typed: Record<string, string>, existing: object[]) => {
      const submitted = submit(panel, typed);
      (await vi.waitFor(() => expectRequest('/actions/freeze'))).flush({ items: existing });
      return submitted;
    };
    // A colleague has already frozen the amount for the same recall, which the operator is told once.
    const walletFreeze = { entity: 'wallet', entityReference: '702', actionLabel: 'amount_freeze', state: true };
    const createdAt = new Date().toISOString();
    // Same wallet and amount as the new freeze, but the reason is worded differently: "Recall of
    // 24 May" against "Recall". It must still count as similar.
    const similarFreezes = [{ ...walletFreeze, id: 1, amount: 1000, reason: 'Recall of 24 May', createdAt }];
    await freeze({ 'br-amount-input input': '1,000', textarea: 'Recall' }, similarFreezes);
    backEnd.expectNone(({ url }) => url.endsWith('/freezes'));
    // The second submit meets the same similar freeze and goes through, since the operator has
    // been told. Nothing is typed again, so the form must have kept its amount and reason.
    void freeze({}, similarFreezes);
    expect((await vi.waitFor(() => expectRequest('/clients/101/freezes'))).request.body).toEqual({
      ...walletFreeze,
      action: 'freeze',
      reason: 'Recall',
      amount: 1000,
    });
  });

  // Follows one freeze from the list to its release. The list is rendered first, and what it
  // passes to `showFreezingSidepanel` then opens the real panel, so the test also covers the
  // handover between them.
  it('lifts a single frozen amount of a wallet and leaves the others', async () => {
    const freeze = {
      action: 'freeze',
      entity: 'wallet',
      entityReference: 702,
      actionLabel: 'amount_freeze',
      state: true,
    };
    // The index serves as ID and reference: "Court order" gets FR-0 and "Tax office" gets FR-1.
    const items = ['Court order', 'Tax office'].map((reason, id) => ({
      ...freeze,
      id,
      reason,
      withdrawalReference: `FR-${id}`,
    }));
    const showPanel = vi.spyOn(TestBed.inject(OperationsModalService), 'showFreezingSidepanel');
    // `closed` never emits here, so the list acts as if the panel stayed open.
    showPanel.mockReturnValue({ closed: new ReplaySubject() } as Partial<PanelHandle> as PanelHandle);
    const list = await open(AdminActionsListComponent, { user, action: 'freeze' });
    expectRequest('/actions/freeze').flush({ items });
    const page: HTMLElement = list.nativeElement;
    // Until the accounts have loaded, the list falls back to the bare reference.
    await vi.waitFor(() => expect(page.textContent).toContain('Account 702'));
    expectRequest('/accounts/wallet').flush({ result: [{ id: 702, name: 'Payroll (W-20454)', currency: 'GBP' }] });
    // This account has the same ID as the wallet, 702. The name shown must come from the wallets,
    // because the freeze is on a wallet.
    expectRequest('/accounts/virtual_account').flush({ result: [{ id: 702, name: '20794471', currency: 'EUR' }] });
    await vi.waitFor(() => expect(page.textContent).toContain('Payroll (W-20454), GBP'));
    [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Tax office'))!.click();
    // The service calls this option `unfreeze`, but the panel's input is `isUnfreeze`; the other
    // options keep their names.
    const { unfreeze: isUnfreeze, ...inputs } = showPanel.mock.lastCall![0];

    const opening = open(FreezingSidepanelComponent, { ...inputs, isUnfreeze });
    // Used twice, because the panel loads the freezes when it opens and again on submit.
    const flushFreezes = async () => (await vi.waitFor(() => expectRequest('/actions/freeze'))).flush({ items });
    await flushFreezes();
    const panel = await opening;
    expect(panel.nativeElement.textContent).toContain('Tax office');
    expect(panel.nativeElement.textContent).not.toContain('Court order');
    const submitted = submit(panel);
    await flushFreezes();
    await submitted;
    const { request } = await vi.waitFor(() => expectRequest('/freezes/release'));
    // FR-1 belongs to "Tax office", the freeze that was clicked. FR-0 must not appear in any
    // release.
    expect(request.body).toEqual({ reference: 'FR-1', walletId: 702, entity: 'wallet', type: 'funds' });
  });

  // The first load fails, so the operator has not seen what would be lifted. The first submit then
  // only loads and shows the freeze, and the second one releases it.
  it('shows what is in force before lifting it, if that did not load at first', async () => {
    const error = vi.spyOn(TestBed.inject(ToasterService), 'error');
    const inputs = { user, entityType: 'wallet', entityReference: '702', isUnfreeze: true };
    const freeze = { id: 1, state: true, entityReference: 702, actionLabel: 'amount_freeze', reason: 'Court order' };
    const respond = async (status: number) =>
      (await vi.waitFor(() => expectRequest('/actions/freeze'))).flush({ items: [freeze] }, { status, statusText: '' });
    const opening = open(FreezingSidepanelComponent, inputs);
    await respond(500);
    const panel = await opening;
    for (const isSent of [false, true]) {
      const submitted = submit(panel);
      await respond(200);
      await submitted;
      await vi.waitFor(() => expect(panel.nativeElement.textContent).toContain('Court order'));
      // `match` also removes the requests it returns, so each round counts only its own: none in
      // the first, one in the second.
      expect(backEnd.match(({ url }) => url.endsWith('/freezes/release'))).toHaveLength(isSent ? 1 : 0);
    }
    expect(error.mock.calls).toEqual([
      ['The freezes in force had not loaded. You see them now: press again to lift them.'],
    ]);
  });

  // The third row is the refusal: the freeze was "Recall" when the panel opened and is "Court
  // order" at submit, so nothing is released and the panel shows the new reason.
  it.each([
    [true, 'Recall', 'wallet'],
    [false, 'Recall', 'funds'],
    [true, 'Court order', null],
  ])('lifts a freeze unless its reason changed (wallet: %s, now: %s)', async (walletDisable, reason, type) => {
    const inputs = { user, entityType: 'wallet', entityReference: '702', isUnfreeze: true, walletDisable };
    const actionLabel = walletDisable ? 'wallet_freeze' : 'amount_freeze';
    const flushFreeze = async (currentReason: string) => {
      const request = await vi.waitFor(() => expectRequest('/actions/freeze'));
      request.flush({ items: [{ id: 1, state: true, entityReference: 702, actionLabel, reason: currentReason }] });
    };
    const opening = open(FreezingSidepanelComponent, inputs);
    await flushFreeze('Recall');
    const panel = await opening;
    const submitted = submit(panel);
    await flushFreeze(reason);
    await submitted;
    const sent = backEnd.match(({ url }) => url.endsWith('/freezes/release')).map(({ request }) => request.body);
    // These freezes have no `withdrawalReference`, so the wallet's own reference is sent, unlike
    // FR-1 in the test above.
    expect(sent).toEqual(type ? [{ reference: '702', entity: 'wallet', type }] : []);
    await panel.whenStable();
    expect(panel.nativeElement.textContent).toContain(reason);
  });
});
