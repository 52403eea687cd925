/*
 * Follows support cases between clients and operators, mostly from the operators' inbox. The first
 * test keeps three people signed in at once and passes one case between them; the others use one
 * operator and play the colleague by editing `world` directly. They check who can see what, that
 * drafts and half-finished actions stay with the case they belong to, and that refused requests
 * lose nothing. New cases go to the front of `world.cases`, which is why several tests read its
 * first entry.
 */
import type { Browser, Page } from '@playwright/test';

import { expect, expectAccessible, inDays, signIn, test } from './test';

/**
 * A context of its own gives each person separate cookies, so several can be signed in at the same
 * time. `baseURL` lets the page open relative paths such as `/platform/tickets`.
 */
async function startSession(browser: Browser, baseURL: string, email: string): Promise<Page> {
  const page = await (await browser.newContext({ baseURL })).newPage();
  await signIn(page, email);
  return page;
}

test('a case goes from a client to an operator and on to a colleague, is closed, and is reopened', async ({
  browser,
  baseURL,
  world,
}) => {
  // The result keeps the order of the addresses, whichever sign-in finishes first, so the names on
  // the left match.
  const [mara, rana, ines] = await Promise.all(
    ['mara@northgate.example', 'rana@lumra.example', 'ines@lumra.example'].map((email) =>
      startSession(browser, baseURL!, email),
    ),
  );
  await mara.goto('/platform/tickets');
  await mara.getByRole('button', { name: 'Raise a case' }).click();
  await mara.getByRole('combobox', { name: 'What is it about?' }).click();
  await mara.getByRole('option', { name: 'A payment has not arrived' }).click();
  await mara.getByRole('dialog').getByLabel('Your message').fill('Whitfield waits for 5,400.00 GBP.');
  await mara.getByRole('button', { name: 'Raise case' }).click();
  await expect(mara.getByRole('log')).toContainText('Whitfield waits');

  await rana.goto('/admin/cases/inbox');
  await rana.getByRole('button', { name: /A payment has not arrived/ }).click();
  const thread = rana.getByRole('log');
  await expect(thread).toContainText('Mara Okafor');
  // The operator starts out writing a private note and has to choose "Reply" to reach the client.
  // The hint beside the editor says who will read the text.
  await expect(rana.getByText('Only colleagues will see this')).toBeVisible();
  await rana.getByRole('textbox', { name: 'Note for colleagues' }).click();
  // Types into whatever has the focus, so the click before it is needed.
  await rana.keyboard.type('The bank holds it.');
  await rana.getByRole('button', { name: 'Add note' }).click();
  await expect(thread).toContainText('The bank holds it.');
  await rana.getByText('Reply', { exact: true }).click();
  await expect(rana.getByText('Mara Okafor will see this')).toBeVisible();
  await rana.getByRole('textbox', { name: 'Reply to Mara Okafor' }).click();
  await rana.keyboard.type('It arrives today.');
  await rana.getByRole('button', { name: 'Send reply' }).click();
  await expect(thread).toContainText('It arrives today.');
  await expectAccessible(rana);

  await expect(rana.getByText('Mara Okafor sees what you add here')).toBeVisible();
  await rana.getByRole('button', { name: 'Settings' }).click();
  // The description belongs to the case and not to the private notes, so the operator is warned
  // that the client can read it.
  await expect(rana.getByLabel('Description')).toHaveAccessibleDescription('The client can see this too.');
  await rana.getByRole('tab', { name: 'Assignees' }).click();
  await rana.getByRole('combobox', { name: 'Add an operator' }).pressSequentially('ines');
  await rana.getByRole('option', { name: /Ines Duarte/ }).click();
  await rana.getByRole('button', { name: 'Add', exact: true }).click();
  // The operator hands the case over: the colleague is added first, then the operator is taken
  // off, and one save stores both.
  await rana.getByRole('button', { name: 'Remove Rana Khoury' }).click();
  await rana.getByRole('button', { name: 'Save changes' }).click();
  await rana.getByRole('button', { name: 'Close panel' }).click();
  await expect(rana.getByLabel('About this case')).toContainText('Ines Duarte');
  // The operator has just given up the assignment but can still close the case from the page that
  // is open.
  await rana.getByRole('button', { name: 'Status: Open' }).click();
  await rana.getByRole('menuitem', { name: 'Closed' }).click();
  await expect(rana.getByRole('button', { name: 'Status: Closed' })).toBeVisible();

  // The client's page was loaded before the answer and the closing, so it's reloaded. The case is
  // now listed under "Closed".
  await mara.reload();
  await mara.getByText('Closed', { exact: true }).click();
  await mara.getByRole('button', { name: /A payment has not arrived/ }).click();
  await expect(mara.getByRole('log')).toContainText('It arrives today.');
  // The reply above shows that the conversation has loaded, so the absence of the private note
  // means it was withheld.
  await expect(mara.getByRole('log')).not.toContainText('The bank holds it.');
  await mara.getByRole('button', { name: 'Rate 2 out of 5' }).click();
  await mara.getByLabel('Anything we can improve?').fill('It is not there.');
  await mara.getByRole('button', { name: 'Send feedback' }).click();
  await mara.getByRole('button', { name: /Reopen issue/ }).click();
  await mara.getByText('Issue has not been resolved').click();
  await mara.getByRole('button', { name: 'Reopen my Issue' }).click();
  await expect(mara.getByText('Your case is reopened and is now pending')).toBeVisible();

  await ines.goto('/admin/cases/inbox');
  await ines.getByRole('button', { name: /A payment has not arrived/ }).click();
  await expect(ines.getByRole('button', { name: 'Status: Pending' })).toBeVisible();
  await expect(ines.getByRole('log')).toContainText('The bank holds it.');
  // The page can be ahead of the stored case, so this polls. `isReopen` sets a reopened case apart
  // from one that was pending all along.
  await expect.poll(() => world.cases[0]).toMatchObject({ status: 'pending', isReopen: true });
});

