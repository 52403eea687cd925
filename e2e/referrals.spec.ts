/*
 * Invites businesses through the "Refer a business" panel and checks both the page and the
 * referrals stored in `world`. The first test follows one invitation through a refused address and
 * a lost response, and the second opens the panel on a page that has the same form.
 */
import { expect, expectAccessible, signIn, test } from './test';

test('a client invites a business, and finds it among the referrals', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/management');
  await expect(page.getByRole('row', { name: /Halden Marine Supplies/ })).toContainText('Invited');
  await expectAccessible(page);

  await page.getByRole('main').getByRole('button', { name: 'Refer a business' }).click();
  const panel = page.getByRole('dialog', { name: 'Refer a business' });
  await panel.getByLabel('Business', { exact: true }).fill('Arden Tea Rooms');
  await panel.getByLabel('Email address').fill('iris@brightwater.example');
  await panel.getByRole('button', { name: 'Send invitations' }).click();
  // An address that is registered already is refused with a message, and the panel stays open for
  // another one.
  await expect(page.getByText('already registered on LumraFX')).toBeVisible();

  // Only the response is lost: the invitation is neither refused nor sent twice.
  world.faults.push({ method: 'POST', path: '/profile/referrals', loseResponse: true, times: 1 });
  await panel.getByLabel('Email address').fill('tea@arden.example');
  await panel.getByRole('button', { name: 'Send invitations' }).click();
  await expect(page.getByText('Successfully sent the invites')).toBeVisible();
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Close', exact: true }).click();
  await expect(page.getByRole('row', { name: /Arden Tea Rooms/ })).toBeVisible();
  // The page reports success and the list shows the business even if the invitation was stored
  // twice, so the stored referrals are counted too.
  await expect.poll(() => world.referrals.filter(({ email }) => email === 'tea@arden.example')).toHaveLength(1);
});

test('the panel sends its own invitations, even above the settings with the same form', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/profile/settings?section=Referral');
  // The settings form has to be there before the panel opens, or the test would no longer cover
  // two forms with equal labels and buttons.
  await expect(page.getByRole('main').getByRole('button', { name: 'Send invitations' })).toBeVisible();
  await page.getByRole('button', { name: 'Refer a business' }).click();
  const panel = page.getByRole('dialog', { name: 'Refer a business' });
  await panel.getByLabel('Business', { exact: true }).fill('Arden Tea Rooms');
  await panel.getByLabel('Email address').fill('tea@arden.example');
  await panel.getByRole('button', { name: 'Send invitations' }).click();
  await expect.poll(() => world.referrals.filter(({ email }) => email === 'tea@arden.example')).toHaveLength(1);
});
