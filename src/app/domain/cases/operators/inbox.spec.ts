/*
 * Checks the inbox, the view of a single case and the panel for new cases against a simulated back
 * end. Requests stay open until a test flushes them, which lets it decide the order of answers and
 * look at the state in between. After a flush, `settled` has to be awaited before the result can
 * be seen. Most of the tests guard against mixing up data: of two references, two clients, two
 * drafts or two operators who edit the same case.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { layerStub } from '@brio/layer.testing';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { Logout, SetProfile } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import type { AccessEntry, AccessLevel, SupportCase } from '@app/domain/cases/case';
import { paragraphsOf, plainTextOf } from '@app/domain/cases/reply.text';
import type { Order } from '@app/domain/orders/order';
import { isOverdue } from './case.rules';
import { CreateTicketComponent } from './create-ticket.component';
import { OperatorCaseComponent } from './operator-case.component';
import { TicketInbox } from './ticket.inbox';
import { CaseFormComponent } from './view/case-form.component';
import { ViewedCase } from './view/viewed.case';

/**
 * An entry is for a colleague unless the type "user" is given, which marks the client.
 */
const access = (clientReference: string, accessLevel: AccessLevel, type: 'admin' | 'user' = 'admin'): AccessEntry => ({
  accessLevel,
  user: { clientReference, type },
});
/**
 * By default the client LU-7 owns the case, so replies are possible. Pass other permissions for a
 * case without a client.
 */
const ticket = (id: string, againstId = 'EN-1', permissions = [access('LU-7', 'owner', 'user')]) =>
  ({ id, ticketId: `CS-${id}`, againstId, summary: id, status: 'open', permissions }) as SupportCase;
/**
 * The record and its profile have different ids, 7 and 70, so an expectation shows which of them
 * was sent.
 */
const client = (reference: string, firstName = 'Mara') =>
  ({ id: 7, profile: { id: 70, reference, firstName, lastName: 'Okafor' } }) as UserRecord;

