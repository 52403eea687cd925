/*
 * Pins down how the stage functions count completed stages and turn them into steps, and where the
 * limits for a moved rate and a payment reference lie. The functions get all they need as
 * arguments, so no test needs any setup.
 */
import { internalOrderStage, orderStage, orderSteps, stepsOf } from './order.stages';
import { hasRateMoved, referenceProblem } from './recipient.rules';

// A finished payout outranks the status, except that an empty status means there's no order: with
// the same state, '' gives 0 and `undefined` gives 4. A status outside the list, such as
// `cancelled`, has index -1 and so gives 0.
it.each([
  ['', 'outward_remittance_complete', 0],
  [undefined, 'outward_remittance_complete', 4],
  ['order_placed', undefined, 1],
  ['recipient_added', undefined, 2],
  ['deposit_recorded', 'inward_remittance_pending', 3],
  ['deposit_recorded', 'outward_remittance_complete', 4],
  ['cancelled', 'cancelled', 0],
])('an order with status "%s" and transaction state "%s" has completed %s stages', (status, transactionState, stage) =>
  expect(orderStage({ status, transactionState } as any)).toBe(stage),
);

// Adding the recipient isn't a stage here, so `deposit_recorded` gives 2 and not 3.
it.each([
  ['order_placed', undefined, 0],
  ['recipient_added', undefined, 1],
  ['deposit_recorded', undefined, 2],
  ['recipient_added', 'outward_remittance_complete', 3],
])(
  'one side of a trade with status "%s" and transaction state "%s" has completed %s stages',
  (status, transactionState, stage) => expect(internalOrderStage({ status, transactionState } as any)).toBe(stage),
);

it('makes the step after the last completed stage active', () => {
  expect(stepsOf(['Exchange', 'Recipient', 'Payment'], 1).map((step) => [step.completed, step.active])).toEqual([
    [true, false],
    [false, true],
    [false, false],
  ]);
});

it('has no open step once an order is refunded', () => {
  const steps = orderSteps({ status: 'deposit_recorded', transactionState: 'refunded' });
  expect([steps.at(-1)!.title, steps.every(({ completed }) => completed)]).toEqual(['Refunded', true]);
});

// Measured against the live rate, 1.205 is about 0.415 % away, 1.204 about 0.332 % and the last
// pair exactly 0.35 %, which doesn't count as moved yet.
it.each([
  [1.2, 1.205, true],
  [1.2, 1.204, false],
  [0.9965, 1, false],
])('detects whether the rate has moved from %s to %s: %s', (booked, live, moved) =>
  expect(hasRateMoved(booked, live)).toBe(moved),
);

// 35 characters pass and 36 don't. The third reference has 40 characters and hyphens, so it also
// shows that the characters are checked before the length.
it.each([
  ['', ''],
  ['Invoice 2041'.padEnd(35, 'x'), ''],
  ['INV-2041'.repeat(5), 'Use letters, digits and spaces only.'],
  ['a'.repeat(36), 'Use 35 characters at most.'],
])('checks the reference "%s": %s', (reference, problem) => expect(referenceProblem(reference)).toBe(problem));
