/*
 * Exercises the operators' case screens against Angular's mocked HTTP back end: the access draft,
 * the settings forms, the ticket list, macro paging and the history texts. Tests that save or load
 * answer the requests by hand and then check the request sent, the state kept or the text shown. A
 * request must have gone out before it can be expected, so steps that follow asynchronous work
 * wait for stability, a timer turn or `vi.waitFor`.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { layerStub } from '@brio/layer.testing';
import { Unsaved } from '@brio/unsaved';
import type { AccessEntry, AccessLevel, CaseTag, SupportCase } from '@app/domain/cases/case';
import { getFriendlyPropertyName, getFriendlyPropertyValue } from './history.text';
import { ListTicketsComponent } from './list-tickets.component';
import { MacroList } from './macros/macro.list';
import { AccessDraft } from './settings/access.draft';
import { TicketSettingClientComponent } from './settings/ticket-setting-client.component';
import { TicketSettingGeneralComponent } from './settings/ticket-setting-general.component';
import { TicketSettingComponent } from './settings/ticket-setting.component';

/**
 * The cast lets a test give just the level and the user's reference and type. Clients must pass
 * 'user', since the default is 'admin'.
 */
const entry = (clientReference: string, accessLevel: AccessLevel, type: 'admin' | 'user' = 'admin') =>
  ({ accessLevel, user: { clientReference, type } }) as AccessEntry;

