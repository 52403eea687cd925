/*
 * Tests how the panels of an open client save and show changes when several things happen at once.
 * The clients reducer is the real one, while HTTP requests are caught and answered by hand, so
 * each test decides whether a load, a save or an update of the store comes first. Clients come
 * from a small factory, and panels are driven either through their DOM or by calling their
 * methods. The main rules checked are that changes to a client wait for each other, and that late
 * answers don't undo newer data.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { type Type, reflectComponentType } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import type { NgForm } from '@angular/forms';
import { Store, provideState } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { inTurn } from '@app/core/requests/in.turn';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { EPlatformAccessType, type UserRecord } from '@app/core/session/user.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { setActiveUserObject, updateActiveUserObject } from '@app/domain/people/clients.action';
import { adminClientsReducer } from '@app/domain/people/clients.reducer';
import { ADMIN_CLIENTS_FEATURE, getActiveUserObject } from '@app/domain/people/clients.state';
import { layerStub } from '@brio/layer.testing';
import { CompanyApproval } from '../../onboarding/profile/review/documents/company.approval';
import { EarlierChecksComponent } from '../../onboarding/profile/review/documents/earlier-checks.component';
import { DecisionComponent } from '../../onboarding/profile/review/status/decision.component';
import { StatusComponent } from '../../onboarding/profile/review/status/status.component';
import { AdminUserActionsComponent } from '../../users/user-actions.component';
import { AdminUserSwitchesComponent } from '../../users/user-switches.component';
import { ArchiveSidepanelComponent } from '../archive-sidepanel.component';
import { InformationCardComponent } from '../information-card/information-card.component';
import { AccessDetailsComponent } from './access-details/access-details.component';
import { BankRiskMatrixComponent } from './bank-risk-matrix/bank-risk-matrix.component';
import { AdminUserKycComponent } from './kyc-documents/admin-user-kyc.component';
import { DocumentOptionsModalComponent } from './kyc-documents/document-options-modal.component';
import { TransactionMonitoringMultipliersComponent } from './monitoring-multipliers/transaction-monitoring-multipliers.component';
import { noAnswers } from './risk-matrix/final-risk-panel.component';
import { RiskMatrixComponent } from './risk-matrix/risk-matrix.component';
import { ProfileSubscriptionsComponent } from './subscriptions/profile-subscriptions.component';
import { UserDetailsComponent } from './user-details/user-details.component';

/**
 * Company ids are 500 plus the client's id, so `client(1)` belongs to company 501. Overrides
 * replace whole blocks: passing `profile` drops the default names and email too. Each call builds
 * new objects, so no test can change another's data.
 */
const client = (id: number, overrides: Partial<UserRecord> = {}): UserRecord => ({
  id,
  accessType: EPlatformAccessType.NORMAL_CLIENT,
  companyId: 500 + id,
  company: { id: 500 + id, companyName: `Client ${id}` },
  profile: { firstName: 'Ada', lastName: 'Obi', email: 'ada@obi.example', address: [{ addressLine1: '' }] },
  companySettings: { blockB2BTransfer: false },
  ...overrides,
});

