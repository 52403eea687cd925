/*
 * Follows members of a team through invitation, role changes, passwords and blocking, as the owner
 * and as the people concerned. Outcomes are checked on screen and in `world`, the sandbox's data,
 * and once by a direct request to the back end. Where two people are involved, the second one gets
 * a browser context of their own. The steps of a test build on each other: a member who is invited
 * signs in later, and is blocked at the end.
 */
import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

const mara = 'mara@northgate.example';

test('a member is invited, given a role, and refused what the role forbids', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  await signIn(page, mara);
  // The address must not make a client an operator.
  await page.goto('/platform/team?isAdmin=true');
  await page.getByRole('button', { name: 'Add member' }).click();
  const panel = page.getByRole('dialog');
  await panel.getByLabel('First name').fill('Lena');
  await panel.getByLabel('Last name').fill('Moss');
  await panel.getByLabel(/Email/).fill('lena@northgate.example');
  await panel.getByPlaceholder('Enter phone number').fill('020 7946 0958');
  await panel.getByRole('combobox', { name: 'Role' }).click();
  await page.getByRole('option', { name: 'Approver' }).click();
  await panel.getByRole('button', { name: 'Add team member' }).click();
  await expect(page.getByText(/Profile added successfully/)).toBeVisible();
  // A locator is looked up anew at each use, so this one also finds the row later, when its status
  // has changed to "Blocked".
  const row = page.getByRole('row', { name: /Lena Moss/ });
  await expect(row).toContainText('Approver');
  await expect(row).toContainText('Invited');

  // A separate context has its own storage, so this sign-in leaves the owner's session in the
  // first window alone.
  const lenaPage = await (await browser.newContext({ baseURL })).newPage();
  await signIn(lenaPage, 'lena@northgate.example');
  await lenaPage.getByRole('link', { name: 'Approval Queue' }).click();
  await expect(lenaPage.getByRole('row', { name: /Tallow/ })).toBeVisible();
  await lenaPage.getByRole('link', { name: 'Team' }).click();
  await lenaPage.getByRole('row', { name: /Jonas Reid/ }).click();
  await expect(lenaPage.getByText('Your role lets you see the team, but not change it.')).toBeVisible();
  await expect(lenaPage.getByRole('button', { name: /Edit member|More actions|Add member/ })).toHaveCount(0);
  // Map keys keep the order in which they were added. The invited member signed in last, so the
  // last key is her token. Another sign-in before this line would break that.
  const token = [...world.sessions.keys()].at(-1);
  const payment = { paymentType: 'walletPayout', sourceWalletId: world.money.wallets[0].id, sourceAmount: 10 };
  // Goes past the pages, where the buttons are merely absent. The back end itself has to refuse a
  // payment that the role forbids.
  const response = await lenaPage.request.post('/api/profile/payments', {
    headers: { Authorization: `Bearer ${token}` },
    data: { ...payment, targetAccountId: 902 },
  });
  expect(response.status()).toBe(418);

  // Blocking a member signs them out at once.
  await row.click();
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Block member' }).click();
  await page.getByRole('textbox', { name: /to confirm/ }).fill("block Lena's profile");
  await page.getByRole('button', { name: "Block Lena's profile" }).click();
  await expect(page.getByText('Account successfully blocked.')).toBeVisible();
  await expect(row).toContainText('Blocked');
  // Loads the page anew with the token of the blocked member, whose session must have ended by
  // now.
  await lenaPage.goto('/platform/approval-queue');
  await expect(lenaPage).toHaveURL(/auth\/login/);
});

