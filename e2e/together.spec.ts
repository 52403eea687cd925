import type { Browser, Page } from '@playwright/test';

import { openSession } from '../sandbox/routes/session';
import type { World } from '../sandbox/world';
import { CODE } from '../sandbox/world/people';
import { choosePurpose } from './faults/actions/steps';
import { expect, inDays, test } from './test';

const mara = 'mara@northgate.example';
const changed = /someone updated this/;

interface Place {
  browser: Browser;
  world: World;
  baseURL?: string;
}

/** A window of someone who has signed in already. */
async function windowOf({ browser, world, baseURL }: Place, email: string, isClassic = false): Promise<Page> {
  const context = await browser.newContext({ baseURL });
  const { token } = openSession(
    world,
    world.people.find(({ record }) => record.profile?.email === email)!,
  );
  await context.addInitScript(
    ([token, isNew]) => {
      sessionStorage.setItem('token', token);
      localStorage.setItem('showNewUI', isNew);
    },
    [token, `${!isClassic}`],
  );
  return context.newPage();
}

async function chooseRecipient(page: Page): Promise<void> {
  await page
    .getByRole('radio', { name: /Oakline/ })
    .first()
    .click();
  await choosePurpose(page, page);
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Continue without' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
}

test('an order that is open in two windows is paid once, and neither changed nor cancelled afterwards', async ({
  browser,
  world,
  baseURL,
}) => {
  const place = { browser, world, baseURL };
  const [one, other] = [await windowOf(place, mara, true), await windowOf(place, mara, true)];
  await one.goto('/platform/order');
  await one.getByLabel('You sell', { exact: true }).fill('1000');
  await one.getByRole('button', { name: 'Exchange now' }).click();
  await one.getByRole('button', { name: /^Exchange \d/ }).click();
  await expect(one).toHaveURL(/\/platform\/orders\/\d+$/);
  await other.goto(one.url());
  await expect(other.getByRole('button', { name: 'Cancel order' })).toBeVisible();
  const third = await windowOf(place, mara, true);
  await third.goto(one.url());
  await third.getByRole('button', { name: 'Cancel order' }).click();

  await chooseRecipient(one);
  await one.getByRole('radio', { name: 'From my Lumra balance' }).check();
  await one.getByRole('button', { name: 'Pay 1,000.00 GBP' }).click();
  await expect(one.getByText('Lumra is in the process of transferring funds')).toBeVisible();
  const paid = { ...world.money.orders[0] };

  await chooseRecipient(other);
  await expect(other.getByText(changed)).toBeVisible();
  await expect(other.getByText('Lumra is in the process of transferring funds')).toBeVisible();

  await third.getByRole('dialog').getByRole('textbox').fill('cancel this order');
  await third.getByRole('dialog').getByRole('button', { name: 'Cancel order' }).click();
  await expect(third.getByText(changed)).toBeVisible();
  expect(world.money.orders[0]).toEqual(paid);
});

test('an order that was paid meanwhile is not given up for another amount, nor priced anew', async ({
  browser,
  world,
  baseURL,
}) => {
  const order = world.money.orders.find(({ status }) => status === 'recipient_added')!;
  const paid = { status: 'deposit_recorded', transactionState: 'inward_remittance_pending' } as const;
  for (const [isClassic, button] of [
    [false, 'Edit amount'],
    [true, 'Use the new rate'],
  ] as const) {
    Object.assign(order, { status: 'order_placed', transactionState: 'order_placed', rate: 1.5 });
    const page = await windowOf({ browser, world, baseURL }, mara, isClassic);
    await page.goto(isClassic ? '/platform/transactions' : '/platform/history');
    await page.getByText(order.reference).click();
    await expect(page.getByRole('button', { name: button })).toBeVisible();
    Object.assign(order, paid);
    await page.getByRole('button', { name: button }).click();
    await expect(page.getByText(changed)).toBeVisible();
    expect(order).toMatchObject({ ...paid, rate: 1.5 });
    expect(order.archive).toBeFalsy();
  }
});

test('an order is edited over what a colleague has made of it, once both are on screen', async ({
  browser,
  world,
  baseURL,
}) => {
  const page = await windowOf({ browser, world, baseURL }, mara, true);
  await page.goto('/platform/order');
  await page.getByRole('switch', { name: 'Exchange later, at my own rate' }).check();
  await page.getByLabel('You sell', { exact: true }).fill('2000');
  await page.getByLabel('Your rate', { exact: true }).fill('1.25');
  await page.getByRole('textbox', { name: 'Last day of the order' }).fill(inDays(7));
  await page.getByRole('button', { name: 'Post order' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Post order' }).click();
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await expect(page.getByLabel('Your rate', { exact: true })).toHaveValue('1.25');
  const [order] = world.money.orders;
  Object.assign(order, { rate: 1.3 });

  await page.getByLabel('You sell', { exact: true }).fill('1500');
  const save = async () => {
    await page.getByRole('button', { name: 'Save order' }).click();
    await page.getByRole('dialog').getByRole('button', { name: 'Save order' }).click();
  };
  await save();
  await expect(page.getByText(changed)).toBeVisible();
  await expect(page.getByLabel('Your rate', { exact: true })).toHaveValue('1.3');
  await expect(page.getByLabel('You sell', { exact: true })).toHaveValue(/1,?500/);
  expect(Number(order.amountFrom)).toBe(2000);
  await save();
  await expect.poll(() => [Number(order.amountFrom), Number(order.rate)]).toEqual([1500, 1.3]);
});
