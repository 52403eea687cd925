/*
 * Drives the pages on which an operator manages one client, and checks the outcome on the page, in
 * a second browser session signed in as that client, and in `world`, the sandbox data that the
 * test can read and change directly. Tests of the newer page start from `/kit/client-details`,
 * mostly through `openClientDetails`, while those of the earlier pages go to addresses under
 * `/admin`. The client used in most of them is person 101 of company 501, so both numbers recur.
 * Changes to `world` come before the page loads the data, or deliberately in mid-test to imitate a
 * colleague, a slow response or a missing detail.
 */
import type { Browser, Page } from '@playwright/test';

import { CODE } from '../sandbox/world/people';
import { confirm, expect, expectAccessible, signIn, test } from './test';

const operator = 'idris@lumra.example';
const client = 'mara@northgate.example';

/**
 * Signs in before going to the page, because the page is to be opened as this operator. The
 * section button is searched for inside the named navigation and by its exact name, since
 * Playwright otherwise accepts part of a name: "Company" would also match "Edit Company".
 */
async function openClientDetails(page: Page, section: string): Promise<void> {
  await signIn(page, operator);
  await page.goto('/kit/client-details');
  await page
    .getByRole('navigation', { name: 'Client details' })
    .getByRole('button', { name: section, exact: true })
    .click();
}

/**
 * Creates a browser context of its own, with separate cookies and storage, so the client can stay
 * signed in while the operator works in `page`. Tests that check whether a session ends depend on
 * that separation.
 */
async function startClientSession(browser: Browser, baseURL: string): Promise<Page> {
  const page = await (await browser.newContext({ baseURL })).newPage();
  // An init script runs at the start of later page loads, before the page's own scripts. It
  // therefore has to be registered before the sign-in, or the first load would not find the flag.
  // Local storage holds text, hence the string 'false'.
  await page.addInitScript(() => localStorage.setItem('showNewUI', 'false'));
  await signIn(page, client);
  return page;
}

test('a limit set by an operator refuses larger payments, and is shown before a conversion', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  world.companiesWithoutTeam.add(501);
  // The limit is entered first and the client's session starts afterwards, so everything the
  // client does below happens with the limit already in force.
  await openClientDetails(page, 'FX limits');
  await page.getByRole('button', { name: 'Add limits' }).click();
  const panel = page.getByRole('dialog', { name: 'Add limits' });
  await panel.getByLabel('Currency').click();
  // The option is looked up on the page rather than in the panel, so it is found wherever the open
  // list is attached in the document.
  await page.getByRole('option', { name: 'GBP' }).click();
  await panel.getByLabel('Largest transaction').fill('1,000');
  await panel.getByRole('button', { name: 'Add limits' }).click();
  // The pattern ties currency and amount to the same row, and expects the typed "1,000" to come
  // back as 1,000.00.
  await expect(page.getByRole('row', { name: /GBP.*1,000\.00/ })).toBeVisible();
  await expectAccessible(page);

  // The `baseURL` fixture may be undefined by its type, hence the assertion. The client's pages
  // need it because they are opened with relative paths.
  const mara = await startClientSession(browser, baseURL!);
  await mara.goto('/platform/beneficiaries');
  await mara.getByRole('tab', { name: 'My Recipients' }).click();
  await mara.getByText('Tallow & Finch Studio').click();
  await mara.getByRole('button', { name: 'Pay from a wallet' }).click();
  const payment = mara.getByRole('dialog', { name: 'Pay from a wallet' });
  // 1250.50 is above the limit of 1,000 but well below the wallet's balance of 62480.35, so a
  // refusal can't be put down to a lack of money.
  await payment.getByLabel('You send', { exact: true }).fill('1250.50');
  await payment.getByLabel('Purpose of payment').click();
  await mara.getByRole('option').first().click();
  // Nothing here types a reference, so this waits until the form has filled one in before the
  // payment is sent.
  await expect(payment.getByLabel('Payment reference')).not.toHaveValue('');
  // The name of the button repeats the amount, so finding it also shows that "1250.50" was read as
  // 1,250.50 GBP.
  await payment.getByRole('button', { name: 'Send 1,250.50 GBP' }).click();
  // Keys are typed one by one and go to whichever field has the focus, so the code can spread over
  // the digit fields. Using `fill` would put the whole code into the first one.
  await mara.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(mara.getByText('Your limit for one transaction is 1000 GBP.').first()).toBeVisible();
  // The balance is the one from before the payment: 62480.35 plus the 125.50 credited in
  // `client-review.spec.ts` gives the 62,605.85 expected there. A payment that went through would
  // leave less.
  await expect.poll(() => world.money.wallets[0].balance).toBe('62480.35');

  // The same amount is now entered for a conversion. No button is pressed after typing it, because
  // the client should learn of the limit while filling in the form.
  await mara.goto('/platform/order');
  await mara.getByLabel('You sell', { exact: true }).fill('1250.50');
  await expect(mara.getByText('Maximum transaction amount for United Kingdom[GBP] is 1000 £')).toBeVisible();
});

