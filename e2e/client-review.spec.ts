/*
 * Follows clients through the operators' review: approval, rejection, archiving, notes, messages,
 * frozen wallets and requested changes, as well as moving between the list and a client without
 * losing work. Most tests use one company, `HALDEN_ID`, whose state is kept in `world.onboarding`
 * and is often prepared there before anyone signs in. Tests act through the page and then read
 * `world` to see what was stored, and several sign in as the client or a colleague in a separate
 * browser context to see the effect on them. Entries in `world.faults` delay a response, empty it
 * or lose it, and have to be added before the click that sends the request.
 */
import type { Page } from '@playwright/test';

import { lockedCents } from '../sandbox/world/locks';
import type { Address } from '../src/app/core/session/address';
import { confirm, expect, expectAccessible, inDays, signIn, test } from './test';

/**
 * The same number serves as profile id and company id in the address, as the key in
 * `world.onboarding`, and as the `companyId` of the person who signs in for this company.
 */
const HALDEN_ID = 640;
const idris = 'idris@lumra.example';
/**
 * Already contains a query, so anything added to it has to start with `&`, as in the test of
 * messages.
 */
const haldenUrl = `/admin/onboarding/profile/${HALDEN_ID}?companyId=${HALDEN_ID}`;

/**
 * Takes the first match, because a plain string matches any button whose name contains it. Where
 * that would be too loose, callers pass an anchored pattern or use the page's own locator with
 * `exact`.
 */
const clickButton = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();
const getSwitch = (page: Page, name: string) => page.getByRole('switch', { name, exact: true });
const approveButton = (page: Page) => page.getByRole('button', { name: 'Approve client' });
/** Opens the review of Halden's onboarding. */
async function openReview(page: Page): Promise<void> {
  await page.goto(haldenUrl);
  await page.getByRole('tab', { name: 'Onboarding' }).click();
}
/**
 * The content is just the eight characters of a PDF header, which is where the size of 8 expected
 * after the replacement comes from.
 */
const pdfFile = (name: string) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });

test('a client is approved once all checks are, and signs in to a working account', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  await signIn(page, idris);
  await page.goto('/admin/onboarding/profile');
  await expect(page.getByRole('heading', { name: 'Client Accounts', level: 1 })).toBeVisible();
  await expect(page.getByText('Halden Marine Supplies')).toBeVisible();
  await expectAccessible(page);
  await page.getByText('Halden Marine Supplies').click();
  await expect(page.getByRole('heading', { name: 'Halden Marine Supplies', level: 2 }).first()).toBeVisible();
  await expect(page.getByText('Karin Solheim')).toBeVisible();
  await page.getByRole('tab', { name: 'Onboarding' }).click();
  // Approval of the client is locked at first. The steps below clear what is still open, and the
  // button is checked again in between.
  await expect(approveButton(page)).toBeDisabled();

  await clickButton(page, 'Approve Register of shareholders');
  await clickButton(page, 'Approve Bank statement');
  // Both documents have now been decided, so nothing may be left that is marked for review.
  await expect(page.getByText('To review')).toHaveCount(0);
  await clickButton(page, /^Company check/);
  await expect(page.getByText('Havnegata 3')).toBeVisible();
  await clickButton(page, 'Run AML check');
  // Running the check opens a panel over the page. It is closed first, so the status can be read
  // and the next section clicked.
  await page.getByRole('dialog', { name: 'AML Details' }).getByRole('button', { name: 'Close panel' }).click();
  await expect(page.getByText('Pending', { exact: true }).first()).toBeVisible();
  await clickButton(page, /^UBO check/);
  await clickButton(page, /^Per Lunde/);
  await getSwitch(page, 'UBO approved').check();
  // One approved owner of two is enough for this test: the check of the owners as a whole is
  // switched on separately further down.
  await expect(page.getByText('1 of 2 owners approved')).toBeVisible();
  await expectAccessible(page);

  await getSwitch(page, 'Company check').first().check();
  // With the company approved and the owners' check still off, the client can't be approved yet.
  // This shows that one of the two checks alone is not enough.
  await expect(approveButton(page)).toBeDisabled();
  await getSwitch(page, 'UBO check').check();
  await approveButton(page).click();
  await expect(page.getByText('Access granted successfully.')).toBeVisible();
  await expect(page.getByText('This client is approved')).toBeVisible();
  await expect.poll(() => world.onboarding.get(HALDEN_ID)).toMatchObject({ status: 'APPROVED' });

  // The client uses a context of its own, as the operator is still signed in on the other page.
  // Reaching the dashboard shows that the approval works for the client, beyond the status stored
  // for it.
  const client = await (await browser.newContext({ baseURL })).newPage();
  await signIn(client, 'karin@haldenmarine.example');
  await expect(client).toHaveURL(/platform\/dashboard/);
});

