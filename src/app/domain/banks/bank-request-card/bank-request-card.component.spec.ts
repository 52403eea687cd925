/*
 * Drives the card as an operator would, against a fake back end. A test shows a request, clicks an
 * action, confirms it, answers the GET that checks the request again, and then expects a POST or
 * none. The fixture, the back end and the captured code dialog are shared variables that are set
 * anew before each test.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { type CodeConfirmationConfig, ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetRole } from '@app/core/session/auth.action';
import { NoticesService } from '@brio/notices.service';
import { PanelService } from '@brio/panel.service';
import { BankRequestCardComponent } from './bank-request-card.component';

/**
 * The first audit has another subtype, so the card has to pick Idris Vance by subtype and not by
 * position.
 */
const request = {
  id: 71,
  state: 'requested',
  reference: 'WR-40718',
  account: { iban: 'GB29CLRB04060520794471' },
  recipient: { id: 9, representativeName: 'Oakline' },
  audits: [
    { subType: 'Other', userRecord: { profile: { firstName: 'Ines', lastName: 'Duarte' } } },
    { subType: 'Acknowledge Withdrawal Request', userRecord: { profile: { firstName: 'Idris', lastName: 'Vance' } } },
  ],
};

describe('the card of a withdrawal request', () => {
  let fixture: ComponentFixture<BankRequestCardComponent>;
  let backEnd: HttpTestingController;
  const selected = vi.fn();
  const refreshed = vi.fn();
  const labels = (root: Element) => [...root.querySelectorAll('br-button')].map((button) => button.textContent.trim());
  // Throws if the button isn't there, which lets waitFor try again until the dialog has rendered.
  const click = (root: Element, label: string) =>
    [...root.querySelectorAll('button')].find((button) => button.textContent.trim() === label)!.click();

  /** The dialog that asks for a confirmation code, which actions that pay somebody need. */
  let codeConfirmation: CodeConfirmationConfig | undefined;
  // For an action that needs a code, this calls the captured callback with a code. Otherwise it
  // waits for the real dialog and clicks its button.
  const confirm = (confirmLabel: string) =>
    codeConfirmation
      ? void codeConfirmation.callback('246810' as ConfirmationCode)
      : vi.waitFor(() => click(document.querySelector('br-confirmation')!, confirmLabel));
  // Fails unless exactly one GET is pending. An empty list means that the request is no longer in
  // the state in which it was shown.
  const respondToRecheck = (requests: object[]) =>
    backEnd.expectOne(({ method }) => method === 'GET').flush({ requests });

  async function show(changes: object = {}): Promise<void> {
    // The spread creates a new object each time, so the card takes even identical values for an
    // updated record and offers its actions again.
    fixture.componentRef.setInput('request', { ...request, ...changes });
    fixture.componentRef.setInput('activeRequestID', 71);
    await fixture.whenStable();
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting(), onceOnlyStub],
    });
    // The role and the permission loaded next are for the two conditions that the card checks
    // before it offers actions.
    TestBed.inject(Store).dispatch(SetRole('LUMRA_ADMIN' as never));
    TestBed.inject(NgxPermissionsService).loadPermissions(['WRITE_CLEARBANK']);
    backEnd = TestBed.inject(HttpTestingController);
    // A config left from an earlier test would make confirm call the old callback instead of
    // clicking the dialog.
    codeConfirmation = undefined;
    // Captures the config instead of opening the code dialog, so a test decides when the code is
    // entered.
    vi.spyOn(TestBed.inject(ConfirmationModalService), 'showWithCode').mockImplementation(
      (config) => void (codeConfirmation = config),
    );
    fixture = TestBed.createComponent(BankRequestCardComponent);
    // The mocks outlive a single test, so their calls are cleared before they listen to the new
    // card.
    for (const listener of [selected, refreshed]) listener.mockReset();
    fixture.componentInstance.onSelectRequest.subscribe(selected);
    fixture.componentInstance.refreshRequest.subscribe(refreshed);
  });

  // The last column is what the card emits: the arguments of onSelectRequest, or 'list' for one
  // refreshRequest. The references matter for held requests: "XFR-1" contains "FR" and gets the
  // action for frozen funds, while "fr-1" doesn't, because case counts.
  it.each([
    ['requested', 'WR-1', 'Transfer funds', 'TRANSFER', 'acknowledge', 'Transfer request added in queue', []],
    ['requested', 'WR-1', 'Send to review', 'DISPUTE', 'dispute', 'Transfer request disputed', [71]],
    ['disputed', 'WR-1', 'Reject', 'REJECT', 'reject', 'Transfer request rejected', [71]],
    ['disputed', 'WR-1', 'Hold funds', 'HOLD', 'hold', 'Funds moved to Holding account', [71]],
    ['hold', 'fr-1', 'Return funds to client', 'UNHOLD', 'unhold', 'Funds moved back to client account', [71]],
    ['hold', 'XFR-1', 'Mark as rejected', 'REJECT', 'unfreeze', 'Transfer request marked as rejected', [71]],
    ['processing', 'WR-1', 'Mark as completed', 'COMPLETE', 'complete', 'Transfer request marked as completed', 'list'],
  ])('in the state %s (%s), handles "%s"', async (state, reference, action, confirmLabel, path, notice, emitted) => {
    await show({ state, reference });
    click(fixture.nativeElement, action);
    await confirm(confirmLabel);
    // The basic record fits every row of the table, because the card finds it by ID and compares
    // the amount and the recipient, not the state.
    respondToRecheck([request]);
    const sent = await vi.waitFor(() => backEnd.expectOne(({ url }) => url.endsWith(`/withdrawals/71/${path}`)));
    // Of these actions, only the transfer passes on the confirmation code.
    expect(sent.request.headers.get('X-MFA')).toBe(confirmLabel === 'TRANSFER' ? '246810' : null);
    sent.flush({});
    await vi.waitFor(() => expect(TestBed.inject(NoticesService).lastText).toBe(notice));
    // The panels close in the last step, after the outputs have emitted. Once an open dialog is
    // gone, the calls counted below are final.
    await vi.waitFor(() => expect(document.querySelector('br-confirmation')).toBeNull());
    // Each call is an array of arguments, so flat turns [[71]] into [71]. A second emission would
    // give [71, 71].
    expect(selected.mock.calls.flat()).toEqual(emitted === 'list' ? [] : emitted);
    expect(refreshed).toHaveBeenCalledTimes(emitted === 'list' ? 1 : 0);
    // The action can't be repeated until the host passes the updated record.
    await fixture.whenStable();
    expect(labels(fixture.nativeElement)).toEqual([]);
    await show({ state, reference });
    expect(labels(fixture.nativeElement)).toContain(action);
  });

  it('offers no transfer to a recipient rejected by compliance', async () => {
    await show({ recipient: { ...request.recipient, adminVerified: 'rejected' } });
    // Only the transfer is missing from the four actions of a requested withdrawal, and the others
    // keep their order.
    expect(labels(fixture.nativeElement)).toEqual(['Reject', 'Hold funds', 'Send to review']);
    expect(fixture.nativeElement.textContent).toContain('has to be approved before it is paid');
  });

  it('says why an action failed, and still offers it', async () => {
    await show();
    click(fixture.nativeElement, 'Transfer funds');
    await confirm('TRANSFER');
    respondToRecheck([request]);
    const failure = { status: 409, statusText: 'Conflict' };
    const sent = await vi.waitFor(() => backEnd.expectOne(({ method }) => method === 'POST'));
    sent.flush({ message: 'The account is closed.' }, failure);
    await vi.waitFor(() => expect(TestBed.inject(NoticesService).lastText).toBe('The account is closed.'));
    // The card marks its record as outdated only after a success, so a failure leaves the button
    // in place.
    expect(labels(fixture.nativeElement)).toContain('Transfer funds');
  });

  // In the first case the record isn't found at all. In the second it is found, but the money
  // would now go to another account number.
  it.each([
    ['has another status', 'no longer requested', []],
    [
      'names another account',
      'someone updated this request',
      [{ ...request, recipient: { ...request.recipient, accountNumber: '99990000' } }],
    ],
  ])('sends nothing for a request that now %s', async (_, message, current) => {
    await show();
    click(fixture.nativeElement, 'Transfer funds');
    await confirm('TRANSFER');
    respondToRecheck(current);
    await vi.waitFor(() => expect(TestBed.inject(NoticesService).lastText).toContain(message));
    // Both cases ask the host for fresh data, although nothing was sent.
    expect(refreshed).toHaveBeenCalledOnce();
    backEnd.expectNone(({ method }) => method === 'POST');
  });

  it('shows the accounts of the current request', async () => {
    await show();
    expect(fixture.nativeElement.textContent).toContain('Acknowledged by Idris Vance');
    // Without an account the debit rows are empty, so no IBAN label remains either.
    await show({
      state: 'disputed',
      account: undefined,
      recipient: { id: 8, representativeName: 'Alpenglas' },
      audits: [],
    });
    const { textContent } = fixture.nativeElement;
    expect(textContent).toContain('pending review');
    expect(textContent).toContain('Alpenglas');
    expect(textContent).not.toMatch(/Oakline|IBAN|Acknowledged/);
  });

  it('offers no actions to an operator with read access only', async () => {
    // The role is still set here, so the missing permission alone has to remove the buttons.
    TestBed.inject(NgxPermissionsService).flushPermissions();
    await show();
    expect(labels(fixture.nativeElement)).toEqual([]);
  });

  // Dialogs are attached to the document, outside the fixture. One left open would be found by the
  // next test's query for a confirmation.
  afterEach(() => TestBed.inject(PanelService).closeAll());
});
