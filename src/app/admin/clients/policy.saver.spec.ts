/*
 * Checks that a save whose response was lost doesn't hold up the next one for the same client.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';

import { environment } from '@env';
import { AdminService } from '@app/domain/people/admin.service';
import { policySaver } from './policy.saver';

const longestRequest = environment.LONGEST_REQUEST;
afterEach(() => {
  vi.useRealTimers();
  environment.LONGEST_REQUEST = longestRequest;
});

it('saves a policy although the result of the previous one is still being searched for', async () => {
  vi.useFakeTimers();
  // Far longer than the 12 seconds advanced below, so the second save can't simply have waited for
  // this time to pass.
  environment.LONGEST_REQUEST = 60_000;
  const createPolicies = vi.fn(() => of({})).mockReturnValueOnce(throwError(() => ({ status: 0 })));
  // The empty policy never confirms `forcedPobo`, so the first save can't be settled by finding it
  // stored.
  const admin = { createPolicies, getPolicies: () => of({ policy: {} }) };
  TestBed.configureTestingModule({ providers: [{ provide: AdminService, useValue: admin }] });
  const save = TestBed.runInInjectionContext(policySaver);
  const saved = vi.fn();
  save(7, { forcedPobo: true }).catch(() => undefined);
  void save(7, { blockB2BTransfer: true }).then(saved);
  await vi.advanceTimersByTimeAsync(12_000);
  expect(saved).toHaveBeenCalledOnce();
  expect(createPolicies).toHaveBeenLastCalledWith({ id: 7, blockB2BTransfer: true });
});