test('earlier results of a client’s review are kept, and an archived client is listed as archived', async ({
  page,
  world,
}) => {
  const record = world.onboarding.get(HALDEN_ID)!;
  // Marks the company as found on a sanctions list and keeps the other results of the check. This
  // happens before the page loads, so the operator starts with an earlier finding.
  record.company!.amlCheck = { ...record.company!.amlCheck, matchesSanctionEntries: true };
  await signIn(page, idris);
  await openReview(page);
  await clickButton(page, /^Company check/);
  await page.getByRole('combobox', { name: 'AML status' }).click();
  await page.getByRole('option', { name: 'Clear' }).click();
  await expect.poll(() => record.company!.amlCheck?.status).toBe('CLEAR');
  // The new status must not wipe out the earlier finding: the check now reads CLEAR, and the
  // sanctions switch stays on.
  await expect(getSwitch(page, 'On a sanctions list')).toBeChecked();
  const auditLog = page.getByRole('table', { name: 'Audit log' });
  await expect(auditLog).toContainText('status: Clear');

  await clickButton(page, 'Archive client');
  // The page and the dialog both have a button of this name. The first click asks the question,
  // and this one, limited to the dialog, answers it.
  await page.getByRole('dialog').getByRole('button', { name: 'Archive client' }).click();
  await expect(page.getByText('Archived', { exact: true })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Archive client' })).toHaveCount(0);
  await expect(page.getByText('This client is archived.')).toBeVisible();
  // Each tab knows what was done on the other one.
  await page.getByRole('tab', { name: 'Controls' }).click();
  await clickButton(page, 'Access');
  await clickButton(page, 'Change access');
  await page.getByRole('combobox', { name: 'What to do' }).click();
  // The offer to unarchive shows that the Controls tab has noticed the archiving done on the
  // Onboarding tab, although the page wasn't loaded again.
  await expect(page.getByRole('option', { name: 'Unarchive client' })).toBeVisible();
  // Closes the open list, and the next line closes the panel, so nothing is changed and nothing
  // stands in the way of leaving the page.
  await page.keyboard.press('Escape');
  await clickButton(page, 'Cancel');
  await page.goto('/admin/onboarding/profile?tab=clients');
  await page.getByText('Archived', { exact: true }).click();
  await expect(page.getByRole('table')).toContainText('Halden Marine Supplies');
});

test('the parts of a risk score add up to its total', async ({ page }) => {
  await signIn(page, idris);
  await openReview(page);
  await clickButton(page, /^Risk/);
  const risk = page.locator('app-company-risk');
  await expect(risk.getByText('46 of 100')).toBeVisible();
  // The five parts add up to the total shown: 5 + 5 + 16 + 10 + 10 = 46. The array also fixes the
  // number of entries at six, with the rating as the last.
  await expect(risk.locator('section').first().locator('dd')).toHaveText(['5', '5', '16', '10', '10', 'Medium']);
});

test('a rejected client is told why', async ({ page, browser, baseURL }) => {
  await signIn(page, idris);
  await openReview(page);
  // Anchored at both ends because the documents have buttons such as "Reject" followed by their
  // name, and the first match would be taken.
  await clickButton(page, /^Reject$/);
  const panel = page.getByRole('dialog', { name: 'Reject client' });
  // Submitting without a reason has to be refused in the panel, which stays open for the second
  // attempt.
  await panel.getByRole('button', { name: 'Reject client' }).click();
  await expect(panel.getByText('Say why.')).toBeVisible();
  await panel.getByLabel('Reason').fill('client');
  // The typed word merely leads to a suggested reason. The suggestion that is picked here is the
  // wording the client reads at the end.
  await panel.getByRole('button', { name: 'Client unresponsive' }).click();
  await panel.getByRole('button', { name: 'Reject client' }).click();
  await expect(page.getByText('Access revoked successfully.')).toBeVisible();
  await expect(panel).toBeHidden();

  const client = await (await browser.newContext({ baseURL })).newPage();
  // A rejected client can still sign in, but is met by an explanation instead of the dashboard.
  await signIn(client, 'karin@haldenmarine.example');
  await expect(client.getByRole('heading', { name: /We cannot open an account/ })).toBeVisible();
  await expect(client.getByText('Client unresponsive')).toBeVisible();
});

test('a client whose verification is withdrawn is signed out, and told what has happened', async ({
  page,
  browser,
  baseURL,
}) => {
  const mara = await (await browser.newContext({ baseURL })).newPage();
  await signIn(mara, 'mara@northgate.example');
  // Makes sure the client has a working session before the verification is withdrawn, since the
  // test is about ending one that is in use.
  await expect(mara).toHaveURL(/platform\/dashboard/);
  await signIn(page, idris);
  // The `section` in the address opens the Controls tab directly, so its sections can be clicked
  // without choosing the tab first.
  await page.goto('/admin/onboarding/profile/501?companyId=501&section=Controls');
  await clickButton(page, 'KYC documents');
  await getSwitch(page, 'Company and owner are verified').click();
  await clickButton(page, 'Withdraw');
  await page.getByRole('tab', { name: 'Onboarding' }).click();
  await expect(page.getByText(/^This client is no longer verified/)).toBeVisible();

  // Loads the page again in the client's session, which is where the client notices that it has
  // ended.
  await mara.goto('/platform/dashboard');
  await expect(mara).toHaveURL(/auth\/login/);
  await signIn(mara, 'mara@northgate.example');
  await expect(mara.getByRole('heading', { name: 'Northgate Trading is no longer verified' })).toBeVisible();
  // Signing in still works, but it must not open a way to the dashboard, so no button leading
  // there may be offered.
  await expect(mara.getByRole('button', { name: /dashboard/ })).toHaveCount(0);
  await expectAccessible(mara);
});

test('an individual is rejected, even if the response to the change of profile type is lost', async ({
  page,
  world,
}) => {
  await signIn(page, idris);
  await openReview(page);
  await page.getByRole('combobox', { name: 'Profile type' }).click();
  await page.getByRole('option', { name: 'Individual' }).click();
  // The change of profile type reaches the sandbox, but its response is lost, once. The fault is
  // added after the type has been chosen, because the request goes out with the rejection
  // confirmed next.
  world.faults.push({ method: 'PATCH', path: `/companies/${HALDEN_ID}/details`, loseResponse: true, times: 1 });
  await page.getByRole('dialog', { name: 'Reject client' }).getByRole('button', { name: 'Reject client' }).click();
  await expect(page.getByText('Access revoked successfully.')).toBeVisible();
  // Both parts must have been stored: the rejection and the new profile type. A lost response must
  // not stop the operator halfway.
  expect(world.onboarding.get(HALDEN_ID)).toMatchObject({ status: 'REJECTED', company: { isIndividualProfile: true } });
});

test('replacing a document withdraws the company’s approval', async ({ page, world }) => {
  const record = world.onboarding.get(HALDEN_ID)!;
  // Together these settings put the client in a state in which it can be approved, which the
  // enabled button confirms below. Without that starting point, a disabled button after the
  // replacement would prove nothing.
  record.isUBOCheck = true;
  record.company!.isCompanyDetailsApproved = true;
  record.companyDocuments!.find(({ id }) => id === 4801)!.preApproved = true;
  await signIn(page, idris);
  await openReview(page);
  await expect(approveButton(page)).toBeEnabled();
  await clickButton(page, 'More for Certificate of incorporation');
  await page.getByRole('menuitem', { name: 'Replace file' }).click();
  const panel = page.getByRole('dialog', { name: 'Upload a company document' });
  // Sets the file on the input directly, so no file chooser of the operating system opens. No
  // further button is pressed: choosing the file is enough to upload it and close the panel.
  await panel.locator('input[type=file]').setInputFiles(pdfFile('new certificate.pdf'));
  await expect(panel).toBeHidden();
  // The new file hasn't been looked at, so the company's approval falls with it, and the document
  // is offered for approval again.
  await expect(approveButton(page)).toBeDisabled();
  await expect(page.getByRole('button', { name: 'Approve Certificate of incorporation' })).toBeVisible();
  await expect.poll(() => record.company!.isCompanyDetailsApproved).toBe(false);
  // The entry keeps its id 4801 and its type while the file name and size are new. It is therefore
  // replaced in place, and its earlier approval is gone.
  await expect
    .poll(() => record.companyDocuments!.find(({ id }) => id === 4801))
    .toMatchObject({
      status: 'PENDING',
      preApproved: false,
      typeId: 11,
      originalFilename: 'new certificate.pdf',
      size: 8,
    });
});

test('the checks on a client’s own record can be approved one after the other', async ({ page, world }) => {
  await signIn(page, idris);
  await openReview(page);
  await clickButton(page, /^UBO check/);
  await clickButton(page, /^Per Lunde/);
  await clickButton(page, 'Upload');
  const { record } = world.people.find(({ record }) => record.companyId === HALDEN_ID)!;
  await getSwitch(page, 'Identity checked (KYC)').click();
  // Waits for the first check to be shown as done before the second is clicked, so the two are
  // saved one after the other.
  await expect(getSwitch(page, 'Identity checked (KYC)')).toBeChecked();
  await getSwitch(page, 'Business checked (KYB)').click();
  await expect(getSwitch(page, 'Business checked (KYB)')).toBeChecked();
  // The second save must not undo the first. The results are compared in the order identity,
  // business, and both have to be true.
  expect([record.profile?.isKYCDone, record.company?.isKYBDone]).toEqual([true, true]);
});

test('what a client changes after its approval has to be approved again', async ({ page, world }) => {
  const record = world.onboarding.get(HALDEN_ID)!;
  record.isUBOCheck = true;
  record.company!.isCompanyDetailsApproved = true;
  for (const owner of record.shareholders!) owner.isUBOApproved = true;
  // Reads the current state at each call, in a fixed order: company details, the owners' check as
  // a whole, then one entry per owner. With two owners, that makes the four values compared below.
  const approvals = () => [
    ...[record.company!.isCompanyDetailsApproved, record.isUBOCheck],
    ...record.shareholders!.map(({ isUBOApproved }) => isUBOApproved),
  ];
  // Returns once the panel has closed, so the approvals can be read straight after the call.
  const saveOwner = async (firstName: string) => {
    await clickButton(page, 'Edit Per');
    const panel = page.getByRole('dialog');
    await panel.getByLabel('First name').fill(firstName);
    await panel.getByRole('button', { name: 'Save owner' }).click();
    await expect(panel).toBeHidden();
  };
  await signIn(page, 'karin@haldenmarine.example');
  await clickButton(page, 'Shareholder information');
  // Saving the name the owner already has is not a change, so all four approvals have to stay.
  await saveOwner('Per');
  expect(approvals()).toEqual([true, true, true, true]);
  // A new name takes away the approval of that owner, the last value, and of the owners' check,
  // the second. The company and the other owner keep theirs.
  await saveOwner('Perry');
  expect(approvals()).toEqual([true, false, true, false]);

  await clickButton(page, 'Overview');
  await clickButton(page, 'Business information');
  await page.getByLabel('Company number').fill('923609017');
  await clickButton(page, 'Continue');
  await expect(page.getByRole('heading', { name: 'What kind of business is it?' })).toBeVisible();
  // The company number affects the company's approval alone. The first value turns false now,
  // while the second and fourth were already false because of the renamed owner.
  expect(approvals()).toEqual([false, false, true, false]);
});

test('an invalid date doesn’t delete the stored one, and can’t be saved', async ({ page, world }) => {
  // A function rather than a value, so each call reads the owner as currently stored, even if a
  // save has replaced the object.
  const storedOwner = () => world.onboarding.get(HALDEN_ID)!.shareholders![0];
  const { firstName, dateOfBirth } = storedOwner();
  await signIn(page, idris);
  await openReview(page);
  await clickButton(page, /^UBO check/);
  await clickButton(page, new RegExp(`^${firstName}`));
  await clickButton(page, 'Edit identity');
  const panel = page.getByRole('dialog');
  const dateField = panel.getByRole('textbox', { name: 'Date of birth' });
  // The first date doesn't exist, because February has no 31st. The second exists but is too late,
  // so the error names the latest date allowed.
  for (const [typed, error] of [
    ['31/02/1981', 'Enter a date like'],
    [inDays(1), 'or earlier'],
  ]) {
    await dateField.fill(typed);
    await panel.getByRole('button', { name: 'Save identity' }).click();
    // A refused save puts the focus back into the field at fault, which lets the operator correct
    // it without searching.
    await expect(dateField).toBeFocused();
    await expect(panel.getByText(error)).toBeVisible();
  }
  // Neither attempt may have touched the stored date. An unreadable entry must not be taken for an
  // emptied field.
  expect(storedOwner().dateOfBirth).toBe(dateOfBirth);
  await dateField.fill('28/02/1981');
  await panel.getByRole('button', { name: 'Save identity' }).click();
  await expect(panel).toHaveCount(0);
  // Day and month are typed first and stored last: 28/02/1981 becomes 1981-02-28. Only that part
  // is compared, so a time after it would not matter.
  expect(storedOwner().dateOfBirth).toContain('1981-02-28');
});

test('if two clients are opened in quick succession, the last one is shown, even after a reload', async ({
  page,
  world,
}) => {
  await signIn(page, idris);
  await page.goto('/admin/onboarding/profile');
  // Delays the first client's data by 1.5 seconds, so it arrives after the second client has been
  // opened. The late response must not replace the client now on screen.
  world.faults.push({ path: `/companies/${HALDEN_ID}`, delay: 1500, times: 1 } as never);
  await page.getByText('Halden Marine Supplies').click();
  await page.getByText('Alderbrook Provisions').click();
  const title = page.getByRole('heading', { level: 2 }).first();
  await expect(title).toHaveText('Alderbrook Provisions');
  // The same two clients are then visited through the browser's history, where the title has to
  // follow the address in both directions.
  await page.goBack();
  await page.getByText('Halden Marine Supplies').click();
  await expect(title).toHaveText('Halden Marine Supplies');
  await page.goBack();
  await expect(page.getByText('Harrowby Provisions')).toBeVisible();
  await page.goForward();
  await expect(title).toHaveText('Halden Marine Supplies');
  await page.getByRole('tab', { name: 'Controls' }).click();
  // The chosen tab is recorded in the address. That is what lets the reload below return to the
  // same client and the same tab.
  await expect(page).toHaveURL(/section=Controls/);
  await page.reload();
  await expect(title).toHaveText('Halden Marine Supplies');
  await expect(page.getByRole('tab', { name: 'Controls' })).toHaveAttribute('aria-selected', 'true');
});

test('going back from a client leads to the list as it was left', async ({ page }) => {
  await signIn(page, idris);
  await page.goto('/admin/onboarding/profile');
  const search = page.getByLabel('Search applicants');
  // Row 0 is the header, so this is the first applicant. The locator is evaluated again at each
  // use and follows the list as it changes from page to page.
  const row = page.getByRole('table', { name: 'Applicants' }).getByRole('row').nth(1);
  await search.fill('Provisions');
  await expect(row).toContainText('Provisions');
  await expect(page.getByText('1 to 10 of 20')).toBeVisible();
  await page.getByRole('button', { name: 'Page 2' }).click();
  await expect(page.getByText('11 to 20 of 20')).toBeVisible();
  // This client stands on the first page of the results. Waiting until it is gone makes sure the
  // name read next comes from page 2.
  await expect(row).not.toContainText('Alderbrook');
  const name = await row.locator('b').innerText();
  await row.click();
  await expect(page.getByRole('heading', { level: 2 }).first()).toHaveText(name);
  await page.getByRole('button', { name: 'Applicants' }).click();
  // The same name in the first row means that the list has come back on page 2, and the search
  // field shows that its filter was kept as well.
  await expect(row).toContainText(name);
  await expect(search).toHaveValue('Provisions');

  // The other tab has to remember its state in the same way, here the group of clients and the
  // page.
  await page.getByRole('tab', { name: 'Client Accounts' }).click();
  await page.getByText('All users', { exact: true }).click();
  await page.getByRole('button', { name: 'Page 2' }).click();
  await expect(page.getByText(/^11 to 20 of/)).toBeVisible();
  await page.getByRole('table').getByRole('row').nth(1).click();
  await page.getByRole('button', { name: 'Client Accounts' }).click();
  await expect(page.getByText(/^11 to 20 of/)).toBeVisible();
  await expect(page.getByRole('radio', { name: /^All users/ })).toBeChecked();
});

test('a half-typed edit survives a look at other tabs, and a saved one is not asked about', async ({ page }) => {
  await signIn(page, idris);
  await page.goto('/admin/onboarding/profile?tab=clients');
  await clickButton(page, /^Notes on/);
  // The question about unsaved text is a dialog as well, so the first one is meant here: the panel
  // with the client.
  const panel = page.getByRole('dialog').first();
  await panel.getByText('User Details', { exact: true }).click();
  await panel.getByRole('tab', { name: 'Controls' }).click();
  await clickButton(page, 'Edit Person');
  const position = panel.getByLabel('Position');
  await position.fill('Owner');
  // Leaves the form by both levels of tabs, first within the client's details and then to the
  // audit, and returns the same way.
  await panel.getByRole('tab', { name: 'Profiles' }).click();
  await panel.getByText('Audit', { exact: true }).click();
  await panel.getByText('User Details', { exact: true }).click();
  await panel.getByRole('tab', { name: 'Controls' }).click();
  await expect(position).toHaveValue('Owner');
  await clickButton(page, 'Close panel');
  // Closing the panel with unsaved text must bring up the question instead of discarding the edit.
  await page.getByRole('button', { name: 'Keep editing' }).waitFor();
  // The form stays visible behind the question about it.
  await expect(page.getByLabel('Position')).toBeVisible();
  await clickButton(page, 'Keep editing');
  await panel.getByRole('button', { name: 'Save', exact: true }).click();
  // The field disappears once the edit has been saved. Waiting for that matters, because closing
  // the panel earlier could still bring up the question.
  await expect(position).toHaveCount(0);
  await clickButton(page, 'Close panel');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('correcting the only address of an onboarding keeps the client’s other one', async ({ page, world }) => {
  const { company } = world.people.find(({ record }) => record.id === 101)!.record;
  // The client's own record holds two addresses, while the onboarding gets just the registered
  // one, under a different id. Saving from the onboarding must not shorten the client's list to
  // one.
  const [registered, trading] = company!.address!;
  // The back end may number the addresses of the onboarding.
  world.onboarding.get(501)!.company!.addresses = [{ ...registered, id: 71 } as Address];
  await signIn(page, idris);
  await page.goto('/admin/onboarding/profile/501?companyId=501&section=Controls');
  await page.getByRole('button', { name: 'Company', exact: true }).click();
  await clickButton(page, 'Edit Registered address');
  await page.getByLabel('Postcode').fill('M1 9ZZ');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(page.getByText('L3 4BE')).toBeVisible();
  // Looks the record up again, in case saving has put a new object or list in place of the one
  // read at the start.
  const stored = world.people.find(({ record }) => record.id === 101)!.record.company!.address;
  // The comparison is with the original address, so the postcode may differ but not the id: the 71
  // from the onboarding must not end up here. The second address stays as it was, and in its
  // place.
  expect(stored).toEqual([{ ...registered, zipcode: 'M1 9ZZ' }, trading]);
});

test('profile changes requested by clients are decided, even if a request comes without a status', async ({
  page,
  world,
}) => {
  // Picks a pending request with more than one change, because the test rejects one part and
  // accepts the rest.
  const request = world.profileChanges.find(({ status, action }) => status === 'pending' && action.length > 1)!;
  await signIn(page, idris);
  // Lets the real response through but removes the status from its items. The route has to be set
  // before the page is opened, or the first list would still contain it.
  await page.route('**/profile-changes?*', async (route) => {
    const response = await route.fetch();
    const { items, ...rest } = await response.json();
    for (const item of items) delete item.status;
    await route.fulfill({ response, json: { items, ...rest } });
  });
  await page.goto('/admin/onboarding/profile?tab=changes');
  // A request without a status has to be treated as still undecided, otherwise there would be
  // nothing to reject or accept.
  await expect(page.getByRole('cell', { name: 'Pending' }).first()).toBeVisible();
  await page.getByRole('row').nth(1).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Reject [a-z]/ })
    .first()
    .click();
  await page.getByRole('dialog').getByRole('button', { name: 'Accept all' }).click();
  await expect(page.getByText('User profile updated')).toBeVisible();
  // "Accept all" covers what is still open and leaves the part rejected just before, so the two
  // changes end as rejected and approved.
  expect(request.action.map(({ status }) => status)).toEqual(['rejected', 'approved']);
});

test('a snoozed client is listed among the scheduled ones', async ({ page }) => {
  await signIn(page, idris);
  await page.goto(haldenUrl);
  await clickButton(page, 'Snooze');
  await page.getByRole('combobox', { name: 'Snooze for' }).click();
  await page.getByRole('option', { name: '3 Days' }).click();
  // The page and the dialog both have a button of this name. The one in the dialog comes later in
  // the document, hence `last()`.
  await page.getByRole('button', { name: 'Snooze', exact: true }).last().click();
  await expect(page.getByText('Snoozed for another 3 days')).toBeVisible();
  await page.goto('/admin/onboarding/profile?tab=clients');
  await page.getByText('Scheduled', { exact: true }).click();
  await expect(page.getByText('Halden Marine Supplies')).toBeVisible();
  // One of the two rows is the header, so this client is the only one listed as scheduled.
  await expect(page.getByRole('table').getByRole('row')).toHaveCount(2);
});

test('a colleague mentioned in a private note is notified, and finds the note with the client', async ({
  page,
  browser,
  baseURL,
}) => {
  await signIn(page, idris);
  await page.goto(haldenUrl);
  const note = page.getByRole('textbox', { name: 'New note' });
  await note.click();
  // Typed key by key so that the editor can react to the @ and offer colleagues to choose from.
  await note.pressSequentially('@Ines');
  await page.getByRole('option', { name: /Ines Duarte/ }).click();
  await note.pressSequentially(' please look at the lease');
  // Clicks outside the editor to take the focus from it. The mention has to survive that, as must
  // the text typed after it.
  await page.getByText('Notes', { exact: true }).first().click();
  await expect(note).toContainText('@Ines');
  // The checkbox names the colleague mentioned in the text, so finding it also shows that the
  // mention was recognised.
  await page.getByRole('checkbox', { name: 'Only Ines and I see it' }).check();
  await clickButton(page, 'Add note');
  await expect(page.getByText('please look at the lease').first()).toBeVisible();

  // The colleague signs in separately and has to find both things: the private note with the
  // client, and the notification of being mentioned.
  const colleague = await (await browser.newContext({ baseURL })).newPage();
  await signIn(colleague, 'ines@lumra.example');
  await colleague.goto(haldenUrl);
  await expect(colleague.getByText('please look at the lease').first()).toBeVisible();
  await colleague.getByRole('button', { name: /Notifications/ }).click();
  await expect(colleague.getByText(/Idris mentioned you/).first()).toBeVisible();
});

test('a wallet frozen by an operator is locked for the client until it’s released', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  await signIn(page, idris);
  await page.goto('/admin/onboarding/profile/501?companyId=501');
  await page.getByRole('tab', { name: 'Account Details' }).click();
  const row = page.getByRole('table', { name: 'Wallets' }).getByRole('row').nth(1);
  // The name is kept because the client looks for the same wallet by it later, on a different
  // page.
  const name = await row.locator('b').first().innerText();
  await expectAccessible(page);
  await row.click();
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Freeze wallet', exact: true }).click();
  // The wallet may itself be shown in a dialog, so the last one is taken. The locator is evaluated
  // at each use and serves for the second freeze too.
  const freezePanel = page.getByRole('dialog').last();
  await freezePanel.getByLabel('Reason').fill('Court order');
  await freezePanel.getByRole('button', { name: 'Freeze', exact: true }).click();
  await expect(page.getByText('Frozen successfully')).toBeVisible();
  // The wallet was picked by its row, so its id is taken from the first recorded admin action, the
  // freeze just made.
  const walletId = Number(world.adminActions[0].entityReference);
  const wallet = world.money.wallets.find(({ id }) => id === walletId)!;
  // A freeze without an amount locks the whole balance. Locks are counted in cents, so a balance
  // of 62480.35 would have to give 6248035, and rounding removes the small errors of multiplying
  // decimals.
  await expect.poll(() => lockedCents(world, walletId)).toBe(Math.round(Number(wallet.balance) * 100));
  await expect(page.getByText('Frozen: Court order')).toBeVisible();
  await page.getByRole('button', { name: 'More actions' }).click();
  await expect(page.getByRole('menuitem', { name: 'Unfreeze wallet' })).toBeVisible();
  // `exact` is needed here: names are otherwise compared by part and without regard to case, so
  // "Unfreeze wallet" would count as a match.
  await expect(page.getByRole('menuitem', { name: 'Freeze wallet', exact: true })).toHaveCount(0);
  // A second freeze on top doesn't lock the same money twice.
  await page.getByRole('menuitem', { name: 'Freeze an amount' }).click();
  await freezePanel.getByLabel('Freeze up to').fill('500');
  await freezePanel.getByLabel('Reason').fill('Tax office');
  await freezePanel.getByRole('button', { name: 'Freeze', exact: true }).click();
  await expect(page.getByText('Frozen up to 500.00 GBP: Tax office')).toBeVisible();
  // The 500.00 lies within the money that is already frozen, so the locked sum remains the balance
  // and doesn't grow to the balance plus 500.
  expect(lockedCents(world, walletId)).toBe(Math.round(Number(wallet.balance) * 100));

  const client = await (await browser.newContext({ baseURL })).newPage();
  await signIn(client, 'mara@northgate.example');
  await client.goto('/platform/e-wallets');
  await client.getByText(name, { exact: true }).first().click();
  await client.getByRole('button', { name: 'More actions' }).click();
  await client.getByRole('menuitem', { name: 'Locked amounts' }).click();
  // The client learns that money is locked, and sees it described as under review.
  await expect(client.getByText('Under review').first()).toBeVisible();

  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Unfreeze wallet' }).click();
  await page.getByRole('dialog').last().getByRole('button', { name: 'Unfreeze', exact: true }).click();
  await expect(page.getByText('Unfrozen successfully')).toBeVisible();
  // Releasing the freeze of the wallet leaves the one over 500.00 in place. The locked sum must
  // therefore drop below the balance, but zero would be the wrong expectation.
  await expect.poll(() => lockedCents(world, walletId)).toBeLessThan(Math.round(Number(wallet.balance) * 100));
});

