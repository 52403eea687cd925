/*
 * Tests how planOf reads a follow-up, and the widget that shows and changes one. The widget tests
 * run against a fake HTTP back end whose responses are sent by hand, which lets them hold a
 * response back or answer for a record that is no longer shown. Saving first reads the follow-up
 * again, so these tests answer that read before they expect the POST or PATCH.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';

import { AppDataService } from '@app/core/permissions/app-data.service';
import type { ScheduleRecord } from '@app/domain/people/operator.records';
import { Unsaved } from '@brio/unsaved';
import { CaseManagementComponent } from './case-management.component';
import { planOf } from './follow.up';
import { TaskAssignerComponent } from './task-assigner.component';

/**
 * Gives a follow-up that has neither a plan nor an assignee. The given fields are added or replace
 * the defaults.
 */
const record = (fields: Partial<ScheduleRecord>) => ({ id: 7, entityType: 'order', reference: 'EN-1', ...fields });
/**
 * Only a text for the records. The clock isn't set to it.
 */
const now = '2026-03-01T09:00:00.000Z';

// In the first case, the ten seconds beyond three days are dropped: 3 × 1440 = 4320 minutes. In
// the second, the day lies 28 days before the last update and the length is still positive: 28 ×
// 1440 = 40320. A length of zero or a missing time means no plan.
it.each<[Partial<ScheduleRecord>, string | null, number]>([
  [{ scheduleType: 'snooze', updatedAt: now, scheduledOn: '2026-03-04T09:00:10.000Z' }, 'snooze', 4320],
  [{ scheduleType: 'scheduled', updatedAt: now, scheduledOn: '2026-02-01T09:00:00.000Z' }, 'scheduled', 40320],
  [{ scheduleType: 'snooze', updatedAt: now, scheduledOn: now }, null, 0],
  [{ assignedToUserId: 4 }, null, 0],
])('reads the follow-up %o as %s', (fields, kind, minutes) => {
  expect(planOf(record(fields))).toEqual({ kind, minutes });
});

/**
 * Grants every permission, so that the controls for planning are available in each test.
 */
function createWidget() {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
    ],
  });
  const backEnd = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(CaseManagementComponent);
  // Waiting lets the effect run, so the request for the follow-up is open when this returns.
  const showRecord = async (reference: string) => {
    fixture.componentRef.setInput('entity', 'order');
    fixture.componentRef.setInput('entityReference', reference);
    await fixture.whenStable();
  };
  // The first load and the check before a save read the same address, so this is used for both.
  const readRequest = (reference: string) => backEnd.expectOne(({ url }) => url.endsWith(`references/${reference}`));
  return { backEnd, fixture, showRecord, readRequest };
}

it('saves the follow-up of the current record, and shows nothing of it on the next', async () => {
  const { backEnd, fixture, showRecord, readRequest } = createWidget();
  const page: HTMLElement = fixture.nativeElement;
  await showRecord('EN-1');
  // Held back until the next record has been answered, to check that it can't replace that record.
  const late = readRequest('EN-1');
  await showRecord('EN-2');
  readRequest('EN-2').flush({ scheduleOrder: record({ reference: 'EN-2', assignedToUserId: 4 }) });
  late.flush({ scheduleOrder: record({ scheduleType: 'scheduled', updatedAt: now, scheduledOn: '2027-01-01' }) });
  const user = { id: 4, profile: { firstName: 'Ines', lastName: 'Duarte' } };
  // The name is requested only once the follow-up is shown, so the request may not be there at
  // once.
  (await vi.waitFor(() => backEnd.expectOne(({ url }) => url.includes('users/4')))).flush({ user });
  await fixture.whenStable();
  expect(page.textContent).toContain('Assigned to Ines Duarte');

  const widget = fixture.componentInstance;
  await widget.scheduleOrder();
  await widget.scheduleSnooze();
  // Neither a day nor a length is chosen, so both calls must end without a request.
  backEnd.verify();
  widget['snooze'].set(60);
  const saving = widget.scheduleSnooze();
  // Saving runs asynchronously. One turn is enough for its check to send the read that is answered
  // next.
  await Promise.resolve();
  readRequest('EN-2').flush({ scheduleOrder: record({ reference: 'EN-2', assignedToUserId: 4 }) });
  // The follow-up has an assignee but no time, so the plan is created with POST instead of changed
  // with PATCH.
  const { request } = await vi.waitFor(() => backEnd.expectOne(({ method }) => method === 'POST'));
  // The note is empty and must not be in the body. The names are compared in the order in which
  // scheduleSnooze and save put them.
  expect(Object.keys(request.body)).toEqual(['entityType', 'reference', 'scheduleType', 'scheduledOn']);
  // The record changes while the POST is still open.
  await showRecord('EN-3');
  readRequest('EN-3').flush({});
  // Takes the requests that are still open without answering them.
  backEnd.match(() => true);
  await vi.waitFor(() => expect(page.textContent).toContain('Nothing planned'));
  // The POST is never answered, so awaiting this promise would block the test.
  void saving;
});

