/*
 * Checks what `RequestActions.complete` accepts as proof that a payout has already been made. A
 * payout by queue is proved by its approval record, and one by hand by the state `completed`.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import type { FormSnapshot } from '@app/core/helpers/one.at.a.time';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { OnceOnly } from '@app/core/requests/once.only';
import { AdminService } from '@app/domain/people/admin.service';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { type Completion, RequestActions } from './request.actions';

// The last row is the telling one: a queue record exists, but the payout is by hand and still
// `requested`, so the record must not count.
it.each([
  ['bankingCircle', 'requested', true, true],
  ['bankingCircle', 'completed', false, false],
  ['manual', 'completed', false, true],
  ['manual', 'requested', true, false],
])('counts a payout by %s that is %s (queued: %s) as done: %s', async (paymentMode, state, queued, isOwn) => {
  const request = { id: 1, reference: 'TO-1', amount: 20, state } as TransferRequest;
  const admin = {
    getTransferRequests: () => of({ items: [request], metadata: { total: 1 } }),
    paymentApprovalStatus: () => of({ paymentApproval: queued ? { reference: 'TO-1' } : undefined }),
  };
  // Stands in for the real run: it sends nothing and only asks `resultIfDone`. The empty object
  // replaces `undefined` because `complete` destructures the result.
  const run = vi.fn(
    async ({ resultIfDone }: { resultIfDone: () => Promise<object | undefined> }) => (await resultIfDone()) ?? {},
  );
  TestBed.configureTestingModule({
    providers: [
      { provide: AdminService, useValue: admin },
      { provide: OnceOnly, useValue: { run } },
    ],
  });
  const context = { shown: vi.fn(), read: vi.fn(), reload: vi.fn() };
  const actions = TestBed.runInInjectionContext(() => new RequestActions(() => request, vi.fn(), context));
  const completion = { choice: { paymentMode }, transactionID: '' } as FormSnapshot<Completion>;
  await actions.complete(completion, async () => null, '' as ConfirmationCode);
  const result = await run.mock.results[0].value;
  expect(Object.values(result).some(Boolean)).toBe(isOwn);
});