test('an operator is asked before leaving half-typed text about a client, whichever way they leave', async ({
  page,
}) => {
  await signIn(page, idris);
  await page.goto('/admin/onboarding/profile');
  await page.getByText('Halden Marine Supplies').click();
  const title = page.getByRole('heading', { level: 2 }).first();
  const note = page.getByRole('textbox', { name: 'New note' });
  const question = page.getByRole('dialog', { name: 'Leave without finishing?' });
  await note.fill('Ask Karin about the second');
  // Functions rather than started actions, so each way out is tried in turn by the loop. The last
  // two share their steps, because both are entries of the profile menu.
  const waysToLeave = [
    () => clickButton(page, 'Applicants'),
    () => page.goBack(),
    () => page.getByRole('navigation').getByRole('link', { name: 'Dashboard' }).first().click(),
    ...['Classic interface', 'Sign out'].map((name) => async () => {
      await clickButton(page, /^Profile, /);
      await page.getByRole('menuitem', { name }).click();
    }),
  ];
  for (const leave of waysToLeave) {
    await leave();
    // After each refusal to leave, both the client and the text have to be unchanged, as the next
    // way out starts from the same page.
    await question.getByRole('button', { name: 'Keep editing' }).click();
    await expect(title).toHaveText('Halden Marine Supplies');
    await expect(note).toHaveText('Ask Karin about the second');
  }
  // An emptied note is no longer unfinished work, so the tab can be changed. The second half then
  // uses a half-edited form and really leaves.
  await note.fill('');
  await page.getByRole('tab', { name: 'Controls' }).click();
  await page
    .getByRole('button', { name: /^Edit / })
    .first()
    .click();
  await page.getByRole('tabpanel').getByRole('textbox').first().fill('Halden');
  await page.goBack();
  await question.getByRole('button', { name: 'Leave' }).click();
  await page.getByText('Alderbrook Provisions').click();
  await expect(title).toHaveText('Alderbrook Provisions');
  // After leaving and opening another client, one step back has to reach the list, so the
  // questions asked before have not upset the browser's history.
  await page.goBack();
  await expect(page.getByText('Harrowby Provisions')).toBeVisible();
});