it('deletes a note that was cleared', async () => {
  const { backEnd, fixture, showRecord, readRequest } = createWidget();
  const scheduleOrder = record({
    scheduleType: 'snooze',
    updatedAt: now,
    scheduledOn: '2026-03-04T09:00:00.000Z',
    note: 'Call',
  });
  await showRecord('EN-1');
  readRequest('EN-1').flush({ scheduleOrder });
  await fixture.whenStable();
  const widget = fixture.componentInstance;
  // An empty note alone isn't sent by scheduleSnooze, so save has to add it because the old
  // follow-up had one.
  widget['note'].set('');
  // No length is set here. The stored one, three days or 4320 minutes, is prefilled because it's
  // among the lengths on offer.
  const saving = widget.scheduleSnooze();
  (await vi.waitFor(() => readRequest('EN-1'))).flush({ scheduleOrder });
  const patch = await vi.waitFor(() => backEnd.expectOne(({ method }) => method === 'PATCH'));
  expect(patch.request.body).toMatchObject({ caseManagementId: 7, note: '' });
  patch.flush({});
  await saving;
  expect(widget['followUp']()?.note).toBe('');
});

it('asks again how long a snooze lasts if it was changed since, for example assigned', async () => {
  const { backEnd, fixture, showRecord, readRequest } = createWidget();
  await showRecord('EN-1');
  // From here to the end of the snooze it's 45 hours and 48 minutes, or 2748 minutes. That isn't a
  // length on offer, so none is prefilled.
  const assignedAt = '2026-03-02T11:12:00.000Z';
  readRequest('EN-1').flush({
    scheduleOrder: record({ scheduleType: 'snooze', updatedAt: assignedAt, scheduledOn: '2026-03-04T09:00:00.000Z' }),
  });
  await fixture.whenStable();
  const widget = fixture.componentInstance;
  widget.setActiveControl('snooze');
  widget['note'].set('Call first');
  await fixture.whenStable();
  // Returns without a request, which verify confirms below.
  await widget.scheduleSnooze();
  await fixture.whenStable();
  expect(fixture.nativeElement.textContent).toContain('Choose how long.');
  backEnd.verify();
});

it('treats a follow-up as unsaved from the first change until it is saved', async () => {
  const { backEnd, fixture, showRecord, readRequest } = createWidget();
  const hasUnsavedChanges = () => TestBed.inject(Unsaved).hasChanges();
  await showRecord('EN-1');
  readRequest('EN-1').flush({});
  await fixture.whenStable();
  const widget = fixture.componentInstance;
  widget.setActiveControl('snooze');
  widget['snooze'].set(60);
  // The form is open, and its length of 60 differs from the prefilled null.
  expect(hasUnsavedChanges()).toBe(true);
  const saving = widget.scheduleSnooze();
  (await vi.waitFor(() => readRequest('EN-1'))).flush({});
  const data = record({ scheduleType: 'snooze', updatedAt: now, scheduledOn: now });
  (await vi.waitFor(() => backEnd.expectOne(({ method }) => method === 'POST'))).flush({ data });
  await saving;
  // Saving has closed the form and taken the returned record as the new starting point.
  expect(hasUnsavedChanges()).toBe(false);
});

it('makes no claim about a follow-up that did not load, and loads it again on request', async () => {
  const { fixture, showRecord, readRequest } = createWidget();
  const page: HTMLElement = fixture.nativeElement;
  await showRecord('EN-1');
  // The request is still open, so the widget can't know yet whether anything is planned.
  expect(page.textContent).not.toContain('Nothing planned');
  readRequest('EN-1').flush(null, { status: 500, statusText: 'Broken' });
  await vi.waitFor(() => expect(page.textContent).toContain('did not load'));
  expect(page.textContent).not.toMatch(/Nothing planned|Schedule/);
  // After the failure, the first button is the one that loads the follow-up again.
  page.querySelector<HTMLElement>('button')!.click();
  readRequest('EN-1').flush({});
  await vi.waitFor(() => expect(page.textContent).toContain('Nothing planned'));
});

it('keeps the team that was selected before the previous assignee has loaded', async () => {
  const { backEnd, fixture, showRecord, readRequest } = createWidget();
  const page: HTMLElement = fixture.nativeElement;
  await showRecord('EN-1');
  readRequest('EN-1').flush({ scheduleOrder: record({ assignedToTeamRoleId: 3 }) });
  fixture.componentInstance.setActiveControl('assign');
  // The assigner isn't there right after the control is set, so the test waits for it.
  const assigner = await vi.waitUntil(() => fixture.debugElement.query(By.directive(TaskAssignerComponent)));
  // Team 5 is chosen while the request for the name of team 3 is still open.
  assigner.componentInstance.chooseRole({ id: 5, name: 'Compliance' });
  // match accepts any number of requests, so the test doesn't depend on how many places ask for
  // this team.
  for (const request of backEnd.match(({ url }) => url.endsWith('roles/3')))
    request.flush({ userRole: { id: 3, name: 'Treasury' } });
  // Choosing a team loads its operators. An empty list is enough, since only the selected team is
  // checked.
  (await vi.waitFor(() => backEnd.expectOne(({ url }) => url.endsWith('roles/5/operators')))).flush({ items: [] });
  await fixture.whenStable();
  expect(page.querySelector('br-select')!.textContent).toContain('Compliance');
});

it('requires a day for a schedule', async () => {
  const { fixture, showRecord, readRequest } = createWidget();
  const page: HTMLElement = fixture.nativeElement;
  // Throws if no button has this label, which makes the surrounding waitFor try again until it
  // appears.
  const clickButton = (label: string) =>
    [...page.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === label)!.click();
  await showRecord('EN-1');
  readRequest('EN-1').flush({});
  await vi.waitFor(() => clickButton('Schedule'));
  await vi.waitFor(() => clickButton('Save schedule'));
  await vi.waitFor(() => expect(page.textContent).toContain('Choose a day.'));
});
