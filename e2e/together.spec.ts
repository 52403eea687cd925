import type { Browser, Page } from '@playwright/test';

import { openSession } from '../sandbox/routes/session';
import type { World } from '../sandbox/world';
import { CODE } from '../sandbox/world/people';
import { choosePurpose } from './faults/actions/steps';
import { expect, test } from './test';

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