test('a message appears in the list behind it once it’s sent, even if the response is empty', async ({
  page,
  world,
}) => {
  await signIn(page, idris);
  await page.goto(`${haldenUrl}&view=Messages`);
  await clickButton(page, 'Write message');
  const messagePanel = page.getByRole('dialog').last();
  await messagePanel.getByRole('textbox', { name: 'Subject' }).fill('Your lease');
  await messagePanel.getByRole('textbox', { name: 'Message' }).fill('Please send the second page.');
  await messagePanel.getByRole('button', { name: 'Send message' }).click();
  // "Send message" merely opens a question, so the fault can still be added here. The message is
  // stored, but the response to this one request is empty.
  world.faults.push({ method: 'POST', path: '/messages', respondWithNull: true, times: 1 });
  await page.getByRole('button', { name: 'Send this message' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // The list has to show the message without relying on the response, which contained nothing to
  // add to it.
  await expect(page.getByRole('table', { name: 'Messages' })).toContainText('Your lease');

  const { vendorMessageId } = world.messages.find(({ emailSubject }) => emailSubject === 'Your lease')!;
  // Replies are filed under the id of the message they answer. This one is added directly in the
  // sandbox, before the operator opens the replies.
  world.replies[vendorMessageId!] = [{ id: 1, emailSubject: 'Re: Your lease', emailBody: 'Here it is.' } as never];
  await clickButton(page, 'Replies to Your lease');
  await expect(page.getByRole('dialog', { name: 'Replies' })).toContainText('Re: Your lease');
});

test('text typed while a note or an answer is being sent is kept for the next one', async ({ page, world }) => {
  await signIn(page, idris);
  await page.goto(haldenUrl);
  const note = page.getByRole('textbox', { name: 'New note' });
  await note.fill('The lease is in order.');
  // Keeps the note on its way for 1.5 seconds, which leaves time to type the next sentence before
  // the response arrives.
  world.faults.push({ method: 'POST', path: '/notes', delay: 1500, times: 1 });
  await clickButton(page, 'Add note');
  // Adds to what is in the field, where `fill` would replace it. Afterwards the sent sentence has
  // to be gone and the new one kept.
  await note.pressSequentially(' So is the register.');
  await expect(note).toHaveText('So is the register.');

  await page.goto('/admin/cases/inbox');
  const caseNote = page.getByRole('textbox', { name: 'Note for colleagues' });
  await caseNote.click();
  await page.keyboard.type('I call her.');
  world.faults.push({ method: 'POST', path: '/conversations', delay: 1500, times: 1 });
  await clickButton(page, 'Add note');
  await caseNote.click();
  // Moves the cursor to the end, so the new words follow the sent text instead of landing inside
  // it.
  await page.keyboard.press('End');
  await page.keyboard.type(' At four.');
  await expect(caseNote).toHaveText('At four.');
  // Typing continues after the sent part has been removed. The words have to land at the end, so
  // the cursor must not have jumped when the text was shortened.
  await page.keyboard.type(' Or five.');
  await expect(caseNote).toHaveText('At four. Or five.');
});

test('an edit in the earlier list of clients prompts before a search hides its client', async ({ page }) => {
  await signIn(page, idris);
  await page.goto('/admin/v2/users/onboarding');
  await clickButton(page, /Halden Marine Supplies/);
  await clickButton(page, 'Edit Company');
  const website = page.getByRole('textbox', { name: 'Website' });
  await website.fill('halden.example');
  const search = page.getByRole('searchbox', { name: 'Search clients' });
  // This search doesn't match the client being edited, so applying it would remove the open form
  // along with the unsaved website.
  await search.fill('Osier');
  const question = page.getByRole('dialog', { name: 'Leave without finishing?' });
  await question.getByRole('button', { name: 'Keep editing' }).click();
  await expect(website).toHaveValue('halden.example');
  // Choosing to keep editing also takes back the search. Otherwise the field would show a filter
  // that isn't applied to the list.
  await expect(search).toHaveValue('');
  await search.fill('Alderbrook');
  await question.getByRole('button', { name: 'Leave' }).click();
  // This time the operator agrees to leave, so the search is applied and the edited client
  // disappears from the list.
  await expect(page.getByRole('button', { name: /Halden Marine Supplies/ })).toHaveCount(0);
});

test('the figures above a client’s wallets are updated after an operator credits one', async ({ page }) => {
  await signIn(page, idris);
  await page.goto('/admin/onboarding/profile/501?companyId=501');
  await page.getByRole('tab', { name: 'Account Details' }).click();
  const figure = page.locator('app-user-stats dd').first();
  // The number is loaded after the page, and `innerText` would return whatever is there at that
  // moment. Waiting for a digit makes the value read next a real one.
  await expect(figure).toHaveText(/\d/);
  const before = Number(await figure.innerText());
  await page
    .getByRole('row', { name: /Main account/ })
    .first()
    .click();
  await page.getByRole('button', { name: 'Credit or debit' }).click();
  await page.getByLabel(/^Amount/).fill('125.50');
  await page.getByLabel('Reason').fill('Goodwill');
  await page.getByRole('dialog').last().getByRole('button', { name: 'Credit 125.50' }).click();
  await confirm(page, 'credit this wallet');
  // 62,480.35 plus the credited 125.50 gives 62,605.85.
  await expect(page.getByRole('table', { name: 'Wallets' }).getByText('62,605.85')).toBeVisible();
  // The figure rises by one and not by the amount, so it counts something rather than adding up
  // money. It has to change without the page being loaded again.
  await expect(figure).toHaveText(`${before + 1}`);
});

test('rejecting a document withdraws the company’s approval, even if the operator has moved on', async ({
  page,
  world,
}) => {
  const record = world.onboarding.get(HALDEN_ID)!;
  record.company!.isCompanyDetailsApproved = true;
  await signIn(page, idris);
  await openReview(page);
  // Added after the review has loaded, so the slowness affects the rejection and what follows it,
  // not the opening of the page. The fault has no `times` limit.
  world.faults.push({ path: '/onboarding-api/', delay: 1500 });
  // The capital letter after the space skips the plain "Reject" button for the client and finds
  // one that names a document.
  await clickButton(page, /^Reject [A-Z]/);
  // Leaves the tab while the rejection is still on its way. The steps that follow it, including
  // the withdrawal of the approval, must not depend on that tab staying open.
  await page.getByRole('tab', { name: 'Controls' }).click();
  await expect(page.getByText(/^Document Rejected: /)).toBeVisible();
  expect(record.company!.isCompanyDetailsApproved).toBe(false);
});
