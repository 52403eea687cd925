/*
 * Exercises notes and their replies: reminders, mentions, private notes, unfinished drafts and
 * lists that are open next to each other. Actions go through the page, while the world object
 * supplies special starting conditions and shows whether a note is really stored. Several tests
 * interrupt a draft halfway, by editing the note, changing its order or trying to leave, and
 * expect the typed text to still be there. Conditions in the world are set before signing in, so
 * that the first load already reflects them.
 */
import { confirm, expect, expectAccessible, signIn, test } from './test';

test('a reminder opens its note, and a reply with a mention reaches the colleague', async ({
  page,
  browser,
  baseURL,
}) => {
  // The colleague needs a browser context of her own, because signing in on a shared one would
  // replace the first user's session.
  const inesPage = await (await browser.newContext({ baseURL })).newPage();
  await signIn(page, 'idris@lumra.example');
  await signIn(inesPage, 'ines@lumra.example');

  await page.getByRole('button', { name: 'Profile, Idris Vance' }).click();
  await page.getByRole('menuitem', { name: 'Classic interface' }).click();
  await page.getByRole('button', { name: /^Notifications/ }).click();
  await page.getByRole('tab', { name: 'Reminders' }).click();
  await page.getByRole('button', { name: /Call Hollis & Wren/ }).click();
  const note = page.getByRole('dialog', { name: 'Note' });
  await expect(note).toContainText('No replies yet.');
  // The note opens over the current page, so the address must not change.
  await expect(page).toHaveURL('/admin/dashboard');

  const reply = note.getByRole('textbox', { name: 'Reply' });
  await reply.pressSequentially('Done. Can you take over @in');
  await expectAccessible(page);
  await note.getByRole('option', { name: 'Ines Duarte' }).click();
  await reply.pressSequentially('from here?');
  await note.getByRole('button', { name: 'Reply', exact: true }).click();
  await expect(note.getByRole('listitem')).toContainText('Idris Vance');
  await expect(reply).toBeEmpty();

  await inesPage.getByRole('button', { name: /^Notifications/ }).click();
  await expect(inesPage.getByText('Idris mentioned you: Done. Can you take over @Ines from here?')).toBeVisible();
});

test('a private note is marked as such, and a deleted note is gone', async ({ page, world }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/kit/clients');
  const editor = page.getByRole('textbox', { name: 'New note' });
  await editor.pressSequentially('Ask about');
  // Ticked in the middle of the sentence on purpose: changing the option must neither clear the
  // text nor move the cursor.
  await page.getByRole('checkbox', { name: 'Only I see it' }).check();
  await editor.pressSequentially(' the merger');
  await page.getByRole('button', { name: 'Add note' }).click();
  const note = page.getByRole('button', { name: /Ask about the merger/ });
  await expect(note).toContainText('Not shown to all colleagues');
  // A function rather than a value, so that the poll after deleting searches the notes afresh each
  // time.
  const isNoteStored = () => world.notes.some(({ description }) => description === 'Ask about the merger');
  expect(isNoteStored()).toBe(true);

  await note.click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await page.getByRole('button', { name: 'Delete note' }).click();
  await expect(note).toHaveCount(0);
  await expect.poll(isNoteStored).toBe(false);
});

test('a colleague who is mentioned in a private note can read it, but not change it', async ({ page, world }) => {
  const idris = world.people.find(({ record }) => record.profile?.email === 'idris@lumra.example')!.record;
  const note = world.notes.find(({ description }) => description === 'Mara prefers calls before noon.')!;
  // The note gets another author and mentions the user who signs in. With showToAll off, that
  // mention is what lets him open it.
  Object.assign(note, { authorUserRecordId: 42, tagUserIds: [idris.id] });
  note.settings!.showToAll = false;
  await signIn(page, 'idris@lumra.example');
  await page.goto('/kit/clients');
  await page.getByRole('button', { name: /Mara prefers calls before noon/ }).click();
  const panel = page.getByRole('dialog', { name: 'Note' });
  // The reply box proves that the panel has loaded, so the missing Edit and Delete buttons are
  // missing for good.
  await expect(panel.getByRole('textbox', { name: 'Reply' })).toBeVisible();
  await expect(panel.getByRole('button', { name: /^(Edit|Delete)$/ })).toHaveCount(0);
});