test('a draft stays with its case, and a file that could not be saved is not shown', async ({ page, world }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/cases/inbox');
  const openCase = (name: RegExp) => page.getByRole('button', { name }).click();
  await openCase(/Payout has not arrived/);
  await page.getByText('Reply', { exact: true }).click();
  const reply = page.getByRole('textbox', { name: /^Reply to/ });
  await reply.click();
  await page.keyboard.type('Only for this client');
  await openCase(/Deposit without a reference/);
  // Empty although the other case has a draft. The editor is also back to a private note, so a
  // reply can't go out here by accident.
  await expect(page.getByRole('textbox', { name: 'Note for colleagues' })).toHaveText('');
  await openCase(/Payout has not arrived/);
  await expect(reply).toHaveText('Only for this client');
  await page.getByRole('button', { name: 'Macro' }).click();
  await page.getByText('We are looking into it').first().click();
  // The macro is added after the draft instead of replacing it. The comparison treats a line break
  // between the two as a space.
  await expect(reply).toContainText('Only for this client We are looking into it');

  const file = { name: 'invoice.pdf', mimeType: 'application/pdf', buffer: Buffer.from('5,400.00 GBP') };
  // Fails the change to the case that would record the file, and just once, so "Try again" can
  // succeed.
  world.faults.push({ method: 'PATCH', path: '/cases/', status: 409, message: 'Not now.', times: 1 });
  await page.getByRole('button', { name: 'Add a file' }).click();
  await page.locator('input[type=file]').setInputFiles(file);
  await expect(page.getByText('Not now.')).toBeVisible();
  // A file that the case doesn't hold must not be offered for opening, even though the user has
  // picked it.
  await expect(page.getByRole('button', { name: 'Open invoice.pdf' })).toHaveCount(0);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('button', { name: 'Open invoice.pdf' })).toBeVisible();
  // Exactly one attachment, so the failed attempt and the retry together did not add the file
  // twice.
  await expect.poll(() => world.cases[0].attachments).toHaveLength(1);
});

test('what was started in one case doesn’t carry over to the next', async ({ page, world }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/cases/inbox');
  const openCase = (name: RegExp) => page.getByRole('button', { name }).click();
  const note = page.getByRole('textbox', { name: 'Note for colleagues' });
  await openCase(/Payout has not arrived/);
  await note.pressSequentially('Only about this client');
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await page.getByRole('combobox', { name: 'Add a watcher' }).pressSequentially('leila');
  // The colleague is chosen but not added, which leaves an unfinished choice behind when the case
  // is changed.
  await page.getByRole('option', { name: /Leila Haddad/ }).click();
  world.faults.push({ method: 'PATCH', path: '/cases/', status: 409, message: 'Not now.', times: 1 });
  await page.getByRole('button', { name: 'Add a file' }).click();
  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'invoice.pdf', mimeType: 'application/pdf', buffer: Buffer.from('5,400.00 GBP') });
  // Makes sure that the upload has failed before the case is changed, so there is a retry that
  // could be carried over.
  await expect(page.getByRole('button', { name: 'Try again' })).toBeVisible();

  await openCase(/Deposit without a reference/);
  await note.click();
  // Undo must not bring back the text typed in the previous case, which would happen if both cases
  // shared one editing history. The key is Command on macOS and Control elsewhere.
  await page.keyboard.press('ControlOrMeta+z');
  await expect(note).toHaveText('');
  await expect(page.getByRole('button', { name: 'Try again' })).toHaveCount(0);
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  // The button is disabled because nobody is chosen here. Were it enabled, the colleague picked
  // for the other case could be added to this one.
  await expect(page.getByRole('button', { name: 'Add watcher' })).toBeDisabled();
});

