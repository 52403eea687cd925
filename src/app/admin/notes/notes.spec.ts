/*
 * Checks how mentions are recognised, how the note settings depend on each other, and how lists of
 * notes behave against a fake back end. The list tests share one setup and the helpers above it:
 * `open` renders a list, `expectRequest` finds its pending request, and the test decides when to
 * answer. That control over timing lets them put a change or a second list between a request and
 * its response.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { Store } from '@ngrx/store';

import { layerStub } from '@brio/layer.testing';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { SetProfile } from '@app/core/session/auth.action';
import type { AdminNote } from '@app/domain/notes/notes.action';
import { DeleteNotes, SetAdminUsers, UpdateNotes } from '@app/domain/people/admin.action';
import { BrioDateComponent } from '@brio/date.component';
import { BrioSelectComponent } from '@brio/select.component';
import { TransactionBeneficiaryNotesComponent } from '../recipients/transaction-beneficiary-notes.component';
import { AddNotesModalComponent } from './add-notes-modal.component';
import { AdminNotesComponent } from './admin-notes.component';
import { AdminNotesService } from './admin-notes.service';
import { handleMentionedUser } from './note-text.component';
import { NotesSettingsComponent } from './notes-settings.component';

it.each([
  ['Hi @Sam thanks', ['Hi', '@Sam', 'thanks']],
  ['@Sam.', ['@Sam.']],
  ['Hi, @Sam', ['Hi, @Sam']],
  ['word\n@Sam\u00a0next', ['word', '@Sam', 'next']],
  ['mail sam@lumra.example', ['mail', 'sam@lumra.example']],
])('finds the mentions in "%s"', (text, pieces) => {
  // Puts the @ back in front of recognised mentions, so that one string shows both the text and
  // the kind of piece.
  expect(handleMentionedUser(text).map((piece) => (piece.isMention ? '@' : '') + piece.text)).toEqual(pieces);
});

// Calls the control directly, without rendering it, as the rules are all in `valueChanged`.
it("moves an enabled reminder out of the past, and lets nobody edit or delete a note they can't see", () => {
  const control = TestBed.createComponent(NotesSettingsComponent).componentInstance;
  const onChange = vi.fn();
  control.registerOnChange(onChange);
  const settings = {
    showToAll: true,
    allowEditToAll: true,
    allowDeleteToAll: true,
    reminderDate: '2020-01-01T10:00:00Z',
  };
  control.writeValue(settings);
  control.valueChanged('setReminder', true);
  // The reminder of 2020 has passed, so switching it on moves it to nine o'clock tomorrow.
  expect(onChange.mock.lastCall![0].reminderDate.getTime()).toBeGreaterThan(Date.now());
  // Only this one setting is changed. The other two have to follow by themselves.
  control.valueChanged('showToAll', false);
  expect(onChange.mock.lastCall![0]).toMatchObject({
    showToAll: false,
    allowEditToAll: false,
    allowDeleteToAll: false,
  });
  // The object handed to the control must not be changed, only copies of it.
  expect(settings.showToAll).toBe(true);
});

// Covers the order of steps in `remindOn`: saving 15:30 changes the reminder's date, which would
// put 6 May back into the emptied day field if the day weren't set afterwards.
it("demands a reminder's day once it is emptied, even if the time is changed afterwards", async () => {
  const settings = TestBed.createComponent(NotesSettingsComponent);
  settings.componentInstance.writeValue({ setReminder: true, reminderDate: '2030-05-06T10:00' });
  await settings.whenStable();
  // Finds the instance of a field rendered inside the settings by its class.
  const fieldOf = <T>(type: Type<T>): T => settings.debugElement.query(By.directive(type)).componentInstance;
  const day = fieldOf(BrioDateComponent);
  day.value.set(null);
  fieldOf(BrioSelectComponent).value.set('15:30');
  await settings.whenStable();
  expect([day.value(), day.isFaulty]).toEqual([null, true]);
});

describe('the notes on a record', () => {
  let backEnd: HttpTestingController;
  // Fails unless exactly one request for this record is pending, so it also catches duplicate
  // loading.
  const expectRequest = (id: string) => backEnd.expectOne(({ url }) => url.endsWith(`/admin/notes/user/${id}`));
  // Joins runs of whitespace, because line breaks in the templates end up in the text.
  const textOf = ({ nativeElement }: ComponentFixture<unknown>) => nativeElement.textContent.replace(/\s+/g, ' ');
  const page = (...notes: object[]) => ({ items: notes, metadata: { total: notes.length } });

  // Returns while the request for the notes is still pending, so each test has to answer it
  // itself.
  async function open(entityId: string): Promise<ComponentFixture<AdminNotesComponent>> {
    const list = TestBed.createComponent(AdminNotesComponent);
    list.componentRef.setInput('entity', 'user');
    list.componentRef.setInput('entityId', entityId);
    await list.whenStable();
    return list;
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
        { provide: DialogRef, useValue: layerStub() },
      ],
    });
    backEnd = TestBed.inject(HttpTestingController);
    // Makes operator 1 the one who is logged in. The tests use this id for their own notes and
    // mentions.
    TestBed.inject(Store).dispatch(SetProfile({ id: 1 } as never));
  });

  // Of the private notes, 8 is the operator's own and 10 tags them, so both are shown. Note 9 tags
  // only others and stays hidden.
  it("leave out colleagues' private ones unless they mention the operator, and follow edits and deletions", async () => {
    const list = await open('101');
    const settings = { showToAll: false };
    expectRequest('101').flush(
      page(
        { id: 7, description: 'for all' },
        { id: 8, description: 'my own', settings, authorUserRecordId: 1 },
        { id: 9, description: 'of a colleague', settings, authorUserRecordId: 42, tagUserIds: [43, 42] },
        { id: 10, description: 'for the two of us', settings, authorUserRecordId: 42, tagUserIds: [1, 42] },
      ),
    );
    const text = () => textOf(list);
    await vi.waitFor(() => expect(text()).toContain('my own'));
    expect(text()).toContain('for the two of us');
    expect(text()).not.toContain('of a colleague');
    TestBed.inject(Store).dispatch(UpdateNotes({ id: 7, description: 'for everybody' }));
    // The id is text here but a number in the list, and must match all the same. The reload that
    // follows a deletion gets no answer, so it is the reducer that makes the note disappear.
    TestBed.inject(Store).dispatch(DeleteNotes('8'));
    await list.whenStable();
    expect(text()).toContain('for everybody');
    expect(text()).not.toContain('my own');
  });

  // The first response was put together before the note existed and lacks it. The list has to ask
  // again instead of losing the new note.
  it('include one that was written while they were loading', async () => {
    const list = await open('101');
    // The numeric record id has to match the "101" that the list was opened with, or `add` would
    // ignore the note.
    const written = { id: 2, description: 'written now', entity: 'user', entityId: 101 };
    TestBed.inject(AdminNotesService).add(written as AdminNote);
    expectRequest('101').flush(page({ id: 1, description: 'from before' }));
    // The second request goes out only after the first response has been handled, so this tries
    // until it is there.
    await vi.waitFor(() => expectRequest('101').flush(page(written, { id: 1, description: 'from before' })));
    await vi.waitFor(() => expect(textOf(list)).toMatch(/written now.*from before/));
  });

  it('are no longer for a colleague whose mention was removed', async () => {
    const [ann, anna, author] = [43, 44, 1];
    const operators = [
      { id: ann, firstName: 'Ann', lastName: 'Berg' },
      { id: anna, firstName: 'Anna', lastName: 'Lund' },
    ];
    // With operators already in the store, `Colleagues.load` returns at once and sends no request.
    TestBed.inject(Store).dispatch(SetAdminUsers(operators));
    const note = {
      id: 7,
      entity: 'user',
      entityId: '101',
      description: 'Ask @Ann or @Anna',
      settings: { showToAll: false },
      authorUserRecordId: author,
      tagUserIds: [ann, anna, author],
    };
    const panel = TestBed.createComponent(AddNotesModalComponent);
    for (const [name, value] of Object.entries({ edit: true, entity: 'user', entityId: '101', noteId: 7, notes: note }))
      panel.componentRef.setInput(name, value);
    // Brackets reach members that aren't public.
    panel.componentInstance['startEditing']();
    panel.componentInstance['description'].set('Ask @Anna');
    // Not awaited, since the PATCH is only inspected here and never answered.
    void panel.componentInstance.submit();
    expectRequest('101').flush(page(note));
    // Polls, as the PATCH is sent some time after the list has been answered.
    const sent = await vi.waitUntil(() => backEnd.match(({ method }) => method === 'PATCH')[0]);
    expect(sent.request.body.tagUserIds).toEqual([anna, author]);
  });

  // Both lists are open at once, so notes written to the wrong one would show up in the other.
  it('are kept apart from those on the recipient', async () => {
    const paymentNotes = await open('101');
    expectRequest('101').flush(page({ id: 1, description: 'Call before paying' }));
    const recipientNotes = TestBed.createComponent(TransactionBeneficiaryNotesComponent);
    recipientNotes.componentRef.setInput('order', { reference: 'EN-1', depositAccount: { id: 7 } });
    await recipientNotes.whenStable();
    backEnd
      .expectOne(({ url }) => url.endsWith('/admin/notes/beneficiary/7'))
      .flush(page({ id: 2, description: 'Known for years' }));
    await vi.waitFor(() => expect(textOf(recipientNotes)).toContain('Known for years'));
    expect(textOf(paymentNotes)).toContain('Call before paying');
    expect(textOf(recipientNotes)).not.toContain('Call before paying');

    TestBed.inject(Store).dispatch(DeleteNotes('2'));
    // The deletion makes the list reload, and the empty page then leads to the message for no
    // notes.
    backEnd.expectOne(({ url }) => url.endsWith('/admin/notes/beneficiary/7')).flush(page());
    await vi.waitFor(() => expect(textOf(recipientNotes)).toContain('No notes yet'));
  });

  // Both lists show the main list of the store in turn, so the one for 104 takes it over from the
  // one for 101.
  it('ignore late responses for the previous client, and are reloaded when the list above closes', async () => {
    const below = await open('101');
    const lateRequest = expectRequest('101');
    const above = await open('104');
    expectRequest('104').flush(page({ id: 2, description: 'about Brightwater' }));
    // Answers the older request last. Its notes must not replace those of 104.
    lateRequest.flush(page({ id: 1, description: 'about Northgate' }));
    await vi.waitFor(() => expect(textOf(above)).toContain('about Brightwater'));
    above.destroy();
    await below.whenStable();
    // Checked before the new request is answered: the list must not show the notes of 104 even for
    // a moment.
    expect(textOf(below)).not.toContain('Brightwater');
    // Closing the upper list has to trigger this second request for 101, as the first response was
    // dropped.
    expectRequest('101').flush(page({ id: 1, description: 'about Northgate' }));
    await vi.waitFor(() => expect(textOf(below)).toContain('about Northgate'));
  });
});