test('a half-typed reply is kept while its note is edited, and is not discarded without asking', async ({ page }) => {
  await signIn(page, 'idris@lumra.example');
  await page.getByRole('button', { name: /^Notifications/ }).click();
  await page.getByRole('tab', { name: 'Reminders' }).click();
  await page.getByRole('button', { name: /Call Hollis & Wren/ }).click();
  const note = page.getByRole('dialog', { name: 'Note' });
  const reply = note.getByRole('textbox', { name: 'Reply' });
  await reply.pressSequentially('She calls back on Monday');
  // Editing and saving changes the note around the reply box, which must keep its draft through
  // both steps.
  await note.getByRole('button', { name: 'Edit' }).click();
  await note.getByLabel('Title').pressSequentially(' today');
  await note.getByRole('button', { name: 'Save note' }).click();
  await expect(reply).toHaveText('She calls back on Monday');
  await expect(note).toContainText(' today');

  const question = page.getByRole('dialog', { name: 'Leave without finishing?' });
  // Both ways out have to ask first, and declining leaves the reply untouched.
  for (const buttonLabel of ['Go to client', 'Close panel']) {
    await note.getByRole('button', { name: buttonLabel }).click();
    await question.getByRole('button', { name: 'Keep editing' }).click();
    await expect(reply).toHaveText('She calls back on Monday');
  }
  await note.getByRole('button', { name: 'Reply', exact: true }).click();
  await expect(note.getByRole('listitem')).toContainText('She calls back on Monday');
  // The reply has been sent, so the same button now leaves without a question.
  await note.getByRole('button', { name: 'Go to client' }).click();
  await expect(page.getByRole('button', { name: /^Hollis & Wren/ })).toBeVisible();
  await expect(note).toHaveCount(0);
});

test('a half-typed note is not lost when its order changes', async ({ page }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/transactions/exchange');
  await page.getByRole('row', { name: /EN-73290/ }).click();
  const panel = page.getByRole('dialog');
  await panel.getByText('Notes', { exact: true }).click();
  await panel.getByRole('textbox', { name: 'New note' }).first().pressSequentially('Ask for the');
  // Leaving the notes tab hides the draft, and acknowledging then changes the order that the panel
  // shows. Either could rebuild the editor and empty it.
  await panel.getByText('Order details', { exact: true }).click();
  await page.getByRole('button', { name: 'Acknowledge to client' }).click();
  await confirm(page, 'acknowledge outward transfer details');
  await expect(page.getByText('The client was told that it is on its way.')).toBeVisible();
  // The draft is out of sight here, yet closing the panel must still ask about it.
  await page.getByRole('button', { name: 'Close panel' }).click();
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await panel.getByText('Notes', { exact: true }).click();
  await expect(panel.getByRole('textbox', { name: 'New note' }).first()).toHaveText('Ask for the');
});

test('clients that are open side by side show their own notes', async ({ page, world }) => {
  const names = ['Halden Marine Supplies', 'Alderbrook Provisions'];
  // Notes filed under 101 go to the first company in the list and those under 103 to the second,
  // by giving them the record ids of these clients. The id is converted before comparing, as it
  // may be stored as text.
  for (const [index, clientId] of [101, 103].entries()) {
    const { record } = world.people.find((person) => person.record.company?.companyName === names[index])!;
    for (const note of world.notes) if (Number(note.entityId) === clientId) note.entityId = record.id;
  }
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/v2/users/onboarding');
  const [halden, alderbrook] = names.map((name) => page.locator('app-admin-user-card').filter({ hasText: name }));
  // The first client stays open while the second is opened, so two note lists are on the page
  // together and could mix up their contents.
  for (const client of [halden, alderbrook]) {
    await client.getByRole('button').first().click();
    await client.getByRole('tab', { name: 'Notes' }).click();
  }
  const sanctionsNote = 'No hits in the sanctions lists.';
  await expect(alderbrook).toContainText(sanctionsNote);
  await expect(halden).toContainText('Mara prefers calls before noon.');
  await expect(halden).not.toContainText(sanctionsNote);
  // Only the first client's list is turned to its next page. It must still be there after a note
  // of the other client is deleted, which the last check confirms.
  await halden.getByRole('button', { name: 'Next page' }).click();
  await expect(halden).toContainText('Moved to the Grow plan after our call.');

  await alderbrook.getByRole('button', { name: sanctionsNote }).click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await page.getByRole('button', { name: 'Delete note' }).click();
  await expect(alderbrook).not.toContainText(sanctionsNote);
  await expect(alderbrook).toContainText('Certificate of incorporation is missing.');
  await expect(halden).toContainText('Moved to the Grow plan after our call.');
});
