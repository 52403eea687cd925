/*
 * Checks which steps stepsOf opens for an 'existing-fx' order, depending on its status and a few
 * flags. The orders are partial objects cast to Order, so they hold just the fields set here.
 */
import type { Order } from '@app/domain/orders/order';
import { stepsOf } from './send.steps';

it('an abandoned order offers no payment', () => {
  expect(stepsOf('existing-fx', { status: 'order_placed', archive: true } as Order)).toBeUndefined();
});

// Each row holds the status, further order fields, the expected steps besides chooseAmount, and
// editable. For 'recipient_added' the last is undefined rather than false, as that layout leaves
// the property out.
it.each([
  ['order_placed', {}, { selectRecipient: 'active' }, true],
  ['recipient_added', {}, { selectRecipient: 'hidden', fundingSource: 'active' }, undefined],
  ['deposit_recorded', {}, { selectRecipient: 'hidden', fundingSource: 'completed', confirmation: 'active' }, false],
  [
    'deposit_recorded',
    { isInitiatedFromWallet: true },
    { selectRecipient: 'completed', fundingSource: 'hidden', confirmation: 'active' },
    false,
  ],
  [
    'deposit_recorded',
    { isInitiatedFromWallet: true, deliverToWallet: true },
    { selectRecipient: 'hidden', fundingSource: 'hidden', confirmation: 'active' },
    false,
  ],
  [
    'deposit_recorded',
    { transactionState: 'on_review' },
    { selectRecipient: 'hidden', fundingSource: 'completed', confirmation: 'active' },
    false,
  ],
])('an order that is "%s" %o opens the step it needs', (status, more, steps, editable) => {
  const layout = stepsOf('existing-fx', { id: 1, status, ...more } as Order)!;
  expect(layout.steps).toEqual({ chooseAmount: 'completed', ...steps });
  expect(layout.editable).toBe(editable);
});
