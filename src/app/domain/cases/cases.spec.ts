/*
 * Checks the support cases against a mocked back end, from the service's request parameters up to
 * clicks in rendered components. Requests wait in the testing controller until a test flushes
 * them, so a test can look at the screen before and after an answer. `expectOne` also serves as a
 * count: it fails if no request matches, or more than one. The signed-in client comes from the
 * store, which is filled before each test.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { layerStub } from '@brio/layer.testing';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetProfile } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import type { ConversationEntry, PersonStamp, SupportCase } from './case';
import { CaseManagementService } from './case-management.service';
import { nameOf, writerOf } from './person.stamp';
import { RaiseTicketComponent } from './v4/raise-ticket.component';
import { TicketFeedbackComponent } from './v4/ticket-feedback.component';

/**
 * The two ids differ on purpose of telling them apart: a new case is expected to carry 5 as
 * `lumraId`, and a rating 50.
 */
const user = {
  id: 5,
  profile: { id: 50, reference: 'LU-1', firstName: 'Mara', lastName: 'Okafor', email: 'mara@x.example' },
} as UserRecord;

describe('support cases', () => {
  let backEnd: HttpTestingController;
  // Finds the first button whose label contains the name, or whose text does if it has no
  // `ariaLabel`. A missing button throws, which fails the test.
  const click = (page: HTMLElement, name: string) =>
    [...page.querySelectorAll('button')]
      .find(({ ariaLabel, textContent }) => (ariaLabel ?? textContent)!.includes(name))!
      .click();

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        onceOnlyStub,
        { provide: DialogRef, useValue: layerStub() },
      ],
    });
    backEnd = TestBed.inject(HttpTestingController);
    // Must come before a test creates a component or submits anything, as owners and authors are
    // built from this profile.
    TestBed.inject(Store).dispatch(SetProfile(user));
  });

  // "all", empty text, an empty list and `null` count as no filter and are left out, whereas
  // `skip=0` and `isClient=false` are sent although they're falsy. The second row shows that
  // `reference` travels as `userReference`, and tags as JSON.
  it.each([
    [{ status: 'all', priority: 'all', tags: [], search: '', dueDate: null }, 'limit=10&skip=0&isClient=false'],
    [
      { status: 'archived', reference: 'LU-1', tags: [{ name: 'a' }, { name: 'b' }] },
      'limit=10&skip=0&isClient=false&userReference=LU-1&status=archived&tags=[{"name":"a"},{"name":"b"}]',
    ],
  ])('are requested with only the filters that narrow the list: %j', (query, expected) => {
    const service = TestBed.inject(CaseManagementService);
    // The promise is dropped because no answer is ever flushed; only the request matters here.
    void service.getCasesForClientAndAdmins({ ...query, limit: 10, skip: 0, isClient: false });
    const { params } = backEnd.expectOne(({ url }) => url.endsWith('/cases')).request;
    expect(decodeURIComponent(params.toString())).toBe(expected);
  });

  // The first two characters decide, and their case counts: "LU" is a key of the known kinds, but
  // "lu" and an empty text aren't.
  it.each([
    ['EN-7', '/entities/order/EN-7'],
    ['LU-7', '/entities/user/LU-7'],
    ['lu-7', undefined],
    ['', undefined],
  ])('look up the reference %j only if they know its kind', async (reference, path) => {
    const response = TestBed.inject(CaseManagementService).loadLumraData(reference);
    // The answer has to be flushed before the promise is awaited, or the await would never end.
    if (path) backEnd.expectOne(({ url }) => url.endsWith(path)).flush({ entity: {} });
    expect(await response).toEqual(path && { entity: {} });
    // Proves that an unknown kind sends no request at all, rather than one whose answer is
    // ignored.
    backEnd.verify();
  });

  // The first name "client" acts as a placeholder. For the user's own reference, LU-1, it gives
  // way to the name in the profile, and for another client to "A colleague". Real names are kept.
  it.each<[Partial<PersonStamp>, string]>([
    [{ type: 'user', clientReference: 'LU-1', firstName: 'client' }, 'Mara Okafor'],
    [{ type: 'user', clientReference: 'LU-2', firstName: 'client' }, 'A colleague'],
    [{ type: 'user', clientReference: 'LU-2', firstName: 'Jonas', lastName: 'Reid' }, 'Jonas Reid'],
    [{ type: 'admin', clientReference: 'LU-3', firstName: 'Rana', lastName: 'Khoury' }, 'Rana Khoury'],
  ])('name the writer of a message: %j', (author, name) => {
    expect(nameOf(writerOf({ author } as ConversationEntry, user))).toBe(name);
  });

  it('start with the fields of their template, but without its id, its dates and its privacy', async () => {
    const fixture = TestBed.createComponent(RaiseTicketComponent);
    fixture.componentRef.setInput('againstReference', 'CARD-1');
    await fixture.whenStable();
    const template = { id: 't1', title: 'Lost card', summary: '', priority: 'high', isPrivate: true, createdAt: 'x' };
    backEnd.expectOne(({ url }) => url.endsWith('/templates')).flush({ items: [template] });
    // The cast gives access to members that the class doesn't expose to the test.
    const panel = fixture.componentInstance as any;
    panel.selectedTemplate.set(template);
    panel.message.set('It is gone.');
    void panel.onSubmit({ invalid: false });
    // Submitting twice must raise one case: `expectOne` below fails if both calls have sent a
    // request.
    void panel.onSubmit({ invalid: false });
    // The empty summary of the template is expected to be missing too, along with `id`,
    // `createdAt` and `isPrivate`.
    expect(backEnd.expectOne(({ url }) => url.endsWith('/cases')).request.body).toEqual({
      title: 'Lost card',
      priority: 'high',
      againstId: 'CARD-1',
      owner: { clientReference: 'LU-1', type: 'user', lumraId: 5, team: 'Normal User' },
      message: 'It is gone.',
      metaData: {},
    });
  });

  it('reset the reopening form for each case, and restore the saved rating if a new one is refused', async () => {
    const fixture = TestBed.createComponent(TicketFeedbackComponent);
    const page: HTMLElement = fixture.nativeElement;
    const show = async (ticket: Partial<SupportCase>) => {
      fixture.componentRef.setInput('ticket', ticket);
      await fixture.whenStable();
    };
    await show({ id: 'a', feedback: 'Fine' });
    click(page, 'Reopen issue');
    await fixture.whenStable();
    expect(page.textContent).toContain('Select a reason');
    // The form was open for case "a", so finding the thanks here shows that its state didn't carry
    // over to "b".
    await show({ id: 'b', feedback: 'Fine' });
    expect(page.textContent).toContain('Thanks for your valuable feedback!');

    // The rating is text on purpose, to check that "4" selects the button for 4.
    await show({ id: 'c', rating: '4' });
    // Reads the attribute if the DOM of the test doesn't offer `ariaLabel` as a property.
    const selectedRating = () =>
      page.querySelector('[aria-pressed=true]')?.ariaLabel ??
      page.querySelector('[aria-pressed=true]')?.getAttribute('aria-label');
    expect(selectedRating()).toBe('Rate 4 out of 5');
    // No feedback has been entered, so this click must send nothing; otherwise `expectOne` would
    // find two requests for case "c".
    click(page, 'Send feedback');
    page.querySelector<HTMLButtonElement>('[aria-label="Rate 1 out of 5"]')!.click();
    await fixture.whenStable();
    // The new rating shows while its request is still unanswered.
    expect(selectedRating()).toBe('Rate 1 out of 5');
    const sent = backEnd.expectOne(({ url }) => url.endsWith('/cases/c'));
    expect(sent.request.body).toMatchObject({ rating: 1, author: { clientReference: 'LU-1', lumraId: 50 } });
    sent.flush({ message: 'No.' }, { status: 500, statusText: '-' });
    // The rating is restored only after the rejected promise has been handled, hence the wait.
    await vi.waitFor(() => expect(selectedRating()).toBe('Rate 4 out of 5'));

    // The first click must not be stored last.
    for (const rating of [1, 5])
      page.querySelector<HTMLButtonElement>(`[aria-label="Rate ${rating} out of 5"]`)!.click();
    for (const rating of [1, 5]) {
      // The second request appears only once the first is answered. If both were sent together,
      // `expectOne` would find two and the test would fail.
      const request = await vi.waitFor(() => backEnd.expectOne(({ url }) => url.endsWith('/cases/c')));
      expect(request.request.body).toMatchObject({ rating });
      request.flush({});
    }
  });
});