describe('panels of an open client', () => {
  let backEnd: HttpTestingController;
  let store: Store;

  beforeEach(() => {
    // `DialogRef` is stubbed so that a panel which injects it can be created without an open
    // dialog.
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: DialogRef, useValue: layerStub() },
        provideState(ADMIN_CLIENTS_FEATURE, adminClientsReducer),
      ],
    });
    backEnd = TestBed.inject(HttpTestingController);
    store = TestBed.inject(Store);
  });

  // Finds the first button whose text starts with the name, so "Save" also matches a longer label.
  // If there's none, the click throws and the test fails at that point.
  const clickButton = async (panel: ComponentFixture<unknown>, name: string) => {
    const buttons: HTMLButtonElement[] = [...panel.nativeElement.querySelectorAll('button')];
    buttons.find((button) => button.textContent!.trim().startsWith(name))!.click();
    await panel.whenStable();
  };

  it('save only the edited part, merged into the current record of the back end', async () => {
    store.dispatch(setActiveUserObject({ user: client(1) }));
    const panel = TestBed.createComponent(UserDetailsComponent);
    panel.componentRef.setInput('allowEdit', true);
    await panel.whenStable();
    await clickButton(panel, 'Edit');
    const field: HTMLInputElement = panel.nativeElement.querySelector('input[type=email]');
    field.value = 'new@obi.example';
    field.dispatchEvent(new Event('input'));
    // The record changes in the store while the form is being edited. The change is in another
    // block, and the typed email must survive it.
    store.dispatch(updateActiveUserObject({ user: client(1, { companySettings: { blockB2BTransfer: true } }) }));
    await panel.whenStable();
    expect(field.value).toBe('new@obi.example');

    await clickButton(panel, 'Save');
    const current = client(1);
    // The back end now has another first name than the store. Finding it in the request, next to
    // the new email, shows that the edit was applied to the loaded record and not to the older
    // copy in the store.
    backEnd
      .expectOne(({ method }) => method === 'GET')
      .flush({ user: { ...current, profile: { ...current.profile, firstName: 'Eve' } } });
    await panel.whenStable();
    const request = backEnd.expectOne(({ method }) => method === 'PATCH');
    // Blank addresses are left out, as the real ones may never have been loaded.
    const profile = { firstName: 'Eve', lastName: 'Obi', email: 'new@obi.example' };
    // `companySettings` differs between the store and the back end, but wasn't edited here, so it
    // mustn't be sent.
    expect(request.request.body).toEqual({ id: 1, profile });

    // Another client is opened before the save is answered. The late answer is about client 1 and
    // mustn't bring that client back as the open one.
    store.dispatch(setActiveUserObject({ user: client(2) }));
    request.flush({ user: client(1) });
    await panel.whenStable();
    expect(store.selectSignal(getActiveUserObject)()?.id).toBe(2);
  });

  // Two address lists with one entry each, one filled and one blank.
  const [home, blank] = ['5 Bridge Street', ''].map((addressLine1) => [{ addressLine1 }]);
  // A blank address can mean two things. If the back end has a home address and the edited copy is
  // blank, the user emptied it, so the blank is sent. If the back end itself sent a blank one, the
  // address is left out and only the first name goes into the request.
  it.each([
    ['delete a home address that was emptied', home, { address: blank }, { address: blank }],
    ['keep one that the back end has not sent', blank, { address: home, firstName: 'Eve' }, { firstName: 'Eve' }],
  ])('%s', async (_, address, profile, expected) => {
    store.dispatch(setActiveUserObject({ user: client(1, { profile: { address: home } }) }));
    const panel = TestBed.createComponent(UserDetailsComponent);
    // The edited copy is set directly, so the case doesn't depend on the form's inputs.
    panel.componentInstance.modified.set(client(1, { profile }));
    void panel.componentInstance.update();
    // The request is sent some time after `update` is called, so the test polls for it. `match`
    // also takes the requests it finds off the pending list.
    const loading = await vi.waitUntil(() => backEnd.match(({ method }) => method === 'GET')[0]);
    loading.flush({ user: client(1, { profile: { address } }) });
    const { request } = await vi.waitUntil(() => backEnd.match(({ method }) => method === 'PATCH')[0]);
    expect(request.body).toEqual({ id: 1, profile: expected });
  });

  // The type parameter checks each callback against its own panel. The casts then widen both, so
  // that rows for different panels fit in one table.
  const change = <C>(name: string, panel: Type<C>, send: (panel: C) => unknown) => ({
    name,
    panel: panel as Type<object>,
    send: send as (panel: object) => unknown,
  });
  // Each row names a panel and the call that makes it send a change. Bracket access reaches
  // members that aren't public while their types are still checked.
  it.each([
    change('an edited block', UserDetailsComponent, (panel) => {
      // The scores differ from those of the saved client, so there's an edit to send.
      panel.modified.set(client(1, { riskScores: '{}' }));
      return panel.update();
    }),
    change('another name', TransactionMonitoringMultipliersComponent, (panel) => panel['removeAltName']('')),
    change('the scores', RiskMatrixComponent, (panel) => panel.update()),
    change('the final risk', RiskMatrixComponent, (panel) => panel['calculate'](noAnswers)),
    change('the bank risk', BankRiskMatrixComponent, (panel) => panel['recalculateBankRisk']()),
    change('a verification', AdminUserKycComponent, (panel) => panel['toggleKYCStatus'](true)),
    change('an automatic verification', AdminUserActionsComponent, (panel) => panel['triggerAutoVerification']()),
    change('an approval', AdminUserSwitchesComponent, (panel) => panel['toggle'](panel['approvals'][0], true)),
    change('an earlier check', EarlierChecksComponent, (panel) => panel.markLooksGood({ checked: true })),
    change('an approved company', UserDetailsComponent, () =>
      TestBed.inject(CompanyApproval).markLooksGood(client(1), true),
    ),
    change('a decision on a document', DocumentOptionsModalComponent, (panel) =>
      panel['updateDocument']('approved', '246810' as ConfirmationCode),
    ),
    change('an archived company', StatusComponent, (panel) => panel['archive']()),
    change('a decision on the company', DecisionComponent, (panel) => {
      // The company's record is supplied directly, so no request for it can be mistaken for the
      // decision.
      const response = { onboardingData: panel.applicant() };
      vi.spyOn(TestBed.inject(OnboardingService), 'getCompanyV4').mockResolvedValue(response);
      panel.approveProfile();
    }),
    change('revoked access', ArchiveSidepanelComponent, async (panel) => {
      // The action is awaited before the reason is filled in and the form submitted.
      await panel.setAction('revoke');
      panel['reason'].set('Reported');
      return panel.submit({ valid: true } as NgForm);
    }),
    change('an edited card', InformationCardComponent, (panel) => {
      panel['edits'].set({ Website: 'northgate.example' });
      return panel.update();
    }),
  ])('send $name only after the previous change to the client', async ({ panel, send }) => {
    store.dispatch(setActiveUserObject({ user: client(1) }));
    const fixture = TestBed.createComponent(panel);
    const data = [{ key: 'Website', value: '' }];
    // Values for the inputs of all the panels in the table; each panel takes the ones it declares.
    // The applicant's company is 501, the same as that of `client(1)`.
    const inputs = {
      user: client(1),
      record: client(1),
      title: '',
      data,
      activeDocument: { id: 5 },
      applicant: { companyId: 501 },
    };
    // Only declared inputs are set, as Angular reports an error when `setInput` gets a name that
    // the component doesn't have.
    for (const { templateName } of reflectComponentType(panel)!.inputs)
      if (templateName in inputs) fixture.componentRef.setInput(templateName, inputs[templateName as 'user']);
    await fixture.whenStable();
    // Takes the requests sent while the panel was loading off the list, so that what's found later
    // comes from the change itself.
    backEnd.match(() => true);
    const previous = Promise.withResolvers<void>();
    // Occupies the turn of client 1 with a promise that stays pending until the test resolves it.
    // The key has to equal the one the panels use, or they wouldn't wait for it.
    void TestBed.runInInjectionContext(() => inTurn())(['client', 1], () => previous.promise);
    // Not awaited, since the change can't finish while the turn is taken.
    void send(fixture.componentInstance);
    // A timer fires after the promise callbacks that are already queued, which gives a panel that
    // doesn't wait the time to send its request.
    await new Promise((resolve) => setTimeout(resolve));
    expect(backEnd.match(() => true)).toEqual([]);
    previous.resolve();
    // With the turn free, a request has to appear; if none does, the polling times out and the
    // test fails.
    await vi.waitUntil(() => backEnd.match(() => true).length);
  });

  it('show a verification by a document on top of what was saved in the meantime', async () => {
    store.dispatch(setActiveUserObject({ user: client(1) }));
    const fixture = TestBed.createComponent(DocumentOptionsModalComponent);
    fixture.componentRef.setInput('user', client(1));
    fixture.componentRef.setInput('activeDocument', { id: 5 });
    const { promise, resolve } = Promise.withResolvers<never>();
    // The decision is replaced by a promise held by the test, so the store can change between
    // sending and answering it.
    vi.spyOn(fixture.componentInstance['deciding'], 'run').mockReturnValue(promise);
    const decided = fixture.componentInstance['updateDocument']('approved', '246810' as ConfirmationCode);
    const company = { ...client(1).company!, companyName: 'Renamed' };
    // The company is renamed while the decision is pending.
    store.dispatch(updateActiveUserObject({ user: client(1, { company }) }));
    resolve({ document: { id: 5 }, canStateCanBeApproved: true, isKYBDone: true } as never);
    await decided;
    // Both changes must remain. A panel that merged the answer into the client it started with
    // would bring back the old company name.
    expect(store.selectSignal(getActiveUserObject)()?.company).toEqual({ ...company, isKYBDone: true });
  });

  it('decide on a document only once its new type is saved', async () => {
    const confirm = vi.spyOn(TestBed.inject(ConfirmationModalService), 'showWithCode').mockReturnValue(undefined);
    const panel = TestBed.createComponent(DocumentOptionsModalComponent);
    panel.componentRef.setInput('user', client(1));
    panel.componentRef.setInput('activeDocument', { id: 5, documentType: { id: 1 } });
    panel.componentRef.setInput('types', [{ id: 1 }, { id: 2 }]);
    panel.componentRef.setInput('allowEdit', true);
    // The saved type is 1. Choosing 2 leaves an unsaved type, so no confirmation may open and the
    // notice shows; going back to 1 allows it. The spy counts calls over both passes, so the case
    // with none has to come first.
    for (const [typeId, calls] of [
      [2, 0],
      [1, 1],
    ]) {
      panel.componentInstance['typeId'].set(typeId);
      await panel.whenStable();
      panel.componentInstance['confirmStatus']('APPROVE', 'approved');
      await panel.whenStable();
      expect(confirm).toHaveBeenCalledTimes(calls);
      expect(panel.nativeElement.textContent.includes('Save the new type first')).toBe(!calls);
    }
  });

  it('take a typed multiplier as it is, even if its first digit is one to choose from', async () => {
    // 3 isn't among the presets, so the row starts as custom and its input is there once editing
    // is on.
    store.dispatch(setActiveUserObject({ user: client(1, { companySettings: { transactionVolumeMultiplier: 3 } }) }));
    const panel = TestBed.createComponent(TransactionMonitoringMultipliersComponent);
    panel.componentRef.setInput('user', client(1));
    panel.componentInstance['editing'].set(true);
    await panel.whenStable();
    // Types "25" one digit at a time. After "2" the value equals a preset; if the row switched to
    // that preset, its input would disappear and the next pass would find nothing to type into.
    for (const text of ['2', '25']) {
      const field = panel.nativeElement.querySelector('br-input input');
      field.value = text;
      field.dispatchEvent(new Event('input', { bubbles: true }));
      await panel.whenStable();
    }
    expect(panel.componentInstance.modified()?.companySettings?.transactionVolumeMultiplier).toBe(25);
  });

  it('save two blocks of policies one after the other', async () => {
    store.dispatch(setActiveUserObject({ user: client(1) }));
    const panel = TestBed.createComponent(AccessDetailsComponent);
    panel.componentRef.setInput('allowEdit', true);
    // Waits for a request with the given method, answers it and returns the body that was sent.
    const respond = async (method: string, response: object) => {
      const request = await vi.waitUntil(() => backEnd.match((sent) => sent.method === method)[0]);
      request.flush(response);
      return request.request.body;
    };
    // Answers the panel's first load, which is sent only after the panel has started, so this
    // waits in the background while the test goes on.
    void respond('GET', {});
    await vi.waitFor(() => expect(panel.nativeElement.textContent).toContain('Forced POBO'));
    // The first block is skipped; the other two are the ones saved below.
    const [, ...blocks]: HTMLElement[] = panel.nativeElement.querySelectorAll('app-record-fields');
    // Starts editing each block, switches its first input and submits it. Both are submitted
    // before either save is answered, so the second has to wait.
    for (const block of blocks)
      for (const control of ['button', 'input', 'button[type=submit]']) {
        block.querySelector<HTMLElement>(control)!.click();
        await panel.whenStable();
      }
    // Expects a load and a save for the first flag, then the same for the second. If both loads
    // were pending at once, `match` would take them off the list together and the second pass
    // would find none.
    for (const flag of ['forcedPobo', 'eligibleForGlobalAndLocalAccount']) {
      await respond('GET', {});
      expect(await respond('PATCH', { success: true })).toEqual({ [flag]: true });
    }
    // No save button is left once both blocks have left edit mode.
    await vi.waitFor(() => expect(panel.nativeElement.textContent).not.toContain('Save'));
  });

  it("show no plan of another company, and offer no change until the client's own plan has loaded", async () => {
    const panel = TestBed.createComponent(ProfileSubscriptionsComponent);
    panel.componentRef.setInput('allowEdit', true);
    panel.componentRef.setInput('activeUser', client(1));
    await panel.whenStable();
    const searchRequests = () => backEnd.match(({ url }) => url.endsWith('/subscriptions/search'));
    const [first] = searchRequests();
    // The client changes while the first search is still unanswered. Its request must be
    // cancelled, or the plan of client 1 could show up under client 2.
    panel.componentRef.setInput('activeUser', client(2));
    await panel.whenStable();
    expect(first.cancelled).toBe(true);
    // The search for client 2 fails, so its plan remains unknown. The panel must show the message
    // and not offer to assign a plan, although editing is allowed.
    searchRequests()[0].flush({ message: 'Out of order' }, { status: 500, statusText: '-' });
    await panel.whenStable();
    expect(panel.nativeElement.textContent).toContain('Out of order');
    expect(panel.nativeElement.textContent).not.toContain('Assign');
  });
});
