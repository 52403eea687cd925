/*
 * Tests referrals through real effects, store and components, with only the HTTP layer replaced by
 * a testing controller. Each test triggers an action, picks up the resulting request, answers it
 * by hand and then checks the state, the page or the toasts. A request stays open until it is
 * flushed, which lets the tests look at what happens in between.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { ToasterService } from '@app/core/notices/toaster.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { ReferralFilters } from './referral.filters';
import { InvitationsBlockComponent } from './invitations-block.component';
import { InviteesComponent } from './invitees.component';
import * as effects from './management.effects';
import { getReferrals } from './management.feature';

describe('referrals', () => {
  let backEnd: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideEffects(effects), onceOnlyStub],
    });
    // The first inject builds the test injector, which also starts the effects, so they are
    // listening before a test dispatches anything.
    backEnd = TestBed.inject(HttpTestingController);
  });

  it('load page by page, and the latest request wins', () => {
    // The filters call inject in their field initialisers, so they can only be created inside an
    // injection context.
    const filters = TestBed.runInInjectionContext(() => new ReferralFilters());
    const list = TestBed.inject(Store).selectSignal(getReferrals);
    // Fails unless exactly one open request matches. A matched request is taken off the open list,
    // so the next call sees only newer ones.
    const nextRequest = () => backEnd.expectOne(({ url }) => url.endsWith('/profile/referrals'));
    const responseWith = (name: string) => ({ items: [{ id: 1, name }], metadata: { total: 40 } });

    filters.load();
    nextRequest().flush(responseWith('first page'));
    // Loading the same query again still has to send a request, even though its rows are already
    // in the store.
    filters.load();
    nextRequest().flush(responseWith('first page'));
    filters.setPage(2);
    // Deliberately left unanswered, so that page 3 is requested while page 2 is still pending.
    const outdated = nextRequest();
    filters.setPage(3);
    expect(outdated.cancelled).toBe(true);
    nextRequest().flush(responseWith('third page'));
    // Page 2 leaves no trace: the rows come from page 3, and the total of 40 is taken from the
    // response's metadata.
    expect([list().items, list().total, filters.page()]).toEqual([[{ id: 1, name: 'third page' }], 40, 3]);
    // A new page size also returns to the first page, because page 3 of the old size would show
    // different rows. The query therefore goes from page 3 to page 1.
    filters.setPageSize(25);
    expect(nextRequest().request.params.toString()).toBe('customPageSize=25&page=1&listAll=false');
  });

  it('are prompted for until the client dismisses the prompt', async () => {
    const fixture = TestBed.createComponent(InvitationsBlockComponent);
    const onViewCount = vi.fn();
    fixture.componentInstance.emitViewCount.subscribe(onViewCount);
    fixture.componentRef.setInput('loggedInUser', { id: 101 });
    await fixture.whenStable();
    const countRequest = () => backEnd.expectOne(({ url }) => url.endsWith('/update-invite-screen-count'));
    const first = countRequest();
    expect(first.request.body).toEqual({ userID: 101, markDoNotShow: false });
    // The count in this response is what the component should emit, once.
    first.flush({ inviteScreenViewCount: 3 });
    fixture.nativeElement.querySelector('[aria-label="Don’t show this again"]').click();
    const last = countRequest();
    expect(last.request.body).toEqual({ userID: 101, markDoNotShow: true });
    // The dismissal fails on the server, yet the prompt has to disappear all the same, and without
    // emitting a second count.
    last.flush(null, { status: 500, statusText: '-' });
    await fixture.whenStable();
    expect([onViewCount.mock.calls, fixture.nativeElement.textContent.trim()]).toEqual([[[3]], '']);
  });

  describe('by email', () => {
    let fixture: ComponentFixture<InviteesComponent>;
    let toaster: ToasterService;
    // Queried afresh on each call, because adding, removing or clearing rows replaces the inputs.
    // The order is name, then email, row by row.
    const fields = () => [...fixture.nativeElement.querySelectorAll('input')] as HTMLInputElement[];
    const typed = () => fields().map(({ value }) => value);
    // Also guards against double sending, since two open POST requests would make it fail.
    const sentRequest = () => backEnd.expectOne({ method: 'POST' });

    beforeEach(async () => {
      toaster = TestBed.inject(ToasterService);
      fixture = TestBed.createComponent(InviteesComponent);
      await fixture.whenStable();
    });

    // The busy flag is reset some time after the flush, so it is polled first; only then is the
    // page given time to render.
    async function waitUntilDone(): Promise<void> {
      await vi.waitFor(() => expect(fixture.componentInstance.busy()).toBe(false));
      await fixture.whenStable();
    }

    // Looks for the name in the button's label, then in its text, and clicks the first button that
    // contains it. If there is none, the click throws and the test fails.
    async function clickButton(name: string): Promise<void> {
      const buttons: HTMLButtonElement[] = [...fixture.nativeElement.querySelectorAll('button')];
      buttons
        .find((button) =>
          (button.ariaLabel ?? button.getAttribute('aria-label') ?? button.textContent)!.includes(name),
        )!
        .click();
      await fixture.whenStable();
    }

    // Sets the inputs in page order and clears those without a value. The input event is needed
    // because setting a value from code doesn't notify the form.
    async function fill(...values: string[]): Promise<void> {
      fields().forEach((field, index) => {
        field.value = values[index] ?? '';
        field.dispatchEvent(new Event('input', { bubbles: true }));
      });
      await fixture.whenStable();
    }

    it('are sent together, and only success clears the rows', async () => {
      await clickButton('Add another business');
      // Three values for four inputs: the second business has a name but no email address, which
      // must stop the whole submission, including the valid first row.
      await fill('Halden', 'karin@halden.example', 'Lunde');
      await clickButton('Send invitations');
      backEnd.expectNone({ method: 'POST' });
      expect(fixture.nativeElement.textContent).toContain('Enter an email address.');

      await fill('Halden', 'karin@halden.example', 'Lunde', 'per@lunde.example');
      await clickButton('Send invitations');
      const users = [
        { email: 'karin@halden.example', name: 'Halden' },
        { email: 'per@lunde.example', name: 'Lunde' },
      ];
      const first = sentRequest();
      expect(first.request.body).toEqual({ users });
      // A click while the first request is pending must not send another. A second POST would stay
      // open and make the later sentRequest fail.
      await clickButton('Send invitations');
      first.flush({ message: 'No.' }, { status: 500, statusText: '-' });
      await waitUntilDone();
      // A failed request keeps what was typed, so the user can try again without filling in the
      // rows anew.
      expect(typed()).toEqual(['Halden', 'karin@halden.example', 'Lunde', 'per@lunde.example']);

      await clickButton('Send invitations');
      sentRequest().flush({ success: true });
      await waitUntilDone();
      // Two empty values mean that success leaves a single blank row, although two were sent.
      expect(typed()).toEqual(['', '']);
    });

    // The specific message appears when the listed errors are about businesses already invited or
    // registered. A missing list or another error, such as a full mailbox, gives the general one.
    it.each([
      [undefined, 'Some error occurred, please try again after some time.'],
      [[{ error: 'Mailbox full' }], 'Some error occurred, please try again after some time.'],
      [
        [{ error: 'Invitation already sent to the user' }, { error: 'User already registered on LumraFX platform' }],
        'Invitation already sent to one or multiple invitee(s).',
      ],
    ])('say why they were rejected: %j', async (users, text) => {
      const error = vi.spyOn(toaster, 'error');
      await fill('Halden', 'karin@halden.example');
      await clickButton('Send invitations');
      sentRequest().flush({ users }, { status: 400, statusText: '-' });
      await waitUntilDone();
      // Compares all calls, so a second toast for the same rejection would fail too.
      expect(error.mock.calls).toEqual([[text]]);
    });

    it('need at least one business', async () => {
      const warning = vi.spyOn(toaster, 'warning');
      // Removes the only row, which leaves the form with nothing to send.
      await clickButton('Remove business 1');
      await clickButton('Send invitations');
      expect(warning).toHaveBeenCalledWith('Please enter at least one business');
    });
  });
});
