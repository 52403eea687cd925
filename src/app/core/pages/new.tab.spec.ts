/*
 * Checks both outcomes of `NewTab.open` with `window.open` stubbed: a returned tab loses its
 * `opener` without a notice, and `null` leads to exactly one notice.
 */
import { TestBed } from '@angular/core/testing';
import { vi } from 'vitest';

import { NoticesService } from '@brio/notices.service';
import { NewTab } from './new.tab';

it.each([
  { outcome: 'a tab that cannot reach this page', tab: { opener: window }, notices: 0 },
  { outcome: 'a notice with its link if no tab opens', tab: null, notices: 1 },
])('opens a file in $outcome', ({ tab, notices }) => {
  vi.spyOn(window, 'open').mockReturnValue(tab as never);
  const show = vi.spyOn(TestBed.inject(NoticesService), 'show');
  TestBed.inject(NewTab).open('/files/receipt.pdf');
  // Without a tab, the second value is null anyway, so it only proves something in the first row.
  expect([show.mock.calls.length, tab?.opener ?? null]).toEqual([notices, null]);
});
