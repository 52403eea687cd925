/*
 * Tests the recipient picker from its inputs to the rows, requests and emitted accounts, with a
 * fake back end. `sent` waits for a request and takes it, `respond` also answers it, and `choose`
 * clicks a row. Most tests answer the first list request, act on the picker, then check the next
 * request or the rows. A request that has been taken no longer counts as pending, so each test has
 * to take requests in the order they are sent.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { NoticesService } from '@brio/notices.service';
import { PanelService } from '@brio/panel.service';
import { RecipientsComponent } from './recipients.component';

const approved = { adminVerified: 'approved', isSelfAccount: false };
const oakline = { id: 1, beneficiaryEntityType: 'company', beneficiaryCompanyName: 'Oakline', ...approved };
/**
 * Has no `adminVerified`, so it awaits review. The boolean `isSelfAccount` makes it a stored
 * record despite the bank name, which would otherwise mark a virtual account.
 */
const amelia = {
  id: 2,
  beneficiaryEntityType: 'individual',
  beneficiaryFirstName: 'Amelia',
  beneficiaryLastName: 'Hart',
  bankName: 'Clearbank',
  isSelfAccount: false,
};

describe('choosing a recipient', () => {
  let fixture: ComponentFixture<RecipientsComponent>;
  let backEnd: HttpTestingController;
  // Shared by all tests, so its calls are cleared before each one.
  const onSelect = vi.fn();
  const rows = () =>
    [...fixture.nativeElement.querySelectorAll('app-account-row .font-bold')].map(({ textContent }) => textContent);
  const choose = (index: number) =>
    fixture.nativeElement.querySelectorAll('app-account-row')[index].querySelector('button').click();

  /** The only pending request. */
  async function sent(path = '/profile/wallet/accounts') {
    await fixture.whenStable();
    // `expectOne` throws if there is no match or more than one, so this also catches duplicate
    // requests.
    return backEnd.expectOne(({ url }) => url.endsWith(path));
  }

  async function respond(items: object[], total = items.length): Promise<void> {
    (await sent()).flush({ items, metadata: { total } });
    await fixture.whenStable();
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    // Granted before the component is created, so that it starts with the permission in place.
    TestBed.inject(NgxPermissionsService).loadPermissions(['WRITE_ALL']);
    backEnd = TestBed.inject(HttpTestingController);
    fixture = TestBed.createComponent(RecipientsComponent);
    onSelect.mockReset();
    fixture.componentInstance.onAccountSelectedCallback.subscribe(onSelect);
  });
  afterEach(() => TestBed.inject(PanelService).closeAll());

  it('requests the account preselected for an order, and the others if it is gone', async () => {
    const order = { id: 5, userRecord: { id: 101 }, currencyTo: { id: 3 }, preselectPayment: 7 };
    fixture.componentRef.setInput('order', order);
    const request = await sent();
    const { params } = request.request;
    // Query parameters are text, hence '5' and 'false'. The account id 7 comes from
    // `preselectPayment`, the currency from `currencyTo` and the client from `userRecord`.
    expect(Object.fromEntries(params.keys().map((key) => [key, params.get(key)]))).toEqual({
      customPageSize: '5',
      page: '1',
      listAll: 'false',
      isSelfAccount: 'false',
      userId: '101',
      currencyId: '3',
      accountId: '7',
    });
    // An empty page while an account is preselected makes the picker drop `accountId` and ask
    // again without it.
    request.flush({ items: [], metadata: { total: 0 } });
    const others = await sent();
    expect(others.request.params.has('accountId')).toBe(false);
    others.flush({ items: [oakline], metadata: { total: 1 } });
    await fixture.whenStable();
    expect(rows()).toEqual(['Oakline']);
  });

  /** Chooses the second account, which wasn't approved when the list was loaded and has changed to `current`. */
  async function chooseSecond(current: object): Promise<void> {
    choose(1);
    await fixture.whenStable();
    // `match` takes however many rechecks there are, including none, where `expectOne` would
    // throw.
    const rechecks = backEnd.match(({ url }) => url.endsWith('/profile/wallet/accounts'));
    for (const recheck of rechecks) recheck.flush({ items: [current], metadata: { total: 1 } });
    // Lets the promises behind the recheck settle, so the click has been fully handled before
    // anything is checked.
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  }

  it('accepts an account approved since the list was loaded, and says if it was rejected', async () => {
    await respond([oakline, amelia]);
    await chooseSecond({ ...amelia, adminVerified: 'rejected' });
    expect([onSelect.mock.calls, TestBed.inject(NoticesService).lastText]).toEqual([
      [],
      'We could not approve this account, so no money can go to it. Check its details or ask our team.',
    ]);
    // The badge shows that the row itself was updated by the recheck, not just that the click was
    // refused.
    expect(fixture.nativeElement.querySelector('.br-badge').textContent).toBe('Rejected');
    // A rejected account is still unavailable, so the second click checks it again and finds it
    // approved.
    await chooseSecond({ ...amelia, ...approved });
    expect(onSelect.mock.calls).toMatchObject([[{ id: 2 }]]);
  });

  it('refuses an account that operators have not approved, whatever its bank is called', async () => {
    await respond([oakline, amelia]);
    expect(rows()).toEqual(['Oakline', 'Amelia Hart']);
    await chooseSecond(amelia);
    expect(onSelect).not.toHaveBeenCalled();
    expect(TestBed.inject(NoticesService).lastText).toBe(
      'Account is not approved yet. Please select other account or connect with LumraFX.',
    );
    // Oakline is approved, so no recheck is needed and the account is emitted during the click.
    // That's why nothing is awaited before the next check.
    choose(0);
    expect(onSelect.mock.calls).toEqual([[oakline]]);
  });

  it('accepts any open virtual account in the currency', async () => {
    fixture.componentRef.setInput('isVirtualAccount', true);
    fixture.componentRef.setInput('currency', { id: 3 });
    const account = (accountReference: string, currencyId: number) => ({
      accountReference,
      currencyId,
      name: 'Payroll',
    });
    const closed = { ...account('BA-4', 3), status: 'CLOSED' };
    // Only BA-1 passes both filters: BA-4 has the right currency but is closed, and the other two
    // have currency 1.
    const items = [closed, account('BA-1', 3), account('BA-2', 1), account('BA-3', 1)];
    (await sent('/profile/bank-accounts')).flush({ items, metadata: { total: 4 } });
    // The rows pass through further asynchronous steps after the response, so this polls until
    // they appear.
    await vi.waitFor(() => expect(rows()).toEqual(['Payroll']));
    choose(0);
    // The row was converted on the way: its reference has become the `id` of the emitted account.
    expect(onSelect.mock.calls[0][0]).toMatchObject({ id: 'BA-1', bankName: 'Clearbank' });
  });

  it('never lists accounts in another currency, not even from a late response', async () => {
    fixture.componentRef.setInput('currency', { id: 1 });
    await respond([oakline]);
    fixture.componentInstance['actions'].setPage(2);
    // Taken but not answered yet. Left pending, it would be a second match for the `sent` call
    // after the currency changes.
    const late = await sent();
    fixture.componentRef.setInput('currency', { id: 2 });
    await fixture.whenStable();
    // The old rows disappear as soon as the currency changes, before any response for the new one.
    expect(rows()).toEqual([]);
    // Answers page 2 of the old currency after the switch. Its row must not show up, as the last
    // check confirms.
    late.flush({ items: [oakline] });
    const { request } = await sent();
    // The new currency starts at page 1, although page 2 was open before.
    expect([request.params.get('currencyId'), request.params.get('page')]).toEqual(['2', '1']);
    expect(rows()).toEqual([]);
  });

  it('searches from three characters, and lists all accounts again once cleared', async () => {
    await respond([oakline]);
    const { componentInstance } = fixture;
    const search = (text: string) => {
      componentInstance['searchQuery'].set(text);
      componentInstance.search();
    };
    search('oa');
    // The predicate matches any request, so two characters must not send anything at all.
    backEnd.expectNone(() => true);
    search('oak');
    expect((await sent()).request.params.get('searchQuery')).toBe('oak');
    search('');
    // Clearing the search removes the parameter instead of sending it empty.
    expect((await sent()).request.params.has('searchQuery')).toBe(false);
  });

  it('keeps the chosen account visible, whatever is searched for', async () => {
    await respond([oakline]);
    // Plays the part of the host, which passes the chosen id back in as `activeAccount`.
    fixture.componentInstance.onAccountSelectedCallback.subscribe(({ id }) =>
      fixture.componentRef.setInput('activeAccount', id),
    );
    choose(0);
    const { componentInstance } = fixture;
    componentInstance['searchQuery'].set('amelia');
    componentInstance.search();
    await respond([amelia]);
    // The response held only Amelia, so Oakline is there because it is the chosen account. Once
    // the choice is cleared below, only the search result remains.
    expect(rows()).toEqual(['Oakline', 'Amelia Hart']);
    fixture.componentRef.setInput('activeAccount', null);
    await fixture.whenStable();
    expect(rows()).toEqual(['Amelia Hart']);
  });

  it('keeps the current page if the next one does not load, and reloads once the add panel has closed', async () => {
    // With 5 rows a page, a total of 12 makes three pages, so page 2 exists.
    await respond([oakline], 12);
    fixture.componentInstance['actions'].setPage(2);
    (await sent()).flush({}, { status: 500, statusText: 'Error' });
    await fixture.whenStable();
    // After the failure, the rows of page 1 remain next to the offer to try again.
    expect([rows(), fixture.nativeElement.textContent]).toEqual([['Oakline'], expect.stringContaining('Try again')]);
    fixture.componentInstance.addRecipient();
    // Takes any account requests open at this point without answering them, so `respond` finds
    // only the one sent after the panel has closed.
    backEnd.match(({ url }) => url.includes('/wallet/accounts'));
    TestBed.inject(PanelService).closeAll();
    await respond([oakline, amelia]);
    expect(rows()).toEqual(['Oakline', 'Amelia Hart']);
  });
});