test('a reply is not sent once a colleague has removed the client from the case', async ({ page, world }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/cases/inbox');
  await page.getByRole('button', { name: /Payout has not arrived/ }).click();
  await page.getByText('Reply', { exact: true }).click();
  const reply = page.getByRole('textbox', { name: /^Reply to/ });
  await reply.click();
  await page.keyboard.type('It arrives today.');
  const storedCase = world.cases.find(({ summary }) => summary === 'Payout has not arrived')!;
  // Takes the client out while the page still offers a reply to them. The refusal therefore has to
  // come from a check made when sending, not from what the page loaded earlier.
  storedCase.permissions = storedCase.permissions.filter(({ user }) => user.type !== 'user');
  await page.getByRole('button', { name: 'Send reply' }).click();
  await expect(page.getByText('The client no longer takes part in this case, so this was not sent.')).toBeVisible();
  // The operator keeps the text and can still use it elsewhere.
  await expect(reply).toHaveText('It arrives today.');
  await expect(page.getByText('The client is not part of this case')).toBeVisible();
  await expect(page.getByText('will see this')).toHaveCount(0);
  // One look is enough, since the refusal has already been shown by now.
  expect(world.conversations.some(({ text }) => text.includes('It arrives today.'))).toBe(false);
});

test('an operator raises an internal case about an order, and then gives the client access', async ({
  page,
  world,
}) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/transactions/exchange');
  await page
    .getByRole('row', { name: /EN-73281/ })
    .getByText('EN-73281')
    .click();
  await page.getByRole('tab', { name: 'Cases' }).click();
  await expect(page.getByText('None about EN-73281')).toBeVisible();
  await page.getByRole('button', { name: 'Raise a case' }).click();
  const panel = page.getByRole('dialog', { name: 'Raise a case about EN-73281' });
  // Sent empty on purpose, to see that the missing fields are reported. The message has to go once
  // they are filled in, which is checked below.
  await panel.getByRole('button', { name: 'Raise case' }).click();
  await expect(page.getByText('Please fill mandatory fields')).toBeVisible();
  await panel.getByLabel('Summary').fill('Name of the recipient');
  await panel.getByLabel('Due', { exact: true }).fill(inDays(2));
  await panel.getByRole('combobox', { name: 'Assignees' }).pressSequentially('ines');
  await page.getByRole('option', { name: /Ines Duarte/ }).click();
  // Closes the list of operators. The dialog stays open, as the next steps still use it.
  await page.keyboard.press('Escape');
  await expect(page.getByText('Please fill mandatory fields')).toHaveCount(0);
  await panel.getByText('The client sees this case').click();
  await expect(panel.getByText('Aisha Abara sees this case')).toBeVisible();
  await panel.getByText('Private', { exact: true }).click();
  await expect(panel.getByText('Only colleagues see this case')).toBeVisible();
  await panel.getByText('The client is named in this case').click();
  // Ends on "Private" after trying the other choices, so none of them may leave the client on the
  // case that is raised.
  await panel.getByText('Private', { exact: true }).click();
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Raise case' }).click();
  await expect(panel).toHaveCount(0);
  await expect(page.getByText('1 about EN-73281')).toBeVisible();
  const [raisedCase] = world.cases;
  // An array here must have the same length, so there are exactly two people on the case. `{}`
  // accepts any first entry, and the second has to be the assignee.
  expect(raisedCase).toMatchObject({
    againstId: 'EN-73281',
    summary: 'Name of the recipient',
    permissions: [{}, { accessLevel: 'assignee' }],
  });

  await page.goto('/admin/cases/team');
  await page.getByText('Name of the recipient').click();
  const casePanel = page.getByRole('dialog');
  await casePanel.getByText('The client sees this case').click();
  await casePanel.getByRole('button', { name: 'Save changes' }).click();
  // `raisedCase` is the stored object, so saving in the panel shows up in it. The client's entry
  // appears now and wasn't there when the case was raised.
  await expect.poll(() => raisedCase.permissions.map(({ accessLevel }) => accessLevel)).toContain('client');
  await expectAccessible(page);
});
