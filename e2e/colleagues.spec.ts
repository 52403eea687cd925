/*
 * Runs Playwright tests of what happens when two people change the same client, note, plan or
 * template at once. Most tests open a page, write the other person's change straight into the
 * shared sandbox world behind it, and then let the page act on what it still shows. Decisions and
 * clashing edits have to be held back until the change has been seen, while edits to separate
 * fields or list entries have to be merged. The order is what matters: a change made before the
 * page has loaded its data would not be concurrent. Assertions on the world follow a visible sign
 * on the page or poll, because the world changes only once a request has been handled.
 */
import type { Locator, Page } from '@playwright/test';

import { EOnboardingStatusV4 } from '../src/app/domain/onboarding/onboarding.record';
import type { World } from '../sandbox/world';
import { expect, signIn, test } from './test';

/**
 * Idris operates the page under test throughout. Ines signs in for the first test; elsewhere the
 * colleague is just a write to the world.
 */
const [idris, ines] = ['idris@lumra.example', 'ines@lumra.example'];
const HALDEN_ID = 640;
/**
 * Either wording counts as the notice, so the tests can share one pattern across screens.
 */
const CHANGE_NOTICE = /someone updated this|The client has changed this/;

/**
 * A string has to match the whole button name, while a regular expression decides for itself how
 * much to match. Taking the first match avoids Playwright's error for a locator that finds several
 * elements, so a caller who needs a later button has to build its own locator.
 */
const clickButton = (scope: Page | Locator, name: string | RegExp) =>
  scope
    .getByRole('button', { name, exact: typeof name === 'string' })
    .first()
    .click();
const getSwitch = (page: Page, name: string) => page.getByRole('switch', { name, exact: true }).first();
/**
 * Looks the record up on each call, so a check made after a save sees the current object even if
 * the stored one was replaced.
 */
const haldenRecord = ({ onboarding }: World) => onboarding.get(HALDEN_ID)!;
const maraRecord = ({ people }: World) => people.find(({ record }) => record.id === 101)!.record;
async function openReview(page: Page): Promise<void> {
  await page.goto(`/admin/onboarding/profile/${HALDEN_ID}?companyId=${HALDEN_ID}`);
  await page.getByRole('tab', { name: 'Onboarding' }).click();
}
async function openClientDetails(page: Page, section: string): Promise<void> {
  await page.goto('/kit/client-details');
  const menu = page.getByRole('navigation', { name: 'Client details' });
  await menu.getByRole('button', { name: section, exact: true }).click();
}

test('if two operators decide about a client, the second sees the first decision before deciding again', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  // Both flags are set before either page loads, so the two operators start from the same state.
  haldenRecord(world).isUBOCheck = true;
  haldenRecord(world).company!.isCompanyDetailsApproved = true;
  // A separate browser context has its own cookies, so the second sign-in doesn't replace the
  // first operator's session.
  const colleague = await (await browser.newContext({ baseURL })).newPage();
  await Promise.all([signIn(page, idris), signIn(colleague, ines)]);
  // Both reviews have to be open before the rejection; a page loaded after it would show the
  // decision from the start.
  await Promise.all([openReview(page), openReview(colleague)]);

  await clickButton(colleague, 'Reject');
  const panel = colleague.getByRole('dialog');
  await panel.getByLabel('Reason').fill('Forged documents');
  await panel.getByRole('button', { name: 'Reject client' }).click();
  await expect(colleague.getByText('This client is rejected.')).toBeVisible();

  // The first click is made on an outdated page. It brings up the notice and the rejection, and
  // the stored status has to stay REJECTED.
  await clickButton(page, 'Approve client');
  await expect(page.getByText(CHANGE_NOTICE)).toBeVisible();
  await expect(page.getByText('This client is rejected.')).toBeVisible();
  expect(haldenRecord(world).status).toBe(EOnboardingStatusV4.REJECTED);
  // The same click now goes through, because the operator has seen the rejection. A colleague's
  // decision delays this one but doesn't forbid it.
  await clickButton(page, 'Approve client');
  await expect(page.getByText('Access granted successfully.')).toBeVisible();
  expect(haldenRecord(world).status).toBe(EOnboardingStatusV4.APPROVED);
});

