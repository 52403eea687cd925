/*
 * Runs whole admin tasks through the pages, and follows several of them into the audit log. Where
 * a change should affect somebody else, that person signs in within a second browser context, so
 * both sessions stay open side by side. Some tests change the sandbox's world object directly, to
 * set up data or make a request fail. Locators such as panel are looked up anew on each use, so
 * one name serves for whichever dialog is open at that moment.
 */
import { CODE } from '../sandbox/world/people';
import { enterCode, expect, expectAccessible, signIn, test } from './test';

const idris = 'idris@lumra.example';

test('a role is created, assigned, used and restricted', async ({ page, browser, baseURL }) => {
  await signIn(page, idris);
  await page.goto('/admin/manage/configuration');
  await page.getByText('Roles', { exact: true }).click();
  await page.getByRole('button', { name: 'Add role' }).click();
  const panel = page.getByRole('dialog');
  await panel.getByLabel('Name').fill('Rates desk');
  await panel.getByRole('button', { name: 'Add role' }).click();
  const row = page.getByRole('row', { name: /Rates desk/i });
  await row.click();
  await panel.getByRole('checkbox', { name: 'See Treasury' }).click();
  await panel.getByRole('checkbox', { name: 'Change Spread Rates' }).click();
  await expectAccessible(page);
  // With unsaved ticks, Escape asks first. After "Keep editing" both ticks must still be there, as
  // Tomas needs these permissions further down.
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await expect(page.getByText('Leave without finishing?')).toHaveCount(0);
  await panel.getByRole('button', { name: 'Save permissions' }).click();
  await expect(panel).toHaveCount(0);
  await expect(row).toContainText('See');

  await page.getByText('Admin Users', { exact: true }).click();
  await page.getByRole('button', { name: 'Actions for Tomas Berg' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await panel.getByRole('combobox', { name: 'Role' }).click();
  await panel.getByRole('combobox', { name: 'Role' }).fill('Rates');
  await page.getByRole('option', { name: /Rates desk/i }).click();
  await panel.getByRole('button', { name: /Update|Save/ }).click();
  await expect(page.getByRole('row', { name: /Tomas Berg/ })).toContainText('Rates desk');

  // A context has its own cookies, so Tomas and Idris are signed in at the same time.
  const tomas = await (await browser.newContext({ baseURL })).newPage();
  await signIn(tomas, 'tomas@lumra.example');
  await tomas.goto('/admin/treasury/spread-rates');
  await tomas.getByRole('row', { name: /EUR/ }).click();
  const pair = tomas.getByRole('dialog');
  // Works on the pair that is already open, so it can be called again without going back to the
  // table.
  const setSpread = async (percent: string) => {
    await pair.getByRole('button', { name: 'Edit Spread' }).click();
    await pair.getByLabel('Spread Rate (%)').fill(percent);
    await pair.getByRole('button', { name: 'Save' }).click();
  };
  await setSpread('3');
  await expect(tomas.getByText('Currency updated')).toBeVisible();

  await page.getByText('Roles', { exact: true }).click();
  await row.click();
  await panel.getByRole('checkbox', { name: 'Change Spread Rates' }).click();
  await panel.getByRole('button', { name: 'Save permissions' }).click();
  await expect(panel).toHaveCount(0);
  // Tomas's page wasn't reloaded and still offers Edit and Save, so the refusal comes when the new
  // value is saved.
  await setSpread('4');
  await expect(tomas.getByText('Your role does not let you do this.')).toBeVisible();

  // Blocking an operator signs them out at once.
  await page.getByText('Admin Users', { exact: true }).click();
  await page.getByRole('switch', { name: 'Tomas Berg can sign in' }).click();
  // Waits for the switch to change, as a reload sent too early could find Tomas still allowed in.
  await expect(page.getByRole('switch', { name: 'Tomas Berg can sign in' })).not.toBeChecked();
  // The signed-in operator can't block their own account.
  await expect(page.getByRole('switch', { name: 'Idris Vance can sign in' })).toBeDisabled();
  await tomas.reload();
  await expect(tomas).toHaveURL(/auth\/login/);

  await page.goto('/admin/manage/audit-log');
  const entry = (what: string) => page.getByRole('listitem').filter({ hasText: what });
  // The check needs a single match, so the refused change to 4 % must have left no second entry.
  await expect(entry('Spread Changed')).toContainText('by Tomas Berg');
  await expect(entry('Role Added')).toContainText('role Rates desk by Idris Vance');
  // One for each save: the two permissions ticked together, then one taken away.
  await expect(entry('Role Permissions Changed')).toHaveCount(2);
});

test('if two businesses have the same name, the reference shows whose invoice is refunded', async ({ page, world }) => {
  // Changes the world before anybody signs in, so that the pages load both businesses under one
  // name. From then on the reference tells them apart: C-48231 is the one to refund.
  const otherCompany = world.people.find(({ record }) => record.companyId === 611)!.record.company!;
  otherCompany.companyName = 'Northgate Trading';
  await signIn(page, idris);
  await page.goto('/admin/manage/invoices');
  await page.getByRole('combobox', { name: 'Company' }).pressSequentially('Northgate');
  await expect(page.getByRole('option', { name: otherCompany.reference })).toBeVisible();
  await page.getByRole('option', { name: 'C-48231' }).click();
  await expect(page.getByRole('combobox', { name: 'Company' })).toHaveAccessibleDescription(/C-48231/);
  await page.getByRole('button', { name: 'Refund' }).first().click();
  await expect(page.getByRole('dialog')).toContainText('Northgate Trading (C-48231) gets back');
});

test('a plan is created for one client, who chooses it, and the audit log records this', async ({
  page,
  browser,
  baseURL,
}) => {
  await signIn(page, idris);
  await page.goto('/admin/manage/pricing');
  await page.getByRole('button', { name: 'Add plan' }).click();
  const panel = page.getByRole('dialog');
  await panel.getByLabel('Name').fill('Northgate Payroll');
  await panel.getByRole('combobox', { name: 'Only for' }).click();
  await panel.getByLabel('Only for').fill('Northgate');
  await page.getByRole('option', { name: 'Northgate Trading' }).click();
  // The labels below are matched exactly because "Spread" is also the start of "Spread, exotic
  // currencies", and a loose match would find both fields.
  for (const [label, text] of [
    ['Price per month', '89'],
    ['Discount on our margin', '10'],
    ['Local transfers per month', '200'],
    ['International transfers per month', '40'],
    ['Each extra local transfer', '0'],
    ['Each extra international transfer', '2.5'],
    ['Spread', '0.4'],
    ['Spread, exotic currencies', '1.2'],
    ['Marketplace seller fee', '0'],
    ['Rate limit', '0'],
  ])
    await panel.getByLabel(label, { exact: true }).fill(text);
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Add plan' }).click();
  await expect(page.getByText('Pricing plan was created successfully')).toBeVisible();
  await expect(page.getByRole('row', { name: /Northgate Payroll/ })).toContainText('One company');

  const client = await (await browser.newContext({ baseURL })).newPage();
  await signIn(client, 'mara@northgate.example');
  await client.getByRole('link', { name: 'Subscriptions' }).click();
  const offeredPlan = client.getByRole('listitem').filter({ hasText: 'Northgate Payroll' });
  await offeredPlan.getByRole('button', { name: 'Upgrade' }).click();
  await client.getByRole('dialog').getByRole('button', { name: 'Change to Northgate Payroll' }).click();
  await expect(client.getByText('You have successfully switched to the Northgate Payroll plan')).toBeVisible();

  await page.getByRole('row', { name: /Start/ }).click();
  await panel.getByLabel('Description').fill('For a first transfer.');
  await panel.getByRole('button', { name: 'Save plan' }).click();
  await expect(page.getByText('Pricing plan was updated successfully')).toBeVisible();
  await page.getByRole('row', { name: /Scale/ }).click();
  await panel.getByRole('button', { name: 'Make default' }).click();
  await expect(page.getByText('Scale plan is now the Default Plan')).toBeVisible();
  // Making a plan the default leaves the panel open, and so does switching a plan off further
  // down; both times it is closed before the table is used again.
  await panel.getByRole('button', { name: 'Close panel' }).click();
  // Needs a single match: two rows marked as default would fail here, so no other plan may keep
  // the mark.
  await expect(page.getByRole('row', { name: /Default/ })).toHaveText(/Scale/);
  await page.getByRole('row', { name: /Grow/ }).click();
  await panel.getByRole('switch', { name: 'Active' }).click();
  await expect(page.getByText('Pricing plan is now Inactive')).toBeVisible();
  await panel.getByRole('button', { name: 'Close panel' }).click();
  // A plan that isn't active disappears from the table.
  await expect(page.getByRole('row', { name: /Grow/ })).toHaveCount(0);

  await page.goto('/admin/manage/audit-log');
  const entry = page.getByRole('listitem').filter({ hasText: 'Plan Added' });
  await expect(entry).toContainText('plan Northgate Payroll by Idris Vance');
  // The price was typed as 89; the log shows it with decimals and a currency.
  await expect(entry).toContainText('89.00 USD');
  await expectAccessible(page);
});

test('a question stays open if its code is no longer accepted, and the same click works with a new one', async ({
  page,
  world,
}) => {
  // Put straight into the sandbox, so the test can begin with deleting the role instead of first
  // adding it through the pages.
  world.roles.push({ id: 90, name: 'Night shift', permissions: [] });
  await signIn(page, idris);
  await page.goto('/admin/manage/configuration');
  await page.getByText('Roles', { exact: true }).click();
  await page.getByRole('button', { name: 'Actions for Night Shift' }).click();
  await page.getByRole('menuitem', { name: 'Delete role' }).click();
  const question = page.getByRole('dialog', { name: /^Delete/ });
  await enterCode(question);
  await question.getByRole('textbox', { name: /to confirm/ }).fill('delete Night shift role');
  // Answers just one matching DELETE with 403, as if the code were no longer accepted, and lets
  // the next through. It is added after the first code was entered, so that the click on the
  // delete button is what runs into it.
  world.faults.push({ method: 'DELETE', path: /admin\/roles\/90/, status: 403, times: 1 });
  await question.getByRole('button', { name: 'Delete Night shift role' }).click();
  // The question is still open behind this dialog, so the button inside tells the two apart.
  const codeDialog = page.getByRole('dialog').filter({ has: page.getByRole('button', { name: 'Verify code' }) });
  await codeDialog.getByLabel('Digit 1').pressSequentially(CODE);
  await codeDialog.getByRole('button', { name: 'Verify code' }).click();
  await codeDialog.getByRole('button', { name: 'Close' }).click();
  // The phrase isn't typed again: the question has to have kept it.
  await question.getByRole('button', { name: 'Delete Night shift role' }).click();
  await expect(question).toHaveCount(0);
  // Looks at the sandbox's own data, because a closed dialog alone wouldn't prove that the role is
  // gone.
  expect(world.roles.some(({ id }) => id === 90)).toBe(false);
});
