/*
 * Runs a `ClientCaseList` against a mocked back end and checks what the list and its active case
 * show after each answer. A test calls the list, picks up the resulting request by the end of its
 * path, flushes a response and awaits `settle` before it reads the signals. Holding a request back
 * and flushing it later is how the tests let an outdated answer arrive after the user has moved
 * on. Requests left unanswered don't fail a test, as nothing calls `verify`. The table at the end
 * checks the reply text functions by themselves.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetProfile } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import type { SupportCase } from '@app/domain/cases/case';
import { isBlank, withoutComments } from '@app/domain/cases/reply.text';
import { ClientCaseList } from './client.case.list';

/**
 * `ticketId` differs from `id` on purpose: the case `a` is read at `/cases/a`, but its
 * conversation at `/tickets/CS-a/conversation`.
 */
const ticket = (id: string, againstId = 'LU-1') =>
  ({ id, ticketId: `CS-${id}`, againstId, summary: id, status: 'open', permissions: [] }) as unknown as SupportCase;

describe('support cases of a client', () => {
  let backEnd: HttpTestingController;
  let caseList: ClientCaseList;
  // `expectOne` throws unless exactly one open request matches, so this also proves that nothing
  // was sent twice. A matched request leaves the queue, which lets a later call match the same
  // path again. `url` has no query string, so `/cases` doesn't match `/cases/a`.
  const expectRequest = (path: string) => backEnd.expectOne(({ url }) => url.endsWith(path));
  const expectListRequest = () => expectRequest('/cases');
  const shownIds = () => caseList.tickets()?.map(({ id }) => id);
  // A timer fires after the pending promise callbacks, so whatever follows a flushed response has
  // run by then.
  const settle = () => new Promise((resolve) => setTimeout(resolve));

  // Returns the query string, so that a test can check which page and status were requested.
  // `totalCount` defaults to the number of items; tests that scroll pass 25 so that more pages
  // remain.
  async function respond(items: SupportCase[], totalCount = items.length): Promise<string> {
    const request = expectListRequest();
    request.flush({ items, totalCount });
    await settle();
    return request.request.params.toString();
  }

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting(), onceOnlyStub] });
    backEnd = TestBed.inject(HttpTestingController);
    // Dispatched before the list is created, because the list's first request carries this
    // reference as `userReference=LU-1`.
    TestBed.inject(Store).dispatch(SetProfile({ id: 5, profile: { id: 50, reference: 'LU-1' } } as UserRecord));
    caseList = TestBed.runInInjectionContext(() => new ClientCaseList());
  });

  it('load more on scrolling, and request a failed page again', async () => {
    expect(await respond([ticket('a')], 25)).toBe('limit=10&skip=0&isClient=true&userReference=LU-1&status=open');
    caseList.onScroll();
    expectListRequest().flush({ message: 'No.' }, { status: 500, statusText: '-' });
    await settle();
    // The failed page must not count as loaded: with a limit of 10, this scroll asks for `skip=10`
    // again and not for `skip=20`.
    caseList.onScroll();
    expect(await respond([ticket('b')], 25)).toContain('skip=10');

    // A late page of the previous status stays out of the new list.
    caseList.onScroll();
    const latePage = expectListRequest();
    void caseList.setLabel('closed');
    expect(await respond([ticket('c')])).toContain('status=closed');
    // Flushing a cancelled request throws, so this step also depends on the list leaving the old
    // request running and ignoring its answer.
    latePage.flush({ items: [ticket('d')], totalCount: 25 });
    await settle();
    expect(shownIds()).toEqual(['c']);
  });

  it('keep the open case when their list reloads, but not when another list opens', async () => {
    await respond([ticket('a')], 25);
    caseList.onScroll();
    await respond([ticket('b')], 25);
    // The case `b` came with the second page. The reload below returns `c` and `a`, so `b` is no
    // longer listed and has to be read through its own request.
    void caseList.active.setActiveTicket(ticket('b'));
    void caseList.refresh();
    await respond([ticket('c'), ticket('a')], 25);
    // A colleague has continued with the case.
    expectRequest('/cases/b').flush({ items: [{ ...ticket('b'), status: 'pending' }] });
    await settle();
    expect([shownIds(), caseList.active.ticket()]).toMatchObject([['c', 'a'], { id: 'b', status: 'pending' }]);

    void caseList.setLabel('closed');
    await respond([ticket('d')]);
    expect(caseList.active.ticket()?.id).toBe('d');
  });

  it('show the answer to a case found by a search, after a reload', async () => {
    await respond([]);
    void caseList.searchIt();
    await respond([ticket('a')]);
    void caseList.active.setActiveTicket(ticket('a'));
    expectRequest('/tickets/CS-a/conversation').flush({ items: [] });
    await settle();
    void caseList.refresh();
    await respond([ticket('a')]);
    // The list still says `open` while the case's own response says `pending`; the latter must
    // win.
    expectRequest('/cases/a').flush({ items: [{ ...ticket('a'), status: 'pending' }] });
    expectRequest('/tickets/CS-a/conversation').flush({ items: [{ id: 'm1' }] });
    await settle();
    expect([caseList.active.ticket()?.status, caseList.active.conversations()]).toEqual(['pending', [{ id: 'm1' }]]);
  });

  it('show a conversation only under its own case', async () => {
    await respond([ticket('a', 'EN-1'), ticket('b', 'EN-1'), ticket('c', 'C-9')]);
    // The first case opens by itself. Its conversation is held back until `b` is open, to show
    // that it doesn't end up under `b`.
    const first = expectRequest('/tickets/CS-a/conversation');
    expectRequest('/entities/order/EN-1').flush({ message: 'Gone.' }, { status: 500, statusText: '-' });
    await settle();

    void caseList.active.setActiveTicket(ticket('b', 'EN-1'));
    first.flush({ items: [{ id: 'm1' }] });
    await settle();
    expect(caseList.active.conversations()).toBeUndefined();
    // Both cases are against `EN-1`. Its first load failed, so opening `b` has to ask for the
    // order again.
    expectRequest('/entities/order/EN-1').flush({ entity: { reference: 'EN-1' } });
    expectRequest('/tickets/CS-b/conversation').flush({ items: [{ id: 'm2' }] });
    await settle();
    expect([caseList.active.conversations(), caseList.active.order()]).toEqual([[{ id: 'm2' }], { reference: 'EN-1' }]);

    void caseList.active.setActiveTicket(ticket('c', 'C-9'));
    expectRequest('/tickets/CS-c/conversation').flush({ message: 'Not now.' }, { status: 500, statusText: '-' });
    await settle();
    expect([caseList.active.conversations(), caseList.active.failure()]).toEqual([undefined, 'Not now.']);
    // `C-9` leads to no order, so the order of the previous case has to disappear as well.
    expect([caseList.active.order(), caseList.active.activeTicketType()]).toEqual([undefined, undefined]);
  });

  it('add a reply or file to the case in which it was started', async () => {
    const [a, b] = [ticket('a'), ticket('b')];
    await respond([a, b]);
    expectRequest('/tickets/CS-a/conversation').flush({ items: [] });
    await settle();
    caseList.active.updateDraft('<p>Hello<!-- office --></p>');
    void caseList.active.addConversation();
    // Like a double click: the single matches below fail if both calls reach the back end.
    void caseList.active.addConversation();
    expectRequest('/cases/a').flush({ items: [a] });
    await settle();
    const reply = expectRequest('/tickets/CS-a/conversation');
    expect(reply.request.body).toMatchObject({ id: 'a', text: '<p>Hello</p>', isPrivate: false });

    void caseList.active.setActiveTicket(b);
    expectRequest('/tickets/CS-b/conversation').flush({ items: [] });
    // The reply to `a` is confirmed while `b` is open, so the conversation of `b` must stay empty,
    // as the last line checks.
    reply.flush({ id: 'm1' });
    const file = { fileName: 'x.pdf', fileType: '', fileUrl: '', fileKey: 'k' };
    const upload = caseList.active.uploadNewDocument({ ticket: a, file });
    const attachmentCounts = () => caseList.tickets()!.map(({ attachments }) => attachments?.length);
    // The file is counted at once, before the back end has saved it. The failed save below takes
    // it off again, from 1 to 0.
    expect(attachmentCounts()).toEqual([1, undefined]);
    await settle();
    // The back end knows an attachment that the list doesn't. The save has to contain `old` and
    // `k`, or it would drop the former.
    expectRequest('/cases/a').flush({ items: [{ ...a, attachments: [{ fileKey: 'old' }] }] });
    await settle();
    const saved = expectRequest('/cases/a');
    expect(saved.request.body.attachments).toMatchObject([{ fileKey: 'old' }, { fileKey: 'k' }]);
    saved.flush({ message: 'No.' }, { status: 500, statusText: '-' });
    await expect(upload).rejects.toMatchObject({ status: 500 });
    await settle();
    expect([caseList.active.conversations(), attachmentCounts()]).toEqual([[], [0, undefined]]);
  });

  // Each row holds the written text, the text to send and whether it counts as blank. The third
  // row is sent unchanged although it is blank: markup, spaces and zero-width characters don't
  // count as content.
  it.each([
    ['<p>One</p><!--[if gte mso 9]><xml>x</xml><![endif]--><p>Two</p>', '<p>One</p><p>Two</p>', false],
    ['<![if !supportLists]>Three<![endif]>', 'Three', false],
    ['<p><br></p> &nbsp;\u200B', '<p><br></p> &nbsp;\u200B', true],
    ['', '', true],
  ])('send what was written without HTML comments: %j', (written, sent, blank) => {
    expect([withoutComments(written), isBlank(written)]).toEqual([sent, blank]);
  });
});