test('an operator changes a client’s plan, and the client is billed for it', async ({ page, world }) => {
  await signIn(page, operator);
  await page.goto('/kit/client-details');
  await page.getByText('Pricing', { exact: true }).click();
  await page.getByLabel('Move to another plan').click();
  await page.getByRole('option', { name: /Scale/ }).click();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Change plan now' }).click();
  // The first button opens a question, and this one answers it. It is searched for in the dialog
  // because "Change plan" is also part of the name "Change plan now" on the page behind.
  await page.getByRole('dialog').getByRole('button', { name: 'Change plan' }).click();
  await expect(page.getByText('Plan changed successfully.')).toBeVisible();
  // Comparing the whole list shows that the new plan has taken the place of the old one. An entry
  // added next to the old plan would give two ids and fail.
  await expect.poll(() => world.subscriptions[501].map(({ planId }) => planId)).toEqual(['plan-scale']);
  // The row with the charge is looked for after a refresh, so it has to come from freshly loaded
  // data.
  await page.getByRole('button', { name: 'Refresh', exact: true }).click();
  await expect(page.getByRole('row', { name: /199\.00/ })).toBeVisible();
});

test('an operator cancels a planned change of plan', async ({ page, world }) => {
  // The start date lies far in the future, which makes this the next plan rather than the current
  // one, although its status is "active".
  const planned = { id: 'sub-9', planId: 'plan-scale', startedAt: '2099-01-01', status: 'active' };
  const [current] = world.subscriptions[501];
  // The planned entry is added before the sign-in, so the page finds both subscriptions when it
  // first loads them.
  world.subscriptions[501].push(planned);
  await signIn(page, operator);
  await page.goto('/kit/client-details');
  await page.getByText('Pricing', { exact: true }).click();
  await expect(page.getByRole('button', { name: /Next plan/ })).toBeVisible();
  await page.getByLabel('Move to another plan').click();
  // Choosing the plan the client already has is the way to cancel the planned change. The button
  // then offers to keep Grow instead of changing the plan.
  await page.getByRole('option', { name: /Grow/ }).click();
  await page.getByRole('button', { name: 'Keep Grow' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Keep Grow' }).click();
  await expect(page.getByRole('button', { name: /Next plan/ })).toHaveCount(0);
  // The list is down to a single entry, the current subscription, so cancelling has removed the
  // planned one and added nothing in its place.
  expect(world.subscriptions[501]).toEqual([current]);
});

test('revoking access signs the client out, and access can be restored', async ({ page, browser, baseURL }) => {
  // The client signs in before access is revoked. That way the test covers a session that is
  // already open, and not just a later attempt to sign in.
  const mara = await startClientSession(browser, baseURL!);
  await openClientDetails(page, 'Access');
  // A locator is evaluated anew at each use, so this constant serves both for revoking and, after
  // the panel has been closed and opened again, for restoring access.
  const panel = page.getByRole('dialog');
  await page.getByRole('button', { name: 'Change access' }).click();
  await panel.getByLabel('What to do').click();
  await page.getByRole('option', { name: 'Revoke access' }).click();
  await panel.getByLabel('Reason').fill('Need investigation');
  await panel.getByRole('button', { name: 'Revoke access' }).click();
  await expect(page.getByText('User moved successfully')).toBeVisible();
  // Either sign of the restriction is enough. If both are on the page, `first()` keeps the
  // expectation from failing because the locator matches more than one element.
  await expect(
    page
      .getByText('In force')
      .or(page.getByRole('button', { name: /^Lift/ }))
      .first(),
  ).toBeVisible();
  // The client's open page is sent to another address, and ends up at the login because the
  // session no longer counts.
  await mara.goto('/platform/beneficiaries');
  await expect(mara).toHaveURL(/auth\/login/);

  await page.getByRole('button', { name: 'Change access' }).click();
  await panel.getByLabel('What to do').click();
  await page.getByRole('option', { name: 'Restore access' }).click();
  await panel.getByLabel('Reason').fill('All is well');
  await panel.getByRole('button', { name: 'Restore access' }).click();
  // The panel has to be closed before the client tries again, as a sign that the change has been
  // handled. Signing in is then the test of the restored access.
  await expect(panel).toBeHidden();
  await signIn(mara, client);
});

test('a client with money left can’t be deleted, and the panel lists the money', async ({ page }) => {
  await openClientDetails(page, 'Access');
  await page.getByRole('button', { name: 'Change access' }).click();
  const panel = page.getByRole('dialog');
  await panel.getByLabel('What to do').click();
  await page.getByRole('option', { name: 'Delete client' }).click();
  // The pattern ends with a comma and a space, so more currencies have to follow these two. The
  // amounts are shown as soon as deletion is chosen, before anything is submitted.
  await expect(panel.getByText(/still has money with us: 128,450\.20 GBP, 96,214\.75 EUR, /)).toBeVisible();
  await panel.getByLabel('Level').click();
  await page.getByRole('option', { name: 'Delete' }).click();
  await panel.getByLabel('Reason').fill('Requested by client');
  // The warning doesn't stop the operator from submitting the form. The deletion is refused
  // afterwards, with a message of its own.
  await panel.getByRole('button', { name: 'Delete client' }).click();
  await expect(page.getByText('This client still has money in its wallets.')).toBeVisible();
});

test('a refused value stays in its field, and a block says what it takes away', async ({ page, world }) => {
  await openClientDetails(page, 'User');
  await page.getByRole('button', { name: 'Edit Person' }).click();
  // This address already belongs to another person, so saving has to fail even after the operator
  // has confirmed the change.
  await page.getByLabel('Email').fill('jonas@northgate.example');
  await expect(page.getByText('Was mara@northgate.example')).toBeVisible();
  await page.getByRole('button', { name: 'Save' }).click();
  // Whoever could change this without confirming it could take over the account.
  const signInQuestion = page.getByRole('dialog', { name: 'Change how this person signs in?' });
  await expect(signInQuestion).toContainText('then go to jonas@northgate.example');
  await confirm(page, 'change how this person signs in');
  await expect(page.getByText('Someone else signs in with this email address.')).toBeVisible();
  await expect(page.getByLabel('Email')).toHaveValue('jonas@northgate.example');
  // The refused edit is dropped before the test moves on to another section, so no unsaved text is
  // left in the form.
  await page.getByRole('button', { name: 'Cancel' }).click();

  await page.getByRole('button', { name: 'Access', exact: true }).click();
  await page.getByRole('button', { name: 'Edit Blocking policies' }).click();
  await page.getByRole('checkbox', { name: 'Bank payments out' }).check();
  await expect(page.getByText('was allowed')).toBeVisible();
  await page.getByRole('button', { name: 'Save policies' }).click();
  const question = page.getByRole('dialog');
  await expect(question).toContainText('loses these at once: Bank payments out');
  await expect(question).toContainText('already requested can still go out');
  await question.getByRole('button', { name: 'Remove' }).click();
  await expect(page.getByText('Blocking Policies updated successfully')).toBeVisible();
  const { record } = world.people.find(({ record }) => record.id === 101)!;
  // Ticking one box must set its own flag and leave the others: `bankOutDisabled` turns true while
  // `blockB2BTransfer` stays false.
  await expect.poll(() => record.companySettings).toMatchObject({ bankOutDisabled: true, blockB2BTransfer: false });
  // The stored address is still the original one, so the refused value stayed in the field without
  // reaching the record.
  await expect.poll(() => record.profile!.email).toBe(client);
});

test('a verification withdrawn while the company is being saved stays withdrawn', async ({ page, world }) => {
  // This is the sandbox's own object and not a copy, so the expectation at the end reads whatever
  // the requests have changed in it by then.
  const { record } = world.people.find(({ record }) => record.id === 101)!;
  await openClientDetails(page, 'Company');
  await page.getByRole('button', { name: 'Edit Company' }).click();
  await page.getByLabel('Employees').fill('4321');
  // Holds back the save of the company for two seconds, long enough to withdraw the verification
  // meanwhile. The `$` limits the fault to addresses ending in the id, so `/users/101/details` is
  // not affected. It must be in place before Save is clicked.
  world.faults.push({ method: 'PATCH', path: /users\/101$/, delay: 2000, times: 1 });
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('button', { name: 'KYC documents' }).click();
  const verifiedSwitch = page.getByRole('switch', { name: 'Company and owner are verified' });
  await verifiedSwitch.click();
  // Switching the verification off asks for a confirmation first, so the switch is expected to
  // change after this click.
  await page.getByRole('button', { name: 'Withdraw' }).click();
  await expect(verifiedSwitch).not.toBeChecked();
  await page.getByRole('button', { name: 'Company', exact: true }).click();
  // The new number appearing in the section is the sign that the delayed save has finished, so the
  // record can be read right after it.
  await expect(page.getByText('4321')).toBeVisible();
  // Both changes have to survive. The late save must not write back the verification it started
  // with, and the text "4321" is stored as a number.
  expect(record.company).toMatchObject({ companyNumberOfEmployees: 4321, isKYBDone: false });
});

test('an operator is told which accounts a client can no longer request', async ({ page }) => {
  await openClientDetails(page, 'Access');
  await page.getByRole('button', { name: 'Edit Local and global accounts' }).click();
  await page.getByRole('checkbox', { name: 'Clearbank UK' }).uncheck();
  await page.getByRole('button', { name: 'Save accounts' }).click();
  // The question names what is taken away before it happens. The test ends here without answering
  // it.
  await expect(page.getByRole('dialog')).toContainText(
    'will no longer be able to request these accounts: Clearbank UK.',
  );
});

test('one document is approved, and another is deleted with a reason', async ({ page, world }) => {
  await openClientDetails(page, 'KYC documents');
  await page.getByRole('row', { name: /Bank statement/ }).click();
  const panel = page.getByRole('dialog', { name: 'Bank statement' });
  await expect(panel.getByText('Trusted')).toBeVisible();
  await panel.getByRole('button', { name: 'Approve', exact: true }).click();
  // Approving a document needs a confirmation, so the success message can't appear before this
  // step.
  await confirm(page, 'APPROVE this document');
  await expect(page.getByText('Document Approved')).toBeVisible();
  await expect(panel).toBeHidden();
  await expect(page.getByRole('row', { name: /Bank statement.*Approved/ })).toBeVisible();
  // Another document is still rejected, but approving this one doesn't withdraw the verification.
  await expect(page.getByRole('switch', { name: 'Company and owner are verified' })).toBeChecked();

  await page.getByRole('row', { name: /Utility bill/ }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete document' }).click();
  const deletion = page.getByRole('dialog', { name: 'Delete document' });
  // The first attempt leaves the reason empty on purpose. The dialog has to stay open with an
  // error, and the second attempt goes through with a reason.
  await deletion.getByRole('button', { name: 'Delete document' }).click();
  await expect(deletion.getByText('Enter reason to delete document')).toBeVisible();
  await deletion.getByLabel('Reason').fill('Changed after it was made');
  await deletion.getByRole('button', { name: 'Delete document' }).click();
  await expect(page.getByRole('row', { name: /Utility bill/ })).toBeHidden();
  // A document may lack a type, in which case its title is undefined here and doesn't disturb the
  // comparison.
  await expect
    .poll(() => world.kycDocuments.map(({ documentType }) => documentType?.title))
    .not.toContain('Utility bill');
  await expectAccessible(page);
  // The approval has to leave a trace for other operators too: the entry in the audit log must
  // name the document, not just the action.
  await page.goto('/admin/manage/audit-log');
  const auditEntry = page.getByRole('listitem').filter({ hasText: 'Document Approved' }).first();
  await expect(auditEntry).toContainText('Bank statement');
});

test('operators who may only view clients find nothing to change on the earlier page', async ({ page }) => {
  await signIn(page, 'tomas@lumra.example');
  await page.goto('/admin/users/business/C-48231');
  await page.getByRole('button', { name: 'Settings' }).click();
  const approvedSwitch = page.getByRole('switch', { name: 'User details approved' });
  await expect(approvedSwitch).toBeVisible();
  await expect(approvedSwitch).toBeDisabled();
  await page.getByRole('button', { name: 'More', exact: true }).click();
  // Comparing with an array also fixes the number of items. The verification run and the final
  // risk questions, which another operator finds in this menu in the tests below, must therefore
  // be absent.
  await expect(page.getByRole('menuitem')).toHaveText(['Contego report']);
});

test('on the earlier page, changing where a client’s codes go takes a code', async ({ page, world }) => {
  await signIn(page, operator);
  await page.goto('/admin/users/business/C-48231');
  await page.getByRole('button', { name: 'Edit Company owner' }).click();
  await page.getByLabel('Telephone').fill('7700900999');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  // Codes are sent to the telephone, so a new number counts as a change to how the person signs in
  // and needs the same confirmation as a new email address.
  await confirm(page, 'change how this person signs in');
  await expect(page.getByText('Profile updated successfully')).toBeVisible();
  expect(world.people.find(({ record }) => record.id === 101)!.record.profile?.telephone).toBe('7700900999');
});

test('what was saved on the earlier page is kept when another setting is switched', async ({ page, world }) => {
  await signIn(page, operator);
  await page.goto('/admin/users/business/C-48231');
  const { record } = world.people.find(({ record }) => record.id === 101)!;
  await page.getByRole('button', { name: 'Addresses' }).click();
  await page.getByRole('button', { name: 'Edit Home address' }).click();
  await page.getByLabel('Zip/Post/Area code').fill('M1 2AB');
  // A colleague corrects another line of the address.
  record.profile!.address = [{ ...record.profile!.address?.[0], city: 'Salford' }];
  // The form was opened before the city changed to Salford. Saving must send the new postcode
  // without putting the old city back.
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(page.getByText('Profile updated successfully')).toBeVisible();
  await page.getByRole('button', { name: 'Settings' }).click();
  // Another tab is open when the response arrives.
  world.faults.push({ method: 'PATCH', path: /users\/101\/details/, delay: 700, times: 1 });
  await page.getByRole('switch', { name: 'Demo held' }).click();
  await page.getByRole('tab', { name: 'Notes' }).click();
  await expect(page.getByText('Demo successfully conducted')).toBeVisible();
  await page.getByRole('tab', { name: 'Record' }).click();
  // The response arrived while the notes were open, and the switch must still show the new state
  // when the operator returns.
  await expect(page.getByRole('switch', { name: 'Demo held' })).toBeChecked();
  await page.getByRole('button', { name: 'Addresses' }).click();
  await expect(page.getByText('M1 2AB')).toBeVisible();
  // Both edits of the address are expected together: the postcode typed here and the city set by
  // the colleague.
  await expect.poll(() => record.profile!.address![0]).toMatchObject({ zipcode: 'M1 2AB', city: 'Salford' });
});

test('a verification withdrawn on the earlier page can be given again there', async ({ page, world }) => {
  const { record } = world.people.find(({ record }) => record.id === 101)!;
  await signIn(page, operator);
  await page.goto('/admin/users/business/C-48231');
  await page.getByRole('tab', { name: 'Documents' }).click();
  const verifiedSwitch = page.getByRole('switch', { name: 'Company and owner are verified' });
  await verifiedSwitch.click();
  await page.getByRole('button', { name: 'Withdraw' }).click();
  await expect(page.getByRole('button', { name: /^Northgate.*KYC\s+Pending/ })).toBeVisible();
  await expect(verifiedSwitch).not.toBeChecked();
  // Giving the verification back takes a single click, whereas withdrawing it above needed a
  // confirmation.
  await verifiedSwitch.click();
  await expect.poll(() => record.company!.isKYBDone).toBe(true);
  await expect(verifiedSwitch).toBeChecked();

  // Takes away a detail directly in the sandbox, so the automatic verification started next has a
  // reason to fail.
  record.profile!.isEmailVerified = false;
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await page.getByRole('menuitem', { name: 'Run automatic verification' }).click();
  await expect(page.getByRole('dialog')).toContainText('If details are missing, it loses its verification');
  // The open question alone must not change anything; the verification is lost once the operator
  // has agreed.
  expect(record.company!.isKYBDone).toBe(true);
  await page.getByRole('button', { name: 'Run verification' }).click();
  await expect(verifiedSwitch).not.toBeChecked();
});

test('a profile guides the operator from step to step, and an approval can be withdrawn', async ({ page, world }) => {
  const { record } = world.people.find((person) => person.record.company?.companyName === 'Alderbrook Provisions')!;
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/v2/users/onboarding');
  await page.getByRole('button', { name: /^Alderbrook Provisions/ }).click();
  await page.getByRole('button', { name: 'Approve company details' }).click();
  await expect.poll(() => record.company!.isCompanyDetailsApproved).toBe(true);
  await expect(page.getByRole('button', { name: 'Approve company details' })).toHaveCount(0);
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('switch', { name: 'Company details approved' }).click();
  // Switching the approval off puts the profile back to the earlier step, so the button that had
  // disappeared is offered again.
  await expect(page.getByRole('button', { name: 'Approve company details' })).toBeVisible();
});

test('four answers produce a final risk score, in the risk matrix and on the earlier page', async ({ page, world }) => {
  const { record } = world.people.find((person) => person.record.profile?.email === client)!;
  // The five values differ from one another. Their sum is 15 and their product 2 × 3 × 1 × 4 × 5 =
  // 120, so a page that adds them can't be mistaken for one that multiplies them.
  const scores = {
    companyJurisdictionCodeRisk: 2,
    companyCategoryRisk: 3,
    amlRisk: 1,
    monthlyTransactionVolumeRisk: 4,
    monthlyTransactionValueRisk: 5,
  };
  record.riskScores = JSON.stringify(scores);
  // Answers are matched to questions by position: the first one goes to the first group of radio
  // buttons, and so on. The caller has to open the dialog beforehand.
  const calculate = async (answers: string[]) => {
    const panel = page.getByRole('dialog', { name: 'Final risk' });
    for (const [index, answer] of answers.entries())
      await panel.getByRole('radiogroup').nth(index).getByRole('radio', { name: answer }).check();
    await panel.getByRole('button', { name: 'Calculate final risk' }).click();
  };
  await openClientDetails(page, 'Risk matrix');
  await page.getByRole('button', { name: 'Calculate final risk' }).click();
  await calculate(['Yes', 'Yes', 'No', 'Yes']);
  // The locator finds the element by part of its text, but a string in `toHaveText` must match all
  // of it, so 190 would not pass for 19.
  await expect(page.getByText('Final risk score')).toHaveText('Final risk score 19');

  await page.goto('/admin/users/business/C-48231');
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await page.getByRole('menuitem', { name: 'Final risk questions' }).click();
  await calculate(['Yes', 'No', 'No', 'Yes']);
  // This page multiplies all five scores.
  await expect(page.getByText('Final risk score')).toHaveText('Final risk score 1123');
});

test('a shareholder’s country and dialling code are chosen from lists', async ({ page, world }) => {
  const [officer] = world.officers;
  await openClientDetails(page, 'Shareholders');
  await page.getByRole('button', { name: new RegExp(`^${officer.fullName}`) }).click();
  for (const [field, typed, option] of [
    ['Country code', 'Germ', /\+49/],
    ['Country', 'Germ', 'Germany'],
  ] as const) {
    // The two fields belong to different forms, so the name of the field decides which edit button
    // is clicked.
    await page.getByRole('button', { name: field === 'Country' ? 'Edit address' : 'Edit details' }).click();
    // Without `exact`, "Country" would also match "Country code".
    const combobox = page.getByRole('combobox', { name: field, exact: true });
    await combobox.pressSequentially(typed);
    await page.getByRole('option', { name: option }).click();
    await page.getByRole('button', { name: /^Save/ }).click();
    // Waits until the form has closed, so the next round doesn't open the other form while this
    // one is still being saved.
    await expect(combobox).toHaveCount(0);
  }
  // Arrays must agree in length here, so the officer has exactly one address afterwards: choosing
  // the country changed it and added no second one.
  expect(officer).toMatchObject({ countryCode: '+49', address: [{ country: 'Germany' }] });
});
