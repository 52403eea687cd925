/*
 * Checks what becomes of a money movement whose answer is lost, and of one that is refused. The
 * stubs for sending and for reading back give their answers in a fixed order, which mirrors the
 * order of calls in a run: read the earlier movements, send, then read again if the answer was
 * lost.
 */
import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';

import { moneyActions } from './money.action';

/**
 * Status 0 is among those after which the movement may still have been done.
 */
const lost = { status: 0 };

describe('actions that move money', () => {
  const start = () => TestBed.runInInjectionContext(() => moneyActions<{ reference?: string }>());

  beforeEach(() => TestBed.configureTestingModule({ providers: [provideStore()] }));

  it.each([
    ['find what was done when the answer is lost', [[], [{ reference: 'WP-2' }]], { reference: 'WP-2' }],
    ['do not take an earlier payment for this one', [[{ reference: 'WP-1' }], [{ reference: 'WP-1' }]], undefined],
  ])('%s', async (_, answers, expected) => {
    // The first list is read before sending, the second after the loss. WP-2 is missing from the
    // first, so it must be this payment. WP-1 is in both, so it's an earlier one.
    const made = vi.fn().mockResolvedValueOnce(answers[0]).mockResolvedValueOnce(answers[1]);
    const outcome = start().run({ send: () => Promise.reject(lost), made });
    if (expected) expect(await outcome).toEqual(expected);
    else await expect(outcome).rejects.toThrow('nothing was sent');
  });

  it('send nothing again before the end of the last one is known', async () => {
    const actions = start();
    const send = vi.fn().mockRejectedValueOnce(lost).mockResolvedValue({ reference: 'WP-3' });
    // The second reading fails, so the outcome stays open. The next run starts with the third
    // reading and finds WP-2. Had it sent again, the result would be WP-3.
    const made = vi
      .fn()
      .mockResolvedValueOnce([])
      .mockRejectedValueOnce(lost)
      .mockResolvedValue([{ reference: 'WP-2' }]);
    await expect(actions.run({ send, made })).rejects.toThrow('we do not know yet');
    expect(actions.unsettled()).toBe(true);
    expect(await actions.run({ send, made })).toEqual({ reference: 'WP-2' });
    expect(send).toHaveBeenCalledOnce();
    expect(actions.unsettled()).toBe(false);
  });

  // A 400 is a definite answer, so nothing is read back and the caller gets the very same object.
  it('hand on a refusal as it is', async () => {
    const refusal = { status: 400, error: { message: 'Too much.' } };
    await expect(start().run({ send: () => Promise.reject(refusal), made: async () => [] })).rejects.toBe(refusal);
  });
});