describe('cases of operators', () => {
  // The testing provider has to follow `provideHttpClient()`, because it replaces the back end set
  // up there. The `DialogRef` stub lets components that inject it be created without an open
  // dialog.
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), { provide: DialogRef, useValue: layerStub() }],
    }),
  );

  it('keep access changes that others made in the meantime, and always keep their owner', () => {
    // "rana" is listed twice with different levels, so removing one level can be told apart from
    // removing the person.
    const permissions = signal([entry('mara', 'owner', 'user'), entry('rana', 'assignee'), entry('rana', 'watcher')]);
    const draft = new AccessDraft(permissions);
    const shown = () => draft.list().map(({ user, accessLevel }) => `${user.clientReference} ${accessLevel}`);

    draft.add(entry('leila', 'assignee'));
    draft.remove({ clientReference: 'rana', accessLevel: 'assignee' });
    // The owner is still expected below, so this removal must have no effect.
    draft.remove({ clientReference: 'mara' });
    // Arrives after the edits, as if saved by somebody else. "tomas" is expected before "leila"
    // because the draft's additions follow the current permissions.
    permissions.update((list) => [...list, entry('tomas', 'assignee')]);
    expect(shown()).toEqual(['mara owner', 'rana watcher', 'tomas assignee', 'leila assignee']);

    // Without a level, this removes the remaining watcher entry. Adding "rana" back as assignee
    // must not bring that entry back, while removing "leila" just cancels an addition that was
    // never saved.
    draft.remove({ clientReference: 'rana' });
    draft.remove({ clientReference: 'leila' });
    draft.add(entry('rana', 'assignee'));
    expect(shown()).toEqual(['mara owner', 'tomas assignee', 'rana assignee']);
    draft.clear();
    expect(draft.isChanged()).toBe(false);
  });

  it('add or remove only the client, and only if the checkbox was changed', async () => {
    const backEnd = TestBed.inject(HttpTestingController);
    const fixture = TestBed.createComponent(TicketSettingClientComponent);
    const page: HTMLElement = fixture.nativeElement;
    // The promise is dropped on purpose: awaiting it here would block, as the test itself must
    // answer the requests that the submit waits for.
    const save = () => void fixture.componentInstance.onSubmit();
    const ticket = { id: 'a', permissions: [entry('rana', 'owner'), entry('mara', 'client', 'user')] };
    fixture.componentRef.setInput('ticket', ticket as SupportCase);
    await fixture.whenStable();
    save();
    // The checkbox is untouched, so the first submit must not have sent a request.
    backEnd.verify();
    page.querySelector<HTMLInputElement>('[type=checkbox]')!.click();
    await fixture.whenStable();
    save();
    const expectRequest = (method: string) =>
      backEnd.expectOne((request) => request.method === method && request.url.endsWith('/cases/a'));
    // The back end's answer has an entry that the component's input lacks. The PATCH must build on
    // this answer: "mara" goes, "leila" stays.
    const currentPermissions = [...ticket.permissions, entry('leila', 'assignee')];
    expectRequest('GET').flush({ items: [{ ...ticket, permissions: currentPermissions }] });
    // Lets the promise callbacks that follow the GET run, so that the PATCH is already out when it
    // is expected.
    await new Promise((resolve) => setTimeout(resolve));
    expect(expectRequest('PATCH').request.body.permissions).toEqual([
      entry('rana', 'owner'),
      entry('leila', 'assignee'),
    ]);
  });

  it('lose a tag that was only just saved, once it is removed again', async () => {
    const backEnd = TestBed.inject(HttpTestingController);
    const fixture = TestBed.createComponent(TicketSettingGeneralComponent);
    const ticket = {
      id: 'a',
      summary: 'Late',
      status: 'open',
      type: 'issue',
      priority: 'low',
      tags: [{ name: 'old' }],
    };
    fixture.componentRef.setInput('ticket', ticket);
    await fixture.whenStable();
    const control = fixture.componentInstance['form'].controls.tags;
    // Plays the back end's state and takes over the tags of each PATCH.
    let stored: CaseTag[] = ticket.tags;
    // The array is built before the first round, so the second entry is the original list with
    // just "old". That equals the component's unchanged input, yet it must still be sent, because
    // "new" has been stored in between.
    for (const tags of [[...stored, { name: 'new' }], stored]) {
      control.setValue(tags);
      // `setValue` from code doesn't mark a control as dirty, as typing would.
      control.markAsDirty();
      const saved = fixture.componentInstance.onSubmit();
      backEnd.expectOne(({ method }) => method === 'GET').flush({ items: [{ ...ticket, tags: stored }] });
      // The PATCH follows the answered GET asynchronously, so an immediate `expectOne` could come
      // too early.
      const request = await vi.waitFor(() => backEnd.expectOne(({ method }) => method === 'PATCH'));
      stored = request.request.body.tags;
      request.flush({});
      await saved;
    }
    expect(stored).toEqual(ticket.tags);
  });

  it('ask before edits in one settings tab are lost, even after another tab was saved', async () => {
    const backEnd = TestBed.inject(HttpTestingController);
    const fixture = TestBed.createComponent(TicketSettingComponent);
    const page: HTMLElement = fixture.nativeElement;
    const permissions = [entry('rana', 'owner'), entry('mara', 'client', 'user')];
    const ticket = { id: 'a', summary: 'Late', status: 'open', type: 'issue', priority: 'low', permissions };
    fixture.componentRef.setInput('ticket', ticket);
    await fixture.whenStable();
    // Finds a button by its exact trimmed text. If there is none, the call throws and the test
    // fails at that step.
    const click = async (text: string) => {
      [...page.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === text)!.click();
      await fixture.whenStable();
    };
    const hasUnsavedChanges = () => TestBed.inject(Unsaved).hasChanges();
    const acceptChange = async () => {
      (await vi.waitFor(() => backEnd.expectOne(({ method }) => method === 'PATCH'))).flush({});
    };

    const summary = page.querySelector('input')!;
    summary.value = 'Late payout';
    // Assigning `value` fires no event, so the form learns of the new text through this one.
    summary.dispatchEvent(new Event('input', { bubbles: true }));
    // Leaves the General tab with its summary unsaved, so that the Client tab is saved while that
    // edit is pending.
    await click('Client');
    page.querySelector<HTMLInputElement>('app-ticket-setting-client input')!.click();
    await fixture.whenStable();
    await click('Save changes');
    backEnd.expectOne(({ method }) => method === 'GET').flush({ items: [ticket] });
    await acceptChange();
    await click('General');
    // Saving the Client tab must not clear the mark for the summary, nor may switching tabs have
    // discarded it.
    expect(hasUnsavedChanges()).toBe(true);
    await click('Save changes');
    await acceptChange();
    // The mark goes once the component has handled the answer, which may be after `flush` returns.
    await vi.waitFor(() => expect(hasUnsavedChanges()).toBe(false));
  });

  it('are not said to be missing while those with another status load', async () => {
    const fixture = TestBed.createComponent(ListTicketsComponent);
    const page: HTMLElement = fixture.nativeElement;
    fixture.componentRef.setInput('order', { reference: 'EN-1' });
    await fixture.whenStable();
    expect(page.textContent).toContain('No cases');
    // Not awaited, so that the page can be checked while the request is open. Neither the empty
    // text nor a total may show until the answer arrives.
    void fixture.componentInstance['refresh']('closed');
    await fixture.whenStable();
    expect(page.textContent).not.toMatch(/No cases|in all/);
    TestBed.inject(HttpTestingController)
      .expectOne(({ method }) => method === 'GET')
      .flush({ items: [], totalCount: 0 });
    await vi.waitFor(() => expect(page.textContent).toContain('No cases'));
  });

  it('keep the label and the search while paging through macros', () => {
    // Has to come before the list is created, so that its search delay runs on the fake clock.
    vi.useFakeTimers();
    const backEnd = TestBed.inject(HttpTestingController);
    const list = TestBed.runInInjectionContext(() => new MacroList());
    // `expectOne` also takes the request off the open ones, so a later call sees just what was
    // sent since.
    const requestedParams = () => backEnd.expectOne(({ url }) => url.endsWith('/macros')).request.params.toString();
    const type = (text: string) => {
      list.searchText.set(text);
      // Runs the effects that notice the new text; only then is there a delay for the clock to
      // pass.
      TestBed.tick();
      vi.advanceTimersByTime(500);
    };
    expect(requestedParams()).toBe('limit=10&skip=0&visibleFor=all');
    TestBed.tick();
    list.onActivate('reply');
    expect(requestedParams()).toBe('limit=10&skip=0&visibleFor=reply');
    type('rate');
    expect(requestedParams()).toBe('limit=10&skip=0&visibleFor=reply&search=rate');
    // With 10 rows a page, page 3 skips 10 * 2 = 20 and ends at 10 * 3 = 30. Label and search must
    // come along.
    void list.show(3);
    expect(requestedParams()).toBe('limit=30&skip=20&visibleFor=reply&search=rate');
    // Two characters are too few for a search, so no request may go out.
    type('ra');
    backEnd.verify();
    // Emptying the field does count as a change: it drops the search and returns from page 3 to
    // page 1, but keeps the label.
    type('');
    expect(requestedParams()).toBe('limit=10&skip=0&visibleFor=reply');
    vi.useRealTimers();
  });

  // Noon UTC keeps the expected day the same in nearly every time zone. The other rows cover plain
  // text and an empty value, which is shown as a dash.
  it.each([
    ['dueDate', '2026-12-21T12:00:00.000Z', 'due Date', 'Mon Dec 21 2026'],
    ['reopenReason', 'Late', 'reopen Reason', 'Late'],
    ['colour', '', 'colour', '-'],
  ])('describe a change to %s', (property, value, name, text) => {
    expect([getFriendlyPropertyName(property), getFriendlyPropertyValue(property, value)]).toEqual([name, text]);
  });
});
