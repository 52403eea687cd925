import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { AppDataService } from '@app/core/permissions/app-data.service';
import type { ScheduleRecord } from '@app/domain/people/operator.records';
import { Unsaved } from '@brio/unsaved';
import { CaseManagementComponent } from './case-management.component';
import { plannedOf } from './follow.up';

const record = (fields: Partial<ScheduleRecord>) => ({ id: 7, entityType: 'order', reference: 'EN-1', ...fields });
const now = '2026-03-01T09:00:00.000Z';

it.each<[Partial<ScheduleRecord>, string | null, number]>([
  [{ scheduleType: 'snooze', updatedAt: now, scheduledOn: '2026-03-04T09:00:10.000Z' }, 'snooze', 4320],
  [{ scheduleType: 'scheduled', updatedAt: now, scheduledOn: '2026-02-01T09:00:00.000Z' }, 'scheduled', 40320],
  [{ scheduleType: 'snooze', updatedAt: now, scheduledOn: now }, null, 0],
  [{ assignedToUserId: 4 }, null, 0],
])('reads the follow-up %o as %s', (fields, kind, minutes) => {
  expect(plannedOf(record(fields))).toEqual({ kind, minutes });
});

function planning() {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
    ],
  });
  const backEnd = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(CaseManagementComponent);
  const show = async (reference: string) => {
    fixture.componentRef.setInput('entity', 'order');
    fixture.componentRef.setInput('entityReference', reference);
    await fixture.whenStable();
  };
  const read = (reference: string) => backEnd.expectOne(({ url }) => url.endsWith(`references/${reference}`));
  return { backEnd, fixture, show, read };
}

it('saves the follow-up of the current record, and shows nothing of it on the next', async () => {
  const { backEnd, fixture, show, read } = planning();
  const page: HTMLElement = fixture.nativeElement;
  await show('EN-1');
  const late = read('EN-1');
  await show('EN-2');
  read('EN-2').flush({ scheduleOrder: record({ reference: 'EN-2', assignedToUserId: 4 }) });
  late.flush({ scheduleOrder: record({ scheduleType: 'scheduled', updatedAt: now, scheduledOn: '2027-01-01' }) });
  const user = { id: 4, profile: { firstName: 'Ines', lastName: 'Duarte' } };
  (await vi.waitFor(() => backEnd.expectOne(({ url }) => url.includes('users/4')))).flush({ user });
  await fixture.whenStable();
  expect(page.textContent).toContain('Assigned to Ines Duarte');

  const widget = fixture.componentInstance;
  await widget.scheduleOrder();
  await widget.scheduleSnooze();
  backEnd.verify();
  widget['snooze'].set(60);
  const saved = widget.scheduleSnooze();
  await Promise.resolve();
  read('EN-2').flush({ scheduleOrder: record({ reference: 'EN-2', assignedToUserId: 4 }) });
  const { request } = await vi.waitFor(() => backEnd.expectOne(({ method }) => method === 'POST'));
  expect(Object.keys(request.body)).toEqual(['entityType', 'reference', 'scheduleType', 'scheduledOn']);
  await show('EN-3');
  read('EN-3').flush({});
  backEnd.match(() => true);
  await vi.waitFor(() => expect(page.textContent).toContain('Nothing planned'));
  void saved;
});

it('deletes a note that was cleared', async () => {
  const { backEnd, fixture, show, read } = planning();
  const scheduleOrder = record({
    scheduleType: 'snooze',
    updatedAt: now,
    scheduledOn: '2026-03-04T09:00',
    note: 'Call',
  });
  await show('EN-1');
  read('EN-1').flush({ scheduleOrder });
  await fixture.whenStable();
  const widget = fixture.componentInstance;
  widget['note'].set('');
  const saved = widget.scheduleSnooze();
  (await vi.waitFor(() => read('EN-1'))).flush({ scheduleOrder });
  const change = await vi.waitFor(() => backEnd.expectOne(({ method }) => method === 'PATCH'));
  expect(change.request.body).toMatchObject({ caseManagementId: 7, note: '' });
  change.flush({});
  await saved;
  expect(widget['record']()?.note).toBe('');
});

it('treats a follow-up as unsaved from the first change until it is saved', async () => {
  const { backEnd, fixture, show, read } = planning();
  const isLost = () => TestBed.inject(Unsaved).hasChanges();
  await show('EN-1');
  read('EN-1').flush({});
  await fixture.whenStable();
  const widget = fixture.componentInstance;
  widget.setActiveControl('snooze');
  widget['snooze'].set(60);
  expect(isLost()).toBe(true);
  const saved = widget.scheduleSnooze();
  (await vi.waitFor(() => read('EN-1'))).flush({});
  const data = record({ scheduleType: 'snooze', updatedAt: now, scheduledOn: now });
  (await vi.waitFor(() => backEnd.expectOne(({ method }) => method === 'POST'))).flush({ data });
  await saved;
  expect(isLost()).toBe(false);
});

it('makes no claim about a follow-up that did not load, and loads it again on request', async () => {
  const { fixture, show, read } = planning();
  const page: HTMLElement = fixture.nativeElement;
  await show('EN-1');
  expect(page.textContent).not.toContain('Nothing planned');
  read('EN-1').flush(null, { status: 500, statusText: 'Broken' });
  await vi.waitFor(() => expect(page.textContent).toContain('did not load'));
  expect(page.textContent).not.toMatch(/Nothing planned|Schedule/);
  page.querySelector<HTMLElement>('button')!.click();
  read('EN-1').flush({});
  await vi.waitFor(() => expect(page.textContent).toContain('Nothing planned'));
});

it('requires a day for a schedule', async () => {
  const { fixture, show, read } = planning();
  const page: HTMLElement = fixture.nativeElement;
  const press = (label: string) =>
    [...page.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === label)!.click();
  await show('EN-1');
  read('EN-1').flush({});
  await vi.waitFor(() => press('Schedule'));
  await vi.waitFor(() => press('Save schedule'));
  await vi.waitFor(() => expect(page.textContent).toContain('Choose a day.'));
});
