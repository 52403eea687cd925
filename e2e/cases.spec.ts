/*
 * Tests cases from both sides: what a client can send, rate and reopen, and how operators manage
 * macros, tags, access and notes. Other people's actions are played by changing `world` while a
 * page is open, so the page has to cope with data that is newer than its own. Faults queued in
 * `world.faults` refuse, delay or lose a response, and the tests then check that work is neither
 * lost nor done twice. Clients and operators use different pages, but both read the same cases and
 * conversations.
 */
import { caseOperators } from '../sandbox/world/cases';
import { confirm, expect, expectAccessible, signIn, test, useNewInterface } from './test';

/**
 * Skips the first operator and takes the second, who serves as the author of messages that the
 * tests put into the sandbox.
 */
const [, rana] = caseOperators;

test('a client raises a case with a file, reads the answer, and reopens a case that was closed too early', async ({
  page,
  world,
}) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/tickets');
  await page.getByRole('button', { name: 'Raise a case' }).click();
  const panel = page.getByRole('dialog', { name: 'Raise a case' });
  await panel.getByRole('combobox', { name: 'What is it about?' }).click();
  await page.getByRole('option', { name: 'A payment has not arrived' }).click();
  // The `<` and the line break are there to show that typed text comes back as it was written and
  // isn't read as markup.
  await panel.getByLabel('Your message').fill('Whitfield got < 5,000 GBP.\nThe rest is missing.');
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Raise case' }).click();

  const thread = page.getByRole('log');
  await expect(thread).toContainText('Whitfield got < 5,000 GBP.');
  // The button for adding files is among the details, so they are opened first and the
  // conversation is shown again later.
  await page.getByRole('button', { name: 'Show details' }).click();
  await page.getByRole('button', { name: 'Add a file' }).click();
  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'invoice.pdf', mimeType: 'application/pdf', buffer: Buffer.from('5,400.00 GBP') });
  await expect(page.getByRole('button', { name: 'Open invoice.pdf' })).toBeVisible();
  const raisedCase = world.cases[0];
  // Matches an array of one, so a second copy of the file would fail the test.
  await expect.poll(() => raisedCase.attachments).toMatchObject([{ fileName: 'invoice.pdf' }]);
  // The request doesn't name its author, so the back end adds the caller.
  expect(world.caseHistory[0]).toMatchObject({ property: 'attachments', author: { firstName: 'Mara', type: 'user' } });

  // The operator's answer contains a script that must never run.
  const text = '<p>The rest arrives <b>today</b>.</p><img alt="" src="x" onerror="document.title = \'taken\'">';
  const { ticketId } = raisedCase;
  // `ticketId` ties both messages to the case. They differ in `isPrivate`, which decides whether
  // the client may read them.
  world.conversations.unshift({ id: 'M-new', ticketId, text, isPrivate: false, author: rana });
  world.conversations.unshift({ id: 'M-note', ticketId, text: 'Only we read this', isPrivate: true, author: rana });
  // Changes the stored case without telling the page, which finds out when the client opens the
  // closed cases.
  raisedCase.status = 'closed';
  await page.getByText('Closed', { exact: true }).click();
  await page.getByRole('button', { name: /A payment has not arrived/ }).click();
  await page.getByRole('button', { name: 'Show conversation' }).click();
  // Matches without the tags, so the answer's formatting was rendered and not printed as text. If
  // the image's handler had run, the title would be "taken".
  await expect(thread).toContainText('The rest arrives today.');
  await expect(thread).not.toContainText('Only we read this');
  await expect(page).not.toHaveTitle('taken');

  // The path holds the id of this case, so a change to another one wouldn't use up the fault.
  world.faults.push({ method: 'PATCH', path: `/cases/${raisedCase.id}`, status: 409, message: 'Not now.', times: 1 });
  const ratingButton = page.getByRole('button', { name: 'Rate 4 out of 5' });
  // This retries until no success message is left from earlier steps, so the one refusal that
  // follows is seen on its own.
  await expect(page.getByText('Success!')).toHaveCount(0);
  await ratingButton.click();
  await expect(page.getByText('Not now.')).toBeVisible();
  // A refused rating must not look as if it had been saved. The fault is used up by now, so the
  // second click goes through.
  await expect(ratingButton).toHaveAttribute('aria-pressed', 'false');
  await ratingButton.click();
  await page.getByLabel('Anything we can improve?').fill('A little faster');
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Send feedback' }).click();
  await page.getByRole('button', { name: /Reopen issue/ }).click();
  await page.getByText('Escalate my case').click();
  await page.getByRole('button', { name: 'Reopen my Issue' }).click();
  await expect(page.getByText('Your case is reopened and is now pending')).toBeVisible();
  // Rating, feedback and reopening are saved in separate steps, and a later one must not wipe out
  // what an earlier one stored.
  await expect
    .poll(() => raisedCase)
    .toMatchObject({ rating: 4, feedback: 'A little faster', status: 'pending', isEscalated: true });
});