test('changes to the owner wait for review, and can be withdrawn', async ({ page, world }) => {
  await signIn(page, mara);
  await useNewInterface(page);
  await page.goto('/platform/team');
  await page.getByRole('row', { name: /Mara Okafor/ }).click();
  const member = page.getByRole('dialog', { name: 'Mara Okafor' });
  // The owner's own entry has no further actions, so nobody can block the owner from here.
  await expect(member.getByRole('button', { name: 'More actions' })).toHaveCount(0);
  await member.getByRole('button', { name: 'Edit member' }).click();
  const edit = page.getByRole('dialog', { name: 'Update Team Member' });
  await edit.getByLabel('Last name').fill('Okafor-Lind');
  // For the owner, the form asks for a review instead of saving at once. The new name therefore
  // shows up under "See changes".
  await edit.getByRole('button', { name: 'Request changes' }).click();
  await member.getByRole('button', { name: 'See changes' }).click();
  const changes = page.getByRole('dialog', { name: 'Changes under review' });
  await expect(changes.getByText('Okafor-Lind').first()).toBeVisible();
  await expectAccessible(page);
  // One edit can leave several changes to withdraw, so this repeats until no button is left.
  // `count` does not wait, and the pause gives the list time to drop the entry just withdrawn.
  // Notices of earlier rounds may still be on screen, hence `first`.
  while (await changes.getByRole('button', { name: 'Withdraw' }).count()) {
    await changes.getByRole('button', { name: 'Withdraw' }).first().click();
    await expect(page.getByText('Delete request raised').first()).toBeVisible();
    await page.waitForTimeout(200);
  }
  await expect(member.getByRole('button', { name: 'See changes' })).toHaveCount(0);
  const ownChanges = world.profileChanges.filter(({ userRecordId }) => userRecordId === 101);
  // The entries may remain in the list, but none of them may hold an action any more. The array
  // was filtered once, and the poll reads its objects again each time.
  await expect.poll(() => ownChanges.flatMap(({ action }) => action)).toEqual([]);
});

test('a user without a team can start one, and invite members at once', async ({ page, world }) => {
  await signIn(page, 'iris@brightwater.example');
  await page.getByRole('link', { name: 'Team' }).click();
  await page.getByRole('button', { name: 'Start a team' }).click();
  // The row, the button and the link must appear without a new sign-in.
  await expect(page.getByRole('row', { name: /Iris Calder/ })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Add member' })).toBeVisible();
  await expect(page.getByRole('link', { name: 'Approval Queue' })).toBeVisible();
  // The set must be empty, so the company of this user has to be gone from it.
  await expect.poll(() => world.companiesWithoutTeam.size).toBe(0);
});

test('a colleague gets a new password, and another role after a code was entered', async ({ page, world }) => {
  // This is the sandbox's own object, not a copy, so the new password can be read from it further
  // down.
  const sana = world.people.find(({ record }) => record.profile?.email === 'sana@northgate.example')!;
  await signIn(page, mara);
  await page.goto('/platform/team');
  await page.getByLabel('Search members').fill('qureshi');
  // Waits until the search has narrowed the table, so the click below can't hit a row that is
  // about to move.
  await expect(page.getByRole('row')).toHaveCount(2);
  await page.getByRole('row', { name: /Sana/ }).click();
  const member = page.getByRole('dialog', { name: 'Sana Qureshi' });
  await member.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Set a password', exact: true }).click();
  await page.getByLabel('New password').fill('Quarry-5519');
  // Differs from the first entry in the last digit, which must be enough for a refusal. Correcting
  // this field alone then lets the form through.
  await page.getByLabel('Repeat it').fill('Quarry-5518');
  await page.getByRole('button', { name: 'Set password' }).click();
  await expect(page.getByText('Passwords do not match')).toBeVisible();
  await page.getByLabel('Repeat it').fill('Quarry-5519');
  await page.getByRole('button', { name: 'Set password' }).click();
  await expect(page.getByText('Password updated')).toBeVisible();
  await expect.poll(() => sana.password).toBe('Quarry-5519');

  await member.getByRole('button', { name: 'Edit member' }).click();
  await page.getByRole('dialog', { name: 'Update Team Member' }).getByRole('combobox', { name: 'Role' }).click();
  await page.getByRole('option', { name: 'Creator' }).click();
  await page.getByRole('button', { name: 'Save changes' }).click();
  // Typing the code is enough: no button is pressed before the update is reported.
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(page.getByText('Profile updated successfully.')).toBeVisible();
  await expect(member.getByText('Creator')).toBeVisible();
  // Closes the panel, so that the row in the table behind it is checked as well.
  await page.keyboard.press('Escape');
  await expect(page.getByRole('row', { name: /Sana/ })).toContainText('Creator');
});