describe('the inbox of operators', () => {
  let backEnd: HttpTestingController;
  // Fails unless exactly one open request matches, so it also proves that nothing was requested
  // twice. The path is compared from its end: "/entities/order/EN-2" doesn't match
  // "/operator-entities/order/EN-2".
  const expectRequest = (path: string, method = 'GET') =>
    backEnd.expectOne((request) => request.method === method && request.url.endsWith(path));
  // A timeout runs after the pending promise callbacks, so chains of `await` that follow a flush
  // have moved on by then.
  const settled = () => new Promise((resolve) => setTimeout(resolve));
  // Needed for classes that call `inject` while they are created outside a component.
  const inContext = <T>(create: () => T) => TestBed.runInInjectionContext(create);
  const serverError = { status: 500, statusText: '-' };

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
    // Signs in the operator LU-5. Its ids are 5 for the record and 50 for the profile, which
    // differ for the same reason as the client's.
    TestBed.inject(Store).dispatch(SetProfile({ id: 5, profile: { id: 50, reference: 'LU-5' } } as UserRecord));
  });

  it('shows only the cases about the current reference, and drops late responses for the previous one', async () => {
    const inbox = inContext(() => new TicketInbox());
    inbox.show({ viewType: 'order' });
    void inbox.refresh();
    // Without a reference there must be no request at all, even after an explicit refresh.
    backEnd.verify();

    inbox.show({ viewType: 'order', againstId: 'EN-1' });
    const late = expectRequest('/cases');
    expect(late.request.params.get('againstId')).toBe('EN-1');
    inbox.show({ viewType: 'order', againstId: 'EN-2' });
    const next = expectRequest('/cases');
    // The answer for EN-1 arrives after the switch to EN-2. Flushing a cancelled request would
    // throw, so this relies on the inbox leaving the old request open and ignoring its answer.
    late.flush({ items: [ticket('a')], totalCount: 1 });
    await settled();
    // `null` means that the list for EN-2 is still loading. An empty array would mean that there
    // are no cases.
    expect([inbox.tickets(), inbox.active.ticket()]).toEqual([null, undefined]);
    next.flush({ items: [ticket('b', 'EN-2')], totalCount: 1 });
    await settled();
    expect(inbox.active.ticket()?.id).toBe('b');
  });

  it('does not say that nothing was found while a corrected search runs', async () => {
    const inbox = inContext(() => new TicketInbox());
    inbox.show({ viewType: 'order', againstId: 'EN-1' });
    // The second round matters: the empty result for "lost" must give way to `null` as soon as the
    // search for "late" starts.
    for (const text of ['lost', 'late']) {
      inbox.searchString.set(text);
      void inbox.searchIt();
      expect(inbox.searchTickets()).toBeNull();
      // `match` picks the search by its text and, unlike `expectOne`, tolerates the other requests
      // that are open.
      backEnd.match(({ params }) => params.get('search') === text)[0].flush({ items: [], totalCount: 0 });
      await settled();
      expect(inbox.searchTickets()).toEqual([]);
    }
  });

  it('keeps the open case open when its host passes in updated copies', async () => {
    const inbox = inContext(() => new TicketInbox());
    const [a, b] = [ticket('a'), ticket('b')];
    inbox.show({ tickets: [a, b], total: 30 });
    // The total of 30 exceeds the two cases passed in, yet nothing more is offered for a list that
    // comes from the host.
    expect(inbox.hasMore()).toBe(false);
    void inbox.active.setActiveTicket(b);
    // The copy of b is a new object, so the open case has to be found again by its id.
    inbox.show({ tickets: [a, { ...b, status: 'closed' }], total: 30 });
    expect(inbox.active.ticket()).toMatchObject({ id: 'b', status: 'closed' });
    // Now b is gone from the list, and the first case takes its place.
    inbox.show({ tickets: [ticket('c')], total: 1 });
    expect(inbox.active.ticket()?.id).toBe('c');
  });

  it('never mixes up clients, and keeps a separate draft for each case', async () => {
    const { active } = inContext(() => new TicketInbox());
    void active.setActiveTicket(ticket('a'));
    expectRequest('/entities/order/EN-1').flush({ entity: { userRecord: client('LU-7') } });
    await settled();
    active.changeMsgType('reply');
    active.updateDraft('<p>Hello</p>');
    expect([active.client()?.profile?.firstName, active.readerName()]).toEqual(['Mara', 'Mara Okafor']);

    void active.setActiveTicket(ticket('b', 'EN-2', [access('LU-5', 'owner')]));
    // Checked before the look-up for EN-2 answers: neither Mara nor her draft may remain visible
    // in the meantime.
    expect([active.client(), active.message(), active.activeTicketMessageType()]).toEqual([undefined, '', 'note']);
    // Has no effect, since the client isn't part of this case.
    active.changeMsgType('reply');
    expect(active.activeTicketMessageType()).toBe('note');
    expectRequest('/entities/order/EN-2').flush({ message: 'No.' }, serverError);
    await settled();
    void active.setActiveTicket(ticket('b', 'EN-2'));
    // The look-up failed before, so opening the case again must send a new one.
    expectRequest('/entities/order/EN-2');
    void active.setActiveTicket(ticket('a'));
    expect([active.message(), active.activeTicketMessageType()]).toEqual(['<p>Hello</p>', 'reply']);

    // After a visit to another page.
    const reopened = inContext(() => new TicketInbox()).active;
    // A new inbox finds the draft and its kind, so both are kept outside the instance.
    void reopened.setActiveTicket(ticket('a'));
    expect([reopened.message(), reopened.activeTicketMessageType()]).toEqual(['<p>Hello</p>', 'reply']);
    TestBed.inject(Store).dispatch(Logout());
    // Signing out clears the drafts, even in an inbox that is still open.
    expect(reopened.message()).toBe('');
  });

  it('names the client behind a case about a card', async () => {
    const { active } = inContext(() => new TicketInbox());
    void active.setActiveTicket(ticket('a', 'CARD-4337'));
    // The reference of a card isn't looked up itself. The client comes from the owner in the
    // access list, LU-7.
    expectRequest('/entities/user/LU-7').flush({ entity: client('LU-7') });
    await settled();
    expect([active.client()?.profile?.firstName, active.ownerName()]).toEqual(['Mara', 'Mara Okafor']);
  });

  it('keeps a note a note when its draft is opened on a page that defaults to replies', () => {
    const { active } = inContext(() => new TicketInbox());
    // The client has access here without being the owner.
    const sharedTicket = ticket('a', 'EN-1', [access('LU-7', 'client', 'user')]);
    void active.setActiveTicket(sharedTicket);
    active.updateDraft('<p>Do not tell her.</p>');

    const viewed = inContext(() => new ViewedCase());
    void viewed.setActiveTicket(sharedTicket);
    // The kind travels with the draft. If the page applied its own default, a text meant for
    // colleagues would be sent to the client.
    expect([viewed.message(), viewed.activeTicketMessageType()]).toEqual(['Do not tell her.', 'note']);
    // An emptied draft no longer determines the kind, so the next page starts with its default, a
    // reply.
    viewed.updateDraft('');

    const reopened = inContext(() => new ViewedCase());
    void reopened.setActiveTicket(sharedTicket);
    expect(reopened.activeTicketMessageType()).toBe('reply');
  });

  it('adds a watcher to the current access list, and does not show a refused change of status', async () => {
    const { active } = inContext(() => new TicketInbox());
    void active.setActiveTicket(ticket('a'));
    void active.loggedInUserWatching(true);
    // The second call must not lead to a second request, which `expectRequest` below would report.
    void active.loggedInUserWatching(true);
    await settled();
    // LU-9 was added by someone else in the meantime. The saved list has to build on this answer,
    // or LU-9 would lose access.
    const currentAccess = [access('LU-7', 'owner', 'user'), access('LU-9', 'assignee')];
    expectRequest('/cases/a').flush({ items: [ticket('a', 'EN-1', currentAccess)] });
    await settled();
    const saved = expectRequest('/cases/a', 'PATCH');
    expect(saved.request.body.permissions).toMatchObject([...currentAccess, { accessLevel: 'watcher' }]);
    saved.flush({});
    await settled();
    expect(active.isUserWatching()).toBe(true);

    void active.statusOption('pending');
    await settled();
    expectRequest('/cases/a').flush({ items: [ticket('a')] });
    await settled();
    expectRequest('/cases/a', 'PATCH').flush({ message: 'No.' }, serverError);
    await settled();
    // The status was never saved, so the case must still show the old one.
    expect(active.ticket()?.status).toBe('open');
  });

  it('does not resolve a case until its new messages have been shown', async () => {
    const { active } = inContext(() => new TicketInbox());
    const messages = (...ids: string[]) => ({ items: ids.map((id) => ({ id, text: id })), totalCount: ids.length });
    // Each attempt reads both the case and its messages before it decides whether to save.
    const resolve = async (...ids: string[]) => {
      void active.statusOption('resolved');
      expectRequest('/cases/a').flush({ items: [ticket('a')] });
      expectRequest('/tickets/CS-a/conversation').flush(messages(...ids));
      await settled();
    };
    void active.setActiveTicket(ticket('a'));
    expectRequest('/tickets/CS-a/conversation').flush(messages('1'));
    await settled();

    // Message 2 hasn't been shown yet, so this attempt only reloads the conversation and saves
    // nothing.
    await resolve('2', '1');
    expectRequest('/tickets/CS-a/conversation').flush(messages('2', '1'));
    await settled();
    expect([active.ticket()?.status, active.conversations()?.length]).toEqual(['open', 2]);
    backEnd.expectNone(({ method }) => method === 'PATCH');

    // The same messages are now on screen, so the second attempt goes on to read the case once
    // more and save the status.
    await resolve('2', '1');
    expectRequest('/cases/a').flush({ items: [ticket('a')] });
    await settled();
    expectRequest('/cases/a', 'PATCH').flush({});
    await settled();
    expect(active.ticket()?.status).toBe('resolved');
  });

  // The last column is the expected request. It's `undefined` for EN-1, because the order passed
  // in already belongs to that reference.
  it.each([
    ['EN-1', 'LU-7', undefined],
    ['EN-2', 'LU-8', '/operator-entities/order/EN-2'],
  ])('opens a case about %s with the client it belongs to', async (reference, expected, path) => {
    const active = inContext(() => new ViewedCase());
    const order = { reference: 'EN-1', userRecord: client('LU-7') } as unknown as Order;
    // Both records belong to LU-7. For EN-2 they must be ignored, or the case would show the wrong
    // client.
    active.open(ticket('a', reference), { order, user: client('LU-7') });
    if (path) expectRequest(path).flush({ entity: { user: client('LU-8') } });
    else backEnd.expectNone(({ url }) => url.includes('entities'));
    await settled();
    expect(active.client()?.profile?.reference).toBe(expected);
  });

  it('saves only edited fields, and keeps a restricted case restricted', async () => {
    const active = inContext(() => new ViewedCase());
    const restricted = { ...ticket('a'), teams: [{ name: 'Compliance' }] };
    active.open(restricted, {});
    const fixture = TestBed.createComponent(CaseFormComponent);
    fixture.componentRef.setInput('case', active);
    await fixture.whenStable();
    const form = fixture.componentInstance as any;
    form.edit({ priority: 'high' });
    // A change from elsewhere reaches the form without discarding the edited priority.
    active.change({ id: 'a', status: 'pending' });
    expect(form.fields()).toMatchObject({ priority: 'high', status: 'pending' });
    void form.updateTicket();
    await settled();
    expectRequest('/cases/a').flush({ items: [restricted] });
    await settled();
    const { author, ...sent } = expectRequest('/cases/a', 'PATCH').request.body;
    // Neither the status, which wasn't edited in the form, nor the teams are sent. The comparison
    // is exact, so an additional field would fail it.
    expect([sent, author.lumraId]).toEqual([{ priority: 'high' }, 5]);
  });

  it('shows the status that a colleague has set instead of replacing it, and keeps the other edits', async () => {
    const active = inContext(() => new ViewedCase());
    active.open(ticket('a'), {});
    const fixture = TestBed.createComponent(CaseFormComponent);
    fixture.componentRef.setInput('case', active);
    await fixture.whenStable();
    const form = fixture.componentInstance as any;
    form.edit({ status: 'pending', priority: 'high' });
    void form.updateTicket();
    await settled();
    // The form started from "open", but the back end now says "closed", so the edited status is
    // based on an outdated one.
    expectRequest('/cases/a').flush({ items: [{ ...ticket('a'), status: 'closed' }] });
    await settled();
    backEnd.expectNone(({ method }) => method === 'PATCH');
    // Nothing has been saved, so the operator can check the new status and then save the priority.
    expect(form.fields()).toMatchObject({ status: 'closed', priority: 'high' });
  });

  it('shows an unknown status under its own name', async () => {
    const active = inContext(() => new ViewedCase());
    // The cast lets a status through that the types don't know.
    active.open({ ...ticket('a'), status: 'on_hold' as never }, {});
    const fixture = TestBed.createComponent(OperatorCaseComponent);
    fixture.componentRef.setInput('case', active);
    await fixture.whenStable();
    expect(fixture.nativeElement.textContent).toContain('Status: On Hold');
    const form = TestBed.createComponent(CaseFormComponent);
    form.componentRef.setInput('case', active);
    await form.whenStable();
    // The select needs an option for the unknown status as well, otherwise it would appear empty.
    expect(form.nativeElement.querySelector('br-select').textContent).toContain('On Hold');
  });

  it('raises a case only once its client is known', async () => {
    const fixture = TestBed.createComponent(CreateTicketComponent);
    fixture.componentRef.setInput('againstReference', 'LU-7');
    await fixture.whenStable();
    const panel = fixture.componentInstance as any;
    // The type "team" differs from the expected "admin" on purpose, to show that it's replaced.
    const assignees = [{ clientReference: 'LU-9', type: 'team' }];
    panel.ticketForm.patchValue({ summary: 'Hello', dueDate: new Date(), assignees, includeClient: true });
    // Submits while the look-up from the start is still open. Both share it, so just one request
    // is found below.
    void panel.onSubmit();
    backEnd.expectNone(({ method }) => method === 'POST');
    expectRequest('/entities/user/LU-7').flush({ message: 'No.' }, serverError);
    await settled();
    backEnd.expectNone(({ method }) => method === 'POST');

    // The failed look-up is repeated by the second submit, and only its answer allows the case to
    // be posted.
    void panel.onSubmit();
    expectRequest('/entities/user/LU-7').flush({ entity: client('LU-7') });
    await settled();
    expect(expectRequest('/cases', 'POST').request.body).toMatchObject({
      assignees: [{ clientReference: 'LU-9', type: 'admin' }],
      client: { clientReference: 'LU-7', lumraId: 70, team: 'Normal User' },
      metaData: { clientReference: 'LU-7' },
    });
  });

  it('converts a draft to the format of each editor', () => {
    const [inbox, view] = [inContext(() => new TicketInbox()).active, inContext(() => new ViewedCase())];
    void inbox.setActiveTicket(ticket('a'));
    view.open(ticket('a'), {});
    // Markup is dropped, `&lt;` becomes "<", and the empty paragraph survives as a blank line.
    inbox.updateDraft('<p>Dear <b>Mara</b>,</p><p><br></p><p>2 &lt; 3</p>');
    expect(view.message()).toBe('Dear Mara,\n\n2 < 3');
    view.updateDraft('One\nTwo');
    // The draft is shared in both directions: each line of the plain text comes back as a
    // paragraph.
    expect([inbox.message(), view.message()]).toEqual(['<p>One</p><p>Two</p>', 'One\nTwo']);
  });

  // The second row is the boundary: a case that is due today isn't overdue yet.
  it.each([
    ['open', '2020-01-01', true],
    ['open', new Date().toISOString(), false],
    ['closed', '2020-01-01', false],
    ['open', '2999-01-01', false],
    ['open', null, false],
  ] as const)('treats a case with the status %s and the due date %s as overdue: %s', (status, dueDate, expected) => {
    expect(isOverdue({ status, dueDate })).toBe(expected);
  });

  it('converts markup to plain text and back, and keeps the lines', () => {
    expect(plainTextOf('<p>One &lt; <b>two</b></p><p>Three</p>')).toBe('One < two\nThree');
    // "<b" is text here and must be escaped, or it would be read as a tag.
    expect(paragraphsOf('a <b\n\nc')).toBe('<p>a &lt;b</p><p><br></p><p>c</p>');
  });
});