/** Decisions that are one click away when somebody else changes what they are based on. They must not go through. */
const decisions: {
  name: string;
  /**
   * Brings the page to the point where act alone completes the decision, with the old data already
   * loaded.
   */
  prepare: (page: Page, world: World) => Promise<unknown>;
  /** Returns a check that nothing was done. */
  concurrentChange: (world: World) => () => unknown;
  /**
   * Has to be the single final step, since the change is made immediately before it.
   */
  act: (page: Page) => Promise<unknown>;
  /**
   * Text that the page can show only after picking up the concurrent change, or the notice itself
   * where that is enough.
   */
  shownAfterwards: string | RegExp;
}[] = [
  {
    name: 'a company’s details are approved',
    prepare: async (page) => {
      await openReview(page);
      await clickButton(page, /^Company check/);
    },
    concurrentChange: (world) => {
      haldenRecord(world).company!.name = 'Halden Arms';
      // Reads the record again when called, after act, so it reports the flag as the click left
      // it.
      return () => !haldenRecord(world).company!.isCompanyDetailsApproved;
    },
    // Takes the last matching switch, where getSwitch would take the first.
    act: (page) => page.getByRole('switch', { name: 'Company check', exact: true }).last().click(),
    shownAfterwards: 'Halden Arms',
  },
  {
    name: 'an owner is approved',
    prepare: async (page) => {
      await openReview(page);
      await clickButton(page, /^UBO check/);
      await clickButton(page, /^Per Lunde/);
    },
    concurrentChange: (world) => {
      // The owner is found by first name, which the change leaves alone: Per Lunde becomes Per
      // Lind.
      const owner = haldenRecord(world).shareholders!.find(({ firstName }) => firstName === 'Per')!;
      owner.lastName = 'Lind';
      return () => !owner.isUBOApproved;
    },
    act: (page) => getSwitch(page, 'UBO approved').click(),
    shownAfterwards: /Per Lind\b/,
  },
  {
    name: 'an onboarding document is replaced',
    prepare: async (page) => {
      await openReview(page);
      await clickButton(page, 'More for Bank statement');
      await page.getByRole('menuitem', { name: 'Replace file' }).click();
      // Waiting for this hint makes sure the dialog is in replacement mode before the document
      // changes underneath it.
      await expect(page.getByText('The next file will replace')).toBeVisible();
    },
    concurrentChange: (world) => {
      const document = haldenRecord(world).companyDocuments!.find(({ link }) => link?.includes('statement'))!;
      Object.assign(document, { link: 'new-statement.pdf', status: 'APPROVED' });
      // If the upload went through, the link would no longer be the colleague's new-statement.pdf.
      return () => document.link === 'new-statement.pdf';
    },
    // Choosing the file is the whole decision, with no button to confirm it. The content is built
    // in memory, so the test needs no file on disk.
    act: (page) =>
      page
        .getByRole('dialog')
        .locator('input[type=file]')
        .setInputFiles({ name: 'old.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }),
    shownAfterwards: 'Approved',
  },
  {
    name: 'a person’s details are approved on the earlier page',
    prepare: async (page, world) => {
      // Lowered before the page loads, so that the later click asks for approval instead of
      // withdrawing it.
      maraRecord(world).profile!.isUserDetailsApproved = false;
      await page.goto('/admin/users/business/C-48231');
      await page.getByRole('button', { name: 'Settings' }).click();
    },
    concurrentChange: (world) => {
      maraRecord(world).profile!.dob = '1999-09-09T00:00:00.000Z';
      // This second change is the one looked for on the page, through the link for sending a
      // verification email.
      maraRecord(world).profile!.isEmailVerified = false;
      return () => !maraRecord(world).profile!.isUserDetailsApproved;
    },
    act: (page) => getSwitch(page, 'User details approved').click(),
    shownAfterwards: 'Send email verification link',
  },
  {
    name: 'a client is marked as verified',
    prepare: (page, world) => {
      maraRecord(world).company!.isKYBDone = false;
      return openClientDetails(page, 'KYC documents');
    },
    concurrentChange: (world) => {
      // Replaces the company object instead of editing it, so the check has to go through
      // maraRecord again; a reference taken earlier would still point to the old object.
      maraRecord(world).company = { ...maraRecord(world).company!, companyName: 'Northgate Arms' };
      return () => !maraRecord(world).company!.isKYBDone;
    },
    act: (page) => getSwitch(page, 'Company and owner are verified').click(),
    shownAfterwards: CHANGE_NOTICE,
  },
  {
    name: 'a client’s document is deleted',
    prepare: async (page) => {
      await openClientDetails(page, 'KYC documents');
      await page.getByRole('row', { name: /Utility bill/ }).click();
      await page.getByRole('dialog').getByRole('button', { name: 'Delete document' }).click();
      // The reason is filled in beforehand, leaving the confirming button as the only step after
      // the change.
      await page.getByRole('dialog', { name: 'Delete document' }).getByLabel('Reason').fill('Outdated');
    },
    concurrentChange: ({ kycDocuments }) => {
      const document = kycDocuments.find(({ documentType }) => documentType?.title === 'Utility bill')!;
      Object.assign(document, { link: 'new-bill.pdf', country: 'Iceland' });
      // Compares by identity: the check holds while this very object is still in the array,
      // whatever its fields say.
      return () => kycDocuments.includes(document);
    },
    act: (page) =>
      page.getByRole('dialog', { name: 'Delete document' }).getByRole('button', { name: 'Delete document' }).click(),
    shownAfterwards: 'Iceland',
  },
  {
    name: 'a shareholder is approved',
    prepare: async (page, { officers }) => {
      // Has to be off before the page loads, or the click would withdraw an approval.
      officers[0].isUBOApproved = false;
      await openClientDetails(page, 'Shareholders');
      await clickButton(page, new RegExp(`^${officers[0].fullName}`));
    },
    concurrentChange: ({ officers }) => {
      officers[0].email = 'new@northgate.example';
      return () => !officers[0].isUBOApproved;
    },
    act: (page) => getSwitch(page, 'UBO details are approved').click(),
    shownAfterwards: 'new@northgate.example',
  },
  {
    name: 'a beneficiary is rejected',
    prepare: async (page) => {
      await page.goto('/admin/transactions/beneficiaries');
      await page.getByRole('row', { name: 'Quayside Storage' }).click();
    },
    concurrentChange: ({ money }) => {
      const recipient = money.recipients.find(({ representativeName }) => representativeName === 'Quayside Storage')!;
      // The page may group the digits, so both 99990000 and 9999 0000 are accepted afterwards.
      recipient.accountNumber = '99990000';
      return () => recipient.adminVerified !== 'rejected';
    },
    act: (page) => page.getByRole('dialog').getByRole('button', { name: 'Reject' }).click(),
    shownAfterwards: /9999\s?0000/,
  },
  {
    name: 'an operator is barred from signing in',
    prepare: async (page) => {
      await page.goto('/admin/manage/configuration');
      await page.getByText('Admin Users', { exact: true }).click();
      // Waits until the switch is loaded and on, so the click in act means barring the operator.
      await expect(getSwitch(page, 'Tomas Berg can sign in')).toBeChecked();
    },
    concurrentChange: ({ people }) => {
      const { record } = people.find((person) => person.record.profile?.email === 'tomas@lumra.example')!;
      record.roleName = 'Treasury';
      return () => record.profile!.status === 'ACTIVE';
    },
    act: (page) => getSwitch(page, 'Tomas Berg can sign in').click(),
    shownAfterwards: 'Treasury',
  },
  {
    name: 'a follow-up is scheduled',
    prepare: async (page) => {
      await page.goto(`/admin/onboarding/profile/${HALDEN_ID}?companyId=${HALDEN_ID}`);
      await clickButton(page, 'Snooze');
      await page.getByRole('combobox', { name: 'Snooze for' }).click();
      await page.getByRole('option', { name: '3 Days' }).click();
    },
    concurrentChange: (world) => {
      const reference = haldenRecord(world).company!.reference!;
      // Nine days ahead, against the three days chosen in the form, so the two follow-ups differ.
      const scheduledOn = new Date(Date.now() + 9 * 24 * 60 * 60 * 1000).toISOString();
      const followUp = { id: 9, entityType: 'user', reference, scheduledOn, note: 'Her lawyer calls' };
      const updatedAt = new Date().toISOString();
      world.schedules.push({ ...followUp, scheduleType: 'scheduled', updatedAt });
      // Holds only if the colleague's entry is the sole one: a second follow-up makes the length
      // 2, and an overwritten one changes the note.
      return () => world.schedules.length === 1 && world.schedules[0].note === 'Her lawyer calls';
    },
    // The first button with this name opened the form in prepare; the last one submits it.
    act: (page) => page.getByRole('button', { name: 'Snooze', exact: true }).last().click(),
    shownAfterwards: 'Her lawyer calls',
  },
  {
    name: 'a question is switched off',
    prepare: async (page) => {
      await page.goto('/admin/manage/questionnaire');
      await expect(getSwitch(page, 'Ask: What do your customers pay you for?')).toBeChecked();
    },
    concurrentChange: ({ questions }) => {
      const question = questions.find(({ title }) => title === 'What do your customers pay you for?')!;
      // The switch is labelled with the title, so act finds it under the old wording only while
      // the page still shows the outdated question.
      question.title = 'What do you sell?';
      return () => !question.archive;
    },
    act: (page) => getSwitch(page, 'Ask: What do your customers pay you for?').click(),
    shownAfterwards: 'What do you sell?',
  },
  {
    name: 'a plan becomes the default',
    prepare: async (page) => {
      await page.goto('/admin/manage/pricing');
      await page.getByRole('row', { name: /Scale/ }).click();
    },
    concurrentChange: ({ plans }) => {
      const plan = plans.find(({ name }) => name === 'Scale')!;
      plan.name = 'Scale to the sky';
      return () => !plan.isDefault;
    },
    act: (page) => clickButton(page, 'Make default'),
    shownAfterwards: 'Scale to the sky',
  },
];

// Registers one test per entry. The name becomes part of the title, and Playwright refuses
// duplicate titles in a file, so names have to be unique.
for (const { name, prepare, concurrentChange, act, shownAfterwards } of decisions)
  test(`someone else’s change is shown before ${name}`, async ({ page, world }) => {
    await signIn(page, idris);
    await prepare(page, world);
    // Runs between prepare and act: earlier, the page would load the new data; later, the decision
    // would already be made.
    const isUntouched = concurrentChange(world);
    await act(page);
    await expect(page.getByText(CHANGE_NOTICE).first()).toBeVisible();
    await expect(page.getByText(shownAfterwards).first()).toBeVisible();
    // Checked after the notice is visible, when the page has had its answer and a decision that
    // slipped through would show in the world.
    expect(isUntouched()).toBe(true);
  });

test('a client that a colleague has rejected is verified only after the operator has seen that', async ({
  page,
  world,
}) => {
  maraRecord(world).company!.isKYBDone = false;
  await signIn(page, idris);
  await openClientDetails(page, 'KYC documents');
  const verifiedSwitch = getSwitch(page, 'Company and owner are verified');
  await expect(verifiedSwitch).not.toBeChecked();
  // The rejection goes into an onboarding record, separate from the company whose flag the switch
  // sets, so verifying has to take both into account.
  world.onboarding.get(501)!.status = EOnboardingStatusV4.REJECTED;
  await verifiedSwitch.click();
  await expect(page.getByText(/was rejected during onboarding/)).toBeVisible();
  await expect(verifiedSwitch).not.toBeChecked();
  expect(maraRecord(world).company!.isKYBDone).toBe(false);
  await verifiedSwitch.click();
  // Polls because no message is awaited after this click, and the flag may be set a moment later.
  await expect.poll(() => maraRecord(world).company!.isKYBDone).toBe(true);
});

test('addresses and personal details are saved without losing a colleague’s changes to them', async ({
  page,
  world,
}) => {
  await signIn(page, idris);
  await openReview(page);
  await clickButton(page, /^Company check/);
  await clickButton(page, 'Edit addresses');
  const panel = page.getByRole('dialog', { name: 'Addresses' });
  await panel.getByLabel('City').first().fill('Fredrikstad');
  const [registeredAddress] = haldenRecord(world).company!.addresses!;
  // The colleague edits the street while the operator's unsaved form holds a new city. Saving has
  // to send or merge just the edited field, giving Fredrikstad with Torvet 1.
  registeredAddress.addressLine1 = 'Torvet 1';
  await panel.getByRole('button', { name: 'Save addresses' }).click();
  // The panel closes when the save is done, so the world is read after that.
  await expect(panel).toBeHidden();
  expect(haldenRecord(world).company!.addresses![0]).toMatchObject({ city: 'Fredrikstad', addressLine1: 'Torvet 1' });

  await clickButton(page, /^UBO check/);
  await clickButton(page, /^Per Lunde/);
  // A function rather than a value, so each use finds the current owner. The first name is a
  // stable key here, as the last name is edited below.
  const owner = () => haldenRecord(world).shareholders!.find(({ firstName }) => firstName === 'Per')!;
  await clickButton(page, 'Edit address');
  const addressPanel = page.getByRole('dialog', { name: 'Address' });
  await addressPanel.getByLabel('City').fill('Sarpsborg');
  owner().address = { ...owner().address, addressLine1: 'Kirkegata 2' };
  await addressPanel.getByRole('button', { name: 'Save address' }).click();
  await expect(addressPanel).toBeHidden();
  expect(owner().address).toMatchObject({ city: 'Sarpsborg', addressLine1: 'Kirkegata 2' });

  await clickButton(page, 'Edit all details');
  const form = page.getByRole('dialog');
  await form.getByLabel('Last name').fill('Lunde-Moe');
  // Neither field is touched by the operator, though the form contains all details; writing back
  // the whole form would restore the old values.
  Object.assign(owner(), { nationality: 'Sweden', dateOfBirth: '1970-01-02' });
  await form.getByRole('button', { name: /^Save/ }).click();
  await expect(form).toBeHidden();
  expect(owner()).toMatchObject({ lastName: 'Lunde-Moe', nationality: 'Sweden', dateOfBirth: '1970-01-02' });
});

test('a note is saved without losing a colleague’s changes, and isn’t deleted along with an unread answer', async ({
  page,
  world,
}) => {
  await signIn(page, idris);
  await page.goto('/kit/clients');
  await page.getByRole('textbox', { name: 'New note' }).pressSequentially('Ask about the merger');
  await clickButton(page, 'Add note');
  await clickButton(page, /Ask about the merger/);
  // The note was clicked in the list just before, which waits for it to appear, so it can be found
  // here.
  const note = world.notes.find(({ description }) => description === 'Ask about the merger')!;
  const panel = page.getByRole('dialog', { name: 'Note' });
  await clickButton(panel, 'Edit');
  await panel.getByLabel('Title').fill('Merger');
  note.description = 'Ask about the merger with Oakline';
  await panel.getByRole('button', { name: /^Save/ }).click();
  await expect(panel).toBeHidden();
  expect(note).toMatchObject({ title: 'Merger', description: 'Ask about the merger with Oakline' });

  await clickButton(page, /Ask about the merger with Oakline/);
  // Shows that the replies were loaded as empty before the answer is added. Without this wait the
  // panel might load the answer at once, and it would not be unread.
  await expect(panel.getByText('No replies yet.')).toBeVisible();
  // Copies the note and gives the copy its own id and a parent, which makes it a reply to the
  // original.
  world.notes.push({ ...note, id: 999, parentNoteId: note.id, description: 'They signed today.' });
  await clickButton(panel, 'Delete');
  await clickButton(page, 'Delete note');
  await expect(panel.getByText('They signed today.')).toBeVisible();
  // Compares by identity, so the original note itself has to remain, not merely an equal copy.
  expect(world.notes).toContain(note);
});

test('a spread that a colleague has set for a plan is shown before it’s replaced', async ({ page, world }) => {
  await signIn(page, idris);
  await page.goto('/admin/manage/pricing');
  await page.getByRole('row', { name: /Scale/ }).click();
  const panel = page.getByRole('dialog');
  const saveSpread = async (spread: string) => {
    // A triple click selects the present value, so typing replaces it instead of adding to it.
    await panel.getByLabel('Spread', { exact: true }).click({ clickCount: 3 });
    await page.keyboard.type(spread);
    await clickButton(panel, 'Save plan');
  };
  const plan = world.plans.find(({ name }) => name === 'Scale')!;
  // The spread clashes with what the operator is about to enter; the rate limit doesn't, and has
  // to survive the final save.
  Object.assign(plan, { forexSpreadRate: 0.7, rateLimit: 9 });
  // Entered with a decimal comma and stored as the number 0.9.
  await saveSpread('0,9');
  await expect(page.getByText(CHANGE_NOTICE)).toBeVisible();
  // The field now holds the colleague's 0.7 in place of the operator's entry, which is why the
  // value is typed again for the second save.
  await expect(panel.getByLabel('Spread', { exact: true })).toHaveValue('0.7');
  expect(plan.forexSpreadRate).toBe(0.7);
  await saveSpread('0,9');
  await expect(panel).toBeHidden();
  expect(plan).toMatchObject({ forexSpreadRate: 0.9, rateLimit: 9 });
});

test('if two colleagues add to the same question or case template, both additions are kept', async ({
  page,
  world,
}) => {
  await signIn(page, idris);
  await page.goto('/admin/manage/questionnaire');
  await page.getByRole('row', { name: /expect to receive/ }).click();
  const panel = page.getByRole('dialog');
  const question = world.questions.find(({ id }) => id === 2)!;
  const choices = JSON.parse(question.config!);
  await clickButton(panel, 'Add choice');
  await page.keyboard.type('Nothing yet');
  // The config is a JSON string, so the colleague's choice is added to the parsed list and written
  // back while the operator's own is still unsaved.
  question.config = JSON.stringify([...choices, 'It varies']);
  await clickButton(panel, 'Save question');
  await expect(panel).toBeHidden();
  // Stored choices keep their places and the operator's addition goes last: the colleague's 'It
  // varies', then 'Nothing yet'.
  expect(JSON.parse(question.config)).toEqual([...choices, 'It varies', 'Nothing yet']);

  await page.goto('/admin/cases/templates');
  await page.getByRole('row', { name: /A payment has not arrived/ }).click();
  // Locators are resolved at each use, so panel now means the dialog on the templates page.
  await clickButton(panel, 'Edit template');
  await panel.getByLabel('Assignees').pressSequentially('Leila');
  await page.getByRole('option', { name: /Leila Haddad/ }).click();
  const template = world.caseTemplates.find(({ title }) => title === 'A payment has not arrived')!;
  const [rana] = template.assignees!;
  // A copy of the first assignee with its own reference, name and id, so it counts as a different
  // person.
  template.assignees!.push({ ...rana, clientReference: 'LU-9', firstName: 'Tomas', id: 9 });
  await clickButton(panel, 'Save template');
  await expect(page.getByText('Template updated')).toBeVisible();
  // The order shows the merge: Rana was there, Tomas was stored by the colleague, and Leila is
  // appended by this save.
  expect(template.assignees!.map(({ firstName }) => firstName)).toEqual(['Rana', 'Tomas', 'Leila']);
});
