/*
 * Checks the rules of payment links without rendering a component: what the form sends for a new,
 * copied or changed link, which wallets and reminders are offered, which amounts are within the
 * limits, and which stages a link's history has. The tests of the form fill or set a real
 * `LinkForm` and then look at its validity, its earliest dates or the result of `request`. The
 * other rules are called directly with small records. Dates are counted from today, so the
 * expectations hold on whatever day the tests run.
 */
import { addDays, formatISO, startOfDay } from 'date-fns';

import { PaymentFrequencies, type PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { eWalletFeature } from '@app/domain/wallets/e-wallet.feature';
import { type WalletQuery, initialEwalletState } from '@app/domain/wallets/e-wallet.state';
import type { Wallet } from '@app/domain/wallets/wallet';
import { getLinkWallets } from './link.choices';
import { LinkForm, remindersFor, shortKey } from './link.form';
import { stagesOf } from './link.timeline';
import { isOutside, limitsAt, limitsHint } from './v4/link.limits';

/**
 * Gives a date without a time, the shape in which the link below holds its due and expiry dates.
 */
const dayIn = (days: number) => formatISO(addDays(new Date(), days), { representation: 'date' });
/**
 * Some values are awkward on purpose: the purpose id 22 differs from its document type 21, the
 * reminder has an empty part, and the amount is text. The cast allows a record with just the
 * fields that these tests read.
 */
const link = {
  id: 'a1',
  customerName: 'Iris Calder',
  customerEmail: 'Iris@Brightwater.example',
  customerPhone: '+44 7700 900318',
  comments: 'Pays late',
  amount: '1250.50',
  walletId: 701,
  paymentPurposeId: 22,
  paymentPurpose: { documentType: { id: 21 } },
  paymentReminder: '1,,3',
  dueDate: dayIn(20),
  expiryDate: dayIn(27),
  status: 'active',
  createdAt: '2026-12-01T10:00:00Z',
  updatedAt: '2026-12-09T10:00:00Z',
} as PaymentLinkDetails;

describe('the payment link form', () => {
  it('gives a copied link new dates and no hidden details, and keeps those of a changed one', () => {
    const form = new LinkForm();
    form.fill(link, true);
    // The copy is due tomorrow and expires the day after, whatever the dates of the source.
    // Purpose 21 comes from the document type, and '1,,3' is sent as '1,3'. `toEqual` ignores keys
    // that are undefined, so the phone number and comments may be present without a value.
    expect(form.request({ walletId: 701 })).toEqual({
      customerName: 'Iris Calder',
      customerEmail: 'Iris@Brightwater.example',
      walletId: 701,
      amount: 1250.5,
      paymentPurposeId: 21,
      paymentFrequency: PaymentFrequencies.ONE_TIME,
      isRecurring: false,
      dueDate: dayIn(1),
      expiryDate: dayIn(2),
      paymentReminder: '1,3',
      notifyViaEmailUponGeneration: true,
      notifyViaSmsUponGeneration: false,
    });
    // Filling the same form again, now as a change, has to bring back what the copy left out.
    form.fill(link);
    const { dueDate, expiryDate, customerPhone, comments } = link;
    expect(form.request({ walletId: 701 })).toMatchObject({ dueDate, expiryDate, customerPhone, comments });
  });

  it('keeps a due date that has passed, but allows no other date before tomorrow', () => {
    const form = new LinkForm();
    const [yesterday, today, tomorrow] = [-1, 0, 1].map((days) => addDays(startOfDay(new Date()), days));
    form.fill({ ...link, dueDate: dayIn(-1) });
    // Yesterday is accepted because it is the link's own due date. Today isn't, so the earliest
    // date is tomorrow, as it is for an empty field.
    expect([yesterday, today, null].map((day) => form.minDueDate(day))).toEqual([yesterday, tomorrow, tomorrow]);
    // For a due date two days ago, the earliest expiry date is today and not a day in the past.
    expect(form.minExpiryDate(addDays(yesterday, -1))).toEqual(today);
    form.fill({ ...link, dueDate: dayIn(-1) }, true);
    // A copy has no earlier due date to keep, so the exception for yesterday is gone.
    expect(form.minDueDate(yesterday)).toEqual(tomorrow);
  });

  it('sends the duration that was selected before "One Time"', () => {
    const form = new LinkForm();
    form.fill({ ...link, paymentFrequency: PaymentFrequencies.MONTHLY, occurrence: 2, duration: 6 });
    form.group.controls.paymentFrequency.setValue(PaymentFrequencies.ONE_TIME);
    // The link counts as one-time, yet the duration of 6 and the occurrence of 2 from the monthly
    // setting are still sent.
    expect(form.request({ walletId: 701 })).toMatchObject({ isRecurring: false, duration: 6, occurrence: 2 });
  });

  it.each([
    ['1,250.50', true, 1250.5],
    ['0', false, undefined],
    ['none', false, undefined],
  ])('accepts the amount %s: %s', (amount, isValid, sent) => {
    const form = new LinkForm();
    form.group.controls.amount.setValue(amount);
    expect(form.group.controls.amount.valid).toBe(isValid);
    // An invalid amount is never sent, so the third column matters only for valid rows.
    if (isValid) expect(form.request({ walletId: 1 }).amount).toBe(sent);
  });

  it('offers the reminders that can still be sent', () => {
    // A link due tomorrow leaves one reminder, one due in two days leaves two, and from three days
    // on there are three. Without a due date only one is offered.
    const counts = [1, 2, 3, 9].map((days) => remindersFor(addDays(startOfDay(new Date()), days)).length);
    expect([...counts, remindersFor(null).length]).toEqual([1, 2, 3, 3, 1]);
    // A reminder that is already selected stays in the list, even where the date alone wouldn't
    // offer it.
    expect(remindersFor(null, [3]).map(({ value }) => value)).toEqual([1, 3]);
  });

  it('shortens the key of an invoice', () => {
    // A key of 14 characters stays whole. The longer one loses its query and then keeps its last
    // 14 characters behind the dots.
    expect([shortKey('12345678901234'), shortKey('123456789012345?signed')]).toEqual([
      '12345678901234',
      '...23456789012345',
    ]);
  });
});

it('offers the default wallet of each currency that takes cards, once all wallets are loaded', () => {
  const wallet = (id: number, currencyName: string, isDefault: boolean) =>
    ({ id, isDefault, currency: { currencyName } }) as Wallet;
  const items = [wallet(1, 'GBP', true), wallet(2, 'GBP', false), wallet(3, 'PLN', true)];
  const offeredIds = (loadedQuery: WalletQuery) =>
    getLinkWallets({ [eWalletFeature.name]: { ...initialEwalletState, items, loadedQuery } }).map(({ id }) => id);
  // Wallet 2 drops out because it isn't the default, and wallet 3 because of its currency.
  expect(offeredIds({ listAll: true })).toEqual([1]);
  // The items are the same, but a search may have loaded just some of the wallets, so nothing is
  // offered.
  expect(offeredIds({ listAll: false, searchQuery: 'pound' })).toEqual([]);
});

it('keeps amounts within limits that are set in dollars', () => {
  const limits = limitsAt(0.5);
  // At half a dollar per unit, $50 becomes 100 and $15,000 becomes 30,000.
  expect(limits).toEqual({ min: 100, max: 30_000 });
  // Both limits are themselves allowed, and a missing amount isn't outside.
  expect([99.99, 100, 30_000, 30_000.01, undefined].map((amount) => isOutside(amount, limits))).toEqual([
    true,
    false,
    false,
    true,
    false,
  ]);
  expect(isOutside(1, undefined)).toBe(false);
  // A currency without decimals gets whole limits: 50 / 0.0067 is about 7462.7, which becomes
  // 7463.
  expect(limitsAt(0.0067, { isDecimal: false })).toEqual({ min: 7463, max: 2_238_806 });
  expect(limitsHint(limitsAt(1), '$', 'USD')).toBe('Minimum limit is $50 & Maximum limit is $15000');
  expect(limitsHint(limits, '£', 'GBP')).toContain('£100 ($50 equivalent)');
});

describe('the history of a payment link', () => {
  const paid = { transactionId: 5, transaction: { updatedAt: '2026-12-08T10:00:00Z' } };
  // The columns are the status, extra fields, the states in the current interface and the number
  // of stages in the classic one. A paid link without a transaction id was marked as paid by hand;
  // one with an id but no transaction date is still incomplete.
  it.each([
    ['active', {}, 'complete pending pending pending', 5],
    ['paid', paid, 'complete complete complete complete', 5],
    ['paid', {}, 'complete complete complete', 3],
    ['paid', { transactionId: 5 }, 'complete pending', 5],
    ['cancelled', {}, 'complete complete cancelled', 3],
    ['expired', {}, 'complete complete cancelled', 3],
  ])('for status %s with %o is: %s', (status, fields, states, classicCount) => {
    // The status comes last so that it replaces the 'active' of the shared link.
    const record = { ...link, ...fields, status } as PaymentLinkDetails;
    expect(
      stagesOf(record)
        .map(({ state }) => state)
        .join(' '),
    ).toBe(states);
    expect(stagesOf(record, true)).toHaveLength(classicCount);
  });
});
