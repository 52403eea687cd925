/*
 * Checks for two lists that the text for an empty result gives way to a skeleton during a reload,
 * and comes back after the answer.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { KycStatsComponent } from '@app/admin/analytics/platform-stats/stats.cards';
import type { SelectedFigures } from '@app/core/lists/selected.figures';
import { RemindersComponent } from './reminders.component';

it.each([
  ['reminders', RemindersComponent, 'reminderFilter'],
  ['figures', KycStatsComponent, 'statsFilter'],
] as const)('does not say that there are no other %s while they load', async (_, component, name) => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const fixture = TestBed.createComponent<unknown>(component);
  const page: HTMLElement = fixture.nativeElement;
  const emptyText = () => page.querySelector('br-state')?.textContent;
  await fixture.whenStable();
  // Answers the requests open at this moment with an empty list, so it has to be called once per
  // load.
  const respond = () =>
    TestBed.inject(HttpTestingController)
      .match(() => true)
      .forEach((request) => request.flush({ items: [], metadata: { total: 0 } }));
  respond();
  await vi.waitFor(() => expect(emptyText()).toContain('Nothing'));
  // The cast reaches the filter field by its name. The load isn't awaited, as it can't finish
  // before respond() is called again.
  void (fixture.componentInstance as Record<typeof name, SelectedFigures<object, unknown>>)[name].load();
  await fixture.whenStable();
  // Undefined means that br-state is gone from the page, not that its text is empty.
  expect([emptyText(), !!page.querySelector('br-skeleton')]).toEqual([undefined, true]);
  respond();
  await vi.waitFor(() => expect(emptyText()).toBeTruthy());
});
