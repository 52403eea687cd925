/*
 * Follows a notification template from the operator's form to the inboxes of two clients and into
 * the audit log. One client is made to fit the rule in `world`, the sandbox's data, before the
 * template exists. The other client is the counter-check. Each inbox is opened in a browser
 * context of its own, so the operator stays signed in.
 */
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

test('a rule decides which clients get a notification, and the audit log records it', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  // This is the fact that the rule asks about. It is set for one company, whose client should get
  // the message.
  world.onboarding.get(611)!.company!.isDemoConducted = true;
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/manage/templates');
  await page.getByRole('button', { name: 'Add template' }).click();
  const panel = page.getByRole('dialog', { name: 'Add template' });
  await panel.getByLabel('Title').fill('How was the demo?');
  await panel.getByRole('radio', { name: /^Rule Based/ }).click();
  // Sent without a condition on purpose: the form must refuse and stay open, with the title kept
  // for the second attempt.
  await panel.getByRole('button', { name: 'Add template' }).click();
  await expect(panel.getByText('Please specify at least one rule')).toBeVisible();

  await panel.getByRole('button', { name: 'Add condition' }).click();
  await panel.getByRole('combobox', { name: 'What to check' }).click();
  await page.getByRole('option', { name: 'Demo Given' }).click();
  // Once a condition is chosen, the field for its value carries the name of that condition.
  await panel.getByRole('combobox', { name: 'Demo Given' }).click();
  await page.getByRole('option', { name: 'Yes' }).click();
  await panel.getByRole('checkbox', { name: 'Show to users' }).click();
  // The placeholder is filled in for the reader: in the inbox of Iris, the sentence ends with
  // "Iris."
  await panel.getByLabel('Message for users').fill('Tell us what was missing, {{ firstName }}.');
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Add template' }).click();
  await expect(panel).toHaveCount(0);
  await expect(page.getByRole('row', { name: /How was the demo/ })).toContainText('if Demo Given is Yes');

  const inboxOf = async (email: string, firstMessage: string) => {
    const client = await (await browser.newContext({ baseURL })).newPage();
    await signIn(client, email);
    await useNewInterface(client);
    await client.goto('/profile/inbox');
    // Waiting for a known message shows that the inbox has loaded. Without it, the check that a
    // message is absent could pass on an empty page.
    await expect(client.getByText(firstMessage).first()).toBeVisible();
    return client;
  };
  const iris = await inboxOf('iris@brightwater.example', 'How was the demo?');
  await iris.getByText('How was the demo?').click();
  await expect(iris.getByText('Tell us what was missing, Iris.').last()).toBeVisible();
  const mara = await inboxOf('mara@northgate.example', 'New device');
  await expect(mara.getByText('How was the demo?')).toHaveCount(0);

  await page.goto('/admin/manage/audit-log');
  await expect(page.getByRole('button', { name: 'Template Added' })).toBeVisible();
  await expect(page.getByRole('listitem').filter({ hasText: /Chaser Sent.*How was the demo/ })).toBeVisible();
});