test('a message whose response is lost is sent only once, and a draft stays with its case', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/tickets');
  const message = page.getByRole('textbox', { name: 'Your message' });
  const openCase = (name: RegExp) => page.getByRole('button', { name }).click();

  await openCase(/Payout has not arrived/);
  await message.click();
  // With 60 ms between 24 characters, typing takes about 1.4 seconds, closer to a person's pace
  // than text entered in one go.
  await page.keyboard.type('The invoice is attached.', { delay: 60 });
  await openCase(/Deposit without a reference/);
  // Waits for the other conversation, so that the undo below acts on its editor and not on the one
  // being left.
  await expect(page.getByRole('log')).toContainText('We forgot to add the reference.');
  await message.click();
  await page.keyboard.press('ControlOrMeta+z');
  await expect(message).toHaveText('');
  // With nothing typed, the page has to ask for a message instead of sending an empty one.
  await page.getByRole('button', { name: 'Send message' }).click();
  await expect(page.getByText('Please type a message first.')).toBeVisible();

  await openCase(/Payout has not arrived/);
  await expect(message).toHaveText('The invoice is attached.');
  // The message reaches the sandbox but the answer doesn't reach the page. The page can't tell
  // this from a failed request, so a second attempt must be recognised as the same message.
  world.faults.push({ method: 'POST', path: '/conversation', loseResponse: true, times: 1 });
  await page.getByRole('button', { name: 'Send message' }).click();
  await expect(page.getByRole('log')).toContainText('The invoice is attached.');
  await expect(message).toHaveText('');
  await expectAccessible(page);
  // Counts in the store and not on the page, where a duplicate might be hidden.
  await expect
    .poll(() => world.conversations.filter(({ text }) => text.includes('The invoice is attached.')))
    .toHaveLength(1);

  // A message that nobody would read is not sent.
  world.cases.find(({ summary }) => summary === 'Payout has not arrived')!.status = 'archived';
  // The page still shows the case as it was before it was archived, so the client can type and
  // press send.
  await message.click();
  await page.keyboard.type('Is there any news?');
  await page.getByRole('button', { name: 'Send message' }).click();
  await expect(page.getByText('This case has been archived, so nobody would see this.')).toBeVisible();
  // The message wasn't sent, so the text has to stay where the client can copy it.
  await expect(message).toHaveText('Is there any news?');
});

test('an operator writes a macro, and changes who works on a case', async ({ page, world }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/cases/macros');
  await page.getByRole('button', { name: 'Add macro' }).click();
  await page.getByLabel('Title').fill('Holidays');
  await page.getByLabel('Text', { exact: true }).fill('We are back on Monday.');
  // As with messages, the macro is stored but the page isn't told, and it still has to end up with
  // a single one.
  world.faults.push({ method: 'POST', path: '/macros', loseResponse: true, times: 1 });
  // Looks inside the dialog, because the button that opened it has the same name.
  await page.getByRole('dialog').getByRole('button', { name: 'Add macro' }).click();
  await expect(page.getByText('New Macro added')).toBeVisible();
  await page.getByText('Holidays').click();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Delete macro' }).click();
  await confirm(page, 'delete this macro');
  // Also shows that there was no duplicate: a second "Holidays" would still be listed after the
  // first was deleted.
  await expect(page.getByText('Holidays')).toHaveCount(0);

  await page.goto('/admin/cases/inbox');
  // No case is clicked here. The inbox already has one open, and the last check expects it to be
  // the first in `world.cases`.
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('tab', { name: 'Assignees' }).click();
  await page.getByRole('combobox', { name: 'Add an operator' }).pressSequentially('leila');
  await page.getByRole('option', { name: /Leila Haddad/ }).click();
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await expectAccessible(page);
  // Saves the new assignee before the tab changes, so the removal below is a separate change.
  await page.getByRole('button', { name: 'Save changes' }).click();
  await page.getByRole('tab', { name: 'Access' }).click();
  // The previous tab has a button with the same name.
  await page.getByRole('tabpanel', { name: 'Access' }).getByRole('button', { name: 'Remove Rana Khoury' }).click();
  await page.getByRole('button', { name: 'Save changes' }).click();
  // A function, so that each poll reads the permissions afresh.
  const names = () => world.cases[0].permissions.map(({ user }) => user.firstName);
  // Fixes the whole list: the added operator stays, the removed one is gone, and the client and
  // the first operator are untouched by either save.
  await expect.poll(names).toEqual(['client', 'Idris', 'Leila']);
});

test('a tag that a colleague has added in the meantime is kept', async ({ page, world }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/cases/inbox');
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('combobox', { name: 'Tags' }).pressSequentially('holiday');
  await page.getByRole('option', { name: /holiday/ }).click();
  // Happens after the form has loaded its tags and before it is saved. If the page sent back its
  // own full list, "colleague" would be lost.
  world.cases[0].tags = [...world.cases[0].tags!, { name: 'colleague' }];
  await page.getByRole('button', { name: 'Save changes' }).click();
  const names = () => world.cases[0].tags!.map(({ name }) => name);
  // Ignores the order and allows for tags that the case had before.
  await expect.poll(names).toEqual(expect.arrayContaining(['holiday', 'colleague']));
});

test('operators can edit their own messages, but not a client’s', async ({ page }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/cases/team');
  await page.getByText('Payout has not arrived').click();
  const message = (text: string) => page.getByRole('log').getByRole('listitem').filter({ hasText: text });
  // Waiting for the operator's own message first shows that the conversation has loaded, so the
  // missing button on the client's message means something.
  await expect(message('I’ll keep an eye on it.').getByRole('button', { name: 'Edit' })).toBeVisible();
  await expect(message('is still waiting for our payment').getByRole('button', { name: 'Edit' })).toHaveCount(0);
});

test('a case about a card names the card and the client', async ({ page }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/cases/team');
  await page.getByText('Card was declined in Lisbon').click();
  const caseDetails = page.getByLabel('About this case');
  // The case itself is opened by its summary, so the card and the client's address have to come
  // from the details beside it.
  await expect(caseDetails.getByText('CARD-4821')).toBeVisible();
  await expect(caseDetails.getByText('mara@northgate.example')).toBeVisible();
});

test('operators are sent to their inbox for private notes only if they find the case there', async ({ page }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/cases/team');
  await page.getByText('Card was declined in Lisbon').click();
  // The operator isn't on this case yet, so a plain pointer to the inbox would lead to a list
  // without it. Watching the case changes the hint.
  await expect(page.getByText('Watch this case to read earlier private notes in your inbox.')).toBeVisible();
  await page.getByRole('button', { name: 'Watch this case' }).click();
  await expect(page.getByText(/private notes are in the inbox/i)).toBeVisible();
});

test('a file reaches its case even if the user leaves the page during the upload', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/tickets');
  await page.getByRole('button', { name: 'Show details' }).click();
  await page.getByRole('button', { name: 'Add a file' }).click();
  // Holds the upload back for 1.5 seconds, which leaves time to go to another page while it is
  // still running.
  world.faults.push({ method: 'PUT', path: '/files/', delay: 1500 });
  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'late.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });
  // Follows a link within the app. `page.goto` would load a new document and end the upload along
  // with the old one.
  await page.getByRole('link', { name: 'Team' }).click();
  await expect(page.getByText('Document upload successful')).toBeVisible();
  // Searches all cases, as the test doesn't choose which one is open. Cases without attachments
  // count as having an empty list.
  const names = world.cases.flatMap(({ attachments = [] }) => attachments.map(({ fileName }) => fileName));
  expect(names).toContain('late.pdf');
});

test('all cases about an order’s recipient can be reached', async ({ page, world }) => {
  // Eleven cases are one more than fits on a page of ten. They are added before signing in, and at
  // the end of the list, so the last one lands on page two.
  for (let number = 1; number <= 11; number++)
    world.cases.push({ ...world.cases[0], id: `more-${number}`, summary: `Question ${number}`, againstId: 'EN-73290' });
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/transactions/exchange');
  await page
    .getByRole('row', { name: /EN-73290/ })
    .getByText('EN-73290')
    .click();
  await page.getByRole('tab', { name: 'Cases' }).click();
  await page.getByRole('button', { name: 'About this recipient', exact: true }).click();
  await expect(page.getByText('1 to 10 of 11')).toBeVisible();
  await page.getByRole('button', { name: 'Next page' }).click();
  // This case can be reached just by turning the page, since the first one stops at the tenth.
  await expect(page.getByRole('button', { name: /^Question 11/ })).toBeVisible();
  await expect(page.getByText('11 to 11 of 11')).toBeVisible();

  // The operator looks at another tab while somebody answers.
  const note = page.getByRole('textbox', { name: 'Note for colleagues' });
  await page.getByRole('button', { name: /^Question 11/ }).click();
  await note.pressSequentially('I call her');
  await page.getByRole('tab', { name: 'Documents' }).click();
  // The copies differ in id, summary and `againstId` but share the `ticketId` of the case they
  // were made from, and messages are attached by that.
  const { ticketId } = world.cases.at(-1)!;
  // Arrives while the "Documents" tab is open, so the conversation has to be fetched again on
  // return and not shown as it was.
  world.conversations.unshift({ id: 'M-new', ticketId, text: 'It has arrived.', isPrivate: false, author: rana });
  await page.getByRole('tab', { name: 'Cases' }).click();
  await expect(page.getByRole('log')).toContainText('It has arrived.');
  // Loading the new message must not reset the editor, where the unsent note is still waiting.
  await expect(note).toHaveText('I call her');
});
